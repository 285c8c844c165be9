#pragma once

#include <functional>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Scene;
class Canvas;

// The loop, the running scene and the view. One frame is, in this order:
//   1 a pending `end` leaves the loop
//   2 pending scene switches, repeated until none is left
//   3 input, then per-frame updates, actions, timers and posted functions
//   4 drawing
//   5 the pool drains
class Director {
public:
    static Director& instance();

    // With no scene running, the scene enters at once; else at the start of the next frame. The
    // last request wins, also one that the old scene's exit hooks make.
    void replaceScene(Scene* scene);
    bool isReplacementPending() const;
    // The old scene until its clean-up is done, the new one from before its enter hook.
    Scene* runningScene() const;

    // The application ends at the next frame; the call returns and its caller goes on.
    void end();
    bool hasEnded() const;

    // While the loop stands still, updates, actions, timers, posted functions and switches wait.
    // Stopping cancels every open touch first. The first frame after a restart has dt 0.
    void stopLoop();
    void startLoop();
    bool isLoopRunning() const;

    void setFrameInterval(float seconds);
    float frameInterval() const;
    float lastFrameTime() const;  // dt of the frame under way
    int64_t frameCount() const;

    // The window as the device has it, in pixels, and the design it is fitted to.
    enum class Fit { FixedWidth, FixedHeight };
    void createView(const std::string& name, Size frame);
    bool hasView() const;
    std::string viewName() const;
    Size frameSize() const;
    void setDesign(Size design, Fit fit);
    // The visible part of the design, in points; its lower left corner is (0, 0).
    Size windowSize() const;
    Vec2 visibleOrigin() const { return {0, 0}; }
    Size visibleSize() const { return windowSize(); }
    // Pixels of a picture for one point. 0 is taken as 1 and logged.
    void setContentScaleFactor(float factor);
    float contentScaleFactor() const;
    void setShowsFrameStatistics(bool on);
    bool showsFrameStatistics() const;

    // For the host. `frame` runs one frame that lasted `dt`; false once the application has ended.
    bool frame(float dt);
    // Draws the running scene; the host sets a canvas when there is a screen or a picture to make.
    void setCanvas(Canvas* canvas);
    // Called in step 3, before the updates: the host hands over what the fingers and keys did.
    void setInput(std::function<void()> input);
    // After the loop: drops listeners, schedules and actions, then the scene.
    void shutDown();

private:
    Director();
    ~Director();
    struct State;
    State* state_;
};

}  // namespace engine
