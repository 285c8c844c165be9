/*
 * Shows one picture, stretched over the widget's box: a loaded picture may propose the size, and
 * each change of size lays the sprite out again.
 */
#include "engine/ui/Widgets.h"

namespace engine {

ImageView* ImageView::create(const std::string& picture, PictureKind kind) {
    ImageView* view = create();
    if (view) view->load(picture, kind);
    return view;
}

bool ImageView::init() {
    if (!Widget::init()) return false;
    renderer_ = Sprite::createWithFrame("");
    addPart(renderer_);
    return true;
}

void ImageView::load(const std::string& picture, PictureKind kind) {
    if (kind == PictureKind::Frame)
        renderer_->setFrame(picture);
    else
        renderer_->setFile(picture);
    // A picture that was not found proposes no size, so the view keeps the one it has.
    if (renderer_->hasPicture()) adaptTo(renderer_->size());
    layOut();
}

void ImageView::layOut() {
    renderer_->setSize(size());
    renderer_->setPosition(size().width / 2, size().height / 2);
}

const std::string& ImageView::picture() const {
    return renderer_->pictureName();
}

void ImageView::setSliced(bool sliced) {
    // This mark stays when slicing is turned off again.
    if (sliced) sizedByHand_ = true;
    renderer_->setSliced(sliced);
}

void ImageView::setCapInsets(const Rect& insets) {
    renderer_->setCapInsets(insets);
}

void ImageView::setShader(ShaderProgram* program) {
    renderer_->setShader(program);
}

void ImageView::setSize(Size size) {
    Widget::setSize(size);
    // Before init has made the sprite there is nothing to lay out.
    if (renderer_) layOut();
}

std::string ImageView::describe() const {
    return Widget::describe() + (picture().empty() ? "" : " " + picture());
}

}  // namespace engine
