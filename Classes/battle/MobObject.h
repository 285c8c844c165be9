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

// What differs between the kinds of monsters. A kind's name is the name of its pool.
struct MobKind {
    const char* name;
    unsigned classType;
    const char* scaleSetting;  // in the configuration; 1 when it isn't there
    // What it is this time; null when content has none.
    const DB::TMonsterData* (*row)(const MobObject& monster);
    const char* skins;  // of "..a", "..b" and "..c" it wears any; null: the one that its row names
    // Comes a moment later than called, with dust and a shake, and can't be hit before it stands.
    bool isMaster = false;
};

// A monster on the battle's ground. The automation that takes it from its pool gives it strength,
// coins and a place; `spawn` then draws its figure from the monster table. It goes back to its pool
// by itself when it has died; "object.clear" tells as soon as it is beaten.
class MobObject : public GameObject {
public:
    static MobObject* create(const MobKind& kind) { return engine::create<MobObject>(kind); }
    bool init(const MobKind& kind);
    using GameObject::init;
    const MobKind& kind() const { return *kind_; }

    void load() override;  // its row, figure and skill
    void spawn(std::string_view = {}) override;
    void reset() override;
    void damage(const BigInteger& amount) override;
    void heal(const BigInteger& amount) override;
    void shield(GameObject& source) override;
    void state(std::string_view name) override;

    engine::Skeleton* body() const { return body_; }
    engine::Skeleton* smoke() const { return smoke_; }  // masters only
    void onMotionEnd(const std::string& motion);

private:
    void comeToGround();
    void loadMotion(const DB::TMonsterData& row);
    void loadSmokeMotion();
    std::string getSkin(const DB::TMonsterData& row) const;
    void onMotionEvent(const std::string& event);

    const MobKind* kind_ = nullptr;
    int offsetY_ = 0;                   // of its row
    engine::Skeleton* body_ = nullptr;  // children
    engine::Skeleton* smoke_ = nullptr;
    HPBar* hpBar_ = nullptr;
    component::MonsterAction* action_ = nullptr;  // its parts
    MonsterSkill* skill_ = nullptr;
    DropItemComponent* drop_ = nullptr;
};

// The monsters of the stages, by their names; the side modes bring their own kinds.
extern const MobKind kNormalMob, kEliteMob, kStageBoss;
