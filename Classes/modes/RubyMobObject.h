#pragma once

#include <string>

#include "engine/skeleton/Skeleton.h"

// A crow with a ruby in its claws. It flies in a straight line from one edge of the screen to the
// other, through the ring in the middle, and can be hit there. Then it loses its ruby, or falls
// with all its treasure, and later flies again.
class RubyMobObject : public engine::Node {
public:
    static RubyMobObject* create(const std::string& skin) {
        return engine::create<RubyMobObject>(skin);
    }
    bool init(const std::string& skin);
    using Node::init;

    void spawn(engine::Vec2 from, engine::Vec2 to, float seconds);
    // A frame of the flight. True when it has just left the ring, and got away.
    bool fly(float dt, const engine::Rect& ring);
    // Falls with all its treasure, or only drops the ruby.
    void collision(bool deadly);

    bool isReady() const { return state_ == Ready; }
    bool isFlying() const { return state_ == Flying; }
    bool isCollision() const { return isFlying() && ring_ == Inside; }
    bool isBehind() const { return isFlying() && ring_ == Behind; }  // and can be hit no more

private:
    void reset();

    enum { Ready, Flying, Hit } state_ = Ready;
    enum { Before, Inside, Behind } ring_ = Before;
    engine::Skeleton* figure_ = nullptr;  // children
    engine::Skeleton* burst_ = nullptr;
    engine::Vec2 from_, to_;
    float seconds_ = 0, elapsed_ = 0;
};
