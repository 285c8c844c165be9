/*
 * Draws a one-cell picker that slides open to the right into a row of sprites and puts the picked
 * one in its cell. init lays everything out in the closed state. inBounds turns a touch into a
 * cell number in selected_, which close later hands to pick, so a hit test must come before
 * closing. open and close change open_ and touchArea_ at once, while moving_ stays true until the
 * background has finished its animation.
 */
#include "ui/TraySlider.h"

#include <cmath>

#include "engine/actions/Action.h"

namespace actions = engine::actions;

namespace {

constexpr float kTabWidth = 18;

engine::DrawNode* box(const engine::Rect& rect, engine::Color4 fill, float border,
                      engine::Color4 borderColor) {
    auto* node = engine::DrawNode::create();
    node->box(rect, fill);
    if (border > 0) node->boxOutline(rect, border, borderColor);
    return node;
}

// The second scaling undoes the first, so the sprite ends at the scale it had: 1.25 is followed by
// 0.8. Both steps together last 0.3 seconds.
engine::Action* pop(float scale) {
    return actions::sequence({actions::scaleBy(0.15f, scale), actions::scaleBy(0.15f, 1 / scale)});
}

}  // namespace

TraySlider* TraySlider::createWithSpritesRectAndColors(const std::vector<engine::Sprite*>& sprites,
                                                       const engine::Rect& cell,
                                                       const Colors& colors) {
    return engine::create<TraySlider>(sprites, cell, colors);
}

bool TraySlider::init(const std::vector<engine::Sprite*>& sprites, const engine::Rect& cell,
                      const Colors& colors) {
    if (!Node::init()) return false;
    const float x = cell.minX(), y = cell.minY(), w = cell.size.width, h = cell.size.height;
    items_.assign(sprites.begin(), sprites.end());
    cell_ = cell;
    // Scaling the background by the number of items also multiplies its left edge, and this shift
    // makes up for it. With a cell from x 10 to 60 and three items, the scaled box covers 30 to
    // 180; a shift of 30 moves it to 60 to 210, right beside the cell.
    openShift_ = cell.maxX() - static_cast<float>(items_.size()) * x;
    touchArea_ = {x, y, w + kTabWidth, h};
    setAnchor({0, 0});

    frame_ = box(cell, colors.frameFill, 0.5f, colors.frameBorder);
    addChild(frame_, 21);
    background_ = box(cell, colors.backgroundFill, 0, colors.backgroundBorder);
    addChild(background_, 20);
    tab_ = box({x + w, y, kTabWidth, h}, colors.tabFill, 0.5f, colors.tabBorder);
    addChild(tab_, 22);
    arrow_ = engine::Sprite::create("res/toggleArrow.png");
    arrow_->setPosition({x + w + kTabWidth / 2, y + h / 2});
    tab_->addChild(arrow_);
    // Without items choice_ stays null. pick copes with that, since no selection is in range then.
    if (items_.empty()) return true;

    choice_ = engine::Sprite::create();
    choice_->setFrame(items_[0]->frame());
    choice_->setPosition({x + w / 2, y + h / 2});
    scaleSprite(choice_);
    frame_->addChild(choice_);
    for (std::size_t i = 0; i < items_.size(); ++i) {
        // Items sit one cell width apart, starting beside the cell, so item i lies in cell i + 1
        // as inBounds counts.
        items_[i]->setPosition(choice_->position() +
                               engine::Vec2{static_cast<float>(i + 1) * w, 0});
        scaleSprite(items_[i]);
        items_[i]->setVisible(false);
        addChild(items_[i], 22 + static_cast<int>(i));
    }
    return true;
}

void TraySlider::scaleSprite(engine::Sprite* sprite) const {
    const engine::Size box = sprite->boundingBox().size;
    const auto fit = [](float room, float length) {
        // Only sprites longer than the cell are shrunk, with 0.1 taken off the scale as a border:
        // 100 in a cell of 50 gives 0.4, so 40 on screen.
        return length > room ? room / length - 0.1f : 1.0f;
    };
    sprite->setScale(box.width > box.height ? fit(cell_.size.width, box.width)
                                            : fit(cell_.size.height, box.height));
}

// More than a test: a hit overwrites selected_ and keeps the old value for pick to restore. Cell 0
// is the current choice. With cells 50 wide from x 10, a touch at 140 gives 2, the second item.
bool TraySlider::inBounds(engine::Vec2 point) {
    if (!touchArea_.contains(point)) return false;
    previous_ = selected_;
    selected_ = static_cast<int>(std::floor((point.x - cell_.minX()) / cell_.size.width));
    return true;
}

void TraySlider::showItems(bool visible) {
    for (const auto& item : items_) item->setVisible(visible);
}

void TraySlider::open() {
    const float count = static_cast<float>(items_.size());
    moving_ = true;
    background_->setAnchor({0, 0.5f});
    background_->runAction(actions::sequence({
        actions::together(
            {actions::scaleTo(0.2f, count, 1), actions::moveTo(0.2f, {openShift_, 0})}),
        actions::call([this] {
            showItems(true);
            for (const auto& item : items_) item->runAction(pop(1.25f));
        }),
        actions::call([this] { moving_ = false; }),
    }));
    tab_->runAction(actions::moveTo(0.25f, {cell_.size.width * count, 0}));
    arrow_->setFlippedX(true);
    open_ = true;
    // Covers the choice, the items and the tab: three items with cells 50 wide make 218.
    touchArea_.size.width = cell_.size.width * (1 + count) + kTabWidth;
}

void TraySlider::pick() {
    // A touch on the choice itself or on the tab names no item, so the earlier selection comes
    // back and the picture stays.
    if (selected_ < 1 || selected_ > static_cast<int>(items_.size())) {
        selected_ = previous_;
        return;
    }
    engine::Sprite* item = items_[static_cast<std::size_t>(selected_ - 1)];
    choice_->setFrame(item->frame());
    choice_->runAction(pop(1.25f));
    item->runAction(pop(0.75f));
}

void TraySlider::close() {
    moving_ = true;
    background_->runAction(actions::sequence({
        actions::call([this] { pick(); }),
        actions::delay(0.3f),
        actions::call([this] {
            showItems(false);
            tab_->runAction(actions::moveTo(0.25f, {0, 0}));
            arrow_->setFlippedX(false);
        }),
        actions::together({actions::scaleTo(0.25f, 1, 1), actions::moveTo(0.25f, {0, 0})}),
        actions::call([this] { moving_ = false; }),
    }));
    open_ = false;
    // Shrinks at once, so places where the items were stop counting as hits while the tray is
    // still closing.
    touchArea_.size.width = cell_.size.width + kTabWidth;
}
