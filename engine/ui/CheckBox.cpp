/*
 * Shows a box and, while selected, a tick of the same size over it. Only the box's picture may
 * propose the size. A tap switches the state through setSelected and then tells the handler;
 * setSelected called by other code tells nobody.
 */
#include "engine/ui/Widgets.h"

namespace engine {

bool CheckBox::init() {
    if (!Widget::init()) return false;
    for (Sprite** part : {&box_, &tick_}) {
        *part = Sprite::createWithFrame("");
        addPart(*part);
    }
    tick_->setVisible(false);
    setTakesTouches(true);
    return true;
}

void CheckBox::load(Sprite* part, const std::string& picture, PictureKind kind) {
    if (kind == PictureKind::Frame)
        part->setFrame(picture);
    else
        part->setFile(picture);
    if (part == box_ && part->hasPicture()) adaptTo(part->size());
    layOut();
}

void CheckBox::loadBox(const std::string& picture, PictureKind kind) {
    load(box_, picture, kind);
}
void CheckBox::loadTick(const std::string& picture, PictureKind kind) {
    load(tick_, picture, kind);
}

void CheckBox::layOut() {
    for (Sprite* part : {box_, tick_}) {
        part->setSize(size());
        part->setPosition(size().width / 2, size().height / 2);
    }
}

void CheckBox::setSize(Size size) {
    Widget::setSize(size);
    // init creates the tick last, so both sprites exist from here on.
    if (tick_) layOut();
}

void CheckBox::setSelected(bool selected) {
    selected_ = selected;
    tick_->setVisible(selected);
}

void CheckBox::setEventHandler(std::function<void(CheckBox*, Event)> handler) {
    handler_ = std::move(handler);
}

void CheckBox::tapped() {
    setSelected(!selected_);
    // The state is already the new one when the handler runs, and the copy keeps the function
    // alive if it replaces the handler meanwhile.
    if (auto handler = handler_) handler(this, selected_ ? Event::Selected : Event::Unselected);
}

std::string CheckBox::describe() const {
    return Widget::describe() + (selected_ ? " on" : " off");
}

}  // namespace engine
