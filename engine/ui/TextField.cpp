#include "engine/ui/Widgets.h"

namespace engine {

namespace {

// The one that the keyboard writes to.
Weak<TextField> focused;

// Where the letters of a UTF-8 text begin, and its end.
std::vector<size_t> letterStarts(const std::string& text) {
    std::vector<size_t> starts;
    for (size_t i = 0; i < text.size(); ++i)
        if ((static_cast<unsigned char>(text[i]) & 0xC0) != 0x80) starts.push_back(i);
    starts.push_back(text.size());
    return starts;
}

}  // namespace

TextField* TextField::create(std::string_view placeholder, std::string_view fontFile,
                             float fontSize) {
    TextField* field = engine::create<TextField>();
    if (!field) return nullptr;
    field->setFont(fontFile);
    field->setFontSize(fontSize);
    field->setPlaceholder(placeholder);
    return field;
}

TextField* TextField::withKeyboard() {
    return focused.get();
}

bool TextField::init() {
    if (!Widget::init()) return false;
    label_ = Label::create();
    addPart(label_);
    cursorSign_ = "|";
    setTakesTouches(true);
    return true;
}

void TextField::onExit() {
    closeKeyboard();
    Widget::onExit();
}

std::string TextField::text() const {
    return text_;
}

void TextField::setText(std::string_view text) {
    text_ = text;
    const int letters = letterCount();
    if (maxLength_ > 0 && letters > maxLength_) text_.resize(letterStarts(text_)[maxLength_]);
    letter_ = letterCount();
    refresh();
}

void TextField::setPlaceholder(std::string_view text) {
    placeholder_ = text;
    refresh();
}

std::string TextField::placeholder() const {
    return placeholder_;
}

void TextField::setFont(std::string_view fontFile) {
    label_->setFont(fontFile);
    refresh();
}

void TextField::setFontSize(float size) {
    label_->setFontSize(size);
    refresh();
}

void TextField::setTextColor(Color4 color) {
    color_ = color;
    refresh();
}

void TextField::setAlignment(AlignX x, AlignY y) {
    alignY_ = y;
    label_->setAlignment(x, AlignY::Top);
    refresh();
}

void TextField::setMaxLength(int characters) {
    maxLength_ = characters;
    setText(text_);
}

void TextField::setPassword(bool password) {
    password_ = password;
    refresh();
}

void TextField::setCursorVisible(bool visible) {
    cursor_ = visible;
    refresh();
}

void TextField::setCursorSign(std::string_view sign) {
    cursorSign_ = sign;
    refresh();
}

int TextField::letterCount() const {
    return static_cast<int>(letterStarts(text_).size()) - 1;
}

void TextField::setCursor(int letter) {
    letter_ = std::clamp(letter, 0, letterCount());
    refresh();
}

Size TextField::textSize() const {
    return label_->textSize();
}

void TextField::setSize(Size size) {
    Widget::setSize(size);
    if (label_) refresh();
}

// The text is wrapped at the field's width; a field that nobody sized is as large as its text.
void TextField::refresh() {
    const bool empty = text_.empty() && !keyboard_;
    std::string shown = password_ ? std::string(static_cast<size_t>(letterCount()), '*') : text_;
    if (cursor_ && keyboard_) shown.insert(letterStarts(shown)[letter_], cursorSign_);
    Color4 color = color_;
    if (empty) color.a /= 2;
    label_->setTextColor(color);
    label_->setText(empty ? placeholder_ : shown);
    label_->setDimensions({sizedByHand_ ? size().width : 0, 0});
    if (!sizedByHand_) Node::setSize(label_->size());

    const float fraction = alignY_ == AlignY::Top ? 1 : alignY_ == AlignY::Center ? 0.5f : 0;
    label_->setAnchor({0, fraction});
    label_->setPosition(0, size().height * fraction);
}

// --- the keyboard ---

void TextField::openKeyboard() {
    if (keyboard_ || !isRunning()) return;
    Ref<TextField> alive(this);
    if (TextField* other = focused.get()) other->closeKeyboard();
    focused = this;
    keyboard_ = true;
    refresh();
    tell(Event::Attached);
}

void TextField::closeKeyboard() {
    if (!keyboard_) return;
    Ref<TextField> alive(this);
    keyboard_ = false;
    focused = {};
    refresh();
    tell(Event::Detached);
}

bool TextField::hasKeyboard() const {
    return keyboard_;
}

void TextField::setEventHandler(std::function<void(TextField*, Event)> handler) {
    handler_ = std::move(handler);
}

void TextField::tell(Event event) {
    if (auto handler = handler_) handler(this, event);
}

void TextField::tapped() {
    openKeyboard();
}

// The keyboard's return key ends typing.
void TextField::insert(const std::string& characters) {
    Ref<TextField> alive(this);
    const size_t end = characters.find('\n');
    std::string added = characters.substr(0, end);
    if (maxLength_ > 0) {
        const int room = std::max(0, maxLength_ - letterCount());
        const auto starts = letterStarts(added);
        if (static_cast<int>(starts.size()) - 1 > room) added.resize(starts[room]);
    }
    if (!added.empty()) {
        text_.insert(letterStarts(text_)[letter_], added);
        letter_ += static_cast<int>(letterStarts(added).size()) - 1;
        refresh();
        tell(Event::Insert);
    }
    if (end != std::string::npos) closeKeyboard();
}

void TextField::deleteBackward() {
    Ref<TextField> alive(this);
    if (letter_ == 0) return;
    const auto starts = letterStarts(text_);
    text_.erase(starts[letter_ - 1], starts[letter_] - starts[letter_ - 1]);
    --letter_;
    refresh();
    tell(Event::Delete);
}

std::string TextField::describe() const {
    return Widget::describe() + " \"" + (password_ ? "" : text_) + "\"";
}

}  // namespace engine
