/*
 * Shows a table of the workshops that make one product, with zone, quantity and time for a piece.
 * init keeps the product, and fill picks the matching rows, stacks one line for each in the scroll
 * view and puts a heading above it. Heading and rows are the same kind of line, so their columns
 * agree.
 */
#include "screens/workshops/PopupProductDetailList.h"

#include "app/Ids.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "tables/ResFactoryData.h"
#include "ui/Labels.h"
#include "ui/UIHelper.h"

namespace {

constexpr engine::Size kLine{600, 35};
constexpr float kMargin = 53, kHeadAbove = 44;  // beside and over the list

// A line of the table. It hangs from its place.
class NodeDetailProduct : public Screen {
public:
    static NodeDetailProduct* create(const std::string& zone, const std::string& quantity,
                                     const std::string& time) {
        auto* const line = engine::create<NodeDetailProduct>();
        line->setText(1, zone);
        line->setText(2, quantity);
        line->setText(3, time);
        return line;
    }
    bool init() override {
        return Screen::init() && load("res/dev/csb/menu/product/popup/node_info.csb");
    }
    void setText(int column, const std::string& text) {
        // Columns count from 1: column 2 is written to "label_02".
        part<engine::Text>(engine::format("label_%02d", column))->setText(text);
    }
};

const char* titleOf(int product) {
    switch (product) {
        case property::kDungeonKey:
            return "ui_0086_01";
        case property::kRuby:
            return "ui_0086_02";
        case property::kBuildStone:
            return "ui_0086_03";
        default:
            return "";
    }
}

}  // namespace

bool PopupProductDetailList::init(int product) {
    product_ = product;
    setName("PopupProductDetailList");
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/menu/product/popup/popup_factory_list.csb", this, 0);
}

void PopupProductDetailList::fill() {
    setTexts({{"label_title", titleOf(product_)}});
    // A copy of the list, so the filter below leaves the table's own whole. The rows pointed to
    // are still the table's.
    std::vector<DB::TFactoryData*> factories = DB::ResFactoryData::get()->factories();
    std::erase_if(factories, [this](const DB::TFactoryData* factory) {
        return factory->ItemCategory != item_category::kFactory ||
               factory->RewardCategory != product_;
    });
    auto* const view = part<engine::ScrollView>("scrollview");
    view->removeAllChildren();
    view->setShowsBar(false);
    // The inner size must be set before y is read from it. With an inner height of 350 the first
    // lines hang at 350, 315 and 280.
    UIHelper::setScrollViewInnerSize(view, static_cast<int>(factories.size()), 1, kLine, {});
    float y = view->innerSize().height;
    for (const DB::TFactoryData* factory : factories) {
        auto* const line = NodeDetailProduct::create(
            engine::fill(directText("data_0022"), factory->Zone),
            engine::format("%d", factory->Quantity),
            TimeManager::getInstance()->getTimeString(factory->ProductionTime));
        line->setPosition(kMargin, y);
        view->addChild(line);
        y -= kLine.height;
    }
    // The heading joins the view's parent and not the view, so it stays put while the lines
    // scroll. For a view at height 100 that is 400 tall, it hangs at 100 + 400 + 44 = 544.
    auto* const head =
        NodeDetailProduct::create("", directText("ui_0086_04"), directText("ui_0086_05"));
    head->setPosition(view->position() + engine::Vec2{kMargin, view->size().height + kHeadAbove});
    view->parent()->addChild(head);

    background_->setTakesTouches(false);
    onTapAnywhere(root_, view, [this] { closePopup(); });
    show(InOut);
}
