#pragma once

#include <vector>

#include "modes/SideBattle.h"

class GameObject;
class HeroObject;

// The player's party in a side battle. Who falls stays down until it is over.
class SideParty : public RunPart {
public:
    void come(const SideBattleKind& kind);
    void begin() override;
    bool isStanding() const;  // anyone

private:
    std::vector<HeroObject*> heroes_;  // the pool's
};

// The master and his helpers. Nobody comes after them.
class SideWave : public RunPart {
public:
    // Takes them from the pools and arms them; false when there is no master. Helpers whom nobody
    // can find are left out.
    bool gather(const SideBattleKind& kind, const DB::TSideBattleData& battle);
    void come();
    const std::vector<GameObject*>& monsters() const { return monsters_; }

    void forget(GameObject* fallen);
    // Nobody is left, or whoever is has no health any more and only has yet to fall.
    bool isBeaten() const;
    void end(Outcome) override;  // they fade, and wait for `leave`
    void leave();                // back to the pools

private:
    std::vector<GameObject*> monsters_;  // who still stands or falls; the pools'
};
