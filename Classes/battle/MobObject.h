#pragma once

#include "battle/GameObject.h"

namespace DB {
struct TMonsterData;
}
class HPBar;
struct MobKind;

// A monster on the battle's ground. The automation that takes it from its pool gives it strength,
// coins and a place; `spawn` then draws its figure from the monster table.
//
// What differs between the kinds of monsters is a row, `MobKind`: class bits, size, skins, where
// its row comes from, what happens when it is hit or has died. The kind's name is the name of its
// pool: "NormalMobObject", "EliteMobObject", "BossObject"; the side modes add theirs.
class MobObject : public GameObject {
public:
    static MobObject* create(const MobKind& kind) { return engine::create<MobObject>(kind); }
    bool init(const MobKind& kind);
    const MobKind& kind() const { return *kind_; }

    void spawn(std::string_view = {}) override;
    void reset() override;
    void damage(const BigInteger& amount) override;
    void heal(const BigInteger& amount) override;
    void shield(GameObject& source) override;
    void state(std::string_view name) override;

private:
    const MobKind* kind_ = nullptr;
    HPBar* hpBar_ = nullptr;
};
