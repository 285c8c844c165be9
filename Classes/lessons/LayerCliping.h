#pragma once

#include <functional>

#include "engine/scene/Node.h"

// The light of a lesson: it darkens the screen but for one hole, and waits for a tap into the hole,
// or near the middle of a small one. Every other tap is swallowed. "close.tutoria.layer" takes it
// away without a word.
class LayerCliping : public engine::Layer {
public:
    enum MASK_TYPE { CIRCLE = 0, BOX = 1 };

    static LayerCliping* create() { return engine::create<LayerCliping>(); }
    bool init() override;

    // The hole's place is told from the middle of the screen.
    void show(int shape, engine::Size size, engine::Vec2 offset, std::function<void()> tapped);
    void showHandObject();  // a finger that points into it
    engine::Vec2 getLocation() const { return location_; }

    bool onTouchBegan(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch& touch) override;

private:
    void setMask(int shape, engine::Size size);
    void end();

    engine::Vec2 location_;
    engine::Rect light_;
    std::function<void()> tapped_;
    bool isOpen_ = false, counts_ = false;  // the hole; the touch under way
};
