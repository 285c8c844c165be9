#pragma once

#include "app/Ids.h"
#include "modes/RewardBands.h"

// Of a treasure that was done at once: one prize with its amount, of coins half of them and what
// doubles it.
class SimpleRewardDungeonLayer : public SimpleScrollRewardLayer {
public:
    static SimpleRewardDungeonLayer* create(TreasureKind kind) {
        return engine::create<SimpleRewardDungeonLayer>(kind);
    }
    bool init(TreasureKind kind);
    void onExit() override;

protected:
    void fill() override;

private:
    TreasureKind kind_ = TreasureKind::None;
};
