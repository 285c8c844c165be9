#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/BigInteger.h"
#include "engine/scene/Node.h"
#include "stats/Stat.h"
#include "ui/SmallComponents.h"

class Buff;
class Stage;

// Whose side someone is on. Nobody ever aims at `None`.
enum class IdentityType { None = 0, Player = 1, Monster = 2 };

enum class ObjectType { Number = 0, Effect = 1, Tap = 2, Fighter = 4 };

// Attacks of an element are reduced by a defence of the same element only, plain ones by any.
enum class ElementType { Normal = 0, Physical = 2, Magical = 4 };

// What kind of object it is, as bits. Whoever resolves a hit compares the whole value.
namespace class_type {
inline constexpr unsigned kObject = 0x1;
inline constexpr unsigned kFighter = 0x2;
inline constexpr unsigned kHeroBit = 0x4;
inline constexpr unsigned kMonster = 0x8;
inline constexpr unsigned kNormal = 0x10;
inline constexpr unsigned kElite = 0x20;
inline constexpr unsigned kStageBoss = 0x40;
inline constexpr unsigned kModeBoss = 0x80;  // of a side mode
inline constexpr unsigned kMute = 0x100;     // comes and dies without a sound
inline constexpr unsigned kHero = 0x206;
inline constexpr unsigned kTap = 0x400;
inline constexpr unsigned kHitEffect = 0x1001;
inline constexpr unsigned kSkill13 = 0x2000;  // the effects of the four kinds of hero skills
inline constexpr unsigned kSkill14 = 0x4000;
inline constexpr unsigned kSkill15 = 0x8000;
inline constexpr unsigned kSkill16 = 0x10000;
}  // namespace class_type

// Bits of an object's state. Cleared altogether, the object is back in its pool.
namespace object_flag {
inline constexpr uint64_t kClaimed = 0x1;     // taken from its pool for a spawn
inline constexpr uint64_t kTargetable = 0x4;  // can be found and hit
inline constexpr uint64_t kInUse = 0x8;       // on the ground
inline constexpr uint64_t kAttacking = 0x10;  // the attack motion plays
inline constexpr uint64_t kDead = 0x200;
inline constexpr uint64_t kUntouchable = 0x800;  // skipped like a dead one
}  // namespace object_flag

// A fighter's life state, as the hero table stores it.
namespace active_type {
inline constexpr unsigned kAlive = 2;
inline constexpr unsigned kDead = 4;
}  // namespace active_type

// Where pooled objects wait, far off the ground.
inline constexpr engine::Vec2 kParking{-2147483648.0f, -2147483648.0f};

// A shield: how much it still takes, and who gave it.
struct Shield {
    int source = 0;
    BigInteger amount;
};

// Everything that stands on the battle's ground and takes part in a fight or shows one: heroes,
// monsters, taps, the effects of skills, damage numbers.
//
// Objects are made once, when the stage is built, and wait in pools (`GameObjectCache`). `spawn`
// brings one onto the ground, `reset` puts it back.
class GameObject : public engine::Node, public IDepthSorted {
public:
    enum Line { NoLine = 0, Centre = 1, Bottom = 2, Top = 3 };

    bool init() override;
    void onExit() override;
    // Hold and go on with the object and its direct children.
    void pause() override;
    void resume() override;

    // --- what happens to it; the classes fill in what concerns them ---
    virtual void load() {}  // reads its rows anew
    virtual void spawn(std::string_view = {}) {}
    virtual void reset() {}
    virtual void damage(const BigInteger&) {}
    virtual void heal(const BigInteger&) {}
    virtual void shield(GameObject&) {}      // takes the source's attack as a shield
    virtual void state(std::string_view) {}  // "spawn", "idle", "attack", "hit", "death" ...
    virtual void collision() {}              // its own blow lands

    // --- its state, as bits of object_flag ---
    bool has(uint64_t flags) const { return (flags_ & flags) == flags; }
    bool hasAny(uint64_t flags) const { return flags_ & flags; }
    void set(uint64_t flags) { flags_ |= flags; }
    void clear(uint64_t flags) { flags_ &= ~flags; }
    void clearFlags() { flags_ = 0; }
    bool isFree() const { return !has(object_flag::kInUse); }
    // Can be found by target searches now.
    bool canBeHit() const {
        return has(object_flag::kTargetable) &&
               !hasAny(object_flag::kDead | object_flag::kUntouchable);
    }
    bool isDepthSorted() const override {
        return has(object_flag::kTargetable) && !has(object_flag::kDead);
    }

    // --- who it is ---
    IdentityType getIdentityType() const { return identity_; }
    void setIdentityType(IdentityType side) { identity_ = side; }
    ObjectType getObjectType() const { return objectType_; }
    void setObjectType(ObjectType type) { objectType_ = type; }
    unsigned getClassType() const { return classType_; }
    void setClassType(unsigned type) { classType_ = type; }
    int getID() const { return id_; }  // of its content row; heroes are found by it
    void setID(int id) { id_ = id; }
    int getRace() const { return race_; }
    void setRace(int race) { race_ = race; }
    const std::string& getMotionPath() const { return motionPath_; }
    void setMotionPath(const std::string& path) { motionPath_ = path; }
    const std::string& getByname() const { return byname_; }
    void setByname(const std::string& name) { byname_ = name; }

