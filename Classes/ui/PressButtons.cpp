/*
 * Swaps and scales the faces of a button in its three press-state callbacks, so a look is complete
 * as soon as the state changes. The zooming variant runs the same callbacks first and then sets
 * its caption to match. The holder builds such a button, a caption and a blank overlay from a
 * layout button, and puts them into the parent of that button, not under itself. Its setters pass
 * their values on to these parts and do nothing until setButton has built them.
 */
#include "ui/PressButtons.h"

#include "engine/actions/Action.h"
#include "ui/ColorHelper.h"
#include "ui/Labels.h"

// --- TorvoUIButton ---

bool TorvoUIButton::init() {
    if (!Button::init()) return false;
    // Fractions of the size, so a button of 200 by 80 gives (2, 44) for the icon and (188, 44) for
    // the text.
    iconPosition_ = {0.01f, 0.55f};
    textPosition_ = {0.94f, 0.55f};
    return true;
}

void TorvoUIButton::scaleFaces(float scale) {
    normalRenderer_->setScale(scale);
    pressedRenderer_->setScale(scale);
    if (!titleText().empty()) title()->setScale(scale);
}

void TorvoUIButton::onPressStateChangedToNormal() {
    normalRenderer_->setVisible(true);
    pressedRenderer_->setVisible(false);
    disabledRenderer_->setVisible(false);
    setGreyFace(false);
    scaleFaces(1);
}

// Without a pressed picture the normal face stays visible and is the one seen to grow; with one it
// is hidden. A zoom scale of 0.1 gives a factor of 1.1.
void TorvoUIButton::onPressStateChangedToPressed() {
    normalRenderer_->setVisible(!pressedLoaded_);
    pressedRenderer_->setVisible(true);
    disabledRenderer_->setVisible(false);
    setGreyFace(false);
    scaleFaces(1 + zoomScale_);
}

// A disabled picture replaces the normal one. Without it the normal picture is turned grey, which
// the other two states undo.
void TorvoUIButton::onPressStateChangedToDisabled() {
    if (disabledLoaded_) {
        normalRenderer_->setVisible(false);
        disabledRenderer_->setVisible(true);
    } else if (normalLoaded_) {
        setGreyFace(true);
    }
    pressedRenderer_->setVisible(false);
    normalRenderer_->setScale(1);
    pressedRenderer_->setScale(1);
}

// --- ZoomButton ---

bool ZoomButton::init() {
    if (!TorvoUIButton::init()) return false;
    // Set after the base init, so that it overrides a zoom scale given there.
    zoomScale_ = 0;
    return true;
}

// Sets the place as well as the scale: on a button of 200 by 100 the caption goes to (100, 55),
// whatever position it had before.
void ZoomButton::placeCaption(float scale) {
    engine::Node* caption = childByName("lb_text");
    if (!caption) return;
    caption->setScale(scale);
    caption->setPosition({size().width * 0.5f, size().height * 0.55f});
}

void ZoomButton::onPressStateChangedToNormal() {
    TorvoUIButton::onPressStateChangedToNormal();
    if (pressedLoaded_) placeCaption(1);
}

void ZoomButton::onPressStateChangedToPressed() {
    TorvoUIButton::onPressStateChangedToPressed();
    if (pressedLoaded_) placeCaption(1 + zoomScale_);
}

void ZoomButton::onPressStateChangedToDisabled() {
    TorvoUIButton::onPressStateChangedToDisabled();
    placeCaption(1);
}

// --- ZoomActionButton ---

ZoomActionButton* ZoomActionButton::replace(engine::Button* source) {
    // Checked before anything is created, so a failed call leaves the layout as it was.
    if (!source || !source->parent()) return nullptr;
    ZoomActionButton* holder = create();
    source->parent()->addChild(holder);
    holder->setButton(source);
    return holder;
}

