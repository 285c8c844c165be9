#pragma once

#include <vector>

#include "engine/scene/Node.h"

namespace UI {

// Lays its children out in rows (or columns) with gaps.
class Grid : public engine::Node {
public:
    enum Direction : short { Rows = 0, Columns = 1 };

    static Grid* create() { return engine::create<Grid>(); }
    // Neither moves anything until the next `setColCount` or `rearrange`.
    void setDirection(Direction direction) { direction_ = direction; }
    void setSpace(engine::Vec2 space) { space_ = space; }
    void setColCount(unsigned count);  // children before the next row begins; 0 = one row

    using Node::addChild;
    void addChild(engine::Node* node) override;
    void removeChild(engine::Node* node) override;
    engine::Vec2 getPos(std::size_t index) const;
    void rearrange();

private:
    Direction direction_ = Rows;
    engine::Vec2 space_;
    std::size_t columns_ = 0;
    std::vector<engine::Node*> items_;  // children, in the order they came
};

}  // namespace UI
