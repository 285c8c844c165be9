#include "screens/workshops/ProductContentContainer.h"

#include "app/Events.h"
#include "engine/base/Text.h"
#include "engine/ui/ScrollView.h"
#include "screens/workshops/SlotProduct.h"
#include "screens/workshops/SlotTitleProduct.h"
#include "tables/ResFactoryData.h"
#include "ui/UIHelper.h"

namespace {

constexpr int kColumns = 4;
constexpr engine::Size kCell{156, 145}, kGap{10, 15};

// By place on the page.
constexpr int kProducts[] = {property::kDungeonKey, property::kRuby, property::kBuildStone};

}  // namespace

void registerWorkshopScreens() {
    DetailLayerController::addPage(MenuCategory::Production,
                                   [] { return ProductContentContainer::create(); });
}

// --- the zones ---

bool ProductList::init(ProductContentContainer* page) {
    page_ = page;
    return Screen::init() && load("res/dev/csb/menu/product/product_content_list.csb");
}

void ProductList::fill() {
    setTexts({{"label_title", "ui_0017_01"}});
    std::vector<DB::TFactoryData*> factories = DB::ResFactoryData::get()->factories();
    std::erase_if(factories, [](const DB::TFactoryData* factory) {
        return factory->ItemCategory != item_category::kFactory;
    });
    auto* const view = part<engine::ScrollView>("scrollview");
    view->setShowsBar(false);
    view->removeAllChildren();
    UIHelper::setScrollViewInnerSize(view, static_cast<int>(factories.size()), kColumns, kCell,
                                     kGap);
    for (std::size_t i = 0; i < factories.size(); ++i) {
        const auto column = static_cast<float>(i % kColumns);
        const auto line = static_cast<float>(i / kColumns);
        auto* const slot = SlotProduct::create(
            factories[i],
            [page = page_](const DB::TFactoryData& factory) { page->update(factory); });
        // It hangs from its place.
        slot->setPosition(column * (kCell.width + kGap.width),
                          view->innerSize().height - line * (kCell.height + kGap.height));
        view->addChild(slot);
    }
}

// --- the page ---

bool ProductContentContainer::init() {
    return DetailContent::init() && load("res/dev/csb/menu/product/detail_product_content.csb");
}

void ProductContentContainer::fill() {
    // First the zones: their countdowns go by what the server said last, before the shelves are
    // counted.
    engine::Node* const room = part("content");
    auto* const list = ProductList::create(this);
    list->setPosition(0, room->size().height);
    room->addChild(list);
    for (std::size_t i = 0; i < std::size(kProducts); ++i) {
        engine::Node* const place = find(engine::format("slot_%d", static_cast<int>(i)));
        if (!place) break;
        titles_.push_back(SlotTitleProduct::create(kProducts[i]));
        place->addChild(titles_.back());
    }
    onTap(
        "btn_back", [] { DetailLayerController::getInstance()->close(); }, "SE.UI.Button.Push02");
    events::hear(events::onEnterForeground, this, [this] {
        for (SlotTitleProduct* title : titles_) title->setProductCount();
    });
}

void ProductContentContainer::update(const DB::TFactoryData& factory) {
    for (SlotTitleProduct* title : titles_) title->updateCount(factory);
}
