/*
 * Arranges buff icons in a grid whose cell size comes from a background picture and the frame's
 * scale. Adding or removing a buff lays out the whole list again, so the icons close up without
 * gaps, and subclasses only turn a column and row into a place. The party's own object sets itself
 * up on the current stage with such a frame.
 */
#include "skills/BuffFrames.h"

#include "battle/Stage.h"
#include "engine/draw/Sprite.h"
#include "skills/Buff.h"

void BuffFrameComponent::setVisible(bool visible) {
    visible_ = visible;
    for (Buff* buff : buffs_) buff->setVisible(visible);
}

void BuffFrameComponent::addBuff(Buff* buff) {
    buffs_.push_back(buff);
    buff->setAnchor({0, 0});
    buff->setScale(scale_);
    buff->setVisible(visible_);
    owner()->addChild(buff);
    updateLayout();
}

void BuffFrameComponent::removeBuff(Buff* buff) {
    std::erase(buffs_, buff);
    updateLayout();
}

void BuffFrameComponent::updateLayout() {
    if (buffs_.empty()) return;
    const engine::Size picture = engine::Sprite::createWithFrame(cellPicture_)->size();
    const engine::Size cell{picture.width * scale_, picture.height * scale_};
    // With three columns, icon 7 goes to column 1, row 2, both counted from 0.
    for (int i = 0; i < static_cast<int>(buffs_.size()); ++i)
        buffs_[i]->setPosition(placeOf(i % columns_, i / columns_, cell));
}

ObjectBuffFrameComponent::ObjectBuffFrameComponent()
    : BuffFrameComponent("res/dev/ui/common/base/img/icon_bg_buff.png", 3, 0.75f) {}

engine::Vec2 ObjectBuffFrameComponent::placeOf(int column, int row, engine::Size cell) const {
    constexpr float kGap = 5;
    const float w = cell.width, h = cell.height;
    // For a cell 40 wide the columns start at -35, 10 and 55 from the origin.
    return origin_ + engine::Vec2{(w + kGap) * static_cast<float>(column + 1) - 2 * w,
                                  (h + kGap) * static_cast<float>(row + 1)};
}

StageBuffFrameComponent::StageBuffFrameComponent()
    : BuffFrameComponent("res/dev/ui/common/base/img/img_bg_function_icons.png", 6, 1) {}

// Unlike the frame over a hero, this one ignores `origin_`; `setPosition` doesn't move it.
engine::Vec2 StageBuffFrameComponent::placeOf(int column, int row, engine::Size cell) const {
    const float w = cell.width, h = cell.height;
    return {(w + 10) * static_cast<float>(column) - w / 2,
            h / 2 - (h + 5) * static_cast<float>(row)};
}

bool SystemObject::init() {
    if (!GameObject::init()) return false;
    setName("SystemObject");
    setObjectType(ObjectType::Fighter);
    setID(kID);
    Stage* const stage = Stage::current();
    // Fails without a stage, as it has to become the stage's child.
    if (!stage) return false;
    setStage(stage);
    stage->addChild(this);
    auto* const frame = StageBuffFrameComponent::create();
    frame->setName("BuffFrameComponent");
    return addComponent(frame);
}
