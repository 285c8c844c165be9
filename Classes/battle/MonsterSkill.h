#pragma once

#include <memory>

#include "app/GameComponent.h"
#include "battle/BasicSkill.h"

class GameObject;

// Strikes for a monster in its own rhythm: a while after it has come, then again and again, the
// faster the quicker the monster is. It counts only while the monster can be hit.
//
// The monster adds it and tells it, by `serialize`, when its skill ("load.skill") or its attack
// speed ("load.speed") is set, and when it dies ("stop").
class MonsterSkill : public GameComponent {
public:
    static MonsterSkill* create() { return engine::create<MonsterSkill>(); }
    ~MonsterSkill() override;

    void onAdd() override;
    void onRemove() override;
    void update(float dt) override;
    bool serialize(void* message) override;  // a C string; others do nothing

    void loadSkill();        // makes it anew by the monster's `getActiveSkill`
    void loadAttackSpeed();  // also draws how long the next blow waits
    void launchSkill();
    void stop();
    float getInterval() const { return interval_; }
    float getFirstDelay() const { return firstDelay_; }  // 0 once it has passed

private:
    GameObject* monster_ = nullptr;  // the owner
    std::unique_ptr<BasicSkill> skill_;
    float interval_ = 0, firstDelay_ = 0;  // seconds
    float elapsed_ = 0;                    // since the last blow
};
