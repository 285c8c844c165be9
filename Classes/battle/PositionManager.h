#pragma once

#include <array>

#include "battle/Stage.h"
#include "engine/base/Geometry.h"

// Where everyone stands: three rows in the configuration's heights, and places for heroes, monsters
// and masters as fractions of the screen. Taken once for each battle, from the size of the screen's
// layer.
//
// Heroes' slots and all lines count from 1, monsters' places from 0. What is out of range gives the
// centre, or line 0.
class PositionManager : public StagePart<PositionManager> {
public:
    void init();

    engine::Vec2 getBattleGroundCenter() const { return rows_[0]; }
    engine::Vec2 getBattleGroundBottom() const { return rows_[1]; }
    engine::Vec2 getBattleGroundTop() const { return rows_[2]; }
    engine::Vec2 getBattleGroundLine(int line) const;  // GameObject::Line

    engine::Vec2 getHeroPositionByIndex(int slot) const;
    int getHeroHorizontalLine(int slot) const;
    int getHeroVerticalLine(int slot) const;

    // Of the current play mode.
    engine::Vec2 getPositionByIndex(int index) const;
    int getMobHorizontalLine(int slot) const;
    int getMobVerticalLine(int slot) const;
    engine::Vec2 getBossPosition() const { return bossPlace_; }
    int getBossHorizontalLine() const { return 1; }
    int getBossVerticalLine() const { return 3; }

    int getZOrder(engine::Vec2 place) const;  // lower ones draw in front

private:
    using Places = std::array<engine::Vec2, 6>;
    enum Ground { StageGround, StageBossGround, EventGround };
    static Ground ground();

    std::array<engine::Vec2, 3> rows_, heroes_;
    std::array<Places, 3> places_;  // by Ground
    engine::Vec2 bossPlace_;
};
