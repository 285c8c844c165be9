#pragma once

#include <vector>

#include "battle/Stage.h"
#include "skills/Buff.h"

namespace DB {
struct TBuffData;
}

// The buffs that heroes' skills cast: on the caster alone or on everyone who fights. A new one of a
// caster replaces his earlier ones, wherever they sit, and all of one cast end together.
class GameBuffController : public StagePart<GameBuffController> {
public:
    // What a skill's row says. Build 0: the row has no buff, and what runs goes on.
    void turnOn(const GameObject& caster, int buffId, int build);
    void turnOff(int casterId);
    void turnOffAllHero();  // the play mode changes
    // All heroes collect from the same sources of stats, one after the other: before each of them,
    // the buffs that run are set to the level at which he carries them, 0 for those of others.
    void readyStats(int heroId) const;

private:
    int levelOf(int buffId, const GameObject* owner) const;  // the highest

    void add(const DB::TBuffData* row, int casterId, GameObject* owner, int build);
    template <class Wanted>
    void turnOffIf(Wanted wanted);

    std::vector<engine::Ref<Buff>> buffs_;
};
