#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Object.h"

namespace engine {

class Node;

// Who is called in a frame, and when.
//
// Interval rule for timers: the first call comes after one interval; at most one call a frame; the
// surplus carries over, whole missed intervals are dropped. A call is told the time since the last
// one. An entry of a node acts only while the node is in the running scene and not paused, an entry
// of any other target always. Changing any entry inside a call is safe. A destroyed target takes
// its entries along.
class Scheduler {
public:
    static Scheduler& instance();
    static constexpr int kForever = -1;

    // Per-frame `update(dt)` of a node; on twice is on once.
    void startUpdate(Node* node);
    void stopUpdate(Node* node);
    bool updates(const Node* node) const;

    // A timer under a key; the same key and target again only changes the interval.
    // `repeat`: calls after the first one.
    void schedule(Object* target, std::string_view key, float interval,
                  std::function<void(float)> call, int repeat = kForever);
    void unschedule(Object* target, std::string_view key);
    void unscheduleAll(Object* target);  // its per-frame update too
    bool isScheduled(const Object* target, std::string_view key) const;

    // Runs a function on the main thread in the next update, in order, once. Any thread.
    void post(std::function<void()> call);
    // The same after a delay on the clock; the delay goes on while the loop stands still.
    void postAfter(double seconds, std::function<void()> call);

    // One frame's worth: updates, actions, timers, posted functions. The director calls it.
    void advance(float dt);
    // The end: timers, updates and posted functions are dropped.
    void shutDown();

private:
    Scheduler();
    ~Scheduler();
    struct State;
    State* state_;
};

}  // namespace engine
