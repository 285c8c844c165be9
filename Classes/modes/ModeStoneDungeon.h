#pragma once

#include <array>

#include "modes/EventModeBase.h"

namespace engine {
class Skeleton;
}

// The treasure of build-up stones: a sleeping stone with five faces. Each blow with the hammer
// cracks the face in front, five times, until its eyes turn into spirals. A wipe in any direction
// turns the stone; with the fifth face it bursts. There is time for all of it, but not much more.
class ModeStoneDungeon : public EventModeBase {
public:
    ModeStoneDungeon() : EventModeBase(TreasureKind::Stone) {}

protected:
    void build() override;
    void tap() override;
    void step(float) override {}
    void finish() override;

private:
    void attackStone();
    void strike();
    void nextStep();
    void overheat();
    void spinStone();
    void showGuide();

    enum class State { Striking, FaceDone, Turning, Broken } state_ = State::Striking;
    engine::Skeleton* stone_ = nullptr;  // children
    engine::Skeleton* hammer_ = nullptr;
    engine::Skeleton* guide_ = nullptr;
    struct Chips {
        engine::Skeleton* figure = nullptr;
        bool isBusy = false;
    };
    std::array<Chips, 5> chips_;
    int face_ = 1, step_ = 1;       // the face in front, and its next crack
    int blows_ = 0, faceHits_ = 0;  // of the run, and of the face
    int spare_ = 0, hitsPerFace_ = 0;
    bool isCracking_ = false;  // a blow must not cut that short
    bool mayWipe_ = false;     // a finger on a finished face
    double lastTouch_ = 0;
};
