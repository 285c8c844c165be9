#pragma once

#include "engine/scene/Node.h"
#include "modes/SideBattle.h"
#include "tables/SideBattleData.h"

// The long bar on top of a side battle: what the party's blows feed.
class SideBar : public engine::Node, public RunPart {
public:
    // Before the run: what it is about, and the health of each who has come.
    virtual void show(const DB::TSideBattleData&) {}
    virtual void count(const BigInteger&) {}
    virtual void blow(const BigInteger& damage) = 0;
    virtual bool isEmptied() const { return false; }  // all that was counted is gone
};
