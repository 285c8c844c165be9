/*
 * Builds a button face with an icon and a text, and behind it a blank overlay button that takes
 * the touches while the face is disabled. Setters that move, size or hide the face do the same to
 * the overlay, so that both cover the same area. updateUIPosition places the icon, and fitText
 * gives the text the room that is left; a new size or icon makes the text be fitted again.
 */
#include "ui/TorvoButton.h"

#include "app/AtlasManager.h"
#include "ui/ColorHelper.h"
#include "ui/Labels.h"
#include "ui/PressButtons.h"

namespace {

constexpr engine::Vec2 kTopLeft{0, 1}, kMiddleLeft{0, 0.5f}, kMiddleRight{1, 0.5f},
    kMiddle{0.5f, 0.5f};

}  // namespace

bool TorvoButton::init() {
    if (!Node::init()) return false;

    button_ = TorvoUIButton::create();
    AtlasManager::getInstance()->setButtonTexture(button_, 5001, false);
    button_->setSliced(true);
    button_->setAnchor(kTopLeft);
    button_->setPosition({0, 0});
    button_->setTakesTouches(true);
    button_->setSwallowsTouches(false);
    button_->setZoomsWhenPressed(false);
    button_->setZoomScale(0);
    addChild(button_, 0);

    overlay_ =
        engine::Button::create(kBlankFrame, kBlankFrame, kBlankFrame, engine::PictureKind::Frame);
    overlay_->setAnchor(kTopLeft);
    overlay_->setPosition({0, 0});
    overlay_->setSliced(true);
    overlay_->setTakesTouches(false);
    overlay_->setSwallowsTouches(false);
    addChild(overlay_, -1);

    icon_ = engine::ImageView::create();
    icon_->setName("icon");
    icon_->setSliced(true);
    icon_->setTakesTouches(false);
    button_->addChild(icon_);

    label_ = engine::Text::create("", languageFont(), 26);
    label_->setName("label_value");
    label_->setTakesTouches(false);
    label_->setAlignment(engine::AlignX::Center);
    label_->setTextColor(TEXT_WHITE_COLOR);
    label_->setOutline(OUTLINE_GRAY_COLOR, 2);
    button_->addChild(label_);

    // This comes last because it needs the icon, the label and the button's size.
    updateUIPosition();
    return true;
}

// The face and the overlay keep separate handlers, so a press on the disabled button can do
// something else, such as telling why it is disabled.
void TorvoButton::addTouchEventListener(engine::Widget::TouchHandler handler, bool onOverlay) {
    engine::Button* target = onOverlay ? overlay_ : button_;
    target->setTouchHandler(std::move(handler));
}

void TorvoButton::setButtonAnchorPoint(engine::Vec2 anchor) {
    button_->setAnchor(anchor);
    overlay_->setAnchor(anchor);
}

void TorvoButton::setButtonPosition(engine::Vec2 position) {
    button_->setPosition(position);
    overlay_->setPosition(position);
}

void TorvoButton::loadTexture(const std::string& frame) {
    button_->loadNormal(frame, engine::PictureKind::Frame);
    // The pressed picture is replaced too, so a different one has to be loaded afterwards, as
    // showAsSecond does.
    loadTexturePressed(frame);
}
void TorvoButton::showAsSecond() {
    loadTexture("res/dev/ui/common/button/img/img_btn_popup_02.png");
    loadTexturePressed("res/dev/ui/common/button/img/img_btn_popup_05.png");
}
void TorvoButton::loadTexturePressed(const std::string& frame) {
    button_->loadPressed(frame, engine::PictureKind::Frame);
}
void TorvoButton::loadTextureDisabled(const std::string& frame) {
    button_->loadDisabled(frame, engine::PictureKind::Frame);
}

void TorvoButton::setIcon(const std::string& frame, engine::Size size) {
    loadIcon(icon_, frame, size);
    // An icon of another width moves the left end of the text's room.
    fitText();
}
void TorvoButton::setStrValue(const std::string& text) {
    label_->setText(text);
}
void TorvoButton::setFontSize(int size) {
    label_->setFontSize(static_cast<float>(size));
}

