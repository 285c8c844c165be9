#pragma once

#include <memory>

#include "app/GameComponent.h"
#include "battle/BasicSkill.h"

class HeroObject;

// Strikes for a hero as long as he stands: first after a while that chance decides, so that a party
// doesn't strike as one, then in the rhythm of his attack speed. A dead hero's clock stands still.
class HeroPassiveSkill : public GameComponent {
public:
    static HeroPassiveSkill* create() { return engine::create<HeroPassiveSkill>(); }
    void onAdd() override;
    void onRemove() override;
    void update(float dt) override;

    void load();          // his basic attack and its speed
    void loadInterval();  // his speed has changed; the blow that he waits for comes as it would
    float getInterval() const { return interval_; }
    float getFirstDelay() const { return firstDelay_; }  // 0 once it has passed

private:
    void loadAttackSpeed();

    HeroObject* hero_ = nullptr;  // the owner
    std::unique_ptr<BasicSkill> skill_;
    float interval_ = 4, firstDelay_ = 0;  // seconds
    float elapsed_ = 0;                    // since the last blow
};