    // --- its strength ---
    Stat* getStat() { return &stat_; }  // the stat controller fills it
    const Stat* getStat() const { return &stat_; }
    int getLevel() const { return level_ > 0 ? level_ : 1; }
    void setLevel(int level) { level_ = level; }
    int getBuild() const { return build_ > 0 ? build_ : 0; }
    void setBuild(int build) { build_ = build; }
    const BigInteger& getHP() const { return hp_; }
    virtual void setHP(const BigInteger& hp) { hp_ = hp; }
    const BigInteger& getAD() const { return ad_; }
    void setAD(const BigInteger& ad) { ad_ = ad; }
    BigInteger getBigAD() const { return ad_ < BigInteger(0) ? BigInteger(0) : ad_; }
    void setBigAD(const BigInteger& ad) { ad_ = ad; }
    ElementType getAT() const { return attackElement_; }
    void setAT(ElementType element) { attackElement_ = element; }
    ElementType getDT() const { return defenceElement_; }
    void setDT(ElementType element) { defenceElement_ = element; }
    int getAggroPoint() const { return aggroPoint_; }  // lower ones are aimed at first
    void setAggroPoint(int point) { aggroPoint_ = point; }
    int getActiveSkill() const { return activeSkill_; }
    void setActiveSkill(int id) { activeSkill_ = id; }
    int getPassiveSkill() const { return passiveSkill_; }  // the kind of the basic attack
    void setPassiveSkill(int kind) { passiveSkill_ = kind; }
    unsigned getActiveType() const { return activeType_; }  // active_type::
    void setActiveType(unsigned type) { activeType_ = type; }
    bool getHolyMode() const { return holy_; }  // no hit counts
    void setHolyMode(bool on) { holy_ = on; }
    // What dies with it falls to the player.
    const BigInteger& getCoin() const { return coin_; }
    void setCoin(const BigInteger& coin) { coin_ = coin; }
    int getDungeonKey() const { return dungeonKey_; }
    void setDungeonKey(int keys) { dungeonKey_ = keys; }
    int getBuffID() const { return buffId_; }
    void setBuffID(int id) { buffId_ = id; }
    Buff* getBuff() const { return buff_; }
    void setBuff(Buff* buff) { buff_ = buff; }

    // --- where it stands ---
    Stage* getStage() const { return stage_; }
    void setStage(Stage* stage) { stage_ = stage; }
    engine::Vec2 getSpawnLocation() const { return spawnLocation_; }  // does not move it
    void setSpawnLocation(engine::Vec2 location) { spawnLocation_ = location; }
    engine::Vec2 getRootLocation() const { return rootLocation_; }
    void setRootLocation(engine::Vec2 location) { rootLocation_ = location; }
    int getPositionID() const { return positionId_; }  // its slot, from 1; 0 = none
    void setPositionID(int slot) { positionId_ = slot; }
    int getHorizontalLineNum() const { return horizontalLine_; }
    void setHorizontalLineNum(int line) { horizontalLine_ = line; }
    int getVerticalLineNum() const { return verticalLine_; }
    void setVerticalLineNum(int line) { verticalLine_ = line; }
    float getHeight() const { return height_; }  // of its figure, in the stage's points
    void setHeight(float height) { height_ = height; }
    int getGroundZOrder() const;
    void setGroundZOrder();  // lower ones draw in front

    // Anyone of another side than `own` who can be hit, or null. Always takes one random number.
    GameObject* findRandomTarget(IdentityType own) const;
    // The nearest one of another side than `own`; the earlier of two equals.
    GameObject* findNearestTarget(IdentityType own, int range) const;
    GameObject* findNearestTarget(IdentityType own, ObjectType kind) const;

    void shakeStage(float seconds, float strengthX, float strengthY);

protected:
    // Joins the current stage: as its child and in its list. False when there is none.
    bool enterStage(int z = 0);
    // Back to the pool: no flags, no shields, no actions, hidden and off the ground.
    void park();

    // The part of a hit that the shields let through; the oldest takes it first, and what is used
    // up goes.
    BigInteger onShield(const BigInteger& amount);
    // A renewed shield replaces the one of the same source.
    void addShield(const GameObject& source);
    std::vector<Shield> shields_;
    BigInteger hp_, ad_;

private:
    uint64_t flags_ = 0;
    Stat stat_;
    Stage* stage_ = nullptr;
    IdentityType identity_ = IdentityType::None;
    ObjectType objectType_ = ObjectType::Number;
    unsigned classType_ = 0;
    ElementType attackElement_ = ElementType::Normal, defenceElement_ = ElementType::Normal;
    int id_ = 0, race_ = 0, level_ = 0, build_ = 0;
    int aggroPoint_ = 0, activeSkill_ = 0, passiveSkill_ = 0;
    unsigned activeType_ = 0;
    int positionId_ = 0, horizontalLine_ = 0, verticalLine_ = 0;
    int dungeonKey_ = 0, buffId_ = 0;
    bool holy_ = false;
    float height_ = 0;
    engine::Vec2 rootLocation_, spawnLocation_;
    BigInteger coin_;
    std::string motionPath_, byname_;
    Buff* buff_ = nullptr;
};
