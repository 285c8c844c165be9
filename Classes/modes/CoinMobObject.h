#pragma once

#include <string>

#include "engine/skeleton/Skeleton.h"

namespace DB {
struct TEventDungeonLevelData;
}

// A purse on legs. It falls onto the ground, hops there with a grumpy face, and bursts into coins
// when it is tapped. Then it waits to fall again.
class CoinMobObject : public engine::Node {
public:
    static CoinMobObject* create(const DB::TEventDungeonLevelData& level) {
        return engine::create<CoinMobObject>(level);
    }
    bool init(const DB::TEventDungeonLevelData& level);
    using Node::init;

    void spawn(engine::Vec2 target);
    void collision();

    bool isReady() const { return state_ == Ready; }
    bool isIdle() const { return state_ == Idle; }
    bool isActive() const { return state_ == Spawning || state_ == Idle; }

private:
    void land();
    void idle();
    void reset();

    enum { Ready, Spawning, Idle, Dead } state_ = Ready;
    engine::Skeleton* figure_ = nullptr;  // child
    std::string spawnSound_, deathSound_;
};
