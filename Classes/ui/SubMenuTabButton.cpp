/*
 * Builds a tab from one button that carries an icon, a caption and a lock cover, and keeps these
 * parts in place. createTabMenu makes them; the loaders and setters then change pictures, sizes
 * and places. Places are worked out from the button's size at the time of the call, so the size
 * should be set first and the parts placed after it. They are also stored, so that uiResetPosition
 * can restore them. Locking shows the cover but leaves the button taking touches, so whoever
 * handles a press has to ask isLockedButton.
 */
#include "ui/SubMenuTabButton.h"

#include "app/SpineManager.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

using engine::PictureKind;

bool SubMenuTabButton::init() {
    if (!Node::init()) return false;
    // This has to run before setup: it zeroes the stored places of icon and caption, which
    // createTabMenu fills.
    initalize();
    setup();
    return true;
}

void SubMenuTabButton::initalize() {
    locked_ = false;
    lockedNotice_.clear();
    animation_ = nullptr;
    iconPosition_ = textPosition_ = engine::Vec2::ZERO;
}

void SubMenuTabButton::createTabMenu() {
    button_ = engine::Button::create(kBlankFrame, kBlankFrame, kBlankFrame, PictureKind::Frame);
    button_->setPosition(middleOf(this));
    button_->setTakesTouches(true);
    button_->setSliced(true);

    icon_ = engine::ImageView::create(kBlankFrame, PictureKind::Frame);
    icon_->setSliced(true);
    icon_->setTakesTouches(false);
    button_->addChild(icon_);
    setIconMiddle();

    label_ = makeLabel("", 24);
    button_->addChild(label_);
    setTextMiddle();

    lockPanel_ = engine::Panel::create();
    lockPanel_->setVisible(false);
    lockPanel_->setTakesTouches(false);
    anchorInMiddle(lockPanel_);
    // The shade has the shape of the tab: its picture in black.
    lockShade_ = engine::ImageView::create(kBlankFrame, PictureKind::Frame);
    lockShade_->setSliced(true);
    lockShade_->setColor({0, 0, 0});
    // 102 of 255 makes the black shade 40 per cent opaque.
    lockShade_->setOpacity(102);
    lockPanel_->addChild(lockShade_);
    lockIcon_ = engine::Sprite::createWithFrame("res/dev/ui/common/icon/img/icon_locked_02.png");
    lockPanel_->addChild(lockIcon_);
    // It uses the panel, the shade and the lock, so it can run only when all three exist.
    coverButton();

    // The highest order keeps the cover above the icon and the caption.
    button_->addChild(lockPanel_, INT_MAX);
    addChild(button_);
}

// Fits the cover to the button after a change of its size or normal picture. It also puts the lock
// back in the middle, so setLockedIconLeft or setLockedIconRight has to come after loadNormal and
// setButtonSize. The icon and the caption are not moved.
void SubMenuTabButton::coverButton() {
    lockPanel_->setSize(button_->size());
    lockPanel_->setPosition(middleOf(button_));
    lockShade_->setSize(button_->size());
    lockShade_->setPosition(middleOf(lockPanel_));
    setLockedIconMiddle();
}

void SubMenuTabButton::loadNormal(const std::string& picture, PictureKind kind) {
    button_->loadNormal(picture, kind);
    lockShade_->load(picture, kind);
    coverButton();
}
void SubMenuTabButton::loadPressed(const std::string& picture, PictureKind kind) {
    button_->loadPressed(picture, kind);
}
void SubMenuTabButton::loadDisabled(const std::string& picture, PictureKind kind) {
    button_->loadDisabled(picture, kind);
}
void SubMenuTabButton::setButtonSize(engine::Size size) {
    button_->setSize(size);
    coverButton();
}

// --- icon, caption and lock, by their place in the button's width ---

namespace {

// Both sides get the same margin: in a button 200 wide, the edges lie at 12 and 188.
constexpr float kLeft = 0.06f, kCenter = 0.5f, kRight = 0.94f;

// At the sides a part hangs by its outer edge, otherwise by its middle. Comparing floats exactly
// works because the callers pass these same constants; a value such as 0.3 would get the middle
// anchor.
engine::Vec2 anchorAt(float x) {
    return {x == kLeft ? 0.0f : x == kRight ? 1.0f : 0.5f, 0.5f};
}

engine::Vec2 placeIn(const engine::Node* box, float x, float y) {
    return {box->size().width * x, box->size().height * y};
}

}  // namespace

