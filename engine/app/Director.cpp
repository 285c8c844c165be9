#include "engine/app/Director.h"

#include "engine/app/Scenes.h"
#include "engine/app/Scheduler.h"
#include "engine/app/TaskPool.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Events.h"
#include "engine/scene/NodeState.h"
#include "engine/scene/Touches.h"

namespace engine {

static Ref<Node> above;  // every scene

struct Director::State {
    Ref<Scene> scene, next;  // `next` waits for its switch
    Canvas* canvas = nullptr;
    std::function<void()> input;
    std::string viewName;
    Size frameSize, design, window;
    Fit fit = Fit::FixedWidth;
    bool hasView = false, endAsked = false, ended = false, looping = true, resumed = true;
    bool showsStatistics = false;
    float interval = 1.f / 60, frameTime = 0, contentScale = 1;
    int64_t frames = 0;

    void enter() {
        scene = std::exchange(next, nullptr);
        Node::State::silent = false;
        Node::State::enter(scene);
        Node::State::finishEntering(scene);
    }

    // A switch may ask for the next one: it is done before anything is drawn. It stays pending, and
    // may go elsewhere, until the new scene enters.
    void switchScenes() {
        while (next) {
            if (scene) {
                Node::State::leave(scene);
                pool::drain();  // hooks of what was removed still need the scene
                Node::State::cleanUp(scene, true);
                scene = next;  // the old one goes with the last reference
                pool::drain();
            }
            enter();
        }
    }

    void fitWindow() {
        if (frameSize.width <= 0 || frameSize.height <= 0 || design == Size{}) {
            window = frameSize;
            return;
        }
        const float scale = fit == Fit::FixedWidth ? frameSize.width / design.width
                                                   : frameSize.height / design.height;
        window = fit == Fit::FixedWidth ? Size{design.width, frameSize.height / scale}
                                        : Size{frameSize.width / scale, design.height};
    }
};

Director& Director::instance() {
    static auto* director = new Director();
    return *director;
}

Director::Director() : state_(new State) {}
Director::~Director() {
    delete state_;
}

// --- scenes ---

void Director::replaceScene(Scene* scene) {
    if (!scene) return log::error("There is no scene to go to");
    const bool first = !state_->scene && !state_->next;
    state_->next = scene;
    if (first) state_->enter();
}

bool Director::isReplacementPending() const {
    return static_cast<bool>(state_->next);
}
Scene* Director::runningScene() const {
    return state_->scene;
}

void scenes::setNodeAbove(Node* node) {
    if (above == node) return;
    if (const Ref<Node> old = std::exchange(above, node)) old->onExit();
    if (!node) return;
    node->onEnter();
    node->onEnterFinished();
}
Node* scenes::nodeAbove() {
    return above;
}

void Director::end() {
    state_->endAsked = true;
}
bool Director::hasEnded() const {
    return state_->ended;
}

// --- the loop ---

void Director::stopLoop() {
    if (!state_->looping) return;
    Touches::instance().cancelAll();
    state_->looping = false;
}

void Director::startLoop() {
    if (state_->looping) return;
    state_->looping = state_->resumed = true;
}

bool Director::isLoopRunning() const {
    return state_->looping;
}
void Director::setFrameInterval(float seconds) {
    state_->interval = seconds;
}
float Director::frameInterval() const {
    return state_->interval;
}
float Director::lastFrameTime() const {
    return state_->frameTime;
}
int64_t Director::frameCount() const {
    return state_->frames;
}

bool Director::frame(float dt) {
    State& s = *state_;
    if (s.endAsked) s.ended = true;
    if (s.ended) return false;
    if (!s.looping) return true;
    if (std::exchange(s.resumed, false)) dt = 0;
    s.frameTime = dt;
    ++s.frames;
    s.switchScenes();
    if (s.input) s.input();
    // A touch may have put the application away.
    if (s.looping) Scheduler::instance().advance(dt);
    if (s.canvas && s.scene && s.looping) {
        s.canvas->beginFrame(s.window);
        s.scene->visit(*s.canvas, Transform{});
        if (above) above->visit(*s.canvas, Transform{});
        s.canvas->endFrame();
    }
    pool::drain();
    return true;
}

void Director::setCanvas(Canvas* canvas) {
    state_->canvas = canvas;
}
void Director::setInput(std::function<void()> input) {
    state_->input = std::move(input);
}

void Director::shutDown() {
    State& s = *state_;
    Events::instance().shutDown();
    Touches::instance().shutDown();
    // From here on nodes die quietly, also those that static objects hold to the very end.
    Node::State::silent = true;
    tasks::shutDown();
    Scheduler::instance().shutDown();
    if (s.scene) Node::State::strip(s.scene);
    if (above) Node::State::strip(above);
    s.scene = s.next = nullptr;
    above = nullptr;
    pool::drain();
    s.input = nullptr;
    s.canvas = nullptr;
    // Another application may begin in this process.
    s.endAsked = s.ended = false;
    s.looping = s.resumed = true;
}

// --- the view ---

void Director::createView(const std::string& name, Size frame) {
    state_->viewName = name;
    state_->frameSize = frame;
    state_->hasView = true;
    state_->fitWindow();
}

bool Director::hasView() const {
    return state_->hasView;
}
std::string Director::viewName() const {
    return state_->viewName;
}
Size Director::frameSize() const {
    return state_->frameSize;
}

void Director::setDesign(Size design, Fit fit) {
    state_->design = design;
    state_->fit = fit;
    state_->fitWindow();
}

Size Director::windowSize() const {
    return state_->window;
}

void Director::setContentScaleFactor(float factor) {
    if (factor == 0) {
        log::warning("A content scale factor of 0 is taken as 1");
        factor = 1;
    }
    state_->contentScale = factor;
}

float Director::contentScaleFactor() const {
    return state_->contentScale;
}
void Director::setShowsFrameStatistics(bool on) {
    state_->showsStatistics = on;
}
bool Director::showsFrameStatistics() const {
    return state_->showsStatistics;
}

}  // namespace engine
