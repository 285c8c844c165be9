#pragma once

#include <functional>

#include "engine/scene/Touches.h"
#include "engine/ui/Widgets.h"

// Tells a tap, a hold and a swipe apart, for one finger at a time. Whichever is recognised first
// holds for the rest of the touch. It never takes a touch away from others.
class EventListenerGesture : public engine::TouchListener {
public:
    enum SwipeDirection { Up = 1, Down = 2, Left = 3, Right = 4 };

    static EventListenerGesture* create() { return engine::create<EventListenerGesture>(); }
    bool init();
    ~EventListenerGesture() override;

    std::function<void(engine::Vec2)> onTap;  // with the last movement
    std::function<void(engine::Vec2)> onLongTapBegan;
    std::function<void(engine::Vec2)> onLongTapEnded;
    std::function<void(SwipeDirection)> onSwipe;

    // Values of 0 and below change nothing.
    void setLongTapThreshouldSeconds(float seconds);
    void setSwipeThreshouldDistance(float points);
    bool checkAvailable() const { return isAvailable(); }
    EventListenerGesture* clone() const;

private:
    enum State { Nothing = 0, LongTap = 2, Swipe = 3 };
    void touchMoved(const engine::Touch& touch);
    void touchEnded(const engine::Touch& touch);
    void checkHold();
    void finish();

    float longTap_ = 0.1f, swipe_ = 10.0f;
    double startTime_ = 0;
    engine::Vec2 start_, current_;
    State state_ = Nothing;
    bool inTouch_ = false;
};

// Turns swipes on the stage into events; not in a tutorial, a boss battle or a pause.
class GestureEventLayer : public engine::Layer {
public:
    static GestureEventLayer* create() { return engine::create<GestureEventLayer>(); }
    bool init() override;
    void onExit() override;

private:
    void setup();
};

// The finger that points at what the tutorial means.
class FingerObject : public engine::Node {
public:
    static FingerObject* create() { return engine::create<FingerObject>(); }
    bool init() override;
    void onExit() override;
    void setObjectPosition(engine::Vec2 target);
    void show() { setVisible(true); }
    void hide() { setVisible(false); }

private:
    void setup();
    engine::ImageView* icon_ = nullptr;
};