void SubMenuTabButton::placeIcon(float x) {
    icon_->setAnchor(anchorAt(x));
    // The icon sits a little above the middle: at 54 in a button 100 high.
    setIconPosition(placeIn(button_, x, 0.54f));
}
void SubMenuTabButton::placeText(float x, engine::AlignX align) {
    label_->setAnchor(anchorAt(x));
    label_->setAlignment(align, engine::AlignY::Center);
    setTextPosition(placeIn(button_, x, 0.54f));
}
void SubMenuTabButton::placeLock(float x) {
    lockIcon_->setAnchor(anchorAt(x));
    lockPosition_ = placeIn(lockPanel_, x, 0.5f);
    lockIcon_->setPosition(lockPosition_);
}

void SubMenuTabButton::setIcon(const std::string& frame, engine::Size size) {
    loadIcon(icon_, frame, size == engine::Size{1, 1} ? frameSize(frame) : size);
    icon_->setVisible(true);
    // A new icon goes back to the middle, so setIconLeft or setIconRight has to come after
    // setIcon.
    setIconMiddle();
}
void SubMenuTabButton::setIconMiddle() {
    placeIcon(kCenter);
}
void SubMenuTabButton::setIconLeft() {
    placeIcon(kLeft);
}
void SubMenuTabButton::setIconRight() {
    placeIcon(kRight);
}
// Keeps the stored place and changes the anchor alone. A later setIconLeft, setIconMiddle or
// setIconRight replaces both.
void SubMenuTabButton::setIconAnchorPoint(engine::Vec2 anchor) {
    icon_->setAnchor(anchor);
    icon_->setPosition(iconPosition_);
}
void SubMenuTabButton::setIconPosition(engine::Vec2 position) {
    iconPosition_ = position;
    icon_->setPosition(position);
}

void SubMenuTabButton::setString(const std::string& text) {
    label_->setText(text);
}
void SubMenuTabButton::setFontSize(int size) {
    label_->setFontSize(static_cast<float>(size));
}
void SubMenuTabButton::setTextMiddle() {
    placeText(kCenter, engine::AlignX::Center);
}
void SubMenuTabButton::setTextLeft() {
    placeText(kLeft, engine::AlignX::Left);
}
void SubMenuTabButton::setTextRight() {
    placeText(kRight, engine::AlignX::Right);
}
void SubMenuTabButton::setTextAnchorPoint(engine::Vec2 anchor) {
    label_->setAnchor(anchor);
    label_->setPosition(textPosition_);
}
void SubMenuTabButton::setTextPosition(engine::Vec2 position) {
    textPosition_ = position;
    label_->setPosition(position);
}

void SubMenuTabButton::setIconLocked(const std::string& frame) {
    lockIcon_->setFrame(frame);
}
void SubMenuTabButton::setLockedIconMiddle() {
    placeLock(kCenter);
}
void SubMenuTabButton::setLockedIconLeft() {
    placeLock(kLeft);
}
void SubMenuTabButton::setLockedIconRight() {
    placeLock(kRight);
}

void SubMenuTabButton::enableLockedButton(bool locked) {
    locked_ = locked;
    lockPanel_->setVisible(locked);
}

// Asking has an effect: each call on a locked tab shows the notice, so ask once for a press.
bool SubMenuTabButton::isLockedButton() const {
    if (locked_) SimpleNotification::getInstance()->showNoti(lockedNotice_);
    return locked_;
}

// --- the press animation and the rest ---

void SubMenuTabButton::addSpineAnimation(const std::string& directory) {
    // The first animation stays: a later call with another directory changes nothing.
    if (animation_ || directory.empty()) return;
    animation_ = SpineManager::getInstance()->addAnimation(button_, directory);
}

void SubMenuTabButton::playAnimation(int, const std::string& name, bool loop) {
    if (!animation_) return;
    animation_->stopAllActions();
    // With one track in use, a new animation takes the place of the running one.
    animation_->setAnimation(0, name, loop);
}

// The middles of the button and the cover are worked out afresh, while icon, caption and lock
// return to their stored places.
void SubMenuTabButton::uiResetPosition() {
    button_->setPosition(middleOf(this));
    lockPanel_->setPosition(middleOf(button_));
    lockIcon_->setPosition(lockPosition_);
    icon_->setPosition(iconPosition_);
    label_->setPosition(textPosition_);
    if (animation_) animation_->setPosition(middleOf(button_));
}

void SubMenuTabButton::setTouchEnabled(bool enabled) {
    button_->setTakesTouches(enabled);
    button_->setBright(enabled);
}
void SubMenuTabButton::setSwallowTouches(bool swallow) {
    button_->setSwallowsTouches(swallow);
}
void SubMenuTabButton::addTouchEventListener(engine::Widget::TouchHandler handler) {
    button_->setTouchHandler(std::move(handler));
}

void SubMenuTabButton::onExit() {
    if (animation_) animation_->stopAllActions();
    Node::onExit();
}
