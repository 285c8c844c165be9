/*
 * Places each child from the edges of those before it, so children of different sizes keep even
 * gaps. Adding places only the new child; removing leaves a gap until `rearrange` runs.
 */
#include "ui/Grid.h"

#include <algorithm>

namespace UI {

void Grid::setColCount(unsigned count) {
    columns_ = count;
    rearrange();
}

void Grid::addChild(engine::Node* node) {
    if (!node) return;
    Node::addChild(node);
    // Asked before the child joins the list, so that its index equals the count.
    node->setPosition(getPos(items_.size()));
    items_.push_back(node);
}

void Grid::removeChild(engine::Node* node) {
    std::erase(items_, node);
    Node::removeChild(node);
}

engine::Vec2 Grid::getPos(std::size_t index) const {
    const bool isRows = direction_ == Rows;
    // An index past the end gives the place the next child would get.
    const std::size_t n = std::min(index, items_.size());
    if (n == 0) return {0, isRows ? size().height : 0};

    // To the right of, or below, a neighbour's far edge.
    const auto right = [&](const engine::Node* of) {
        return of->position().x + of->size().width * (1 - of->anchor().x) + space_.x;
    };
    const auto below = [&](const engine::Node* of) {
        return of->position().y - (of->size().height * of->anchor().y + space_.y);
    };
    // With 3 to a row, child 3 starts a new row below child 0.
    if (columns_ > 0 && n % columns_ == 0) {
        const engine::Node* first = items_[n - columns_];
        return isRows ? engine::Vec2{0, below(first)} : engine::Vec2{right(first), 0};
    }
    const engine::Node* before = items_[n - 1];
    return isRows ? engine::Vec2{right(before), before->position().y}
                  : engine::Vec2{before->position().x, below(before)};
}

void Grid::rearrange() {
    // Must run from first to last, as each place builds on neighbours already moved.
    for (std::size_t i = 0; i < items_.size(); ++i) items_[i]->setPosition(getPos(i));
}

}  // namespace UI
