#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "battle/GameObject.h"

namespace DB {
struct TActiveSkill;
struct THeroActiveSkill;
}  // namespace DB
class SkillObject;

// What a fighter can do: strike, cast, heal, shield. Who makes a skill owns it; its effects live on
// the stage. Its life: `setOwner`, `initalize`, then `onSkill` each
// time it fires and `stop` when its owner falls.
class BasicSkill {
public:
    virtual ~BasicSkill() = default;
    virtual void initalize() = 0;
    virtual void onSkill(GameObject* target = nullptr) = 0;
    virtual void stop() = 0;

    Stage* getStage() const { return stage_; }
    void setStage(Stage* stage) { stage_ = stage; }
    GameObject* getOwner() const { return owner_; }
    void setOwner(GameObject* owner) { owner_ = owner; }
    int getSkillObjectCount() const { return skillObjectCount_; }
    void setSkillObjectCount(int count) { skillObjectCount_ = count; }
    int getID() const { return id_; }
    void setID(int id) { id_ = id; }
    const DB::TActiveSkill* getActiveSkill() const { return activeSkill_; }
    void setActiveSkill(const DB::TActiveSkill* row) { activeSkill_ = row; }
    const DB::THeroActiveSkill* getTargetActiveSkill() const { return targetActiveSkill_; }
    void setTargetActiveSkill(const DB::THeroActiveSkill* row) { targetActiveSkill_ = row; }

    // Those of a side who can be hit; the lists are good until the next search of this skill. A
    // single one is the null object when nobody is there, but for `findMinHPTarget`: null.
    const std::vector<GameObject*>& findAllTarget(IdentityType side);
    GameObject* findRandomTarget(IdentityType side);
    GameObject* findNearestTarget(IdentityType side);
    GameObject* findMinHPTarget(IdentityType side);
    GameObject* findAggroTarget(IdentityType side);  // aggro 0 before 1 before 2 before the rest
    const std::vector<GameObject*>& findLineTarget(IdentityType side, int line);

    // The rows of the owner hero's skill; false, and an inert skill, when content lacks one.
    bool loadHeroSkillData();
    // The hero chose or grew this skill row.
    void reload(const DB::THeroActiveSkill* row);
    static unsigned getClassType(int rangeType);
    void soundPlay(const std::string& suffix) const;
    void screenEffect() const;

protected:
    std::vector<SkillObject*> skillObjects_;  // the stage's

private:
    std::vector<GameObject*> targets_, lineTargets_;
    Stage* stage_ = nullptr;
    GameObject* owner_ = nullptr;
    int skillObjectCount_ = 1;
    int id_ = 0;
    const DB::TActiveSkill* activeSkill_ = nullptr;
    const DB::THeroActiveSkill* targetActiveSkill_ = nullptr;
};

// Makes skills by their ids; an id that nobody gave makes one that does nothing.
class SkillFactory {
public:
    using Maker = std::function<std::unique_ptr<BasicSkill>()>;
    static void add(int id, Maker maker);
    static std::unique_ptr<BasicSkill> create(int id);
};
