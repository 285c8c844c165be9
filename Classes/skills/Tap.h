#pragma once

#include "battle/BasicSkill.h"
#include "battle/Stage.h"

namespace engine {
class Skeleton;
}

// The player's own blow: each tap on the ground lets a small fire burst on some monster, at most
// one in 0.035 s. What comes faster is lost.
class TapSkill : public BasicSkill {
public:
    static constexpr int kID = 11000001;
    void initalize() override {}
    void onSkill(GameObject* = nullptr) override;  // on the stage that it was given
    void stop() override {}
};

// One burst; fifteen wait in the pool.
class TapSkillObject : public GameObject {
public:
    bool init() override;
    using GameObject::spawn;
    void spawn(std::string_view = {}) override;  // without a monster it stays free
    void collision() override;
    void reset() override;

private:
    engine::Skeleton* figure_ = nullptr;  // a child
    GameObject* target_ = nullptr;
};

// How hard the player strikes: an eighth of what the heroes of the formation do together. Whoever
// changes the formation or a hero's stats asks for it anew.
class TapItemManager : public StagePart<TapItemManager> {
public:
    void init() { loadTapAD(); }
    void loadTapAD();
    const BigInteger& getTapAD() const { return tapAD_; }

private:
    BigInteger tapAD_ = 1;
};
