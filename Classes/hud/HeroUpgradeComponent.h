#pragma once

#include "data/BigInteger.h"
#include "engine/scene/Component.h"

class GameObject;

namespace UI::Hero {

// Where a screen spends what makes a hero stronger: coins for levels, stones for build-ups. The
// table counts each step at once; the fighter on the stage follows 0.6 s after the last one, or
// when another hero's turn comes. A part of the screen that spends.
class HeroUpgradeComponent : public engine::Component {
public:
    static HeroUpgradeComponent* create() { return engine::create<HeroUpgradeComponent>(); }
    void onRemove() override;

    // False, and nothing paid, when the coins don't cover it or the hero can't grow so far.
    bool levelUp(int heroId, int levels, const BigInteger& cost);
    bool buildUp(int heroId, int count);
    void resetData();  // what waits is done now

private:
    enum class Change { Level, Build };
    void turnTo(int heroId);
    void delayUpdateStat(Change change);
    static void updateStat(int heroId, Change change);
    int hero_ = 0;  // whose update may wait
};

}  // namespace UI::Hero
