#include "app/TimerEventController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/actions/Action.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"

TimerDelegate::~TimerDelegate() {
    TimerEventController::getInstance()->removeDelegate(this);
}

void TimerEventController::setTimer(int timerId, int seconds, TimerDelegate* delegate,
                                    CountdownKind kind) {
    setTimerDelegate(timerId, delegate, kind);
    setTimer(timerId, seconds, kind);
}

void TimerEventController::setTimerDelegate(int timerId, TimerDelegate* delegate,
                                            CountdownKind kind) {
    auto& list = delegates_[keyOf(timerId, kind)];
    if (std::find(list.begin(), list.end(), delegate) == list.end()) list.push_back(delegate);
}

bool TimerEventController::isRunning(int timerId, CountdownKind kind) const {
    const auto timer = timers_.find(keyOf(timerId, kind));
    // Countdowns end with the scene in which they began.
    return timer != timers_.end() && timer->second &&
           timer->second->parent() == engine::Director::instance().runningScene();
}

void TimerEventController::setTimer(int timerId, int seconds, CountdownKind kind) {
    if (isRunning(timerId, kind)) return;
    engine::Scene* scene = engine::Director::instance().runningScene();
    if (!scene) return;
    const Key key = keyOf(timerId, kind);
    if (const engine::Ref<engine::Node> old = timers_[key].get()) old->removeFromParent();
    auto* node = engine::Node::create();
    scene->addChild(node);
    timers_[key] = node;
    const double end = engine::clock::monotonicSeconds() + seconds;
    namespace a = engine::actions;
    node->runAction(a::repeatForever(
        a::sequence({a::delay(1), a::call([this, key, end] { tick(key, end); })})));
}

void TimerEventController::tick(Key key, double end) {
    const auto timer = timers_.find(key);
    if (timer == timers_.end() || !timer->second) return;
    constexpr double kHair = 0.1;  // a frame may come a little early
    const double left = std::ceil(end - engine::clock::monotonicSeconds() - kHair);
    if (left > 0) return onDelegate(key, static_cast<int>(left));

    // Whoever hears of the end may begin anew under the same id.
    delegates_[endOf(key)] = std::exchange(delegates_[key], {});
    stop(key);
    onDelegate(endOf(key), 0);
    delegates_.erase(endOf(key));
}

void TimerEventController::onDelegate(Key key, int secondsLeft) {
    // Delegates may join and leave inside the call: each present one is told once, a gone one no
    // more.
    const std::vector<TimerDelegate*> told = delegates_[key];
    for (TimerDelegate* delegate : told) {
        const auto& list = delegates_[key];
        if (std::find(list.begin(), list.end(), delegate) != list.end())
            delegate->onTimer(static_cast<int>(key & 0xffffffff), secondsLeft);
    }
}

void TimerEventController::removeDelegate(int timerId, TimerDelegate* delegate,
                                          CountdownKind kind) {
    const Key key = keyOf(timerId, kind);
    for (const Key each : {key, endOf(key)})
        if (const auto list = delegates_.find(each); list != delegates_.end())
            std::erase(list->second, delegate);
}

void TimerEventController::removeDelegate(TimerDelegate* delegate) {
    for (auto& [key, list] : delegates_) std::erase(list, delegate);
}

void TimerEventController::stop(int timerId, CountdownKind kind) {
    stop(keyOf(timerId, kind));
}

void TimerEventController::stop(Key key) {
    const auto timer = timers_.find(key);
    if (timer == timers_.end()) return;
    const engine::Ref<engine::Node> node = timer->second.get();
    timers_.erase(timer);
    delegates_[key].clear();
    if (!node) return;
    node->stopAllActions();
    node->removeFromParent();
}

void TimerEventController::reset() {
    delegates_.clear();
    while (!timers_.empty()) stop(timers_.begin()->first);
}
