#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;

// Something that changes a node over time. Running it only registers it: the first step comes in
// the next pass over the actions. Time is plain frame time. On a node outside the running scene it
// waits. Progress t goes 0..1 and the last update has exactly 1; an ease may lead it outside on the
// way, and back.
//
// A subclass overrides `update`, and `start` and `stop` where it must remember or undo something.
// An action is good for one run at a time; `clone` makes another one.
class Action : public Object {
public:
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    float duration() const { return duration_; }  // infinite when it never ends by itself
    float elapsed() const { return static_cast<float>(elapsed_); }  // not clamped
    Node* target() const { return target_; }  // null before the start and after the stop

    // Reads the values to start from; `target()` is set from here on.
    virtual void start(Node* target);
    virtual void update(float t) = 0;
    // After the end or when the action is stopped; never for one that had not started.
    virtual void stop();
    virtual bool isDone() const;
    // One frame. The default turns time into progress; tells through `isDone` when it is over.
    virtual void step(float dt);
    virtual Action* clone() const = 0;
    virtual Action* reverse() const;  // null when there is none

protected:
    Action() = default;
    explicit Action(float duration) : duration_(duration) {}

    // Goes to a moment of the action's own time. `last`: its end is reached and nothing more comes,
    // unless an ease around a sequence leads back. The default makes it an `update`.
    virtual void seek(double time, bool last);
    // For actions made of others.
    static void seek(Action& part, double time, bool last) { part.seek(time, last); }
    static void takeUp(Action& part, Node* target) { part.target_ = target; }  // after its `stop`

    // Frame times are rounded: what is this near has come.
    static constexpr double kHair = 1e-5;

    float duration_ = 0;
    double elapsed_ = 0;
    Node* target_ = nullptr;  // kept alive by who runs the action

private:
    friend class ActionRunner;
    int tag_ = -1;
    bool underWay_ = false;  // handed to a node and neither over nor stopped
};

// The steps. Each call makes a new action for one run.
namespace actions {

Action* delay(float seconds);
Action* call(std::function<void()> function);
Action* show();
Action* hide();
Action* removeSelf();
Action* sequence(std::vector<Action*> steps);  // nulls are left out
Action* together(std::vector<Action*> actions);
Action* repeat(Action* action, int times);
Action* repeatForever(Action* action);  // by the interval rule of the scheduler

Action* moveTo(float seconds, Vec2 position);
Action* moveBy(float seconds, Vec2 delta);
Action* scaleTo(float seconds, float scale);
Action* scaleTo(float seconds, float x, float y);
Action* scaleBy(float seconds, float factor);  // of the scale at its start
Action* jumpBy(float seconds, Vec2 delta, float height, int jumps);
Action* rotateTo(float seconds, float degrees);  // the shorter way round
Action* rotateBy(float seconds, float degrees);
Action* fadeIn(float seconds);   // from the current opacity to 255
Action* fadeOut(float seconds);  // to 0
Action* fadeTo(float seconds, uint8_t opacity);
Action* tintTo(float seconds, Color3 color);
Action* blink(float seconds, int times);  // ends as visible as it began
// Once around the centre along a circle, from where the node is.
Action* orbit(float seconds, Vec2 center, bool clockwise = false);
// Jitter around the place where it began, from nothing to the full strength; then back there.
Action* shake(float seconds, Vec2 strength);
// Sets a sprite's frames one after another.
Action* frames(const std::vector<std::string>& names, float secondsEach = 0.25f);

// Eases wrap any timed action, whole sequences too. Steps at the very end of a wrapped sequence
// wait for the real end, however often progress passes 1 before.
Action* easeIn(Action* action, float rate);
Action* easeInOut(Action* action, float rate);
Action* easeBackIn(Action* action);
Action* easeBackOut(Action* action);
Action* easeElasticInOut(Action* action, float period = 0.3f);
Action* easeElasticOut(Action* action, float period = 0.3f);
Action* easeQuarticInOut(Action* action);
Action* easeQuinticOut(Action* action);
Action* easeSineOut(Action* action);
Action* easeSineInOut(Action* action);
Action* easeBounceOut(Action* action);

}  // namespace actions
}  // namespace engine
