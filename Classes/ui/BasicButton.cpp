/*
 * A button with an optional text and picture, which are looked up or handed in later. The text
 * methods go through `getLabel`, which finds the label when first needed, and do nothing while
 * there is none. Changes of the press state move all children down and up again, so text and
 * picture follow the button's look.
 */
#include "ui/BasicButton.h"

#include "ui/ColorHelper.h"
#include "ui/Labels.h"

bool BasicButton::init() {
    if (!Button::init()) return false;
    setup();
    return true;
}

// A failed search keeps the label that is already set.
bool BasicButton::setAutoLabel() {
    auto* found = find<engine::Text>("label_value");
    if (found) label_ = found;
    return found != nullptr;
}

// The search is repeated on each call until a label turns up; from then on the kept one is
// returned.
engine::Text* BasicButton::getLabel() {
    // A layout adds the text after the button has been made.
    if (!label_) setAutoLabel();
    return label_;
}

void BasicButton::setImageView(engine::ImageView* view) {
    if (!view) return;
    image_ = view;
    image_->setSliced(true);
    // The picture lies on the button and must not catch the touches meant for it.
    image_->setTakesTouches(false);
    image_->setAnchor({0, 0.5f});
    // Left edge at 1% of the width, middle at 54% of the height: a button of 200 by 100 puts it at
    // (2, 54). The place is worked out once, from the size at this moment.
    image_->setPosition({size().width * 0.01f, size().height * 0.54f});
}

void BasicButton::setIcon(const std::string& frame, engine::Size size) {
    if (!image_) return;
    // A size of 1 by 1 stands for the frame's own size.
    loadIcon(image_, frame, size == engine::Size{1, 1} ? frameSize(frame) : size);
    image_->setVisible(true);
}

void BasicButton::setLabel(engine::Text* label) {
    if (!label) return;
    label_ = label;
    label_->setFont(languageFont());
    // Text that the label brought along is dropped, so `setString` has to come after this call.
    label_->setText("");
}

void BasicButton::setString(const std::string& text) {
    if (getLabel()) label_->setText(text);
}
void BasicButton::setFontSize(int size) {
    if (getLabel()) label_->setFontSize(static_cast<float>(size));
}

// The height of 0.54 is the one the picture uses, so both sit on one line. Left and right mirror
// each other, with 0.06 + 0.94 = 1.
void BasicButton::alignText(engine::Vec2 anchor, engine::AlignX align, float x) {
    if (!getLabel()) return;
    label_->setAnchor(anchor);
    label_->setAlignment(align, engine::AlignY::Center);
    label_->setPlaceFraction({x, 0.54f});
}

void BasicButton::setTextMiddle() {
    alignText({0.5f, 0.5f}, engine::AlignX::Center, 0.5f);
}
void BasicButton::setTextLeft() {
    alignText({0, 0.5f}, engine::AlignX::Left, 0.06f);
}
void BasicButton::setTextRight() {
    alignText({1, 0.5f}, engine::AlignX::Right, 0.94f);
}

void BasicButton::setTextAnchorPoint(engine::Vec2 anchor) {
    if (!getLabel()) return;
    // Put back after the anchor has changed, so the label keeps its coordinates and only the point
    // of the text that lies on them differs.
    const engine::Vec2 place = label_->position();
    label_->setAnchor(anchor);
    label_->setPosition(place);
}
void BasicButton::setTextPosition(engine::Vec2 position) {
    if (getLabel()) label_->setPosition(position);
}

void BasicButton::setEnableButtonRes(bool enabled) {
    engine::Node* labelParent = getLabel() ? label_->parent() : nullptr;
    // The picture is treated itself, but for the text it is the node that holds it. The cast gives
    // both entries of the list one type.
    for (engine::Node* node : {static_cast<engine::Node*>(image_), labelParent}) {
        if (enabled)
            Color::ColorHelper::releaseShaderProgram(node);
        else
            Color::ColorHelper::setGrayScaleShaderProgram(node);
    }
}

// --- the pressed look ---

void BasicButton::onPressStateChangedToNormal() {
    Button::onPressStateChangedToNormal();
    sink(0);
}
void BasicButton::onPressStateChangedToPressed() {
    Button::onPressStateChangedToPressed();
    // Without a loaded pressed image the children stay where they are.
    if (pressedLoaded_) sink(5);
}
void BasicButton::onPressStateChangedToDisabled() {
    Button::onPressStateChangedToDisabled();
    sink(0);
}

// The shift is set apart from each child's position, so the layout isn't changed: 5 lowers the
// children by 5, and 0 brings them back.
void BasicButton::sink(float depth) {
    for (const engine::Ref<engine::Node>& child : children())
        child->setAdditionalTranslation({0, -depth});
}
