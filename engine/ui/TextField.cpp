/*
 * Edits UTF-8 text that one Label draws. Setters and keystrokes change the fields and then call
 * refresh(), which picks string, colour and cursor and lets placeText() fit them to the box. The
 * cursor, letter_, counts letters and not bytes; letterStarts() turns it into a byte offset before
 * the string is touched. At most one field has the keyboard, and `focused` names it.
 */
#include "engine/draw/Canvas.h"
#include "engine/ui/Widgets.h"

namespace engine {

namespace {

// The one that the keyboard writes to.
Weak<TextField> focused;

// Where the letters of a UTF-8 text begin, and its end.
std::vector<size_t> letterStarts(const std::string& text) {
    // Bytes of the form 10xxxxxx continue a letter. "aé" is the bytes 61 C3 A9 and gives {0, 1,
    // 3}: two letters, then the end. So the letter count is the size less one, and the count
    // itself is still a valid index.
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
    // Comes before the base call, so that Detached is told first and `focused` no longer names a
    // field that has left the scene.
    closeKeyboard();
    Widget::onExit();
}

std::string TextField::text() const {
    return text_;
}

void TextField::setText(std::string_view text) {
    text_ = text;
    const int letters = letterCount();
    // Cuts where a letter starts, never inside one: with a limit of 2, "aéb" has the starts {0, 1,
    // 3, 4} and keeps 3 bytes. A limit of 0 or less means no limit.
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
    // The label itself stays aligned to the top; placeText() applies the vertical choice by moving
    // the whole label.
    label_->setAlignment(x, AlignY::Top);
    refresh();
}

void TextField::setMaxLength(int characters) {
    maxLength_ = characters;
    // Cuts the present text to the new limit. The cursor goes to the end, even when nothing was
    // cut.
    setText(text_);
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
    // Keeps letter_ from 0 to the letter count, which the lookups in letterStarts() rely on.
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

void TextField::refresh() {
    // With the keyboard open, an empty field shows its cursor instead of the placeholder.
    const bool empty = text_.empty() && !keyboard_;
    std::string shown = text_;
    size_t cursorEnd = 0;
    if (keyboard_) {
        cursorEnd = letterStarts(shown)[static_cast<size_t>(letter_)];
        // cursorEnd is a byte offset just past the sign: "ab" with the cursor at 1 becomes "a|b"
        // and cursorEnd 2. With the cursor hidden it stays 1.
        if (cursor_) shown.insert(cursorEnd, cursorSign_), cursorEnd += cursorSign_.size();
    }
    Color4 color = color_;
    if (empty) color.a /= 2;
    label_->setTextColor(color);
    placeText(empty ? placeholder_ : shown, cursorEnd);
}

// A field that nobody sized is as large as its text. Else the text is wrapped at the field's width,
// or runs on where there is room for one line only. Of what is too long, the part with the cursor
// shows.
void TextField::placeText(const std::string& text, size_t cursorEnd) {
    const Size box = sizedByHand_ ? size() : Size();
    // At font size 20, a box lower than 46 counts as a single line.
    const bool isLine = box.height > 0 && box.height < 2.3f * label_->fontSize();
    label_->setDimensions({isLine ? 0 : box.width, 0});
    Size toCursor;
    if (cursorEnd > 0) {
        // The label measures only what it holds, so it is given the text up to the cursor first
        // and the whole text afterwards.
        label_->setText(std::string_view(text).substr(0, cursorEnd));
        toCursor = label_->textSize();
    }
    label_->setText(text);
    // Widget::setSize() would mark the field as sized by hand, and it would stop growing with its
    // text.
    if (!sizedByHand_) Node::setSize(label_->size());

    const Size all = label_->textSize();
    const float length = isLine ? all.width : all.height, room = isLine ? box.width : box.height;
    // A message that is too long for its box stays whole: dialogs grow with it.
    clips_ = room > 0 && length > room && (isLine || keyboard_);
    const float fraction = alignY_ == AlignY::Top ? 1 : alignY_ == AlignY::Center ? 0.5f : 0;
    label_->setAnchor({0, fraction});
    label_->setPosition(0, size().height * fraction);
    if (!clips_) {
        hidden_ = 0;
        label_->setDimensions({box.width, 0});
        return;
    }
    const float cursor = isLine ? toCursor.width : toCursor.height;
    // Scrolls just enough to show the cursor. With room 100, length 250, font size 20 and the
    // cursor at 180, hidden_ goes from 0 to 80; when the cursor then moves back to 60, it becomes
    // 40. The clamp leaves no gap past the end of the text.
    hidden_ = std::min(std::max(hidden_, cursor - room), cursor - label_->fontSize());
    hidden_ = std::clamp(hidden_, 0.0f, length - room);
    if (isLine) {
        label_->setPosition(-hidden_, size().height * fraction);
    } else {
        label_->setAnchor({0, 1});
        label_->setPosition(0, size().height + hidden_);
    }
}

void TextField::visit(Canvas& canvas, const Transform& parentToWorld) {
    if (!clips_ || !isVisible()) return Widget::visit(canvas, parentToWorld);
    canvas.pushClip((parentToWorld * transformToParent()).apply(Rect({0, 0}, size())));
    Widget::visit(canvas, parentToWorld);
    canvas.popClip();
}

// --- the keyboard ---

void TextField::openKeyboard() {
    if (keyboard_ || !isRunning()) return;
    Ref<TextField> alive(this);
    // The other field closes first, so its Detached is told before Attached is told here.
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
    // Calls a copy, since the handler may set another one while it runs.
    if (auto handler = handler_) handler(this, event);
}

void TextField::tapped() {
    openKeyboard();
}

// The keyboard's return key ends typing.
void TextField::insert(const std::string& characters) {
    Ref<TextField> alive(this);
    // What follows the first line break is dropped: "ab\ncd" adds "ab" and closes the keyboard.
    const size_t end = characters.find('\n');
    std::string added = characters.substr(0, end);
    if (maxLength_ > 0) {
        // With a limit of 5 and 3 letters present, "xyz" is cut to "xy".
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
    // Comes after the Insert event. If that handler has closed the keyboard already, this does
    // nothing.
    if (end != std::string::npos) closeKeyboard();
}

void TextField::deleteBackward() {
    Ref<TextField> alive(this);
    if (letter_ == 0) return;
    const auto starts = letterStarts(text_);
    // Removes all the bytes of the letter before the cursor: two for the "é" in "aé".
    text_.erase(starts[letter_ - 1], starts[letter_] - starts[letter_ - 1]);
    --letter_;
    refresh();
    tell(Event::Delete);
}

std::string TextField::describe() const {
    return Widget::describe() + " \"" + text_ + "\"";
}

}  // namespace engine