// Places the text by fractions of the button's size. fitText writes the label's position too, so
// setTextMiddle or setTextRight should come after setIcon and setButtonSize.
void TorvoButton::alignText(engine::Vec2 anchor, engine::AlignX align, engine::Vec2 fraction) {
    label_->setAnchor(anchor);
    label_->setAlignment(align, engine::AlignY::Center);
    label_->setPlaceFraction(fraction);
    button_->setTextPosition(fraction);
}

void TorvoButton::setTextMiddle() {
    alignText(kMiddle, engine::AlignX::Center, {0.5f, 0.55f});
}
void TorvoButton::setTextRight() {
    alignText(kMiddleRight, engine::AlignX::Right, {0.94f, 0.55f});
}

void TorvoButton::setTextHorizontalAlign(engine::AlignX align) {
    // setAlignment takes both directions, so the vertical one is read back to keep it.
    label_->setAlignment(align, label_->label()->alignmentY());
}
void TorvoButton::setTextVerticalAlign(engine::AlignY align) {
    label_->setAlignment(label_->label()->alignmentX(), align);
}

void TorvoButton::setEnabledButton(bool enabled) {
    if (enabled)
        Color::ColorHelper::releaseShaderProgram(icon_);
    else
        Color::ColorHelper::setGrayScaleShaderProgram(icon_);
    setTouchEnabeldButton(enabled);
    button_->setBright(enabled);
    // This undoes an earlier setSwallowTouch(true), which has to be called again after enabling or
    // disabling.
    button_->setSwallowsTouches(false);
    overlay_->setSwallowsTouches(false);
}

void TorvoButton::setSwallowTouch(bool swallow) {
    button_->setSwallowsTouches(swallow);
}

void TorvoButton::setVisibleButton(bool visible) {
    button_->setVisible(visible);
    overlay_->setVisible(visible);
}

// Hands the touches from one button to the other, so that exactly one of the two takes them. The
// overlay stops adapting to its blank picture and gets the face's present size.
void TorvoButton::setTouchEnabeldButton(bool enabled) {
    button_->setTakesTouches(enabled);
    overlay_->setAdaptsToPicture(false);
    overlay_->setSize(button_->size());
    overlay_->setTakesTouches(!enabled);
}

void TorvoButton::addBtnChild(engine::Node* node) {
    button_->addChild(node);
}
engine::Size TorvoButton::getButtonSize() const {
    return button_->size();
}

void TorvoButton::setButtonSize(engine::Size size) {
    // The cast gives both entries one type, which the braced list needs. Adapting is switched off
    // before the size is set, so that the picture does not decide the size.
    for (engine::Button* part : {static_cast<engine::Button*>(button_), overlay_}) {
        part->setAdaptsToPicture(false);
        part->setSize(size);
    }
    updateUIPosition();
}

void TorvoButton::updateUIPosition() {
    const engine::Size box = button_->size();
    // fitText counts on this anchor: the icon hangs by its left edge, so its position plus its
    // width is its right edge.
    icon_->setAnchor(kMiddleLeft);
    icon_->setPosition({box.width * 0.01f, box.height * 0.55f});
    label_->setAnchor(kMiddle);
    fitText();
}

// Into the middle of the room beside the icon.
void TorvoButton::fitText() {
    // In a button of 200 x 80 with an icon 50 wide at x = 2, the room runs from 52 to 190. The
    // text may then take 138 x 64 and is centred at (121, 44).
    const engine::Size box = button_->size();
    const float begin = icon_->position().x + icon_->size().width, end = box.width * 0.95f;
    label_->setLimits({end - begin, box.height * 0.8f});
    label_->setPosition({(begin + end) / 2, box.height * 0.55f});
}

void TorvoButton::enabledZoomAction(bool enabled) {
    button_->setZoomsWhenPressed(enabled);
}
