/*
 * Keeps a column of icons that an arrow button opens in full or closes to a set number of cells.
 * Each icon added or removed lays the column out anew and leaves it open. The left and right menus
 * fill themselves on entry while they are empty, and must set the cell size before the first icon,
 * since the layout is reckoned from it. News marks the arrow only while the menu is closed.
 */
#include "hud/ScrollMenu.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/SpineManager.h"
#include "hud/BuffIcons.h"
#include "tables/AdvertiseData.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"
#include "ui/PlayParts.h"

namespace {

constexpr engine::Size kMargin{10, 10}, kCell{65, 62};
constexpr engine::Vec2 kMiddleTop{0.5f, 1};

constexpr char kArrow[] = "res/dev/ui/navigator/img/img_btn_scroll_down_01.png",
               kArrowWithNews[] = "res/dev/ui/navigator/img/img_btn_scroll_down_02.png";

RightScrollMenu::VideoIcon& videoIcon() {
    // Made at first use and shared by all right menus; until setVideoIcon fills it, it is empty
    // and no video icons are added.
    static RightScrollMenu::VideoIcon maker;
    return maker;
}

}  // namespace

bool ScrollMenu::init() {
    if (!Node::init()) return false;
    engine::Node* const layout = Torvo::LightCSLoader::getInstance()->createNode(
        "res/dev/csb/mode/stage/scroll_menu/node_scroll_menu.csb");
    if (!layout) return false;
    clipping_ = layout->find("clipping");
    container_ = layout->find("container");
    background_ = layout->find("bg");
    auto* const button = layout->find<engine::Widget>("btn_arrow");
    arrow_ = layout->find<engine::Sprite>("icon_arrow");
    if (!clipping_ || !container_ || !background_ || !button || !arrow_) return false;
    button_ = button;
    // Hung by the middle of their top edge, both can be placed at the column's upper end and grow
    // downwards from there.
    for (engine::Node* node : {container_, background_}) {
        node->setIgnoresAnchor(false);
        node->setAnchor(kMiddleTop);
    }
    glow_ = SpineManager::getInstance()->addAnimation(
        arrow_, "res/local/spine/ui/btn_arrow_scrolldown/", "arrow_scrolldown_idle", true);
    if (glow_) {
        glow_->setPosition(middleOf(arrow_));
        glow_->setScale(0.45f);  // made for larger buttons
        glow_->setVisible(false);
    }
    button->setTouchHandler(onEnded([this] {
        if (open_) {
            closeScrollMenu();
        } else {
            // This must come before opening, because setNoticeIcon does nothing while the menu is
            // open and the mark would stay.
            setNoticeIcon(false);
            openScrollMenu();
        }
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
    }));
    addChild(layout);
    return true;
}

engine::Size ScrollMenu::columnFor(int cells) const {
    // Each cell brings the margin below it, and one more lies on top: three cells of 65 x 62 make
    // 85 x 226, as 10 + 3 * 72.
    return {cell_.width + 2 * kMargin.width,
            kMargin.height + static_cast<float>(cells) * (cell_.height + kMargin.height)};
}

// What lies below the column's end is hidden rather than cut: cells end where the column does, so
// it looks the same, and costs nothing.
void ScrollMenu::setClipping(int cells) {
    const engine::Size size = columnFor(cells);
    clipping_->setSize(size);
    background_->setSize(size);
    for (engine::Node* node : {background_, container_})
        node->setPosition(size.width / 2, size.height);
    // The button moves with the column's lower end, so it sits lower when the menu is open and
    // more cells show.
    button_->setPosition(0, -size.height);
    for (int i = 0; i < static_cast<int>(icons_.size()); ++i) icons_[i]->setVisible(i < cells);
}

void ScrollMenu::layOut() {
    const engine::Size size = columnFor(static_cast<int>(icons_.size()));
    container_->setSize(size);
    // With three cells of height 62 the centres lie at 185, 113 and 41, which leaves a margin of
    // 10 at the bottom.
    float y = size.height - kMargin.height - cell_.height / 2;
    for (engine::Node* icon : icons_) {
        icon->setPosition(size.width / 2, y);
        y -= cell_.height + kMargin.height;
    }
    // This shows the icons again that a closed menu had hidden, so whoever wants the menu closed
    // must close it after the last change.
    openScrollMenu();
}

void ScrollMenu::addObject(engine::Node* icon) {
    container_->addChild(icon);
    icons_.push_back(icon);
    layOut();
}

void ScrollMenu::removeObject(engine::Node* icon) {
    const auto found = std::find(icons_.begin(), icons_.end(), icon);
    if (found != icons_.end()) {
        // The icon leaves the list before its parent lets go of it, so icons_ doesn't keep a
        // pointer to a node that may be gone.
        icons_.erase(found);
        icon->removeFromParent();
    }
    layOut();
}

void ScrollMenu::openScrollMenu() {
    open_ = true;
    setClipping(static_cast<int>(icons_.size()));
    arrow_->setRotation(180);
}

void ScrollMenu::closeScrollMenu() {
    open_ = false;
    setClipping(closedCount_);
    arrow_->setRotation(0);
}

void ScrollMenu::setNoticeIcon(bool on) {
    if (open_) return;
    arrow_->setFrame(on ? kArrowWithNews : kArrow);
    if (glow_) glow_->setVisible(on);
}

void ScrollMenu::addParts(std::initializer_list<const char*> names) {
    // A name for which make returns null is passed over, and the column has no gap there.
    for (const char* name : names)
        if (engine::Node* const icon = play_parts::make(name)) addObject(icon);
}

// --- left ---

void LeftScrollMenu::onEnter() {
    ScrollMenu::onEnter();
    if (isEmpty()) addMenus();
    // Posted on each entry, and after addMenus, so that icons made just now are already in place
    // when it goes out.
    events::post(events::buffUpdateState);
}

void LeftScrollMenu::addMenus() {
    setViewObjectCount(3);
    setObjectSize(kCell);
    for (const NormalBuffObject::Kind& kind : NormalBuffObject::kKinds)
        addObject(NormalBuffObject::create(kind));
    addParts({"PassiveBuffObject"});
    auto* const ofTheDay = EventBuffContainer::create();
    ofTheDay->setDelegate(this);
    // A child of the menu itself and not of the column, so it takes up no cell.
    addChild(ofTheDay);
    events::hear(events::noticeScrollLeftMenu, this, [this] { setNoticeIcon(true); });
    // Lessons begin and end: the switches look different there.
    events::hear(events::hudState, this, [](auto&&...) { events::post(events::buffUpdateState); });
}

// --- right ---

void RightScrollMenu::setVideoIcon(VideoIcon maker) {
    videoIcon() = std::move(maker);
}

void RightScrollMenu::onEnter() {
    ScrollMenu::onEnter();
    if (isEmpty()) addMenus();
}

void RightScrollMenu::addMenus() {
    setViewObjectCount(2);
    setObjectSize(kCell);
    addAdView();
    addParts({"QuestButton", "LetterBoxButton", "EcoModeButton"});
    // Adding icons has left the menu open. Closing it here makes it start short, and lets the
    // notice event mark the arrow.
    closeScrollMenu();
    events::hear(events::noticeScrollRightMenu, this, [this] { setNoticeIcon(true); });
}

void RightScrollMenu::addAdView() {
    if (!videoIcon()) return;
    // Each video gets its own icon, ahead of the buttons; one for which the maker returns null is
    // left out.
    for (DB::TAdvertiseData* video : DB::AdvertiseData::get()->videos())
        if (engine::Node* const icon = videoIcon()(*video)) addObject(icon);
}
