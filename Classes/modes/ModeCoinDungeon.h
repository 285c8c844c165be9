#pragma once

#include <vector>

#include "data/BigInteger.h"
#include "modes/EventModeBase.h"

class CoinMobObject;

namespace engine {
class Skeleton;
}

// The treasure of coins: purses drop onto the ground, twelve at most, and each tap bursts one,
// wherever it lands. The hall flickers and trembles with them, and at each quarter it rains coins.
class ModeCoinDungeon : public EventModeBase {
public:
    ModeCoinDungeon() : EventModeBase(TreasureKind::Coin) {}

protected:
    void build() override;
    void tap() override;
    void step(float dt) override;
    void finish() override;

private:
    void spawn();
    void beat(float dt);

    std::vector<CoinMobObject*> mobs_;  // children
    engine::Skeleton* rain_ = nullptr;  // child
    int remaining_ = 0;                 // purses that have yet to come
    int opening_ = 0;                   // of them, before the first tap
    float elapsed_ = 0, sinceBeat_ = 0, beat_ = 0;
    bool isFilled_ = false;  // what a purse holds is known
    BigInteger coins_;       // in one purse
};
