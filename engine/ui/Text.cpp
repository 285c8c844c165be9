/*
 * Shows a string through a single Label, added as a part so that it does not count among the
 * widget's children. Text, font, colours and measured size live in that label and are not kept
 * twice here. The calls on text and font use the label unchecked, so init() must have succeeded
 * first, as create() sees to.
 */
#include "engine/ui/Widgets.h"

namespace engine {

Text* Text::create(std::string_view text, std::string_view fontFile, float fontSize) {
    Text* widget = engine::create<Text>();
    if (!widget) return nullptr;
    widget->label_->setFont(fontFile);
    widget->label_->setFontSize(fontSize);
    widget->label_->setText(text);
    return widget;
}

bool Text::init() {
    if (!Widget::init()) return false;
    label_ = Label::create();
    label_->setAnchor({0, 0});
    addPart(label_);
    return true;
}

// Always the label's: a text has its size at once, also when the label itself was changed.
Size Text::size() const {
    // Before init() has made the label, the widget's own size answers.
    return label_ ? label_->size() : Widget::size();
}

void Text::setSize(Size size) {
    // The base call records that the size was set by hand; size() goes on answering with what the
    // label makes of these dimensions.
    Widget::setSize(size);
    if (label_) label_->setDimensions(size);
}

std::string Text::text() const {
    return label_->text();
}
void Text::setText(std::string_view text) {
    label_->setText(text);
}
void Text::setFont(std::string_view fontFile) {
    label_->setFont(fontFile);
}
void Text::setFontSize(float size) {
    label_->setFontSize(size);
}
float Text::fontSize() const {
    return label_->fontSize();
}
void Text::setTextColor(Color4 color) {
    label_->setTextColor(color);
}
void Text::setOutline(Color4 color, int width) {
    label_->setOutline(color, width);
}
void Text::setShadow(Color4 color, Vec2 offset) {
    label_->setShadow(color, offset);
}
void Text::setAlignment(AlignX x, AlignY y) {
    label_->setAlignment(x, y);
}
void Text::setArea(Size size) {
    setSize(size);
}
void Text::setLimits(Size limits) {
    label_->setLimits(limits);
}
Size Text::textSize() const {
    return label_->textSize();
}

std::string Text::describe() const {
    return Widget::describe() + " \"" + text() + "\"";
}

}  // namespace engine
