/*
 * Draws a button as three stacked sprites of one size, one of them shown at a time, with an
 * optional label in the middle. Loading records whether a picture was found, and the press-state
 * callbacks choose by these flags, falling back to the normal sprite for a look without a picture.
 * Only the normal picture may propose the button's size. The label is made on first need, so code
 * that merely reads it looks at title_ and not at title().
 */
#include "engine/ui/Widgets.h"

namespace engine {

Button* Button::create(const std::string& normal, const std::string& pressed,
                       const std::string& disabled, PictureKind kind) {
    Button* button = create();
    if (!button) return nullptr;
    button->loadNormal(normal, kind);
    if (!pressed.empty()) button->loadPressed(pressed, kind);
    if (!disabled.empty()) button->loadDisabled(disabled, kind);
    return button;
}

bool Button::init() {
    if (!Widget::init()) return false;
    // Pointers to the members, since the loop itself fills them in.
    for (Sprite** renderer : {&normalRenderer_, &pressedRenderer_, &disabledRenderer_}) {
        *renderer = Sprite::createWithFrame("");
        addPart(*renderer);
    }
    pressedRenderer_->setVisible(false);
    disabledRenderer_->setVisible(false);
    setTakesTouches(true);
    return true;
}

void Button::load(Sprite* renderer, bool& loaded, const std::string& picture, PictureKind kind) {
    if (kind == PictureKind::Frame)
        renderer->setFrame(picture);
    else
        renderer->setFile(picture);
    loaded = renderer->hasPicture();
    if (renderer == normalRenderer_ && loaded) adaptTo(renderer->size());
    layOut();
    // The flag that decides between a disabled picture and the grey face may just have changed.
    if (!isBright()) showState();
}

void Button::loadNormal(const std::string& picture, PictureKind kind) {
    load(normalRenderer_, normalLoaded_, picture, kind);
}
void Button::loadPressed(const std::string& picture, PictureKind kind) {
    load(pressedRenderer_, pressedLoaded_, picture, kind);
}
void Button::loadDisabled(const std::string& picture, PictureKind kind) {
    load(disabledRenderer_, disabledLoaded_, picture, kind);
}

const std::string& Button::normalPicture() const {
    return normalRenderer_->pictureName();
}
const std::string& Button::pressedPicture() const {
    return pressedRenderer_->pictureName();
}
const std::string& Button::disabledPicture() const {
    return disabledRenderer_->pictureName();
}

void Button::layOut() {
    const Vec2 middle{size().width / 2, size().height / 2};
    for (Sprite* renderer : {normalRenderer_, pressedRenderer_, disabledRenderer_}) {
        renderer->setSize(size());
        renderer->setPosition(middle);
    }
    if (title_) title_->setPosition(middle);
}

void Button::setSize(Size size) {
    Widget::setSize(size);
    // init creates this sprite last, so once it is set layOut finds all three.
    if (disabledRenderer_) layOut();
}

void Button::setSliced(bool sliced) {
    // Turning slicing off again leaves the size marked as set by hand.
    if (sliced) sizedByHand_ = true;
    for (Sprite* renderer : {normalRenderer_, pressedRenderer_, disabledRenderer_})
        renderer->setSliced(sliced);
}

bool Button::isSliced() const {
    return normalRenderer_->isSliced();
}

void Button::setCapInsets(const Rect& insets) {
    for (Sprite* renderer : {normalRenderer_, pressedRenderer_, disabledRenderer_})
        renderer->setCapInsets(insets);
}

Label* Button::title() const {
    if (!title_) {
        // A getter that builds: the first call adds and centres the label, even if the caller only
        // wanted to look.
        auto* self = const_cast<Button*>(this);
        self->title_ = Label::create();
        self->addPart(title_);
        self->layOut();
    }
    return title_;
}

void Button::removeChild(Node* child) {
    // Forgotten before it leaves, so that the next title() makes a new label and does not use the
    // removed one.
    if (child == title_) title_ = nullptr;
    Widget::removeChild(child);
}

std::string Button::titleText() const {
    return title_ ? title_->text() : "";
}

void Button::setTitleText(std::string_view text) {
    // Empty text creates no label, but it does clear one that exists.
    if (title_ || !text.empty()) title()->setText(text);
}

void Button::setTitleColor(Color3 color) {
    title()->setTextColor(color);
}
void Button::setTitleFontSize(float size) {
    title()->setFontSize(size);
}
void Button::setTitleFont(std::string_view fontFile) {
    title()->setFont(fontFile);
}

// --- looks ---

void Button::setShader(ShaderProgram* program) {
    shader_ = program;
    for (Sprite* renderer : {normalRenderer_, pressedRenderer_, disabledRenderer_})
        renderer->setShader(program);
    // The loop has put the program on the normal sprite too; a grey face has to win over it again.
    setGreyFace(greyFace_);
}

void Button::setGreyFace(bool grey) {
    greyFace_ = grey;
    // shader_ keeps the button's own program, so leaving grey brings it back.
    normalRenderer_->setShader(grey ? ShaderProgram::grey() : shader_.get());
}

void Button::onPressStateChangedToNormal() {
    normalRenderer_->setVisible(true);
    pressedRenderer_->setVisible(false);
    disabledRenderer_->setVisible(false);
    setGreyFace(false);
    zoomed_ = false;
}

void Button::onPressStateChangedToPressed() {
    normalRenderer_->setVisible(!pressedLoaded_);
    pressedRenderer_->setVisible(pressedLoaded_);
    disabledRenderer_->setVisible(false);
    setGreyFace(false);
    zoomed_ = zooms_;
}

void Button::onPressStateChangedToDisabled() {
    // Without a disabled picture the normal one stays, drawn grey.
    normalRenderer_->setVisible(!disabledLoaded_);
    pressedRenderer_->setVisible(false);
    disabledRenderer_->setVisible(disabledLoaded_);
    setGreyFace(!disabledLoaded_);
    zoomed_ = false;
}

// The zoom of a held button is only drawn: its scale stays free for actions, and its box stays
// where the finger is.
void Button::visit(Canvas& canvas, const Transform& parentToWorld) {
    if (!zoomed_) return Widget::visit(canvas, parentToWorld);
    const float scale = 1 + zoomScale_;
    // In the parent's space, because the zoom is applied after the button's own transform.
    const Vec2 middle = transformToParent().apply({size().width / 2, size().height / 2});
    // The offset keeps the middle in place: with scale 1.1 and middle.x 50 it is -5, so 50 goes to
    // 55 - 5 = 50 and 0 goes to -5.
    const Transform zoom{scale, 0, 0, scale, middle.x * (1 - scale), middle.y * (1 - scale)};
    Widget::visit(canvas, parentToWorld * zoom);
}

std::string Button::describe() const {
    std::string line = Widget::describe();
    if (!normalPicture().empty()) line += " " + normalPicture();
    if (title_ && !title_->text().empty()) line += " \"" + title_->text() + "\"";
    if (!isBright()) line += " disabled look";
    return line;
}

}  // namespace engine
