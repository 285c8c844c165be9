#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/GameObject.h"

namespace DB {
struct TActiveSkill;
struct THeroActiveSkill;
}  // namespace DB

// What a fighter can do: strike, cast, heal, shield. Who makes a skill owns it. Its life: `setID`
// and `setOwner`, `initalize` for the big ones, then `onSkill` each time it fires, and `stop` when
// its owner falls.
//
// Skills are made by their ids (`SkillFactory`); the rooms above bring their kinds at launch.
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
    GameObject* findNearestTarget(IdentityType side);  // by where they stood when they came
    GameObject* findMinHPTarget(IdentityType side);    // by the share that is left
    GameObject* findAggroTarget(IdentityType side);    // aggro 0 before 1 before 2 before the rest
    const std::vector<GameObject*>& findLineTarget(IdentityType side, int line);

    // The rows of the owner hero's skill as he has grown; false, and an inert skill, when content
    // lacks one.
    bool loadHeroSkillData();
    // A hero's skill has grown; only the owner's own concerns this one.
    void reload(const DB::THeroActiveSkill* row);
    static unsigned getClassType(int rangeType);
    void soundPlay(std::string_view suffix) const;
    void screenEffect() const;

protected:
    IdentityType otherSide() const;  // whom the owner's attacks are meant for
    void stopOwner() const;          // ends a dash under way and a blow that has not landed

private:
    std::vector<GameObject*> targets_, chosen_;
    Stage* stage_ = nullptr;
    GameObject* owner_ = nullptr;
    int skillObjectCount_ = 1;
    int id_ = 0;
    const DB::TActiveSkill* activeSkill_ = nullptr;
    const DB::THeroActiveSkill* targetActiveSkill_ = nullptr;
};

// Stands where no skill answers for an id.
class NoneSkill : public BasicSkill {
public:
    void initalize() override {}
    void onSkill(GameObject* = nullptr) override {}
    void stop() override { stopOwner(); }
};

// Makes skills by their ids or names; one that nobody gave makes a skill that does nothing.
class SkillFactory {
public:
    using Maker = std::function<std::unique_ptr<BasicSkill>()>;
    static void add(int id, std::string name, Maker maker);
    template <class T>
    static void add(int id, std::string name) {
        add(id, std::move(name), [] { return std::make_unique<T>(); });
    }
    static std::unique_ptr<BasicSkill> create(int id);
    static std::unique_ptr<BasicSkill> create(std::string_view name);
};