// Copies what it needs from source before source leaves its parent. Of its children only "lb_text"
// is made anew; the others go with it.
void ZoomActionButton::setButton(engine::Button* source) {
    if (!source || !source->parent()) return;
    using engine::PictureKind;
    button_ = ZoomButton::create();
    button_->setName(source->name());
    button_->setAnchor(source->anchor());
    button_->setPosition(source->position());
    button_->setTakesTouches(source->takesTouches());
    button_->loadNormal(source->normalPicture(), PictureKind::Frame);
    button_->loadPressed(source->pressedPicture(), PictureKind::Frame);
    button_->loadDisabled(source->disabledPicture(), PictureKind::Frame);
    // Comes before the size, so that the layout's size counts and not the picture's.
    button_->setAdaptsToPicture(false);
    button_->setSize(source->size());
    button_->setSwallowsTouches(false);

    if (auto* old = source->childByName<engine::Text>("lb_text")) {
        // Starts empty: the old text is not copied and has to come through setString.
        caption_ = makeLabel("", old->fontSize(), OUTLINE_GRAY_COLOR);
        caption_->setName("lb_text");
        caption_->setAnchor(old->anchor());
        caption_->setPosition(old->position());
        caption_->setTextColor(old->label()->textColor());
        caption_->setAlignment(old->label()->alignmentX(), old->label()->alignmentY());
        // Keeps the text inside the face: 200 by 50 leaves 176 by 40.
        caption_->setLimits({source->size().width * 0.88f, source->size().height * 0.8f});
        button_->addChild(caption_);
    }

    overlay_ = engine::Button::create(kBlankFrame, kBlankFrame, kBlankFrame, PictureKind::Frame);
    overlay_->setSliced(true);
    overlay_->setSize(source->size());
    overlay_->setAnchor(source->anchor());
    overlay_->setPosition(source->position());
    overlay_->setTakesTouches(true);

    engine::Node* parent = source->parent();
    // Both have depth 0, so the order of adding puts the overlay below the button.
    parent->addChild(overlay_, 0);
    parent->addChild(button_, 0);
    // Last, because parent, size and place are read from source until here.
    source->removeFromParent();
}

void ZoomActionButton::setString(const std::string& text) {
    if (caption_) caption_->setText(text);
}
void ZoomActionButton::setTextureNoraml(const std::string& frame) {
    if (button_) button_->loadNormal(frame, engine::PictureKind::Frame);
}
void ZoomActionButton::setTexturePressed(const std::string& frame) {
    if (button_) button_->loadPressed(frame, engine::PictureKind::Frame);
}
void ZoomActionButton::setPressedActionEnabled(bool enabled) {
    if (button_) button_->setZoomsWhenPressed(enabled);
}
void ZoomActionButton::setZoomScale(float scale) {
    if (button_) button_->setZoomScale(scale);
}

// The overlay can have a handler of its own, so that a tap on a switched-off button is answered
// too. Without a target the handler is dropped.
void ZoomActionButton::addTouchEventListener(engine::Widget::TouchHandler handler, bool onOverlay) {
    engine::Button* target = onOverlay ? overlay_ : button_;
    if (target) target->setTouchHandler(std::move(handler));
}

// Hands the touches to one of the two: on, the button takes them and the overlay does not; off,
// the reverse, with the button in grey. The overlay needs no check, since setButton makes both.
void ZoomActionButton::setTouchEnabled(bool enabled) {
    if (!button_) return;
    button_->setTakesTouches(enabled);
    button_->setBright(enabled);
    overlay_->setTakesTouches(!enabled);
    if (enabled)
        Color::ColorHelper::releaseShaderProgram(button_);
    else
        Color::ColorHelper::setGrayScaleShaderProgram(button_);
}

void ZoomActionButton::setBright(bool bright) {
    if (button_) button_->setBright(bright);
}
void ZoomActionButton::setSwallowTouches(bool swallow) {
    if (button_) button_->setSwallowsTouches(swallow);
}
void ZoomActionButton::setOpacity(uint8_t opacity) {
    if (button_) button_->setOpacity(opacity);
}
// The action moves the button, not the holder. Null means that there is no button and nothing was
// started.
engine::Action* ZoomActionButton::runAction(engine::Action* action) {
    return button_ ? button_->runAction(action) : nullptr;
}
void ZoomActionButton::addBtnChild(engine::Node* node) {
    if (button_) button_->addChild(node);
}
engine::Size ZoomActionButton::getButtonSize() const {
    return button_ ? button_->size() : engine::Size::ZERO;
}

// The overlay goes along, or a hidden button would still take touches. The holder's own visibility
// stays unchanged.
void ZoomActionButton::setVisible(bool visible) {
    if (!button_) return;
    button_->setVisible(visible);
    overlay_->setVisible(visible);
}
