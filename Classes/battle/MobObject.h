#pragma once

#include <string>

#include "battle/GameObject.h"

namespace DB {
struct TMonsterData;
}
namespace component {
class MonsterAction;
}
namespace engine {
class Skeleton;
}
class DropItemComponent;
class HPBar;
class MobObject;
class MonsterSkill;

// All that differs between the kinds of monsters. A kind's name is the name of its pool.
struct MobKind {
    const char* name;
    unsigned classType;
    const char* scaleSetting;  // in the configuration; 1 when it isn't there
    // What it is this time; null when content has none.
    const DB::TMonsterData* (*row)(const MobObject& monster);
    const char* skins = nullptr;  // of "..a", "..b" and "..c" it wears any; null: its row's

    // How it comes: it stands there, or it falls from above a moment later than called, and can't
    // be hit before it has landed.
    bool lands = false;
    bool dust = false;  // rises around its feet
    enum class Bar { Shown, OnceLanded, None } bar = Bar::Shown;
    float barScale = 1.05f;

    // Hears of each blow, and of the health that it took. Such blows meet no shield and set no
    // record.
    void (*onBlow)(const BigInteger& blow, const BigInteger& taken) = nullptr;
    // When "object.clear" tells that it is beaten.
    enum class Clears { Struck, Fallen } clears = Clears::Struck;
};

// A monster on the battle's ground. The automation that takes it from its pool gives it strength,
// coins and a place; `spawn` then draws its figure from the monster table. It goes back to its pool
// by itself when it has died.
class MobObject : public GameObject {
public:
    static MobObject* create(const MobKind& kind) { return engine::create<MobObject>(kind); }
    bool init(const MobKind& kind);
    using GameObject::init;
    const MobKind& kind() const { return *kind_; }

    void load() override;  // its row, figure and skill
    void spawn(std::string_view = {}) override;
    void onEnter() override;
    void reset() override;
    void damage(const BigInteger& amount) override;
    void heal(const BigInteger& amount) override;
    void shield(GameObject& source) override;
    void state(std::string_view name) override;

    engine::Skeleton* body() const { return body_; }
    engine::Skeleton* smoke() const { return smoke_; }  // of kinds with dust
    void onMotionEnd(const std::string& motion);

private:
    void comeToGround();
    void loadMotion(const DB::TMonsterData& row);
    void loadSmokeMotion();
    std::string getSkin(const DB::TMonsterData& row) const;
    void onMotionEvent(const std::string& event);
    void say(const char* what) const;  // with its own voice; most have none
    void showHP();
    void tellClear(MobKind::Clears when);

    const MobKind* kind_ = nullptr;
    int offsetY_ = 0;  // of its row, as the voice
    std::string voice_;
    engine::Skeleton* body_ = nullptr;  // children
    engine::Skeleton* smoke_ = nullptr;
    HPBar* hpBar_ = nullptr;                      // null for a kind without
    component::MonsterAction* action_ = nullptr;  // its parts
    MonsterSkill* skill_ = nullptr;
    DropItemComponent* drop_ = nullptr;
};

namespace mobs {
const DB::TMonsterData* ofItsRace(const MobObject& monster);  // any
}

// The monsters of the stages, by their names; the side modes bring their own kinds.
extern const MobKind kNormalMob, kEliteMob, kStageBoss;
