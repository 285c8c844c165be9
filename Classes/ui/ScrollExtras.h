#pragma once

#include <deque>
#include <functional>

#include "engine/ui/ScrollView.h"

// Coasts a scroll view by the average of the last moves under the finger, slower with each frame.
class ScrollViewController : public engine::Node {
public:
    static constexpr std::size_t HISTORY_FRAME = 10;

    static ScrollViewController* create() { return engine::create<ScrollViewController>(); }
    void setTarget(engine::ScrollView* view);
    void update(float dt) override;
    static void defaultDeceleration(engine::Vec2& velocity);

private:
    void onTouch(engine::TouchPhase phase);

    engine::Weak<engine::ScrollView> target_;
    bool touching_ = false;
    engine::Vec2 velocity_, last_;  // points a frame; where the container was
    std::deque<engine::Vec2> history_;
    std::function<void(engine::Vec2&)> deceleration_ = defaultDeceleration;
};

// A picture in a scroll view: dragging the list never presses it.
class ScrollableImageView : public engine::ImageView {
public:
    static ScrollableImageView* create() { return engine::create<ScrollableImageView>(); }
    bool init() override;

protected:
    bool touchBegan(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
};
