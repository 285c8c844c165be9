/*
 * Puts up a small panel with goods just received, over a dimmed screen. Each show() creates the
 * toast, whose init() builds the dimmer, the background, the line and the title; then the goods
 * are added as cards or as one row, and open() hangs the toast on the HUD's popup layer. Entering
 * the scene posts addUi, and a tap on the dimmer leads to close(), which posts removeUi.
 */
#include "screens/rewards/RewardToasts.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/SpineManager.h"
#include "data/Records.h"
#include "screens/rewards/RewardNodes.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace {

// Out of 255, so the screen behind is covered with 60% black.
constexpr uint8_t kDim = 153;
constexpr engine::Size kListPanel{780, 250}, kList{700, 150};
constexpr float kCard = 162, kGap = 10;  // along the list

engine::ImageView* addPicture(engine::Node* parent, const char* name, const char* picture,
                              const engine::Rect& insets) {
    // The part within the insets stretches, and the border keeps its shape. The picture takes no
    // touches, so a tap on it falls through to panel_ and closes the toast.
    auto* const image = engine::ImageView::create(picture, engine::PictureKind::Frame);
    image->setName(name);
    image->setSliced(true);
    image->setCapInsets(insets);
    image->setTakesTouches(false);
    parent->addChild(image);
    return image;
}

// The two overloads let one setRewardList() serve both kinds of list. The entries here are
// pointers and must not be null.
RewardItemSlot* cardOf(const DB::TShopItemData* item) {
    return RewardItemSlot::create(*item, item->Quantity);
}

RewardItemSlot* cardOf(const DB::TRewardItemData& item) {
    return RewardItemSlot::create(item, item.Quantity);
}

}  // namespace

// --- what all have in common ---

bool SimpleRewardNotiBase::init() {
    if (!Screen::init()) return false;
    const engine::Size screen = SceneHudManager::getInstance()->getPlayGameHudSize();
    panel_ = engine::Panel::create();
    panel_->setBackgroundColor({0, 0, 0});
    panel_->setBackgroundOpacity(kDim);
    // Keeps the tap that closes the toast from also working on what lies behind it.
    panel_->setSwallowsTouches(true);
    panel_->setSize(screen);
    addChild(panel_, 0, "reward_panel");
    onTap(panel_, [this] { close(); });

    background_ = addPicture(panel_, "reward_bg", "res/dev/ui/common/base/img/img_bg_ressult.png",
                             {40, 40, 560, 280});
    background_->setPosition(middleOf(panel_));
    line_ = engine::Node::create();
    line_->setSize({300, 25});
    line_->setAnchor({0.5f, 1});
    background_->addChild(line_);
    line_->setPositionFraction({0.5f, 0.8f});
    auto* const stroke = addPicture(
        line_, "line", "res/dev/ui/common/base/img/img_line_white_01.png", {8, 2, 74, 2});
    stroke->setSize({300, 6});
    stroke->setPosition(middleOf(line_));
    title_ = engine::Text::create(directText("ui_0044_01"), languageFont(), 34);
    title_->setAnchor({0.5f, 0});
    line_->addChild(title_);
    title_->setPositionFraction({0.5f, 0.85f});
    if (engine::Skeleton* figure = SpineManager::getInstance()->addAnimation(
            title_, "res/local/spine/scene_collected/", "create", false)) {
        figure->setName("scene_collected");
        figure->setPosition(middleOf(title_));
    }
    return true;
}

void SimpleRewardNotiBase::onEnter() {
    Screen::onEnter();
    events::post(events::addUi, static_cast<engine::Node*>(this));
}

void SimpleRewardNotiBase::close() {
    background_->stopAllActions();
    // The toast doesn't remove itself; that is left to whoever handles this event.
    events::post(events::removeUi, static_cast<engine::Node*>(this));
}

void SimpleRewardNotiBase::open() {
    SceneHudManager::getInstance()->addChild(this, SceneHudManager::Popup);
}

// --- the three of them ---

bool SimpleRewardItems::init() {
    if (!SimpleRewardNotiBase::init()) return false;
    background_->setSize(kListPanel);
    line_->setPositionFraction({0.5f, 0.8f});
    title_->setPositionFraction({0.5f, 0.65f});
    list_ = engine::ScrollView::create();
    list_->setName("scrollview");
    list_->setDirection(engine::ScrollView::Direction::Horizontal);
    list_->setBounces(true);
    list_->setClips(true);
    list_->setShowsBar(false);
    list_->setAnchor({0.5f, 0});
    list_->setSize(kList);
    background_->addChild(list_);
    // The list takes touches for its scrolling, so taps on it need this to reach close() as well.
    onTapAnywhere(panel_, list_, [this] { close(); });
    // In a panel 250 high the list reaches from 12.5 to 162.5 and stays below the line's node,
    // which spans 175 to 200.
    list_->setPositionFraction({0.5f, 0.05f});
    return true;
}

template <class Goods>
void SimpleRewardItems::setRewardList(const std::vector<Goods>& items) {
    // Few things lie in the middle, many scroll.
    const float all = static_cast<float>(items.size()) * (kCard + kGap) - kGap;
    // With a step of 172, three cards need 506 and the list is just as wide; five need 850, so it
    // stays at 700 and scrolls. No items give -10, which is raised to the width of one card.
    list_->setSize({std::clamp(all, kCard, kList.width), kList.height});
    fillList(
        list_, items, [](const Goods& item) { return cardOf(item); }, kGap);
    AudioManager::getInstance()->playSe("SE.UI.Slot.GetItem");
    // Opened here, so the show() of a list doesn't call open() as those of the single rows do.
    open();
}

SimpleRewardItems* SimpleRewardItems::show(const std::vector<DB::TShopItemData*>& items) {
    auto* const toast = engine::create<SimpleRewardItems>();
    toast->setRewardList(items);
    return toast;
}

SimpleRewardItems* SimpleRewardItems::show(const std::vector<DB::TRewardItemData>& items) {
    auto* const toast = engine::create<SimpleRewardItems>();
    toast->setRewardList(items);
    return toast;
}

namespace {

void addRow(engine::Node* background, RewardRow* row) {
    const engine::Size size = background->size();
    // The row's origin is its left end: on a background 640 wide it begins at 160. The background
    // must have its final size by now.
    row->setPosition(size.width * 0.25f, size.height * 0.42f);
    background->addChild(row);
    AudioManager::getInstance()->playSe("SE.UI.Notice.Message");
}

}  // namespace

SimpleRewardProperty* SimpleRewardProperty::show(int property, int quantity) {
    auto* const toast = engine::create<SimpleRewardProperty>();
    toast->setRewardData(property, quantity);
    toast->open();
    return toast;
}

// To be called once for a toast, as each call adds another row at the same spot.
void SimpleRewardProperty::setRewardData(int property, int quantity) {
    auto* const row = RewardPropertyItem::create();
    row->setProperty(property, quantity);
    addRow(background_, row);
}

SimpleRewardBasic* SimpleRewardBasic::show(const std::string& icon, int quantity) {
    auto* const toast = engine::create<SimpleRewardBasic>();
    toast->setRewardData(icon, quantity);
    toast->open();
    return toast;
}

void SimpleRewardBasic::setRewardData(const std::string& icon, int quantity) {
    auto* const row = RewardBasicItem::create();
    row->setItemData(icon, quantity);
    addRow(background_, row);
}
