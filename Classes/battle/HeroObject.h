#pragma once

#include <array>

#include "battle/GameObject.h"

namespace DB {
struct THeroData;
}
namespace engine {
class Label;
class Skeleton;
}  // namespace engine
class HPBar;
class IBuffFrame;
class HeroAction;
class HeroPassiveSkill;
class HeroSpawn;

// A hero of the player's party on the battle's ground. He knows his row, his figures and his stats;
// his parts do the rest: `HeroAction` plays his motions, `HeroSpawn` brings him in, alive or as a
// tombstone, `HeroPassiveSkill` strikes for him, `HeroLevel` shows that he has grown.
//
// There is one for each hero of the table, in the pool "HeroObject"; the automations of the play
// modes bring those in who stand in the formation.
class HeroObject : public GameObject {
public:
    bool init() override;
    // Reads the hero's row, skill, skin and stats; his figures are built once.
    void load() override;
    void spawn(std::string_view how) override;  // "spawn" alive, "tomb" as a tombstone
    void reset() override;
    void damage(const BigInteger& amount) override;
    void heal(const BigInteger& amount) override;
    void shield(GameObject& source) override;
    void state(std::string_view name) override;
    void setHP(const BigInteger& hp) override;  // at most his full HP

    // Takes his final stats, healed.
    void syncStat();
    // The same without healing: what a buff changes counts from the next blow on.
    void quickSyncStat();
    // All but attack and health, which wait for the next stage.
    void syncRest();
    const BigInteger& getCombatPower() const { return combatPower_; }
    const BigInteger& getMaxHP() const { return maxHp_; }

    // No hit counts while he is on his way somewhere else.
    void enableSkipDamage(bool on) { skipsDamage_ = on; }
    void setVisibleHP(bool visible);
    void setBuffVisible(bool visible);
    // One second less over his tombstone. Nobody counts yet, so nothing shows there.
    void updateRebornTimer();

    // His body, and what happens around it; null when its files are missing.
    enum class Figure { Body, Spawn, Tombstone, LevelUp };
    engine::Skeleton* figure(Figure which) const { return figures_[static_cast<int>(which)]; }

private:
    void addParts();
    void loadHeroMotion(const std::string& skin);
    void loadEffects();
    void addRebornLabel(engine::Skeleton& tombstone);
    void loadStat(const DB::THeroData& row);
    void setItemSkin();  // the weapon that he holds
    void onMotionEnd(const std::string& motion);

    bool skipsDamage_ = false;
    BigInteger maxHp_, combatPower_;
    std::array<engine::Skeleton*, 4> figures_{};  // children, by Figure
    HPBar* hpBar_ = nullptr;                      // a child
    engine::Label* rebornLabel_ = nullptr;        // the tombstone's
    int rebornSeconds_ = 10;
    HeroAction* action_ = nullptr;  // his parts
    HeroSpawn* spawn_ = nullptr;
    HeroPassiveSkill* passiveSkill_ = nullptr;
    IBuffFrame* buffFrame_ = nullptr;
};
