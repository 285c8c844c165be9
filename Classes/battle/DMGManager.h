#pragma once

#include "battle/ScoreObject.h"
#include "battle/Stage.h"
#include "engine/scene/Events.h"

// Works out each hit and each healing of the game: element against defence, the critical roll, the
// number that shows, and then the target's own `damage` or `heal`. Rates are in 1/10000.
//
// In the fever time of a boss battle every tap is critical and counts twice.
class DMGManager : public StagePart<DMGManager> {
public:
    ~DMGManager() override;
    void init();

    void damage(GameObject* attacker, GameObject* target);
    void heal(GameObject* healer, GameObject* target);

    BigInteger getElementDamage(const GameObject& attacker, const GameObject& target) const;
    bool isCritical(const GameObject& attacker) const;
    BigInteger getCriticalDamage(const GameObject& attacker, const BigInteger& amount) const;

private:
    bool isFeverTap(const GameObject& attacker) const;

    bool weakTime_ = false;
    engine::Ref<engine::EventListener> listeners_[2];
};
