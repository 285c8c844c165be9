/*
 * Shows a short text in a bubble over a HUD-sized root that catches the next touch. open() adds
 * the tip with its bubble hidden; one of the setText calls must follow, which measures the text,
 * sizes and places the bubble and reveals it. Entering the scene posts addUi and a touch posts
 * removeUi, so the tip announces its end by event and doesn't detach itself.
 */
#include "ui/ContainerTip.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "data/VisibleRect.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr float kWider = 1.1f, kHigher = 1.2f;
constexpr float kEdge = 12;  // kept free at the screen's side
constexpr float kHighest = 130;
constexpr float kBelow = 4, kInward = 14;  // from its button
constexpr float kRim = 0.25f;  // the picture is that much higher, above and below

}  // namespace

ContainerTip* ContainerTip::open() {
    auto* const tip = create();
    SceneHudManager::getInstance()->addChild(tip, SceneHudManager::Popup);
    AudioManager::getInstance()->playSe("SE.UI.Menu.ShowUp");
    return tip;
}

bool ContainerTip::init() {
    if (!Layer::init()) return false;
    setName("ContainerTip");
    engine::Node* const layout =
        Torvo::LightCSLoader::getInstance()->createNode("res/dev/csb/notice/container_noti.csb");
    if (!layout) return false;
    auto* const root = layout->find<engine::Widget>("root");
    bubble_ = layout->find<engine::ImageView>("bg");
    label_ = layout->find<engine::Text>("label");
    if (!root || !bubble_ || !label_) return false;
    root->setSize(SceneHudManager::getInstance()->getPlayGameHudSize());
    root->setTakesTouches(true);
    root->setSwallowsTouches(true);
    root->setTouchHandler(onEnded([this] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        removeNoti();
    }));
    bubble_->setSliced(true);
    bubble_->setAdaptsToPicture(false);
    bubble_->setIgnoresAnchor(false);
    bubble_->setVisible(false);
    label_->setFont(languageFont());
    addChild(layout);
    return true;
}

void ContainerTip::onEnter() {
    Layer::onEnter();
    addNoti();
}

// Clears the flag at each entry, so that a tip that comes back into a scene can be removed again.
void ContainerTip::addNoti() {
    removed_ = false;
    events::post<engine::Node>(events::addUi, this);
}

void ContainerTip::removeNoti() {
    // A second touch before the tip is gone must not post removeUi twice.
    if (removed_) return;
    removed_ = true;
    events::post<engine::Node>(events::removeUi, this);
}

void ContainerTip::setText(const std::string& text, const engine::Node* button) {
    const float width = SceneHudManager::getInstance()->getPlayGameHudSize().width;
    const engine::Vec2 left = toNodeSpace(button->toWorldSpace({}));
    const engine::Vec2 right = toNodeSpace(button->toWorldSpace({button->size().width, 0}));
    // The sum compares the button's middle with the HUD's. At width 1000 a button from 700 to 800
    // gives 1500, so the bubble's right edge is at 786 and it grows leftwards; one from 100 to 200
    // puts the left edge at 114, with 872 of room.
    if (left.x + right.x >= width) {
        setText(text, right - engine::Vec2{kInward, 0});
    } else {
        bubble_->setAnchor({0, 1});
        show(text, left + engine::Vec2{kInward, 0}, width - left.x - 2 * kInward);
    }
    // Only after show() does the bubble have its final height. At height 100 its top hangs 4 + 25
    // below the button's lower edge.
    bubble_->setPositionY(left.y - kBelow - bubble_->size().height * kRim);
}

void ContainerTip::setText(const std::string& text, engine::Vec2 corner) {
    bubble_->setAnchor({1, 1});
    show(text, corner, corner.x);
}

void ContainerTip::show(const std::string& text, engine::Vec2 corner, float room) {
    // The bubble is wider than its text, so the limit is divided first: 872 of room leaves (872 -
    // 12) / 1.1, about 781, for the text.
    label_->setLimits({(room - kEdge) / kWider, kHighest});  // a long text takes more lines
    label_->setText(text);
    const engine::Size size = label_->size();
    bubble_->setSize({size.width * kWider, size.height * kHigher});
    bubble_->setPosition(corner);
    bubble_->setVisible(true);
    anchorInMiddle(label_);
    label_->setPosition(middleOf(bubble_));
}

void ContainerTip::setTextTouchPoint(const std::string& text, engine::Vec2 touch) {
    const engine::Size window = VisibleRect::getVisibleRect().size;
    const engine::Size hud = SceneHudManager::getInstance()->getPlayGameHudSize();
    // Takes off half of what the window has more than the HUD: with 1200 against 1000 a touch at x
    // 500 becomes 400.
    setText(text,
            touch - engine::Vec2{window.width - hud.width, window.height - hud.height} * 0.5f);
}
