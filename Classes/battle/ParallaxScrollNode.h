#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {
class Sprite;
}

// Strips of pictures that pass each other without an end, each as fast as its depth says.
class ParallaxScrollNode : public engine::Layer {
public:
    static ParallaxScrollNode* create() { return engine::create<ParallaxScrollNode>(); }

    // Lays a picture end to end, from the left of `position` (its lower left corner) to beyond
    // `width`. Its last column is its first one again: they lie on each other.
    void addInfiniteScrollXWithZ(int z, float ratio, engine::Vec2 position, std::string_view frame,
                                 float scale, float width);
    void updateWithVelocity(float velocity, float dt);  // points a second at ratio 1, < 0: left

private:
    struct Piece {
        engine::Sprite* sprite;  // a child
        float ratio;
        float strip;  // how far it jumps when it has left the screen
    };
    std::vector<Piece> pieces_;
};
