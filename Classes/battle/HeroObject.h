#pragma once

#include "battle/GameObject.h"

namespace DB {
struct THeroData;
}
class HPBar;
class HeroAction;
class HeroSpawn;

// A hero of the player's party on the battle's ground. He knows his row, his figure and his stats;
// his parts do the rest: `HeroAction` plays his motions, `HeroSpawn` brings him in, alive or as a
// tombstone, `HeroPassiveSkill` strikes for him.
//
// There is one for each hero of the table, in the pool "HeroObject"; the automations of the play
// modes bring those in who stand in the formation.
class HeroObject : public GameObject {
public:
    bool init() override;
    // Reads the hero's row, skill, skin and stats, and builds his figure once.
    void load() override;
    void spawn(std::string_view how) override;  // "spawn" alive, "tomb" as a tombstone
    void reset() override;
    void damage(const BigInteger& amount) override;
    void heal(const BigInteger& amount) override;
    void shield(GameObject& source) override;
    void state(std::string_view name) override;
    void setHP(const BigInteger& hp) override;  // at most his full HP

    // Takes attack and HP from his final stats, healed.
    void syncStat();
    // The same without healing: what a buff changes counts from the next blow on.
    void quickSyncStat();
    const BigInteger& getCombatPower() const { return combatPower_; }
    const BigInteger& getMaxHP() const { return maxHp_; }

    // No hit counts while he is on his way somewhere else.
    void enableSkipDamage(bool on) { skipsDamage_ = on; }
    void setVisibleHP(bool visible);
    void setBuffVisible(bool visible);

private:
    bool skipsDamage_ = false;
    BigInteger maxHp_, combatPower_;
    HPBar* hpBar_ = nullptr;
    HeroAction* action_ = nullptr;
    HeroSpawn* spawn_ = nullptr;
};
