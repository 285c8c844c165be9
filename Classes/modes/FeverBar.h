#pragma once

#include "engine/draw/Sprite.h"
#include "modes/SideBar.h"

class ObjectTimer;

// A master's weak point. Blows fill the violet gauge; when it is full, he is open for a while, and
// each tap strikes as hard as two. A full gauge waits for a blow that finds it still.
class FeverBar : public SideBar {
public:
    static FeverBar* create() { return engine::create<FeverBar>(); }
    bool init() override;

    void show(const DB::TSideBattleData& battle) override;
    void blow(const BigInteger& damage) override;
    void end(Outcome) override;

private:
    // A gauge and its ground, in the bar's middle.
    struct Gauge {
        engine::Node* box = nullptr;
        engine::Sprite* light = nullptr;
        engine::ProgressNode* fill = nullptr;
    };
    Gauge addGauge(const char* ground, const char* fill, const char* light = nullptr);
    engine::Sprite* addEffect(const char* picture, engine::Vec2 place, int z);

    void startFever();
    void stopFever();
    void playSign();
    void burn(float dt);

    enum class State { Gathers, Burns, Over } state_ = State::Gathers;
    BigInteger weakPoint_, gathered_;
    float seconds_ = 5, left_ = 5;  // of a fever, by the clock on the wall
    Gauge gathers_, burns_;
    engine::Sprite *sign_ = nullptr, *ring_ = nullptr;
    ObjectTimer* timer_ = nullptr;
};
