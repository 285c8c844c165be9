#pragma once

#include <unordered_map>
#include <vector>

#include "app/Ids.h"
#include "data/Singleton.h"
#include "engine/scene/Node.h"

// Told each second how much of a countdown is left.
class TimerDelegate {
public:
    virtual ~TimerDelegate();
    virtual void onTimer(int timerId, int secondsLeft) = 0;
};

// Countdowns by the second, for everything that shows a time left. Who asks for a running id joins
// it.
//
// They tick with the frames of the scene in which they began, and end unseen when that scene goes;
// then the id can start anew. Time that the app was away counts: the next tick tells it. Rows of
// content tables count under their own ids: `kind` keeps the tables apart.
class TimerEventController : public Singleton<TimerEventController> {
public:
    // Starts a countdown, or joins the one that runs under the id.
    void setTimer(int timerId, int seconds, TimerDelegate* delegate,
                  CountdownKind kind = CountdownKind::Fixed);
    void setTimer(int timerId, int seconds, CountdownKind kind = CountdownKind::Fixed);
    void setTimerDelegate(int timerId, TimerDelegate* delegate,
                          CountdownKind kind = CountdownKind::Fixed);
    void removeDelegate(int timerId, TimerDelegate* delegate,
                        CountdownKind kind = CountdownKind::Fixed);
    // Leaves every countdown; a delegate does this by itself when it is destroyed.
    void removeDelegate(TimerDelegate* delegate);
    void stop(int timerId, CountdownKind kind = CountdownKind::Fixed);
    void reset();
    bool isRunning(int timerId, CountdownKind kind = CountdownKind::Fixed) const;

private:
    using Key = int64_t;
    static Key keyOf(int timerId, CountdownKind kind) {
        return (static_cast<int64_t>(kind) << 32) | static_cast<uint32_t>(timerId);
    }
    // Those who hear of an id's end, while it is free again.
    static Key endOf(Key key) { return key | (Key{1} << 62); }
    void tick(Key key, double end);
    void onDelegate(Key key, int secondsLeft);
    void stop(Key key);

    std::unordered_map<Key, engine::Weak<engine::Node>> timers_;
    std::unordered_map<Key, std::vector<TimerDelegate*>> delegates_;
};
