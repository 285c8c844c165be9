/*
 * Recognises taps, holds and swipes from raw touches, turns swipes on the battle into game events,
 * and places the tutorial's pointing finger. A touch starts with no gesture; a move beyond the
 * swipe distance or a timer that sees enough time pass settles which one it is, and the end of the
 * touch reports a tap or the end of a hold. `finish` then clears the state for the next touch. The
 * layer only listens for swipes and posts them while the mode allows it.
 */
#include "ui/Gestures.h"

#include <cmath>

#include "app/Events.h"
#include "app/GameController.h"
#include "engine/actions/Action.h"
#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr char kHoldTimer[] = "gesture.hold";

}  // namespace

bool EventListenerGesture::init() {
    if (!TouchListener::init()) return false;
    began = [this](const engine::Touch& touch) {
        // A second finger is refused until `finish` has run for the first.
        if (inTouch_) return false;
        inTouch_ = true;
        startTime_ = engine::clock::monotonicSeconds();
        start_ = current_ = touch.location;
        // A finger that rests sends no moves, so a timer has to notice the hold.
        engine::Scheduler::instance().schedule(this, kHoldTimer, 0.05f,
                                               [this](float) { checkHold(); });
        return true;
    };
    moved = [this](const engine::Touch& touch) { touchMoved(touch); };
    ended = [this](const engine::Touch& touch) { touchEnded(touch); };
    // A cancelled touch resets the state without calling a handler.
    cancelled = [this](const engine::Touch&) { finish(); };
    return true;
}

EventListenerGesture::~EventListenerGesture() {
    // The timer's callback holds `this`, so it must not outlive the listener.
    engine::Scheduler::instance().unscheduleAll(this);
}

void EventListenerGesture::setLongTapThreshouldSeconds(float seconds) {
    if (seconds > 0) longTap_ = seconds;
}
void EventListenerGesture::setSwipeThreshouldDistance(float points) {
    if (points > 0) swipe_ = points;
}

// Takes over handlers and thresholds, but not a touch in progress. The callbacks set in `init`
// hold their own listener's `this` and so aren't copied.
EventListenerGesture* EventListenerGesture::clone() const {
    EventListenerGesture* copy = create();
    copy->onTap = onTap;
    copy->onLongTapBegan = onLongTapBegan;
    copy->onLongTapEnded = onLongTapEnded;
    copy->onSwipe = onSwipe;
    copy->longTap_ = longTap_;
    copy->swipe_ = swipe_;
    return copy;
}

void EventListenerGesture::touchMoved(const engine::Touch& touch) {
    if (state_ != Nothing) return;
    // Kept up to date below the swipe distance too, since a hold reports this point as its place.
    current_ = touch.location;
    const engine::Vec2 way = current_ - start_;
    // The longer axis decides, and a tie counts as horizontal. With a distance of 75, a way of
    // (30, -80) is vertical, 80 exceeds 75, and the negative y makes it Down.
    const int across = std::abs(static_cast<int>(way.x)), along = std::abs(static_cast<int>(way.y));
    const bool isVertical = across < along;
    if (static_cast<float>(isVertical ? along : across) <= swipe_) return;
    state_ = Swipe;
    const SwipeDirection direction =
        isVertical ? (way.y >= 0 ? Up : Down) : (way.x >= 0 ? Right : Left);
    // Calls a copy, so that a handler may replace `onSwipe` while it runs.
    if (const auto call = onSwipe) call(direction);
}

void EventListenerGesture::checkHold() {
    // Once a hold or swipe is settled, the next tick stops the timer here.
    if (state_ != Nothing) return engine::Scheduler::instance().unschedule(this, kHoldTimer);
    if (engine::clock::monotonicSeconds() - startTime_ <= longTap_) return;
    state_ = LongTap;
    if (const auto call = onLongTapBegan) call(current_);
}

void EventListenerGesture::touchEnded(const engine::Touch& touch) {
    // A swipe was reported during the move, so its end calls nothing. A finger lifted before a
    // tick has found the hold still counts as a tap.
    const auto call = state_ == Nothing ? onTap : state_ == LongTap ? onLongTapEnded : nullptr;
    if (call) call(touch.delta());
    finish();
}

void EventListenerGesture::finish() {
    engine::Scheduler::instance().unschedule(this, kHoldTimer);
    state_ = Nothing;
    inTouch_ = false;
}

// --- GestureEventLayer ---

bool GestureEventLayer::init() {
    if (!Layer::init()) return false;
    setup();
    return true;
}

void GestureEventLayer::setup() {
    EventListenerGesture* gestures = EventListenerGesture::create();
    gestures->setLongTapThreshouldSeconds(0.3f);
    gestures->setSwipeThreshouldDistance(75);
    gestures->onSwipe = [](EventListenerGesture::SwipeDirection direction) {
        // Asked at each swipe rather than once at setup, because mode and pause can change while
        // the layer lives.
        const GameController& game = *GameController::getInstance();
        if (game.getGamePlayMode() == GamePlayMode::Tutorial || !game.isPlaying() ||
            game.getPlayModeType() == PlayModeType::Boss)
            return;
        switch (direction) {
            case EventListenerGesture::Up:
                events::post(events::swipeUp);
                // Vertical swipes post a second, general event; horizontal ones don't.
                events::post(events::swipeScreen);
                break;
            case EventListenerGesture::Down:
                events::post(events::swipeDown);
                events::post(events::swipeScreen);
                break;
            case EventListenerGesture::Left:
                events::post(events::swipeLeft);
                break;
            case EventListenerGesture::Right:
                events::post(events::swipeRight);
                break;
        }
    };
    engine::Touches::instance().add(gestures, this);
}

void GestureEventLayer::onExit() {
    if (!GameController::getInstance()->isClosing()) Layer::onExit();
}

// --- FingerObject ---

bool FingerObject::init() {
    if (!Node::init()) return false;
    setup();
    return true;
}

void FingerObject::setup() {
    icon_ = engine::ImageView::create("res/dev/ui/common/icon/img/icon_finger.png",
                                      engine::PictureKind::Frame);
    addChild(icon_);
}

// The icon sits diagonally beside the target, towards the middle of the screen, and is turned to
// suit. On a screen of 1000 x 600, the target (200, 100) is left and, being under 150, low: the
// icon turns by 235, flips in x and moves half its size right and up.
void FingerObject::setObjectPosition(engine::Vec2 target) {
    const engine::Size screen = SceneHudManager::getInstance()->getPlayGameHudSize();
    const bool isLeft = target.x < screen.width / 2, isLow = target.y < screen.height / 4;
    icon_->setRotation(isLeft && isLow ? 235.0f : !isLeft && !isLow ? 55.0f : 130.0f);
    icon_->setFlippedX(isLeft && isLow);
    icon_->setFlippedY(isLeft && !isLow);
    const engine::Vec2 half{icon_->size().width / 2, icon_->size().height / 2};
    icon_->setPosition(
        {target.x + (isLeft ? half.x : -half.x), target.y + (isLow ? half.y : -half.y)});
    // Without this, each new target would add another endless blink to the one running.
    icon_->stopAllActions();
    icon_->runAction(engine::actions::repeatForever(engine::actions::blink(1, 1)));
}

void FingerObject::onExit() {
    icon_->stopAllActions();
    Node::onExit();
}
