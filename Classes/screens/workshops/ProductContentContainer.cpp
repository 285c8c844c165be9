/*
 * Builds the workshops' page: a scrolling grid of zones and a title for each product above it. The
 * grid makes its first rows at once and the rest through a chain of short actions. When a slot
 * finishes a piece it calls the page's update, which passes the factory on to the titles, and
 * these count their stock again.
 */
#include "screens/workshops/ProductContentContainer.h"

#include <algorithm>

#include "app/Events.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "engine/ui/ScrollView.h"
#include "screens/workshops/SlotProduct.h"
#include "screens/workshops/SlotTitleProduct.h"
#include "tables/ResFactoryData.h"
#include "ui/UIHelper.h"

namespace {

constexpr int kColumns = 4;
// Six rows of four, 24 zones, are made at once; after that each step adds one row.
constexpr std::size_t kSeenAtFirst = 6 * kColumns, kWithEach = kColumns;  // zones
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
    // Filtered in a copy that is kept, since addSlots goes on reading it by index in later frames.
    factories_ = DB::ResFactoryData::get()->factories();
    std::erase_if(factories_, [](const DB::TFactoryData* factory) {
        return factory->ItemCategory != item_category::kFactory;
    });
    auto* const view = part<engine::ScrollView>("scrollview");
    view->setShowsBar(false);
    view->removeAllChildren();
    // Sized for all zones before any slot exists. Slots are placed down from the inner height, so
    // it must not change while later rows are being added.
    UIHelper::setScrollViewInnerSize(view, static_cast<int>(factories_.size()), kColumns, kCell,
                                     kGap);
    addSlots(kSeenAtFirst);
}

// Those further down come a few with each frame, so that the page opens at once.
void ProductList::addSlots(std::size_t count) {
    auto* const view = part<engine::ScrollView>("scrollview");
    // shown_ carries on from the call before. With 30 zones the calls stop at 24, 28 and 30, the
    // last one cut short by the size of the list.
    for (const std::size_t end = std::min(shown_ + count, factories_.size()); shown_ < end;
         ++shown_) {
        const auto column = static_cast<float>(shown_ % kColumns);
        const auto line = static_cast<float>(shown_ / kColumns);
        auto* const slot = SlotProduct::create(
            factories_[shown_],
            [page = page_](const DB::TFactoryData& factory) { page->update(factory); });
        // It hangs from its place.
        slot->setPosition(column * (kCell.width + kGap.width),
                          view->innerSize().height - line * (kCell.height + kGap.height));
        view->addChild(slot);
    }
    // Ends the chain; until then each call orders the next one.
    if (shown_ == factories_.size()) return;
    runAction(engine::actions::sequence(
        {engine::actions::delay(0.01f), engine::actions::call([this] { addSlots(kWithEach); })}));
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
        // Product i goes into "slot_i". The first place that the scene lacks ends the loop, so
        // titles_ can be shorter than kProducts.
        engine::Node* const place = find(engine::format("slot_%d", static_cast<int>(i)));
        if (!place) break;
        titles_.push_back(SlotTitleProduct::create(kProducts[i]));
        place->addChild(titles_.back());
    }
    onTap(
        "btn_back", [] { DetailLayerController::getInstance()->close(); }, "SE.UI.Button.Push02");
    // Pieces can become ready while the app is in the background, so all the titles count again on
    // return.
    events::hear(events::onEnterForeground, this, [this] {
        for (SlotTitleProduct* title : titles_) title->setProductCount();
    });
}

// Every title is told, but only the one whose product is the factory's RewardCategory counts
// again.
void ProductContentContainer::update(const DB::TFactoryData& factory) {
    for (SlotTitleProduct* title : titles_) title->updateCount(factory);
}
