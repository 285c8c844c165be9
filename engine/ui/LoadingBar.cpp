/*
 * Shows a picture in part, by a percentage held between 0 and 100, through a progress node laid
 * over the widget's box. It starts full, and loading a picture changes neither percentage nor
 * direction.
 */
#include "engine/base/Text.h"
#include "engine/ui/Widgets.h"

namespace engine {

bool LoadingBar::init() {
    if (!Widget::init()) return false;
    bar_ = engine::create<ProgressNode>();
    bar_->setChangeRate({1, 0});
    bar_->setFrame("");
    addPart(bar_);
    setDirection(Direction::Left);
    setPercent(100);
    return true;
}

void LoadingBar::load(const std::string& picture, PictureKind kind) {
    if (kind == PictureKind::Frame)
        bar_->setFrame(picture);
    else
        bar_->setFile(picture);
    // Only a picture that was found may propose the size; the node is fitted to the box either
    // way.
    if (bar_->hasPicture()) adaptTo(bar_->size());
    layOut();
}

void LoadingBar::layOut() {
    bar_->setSize(size());
    bar_->setPosition(size().width / 2, size().height / 2);
}

void LoadingBar::setSize(Size size) {
    Widget::setSize(size);
    if (bar_) layOut();
}

void LoadingBar::setPercent(float percent) {
    percent_ = percent > 0 ? std::min(percent, 100.f) : 0;  // no number is 0 as well
    bar_->setPercent(percent_);
}

void LoadingBar::setDirection(Direction direction) {
    direction_ = direction;
    // The midpoint is the left edge, x 0, for Left and the right edge, x 1, otherwise.
    bar_->setMidpoint({direction == Direction::Left ? 0.f : 1.f, 0.5f});
}

void LoadingBar::setSliced(bool sliced) {
    if (sliced) sizedByHand_ = true;
    bar_->setSliced(sliced);
}

void LoadingBar::setCapInsets(const Rect& insets) {
    bar_->setCapInsets(insets);
}

std::string LoadingBar::describe() const {
    // 37.5 is written as " 37.5%"; the doubled sign prints one.
    return Widget::describe() + format(" %g%%", static_cast<double>(percent_));
}

}  // namespace engine
