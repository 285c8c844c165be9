/*
 * Builds endless strips from copies of one picture and moves them. `addInfiniteScrollXWithZ` lays
 * the copies and notes the strip's length; `updateWithVelocity` shifts each copy and sends it to
 * the other end once it is out of sight.
 */
#include "battle/ParallaxScrollNode.h"

#include <cmath>

#include "engine/draw/Sprite.h"

void ParallaxScrollNode::addInfiniteScrollXWithZ(int z, float ratio, engine::Vec2 position,
                                                 std::string_view frame, float scale, float width) {
    float step = 0;
    int count = 1;
    for (int i = 0; i < count; ++i) {
        auto* sprite = engine::Sprite::createWithFrame(frame);
        if (i == 0) {
            // A picture 101 wide at scale 2 gives a step of 200. A width of 640 then needs 4
            // copies and one more, a strip of 1000.
            step = (sprite->size().width - 1) * scale;
            if (step <= 0) return;
            // One more than the screen holds, so that it is filled while one of them leaves.
            count = static_cast<int>(std::ceil(width / step)) + 1;
        }
        sprite->setAnchor({0, 0});
        sprite->setScale(scale);
        sprite->setPosition(position + engine::Vec2{static_cast<float>(i) * step, 0});
        addChild(sprite, z);
        pieces_.push_back({sprite, ratio, static_cast<float>(count) * step});
    }
}

void ParallaxScrollNode::updateWithVelocity(float velocity, float dt) {
    for (const Piece& piece : pieces_) {
        const float way = velocity * dt * piece.ratio;
        float x = piece.sprite->position().x + way;
        if (way < 0 && x + piece.sprite->size().width * piece.sprite->scale() < 0)
            x += piece.strip;
        else if (way > 0 && x > size().width)
            x -= piece.strip;
        piece.sprite->setPositionX(x);
    }
}
