#pragma once

#include "engine/base/Value.h"
#include "engine/skeleton/Skeleton.h"

// A finger that shows where to tap. "touch.motion" brings it for a while, "stop.touch.motion" takes
// it away.
class TouchMotion : public engine::Node {
public:
    static TouchMotion* create() { return engine::create<TouchMotion>(); }
    bool init() override;
    void onEnter() override;

private:
    void play(const engine::ValueMap& hint);
    void reset();

    engine::Skeleton* finger_ = nullptr;  // a child
};
