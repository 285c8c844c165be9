#include "engine/actions/ActionRunner.h"

#include <algorithm>
#include <memory>

#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/scene/NodeState.h"

namespace engine {

struct ActionRun {
    Node* node;
    Ref<Action> action;
    int64_t from;  // the first pass that may step it
    int64_t begun = 0;
    int steps = 0;
    bool gone = false;
};

struct ActionRunner::State {
    std::vector<std::unique_ptr<ActionRun>> runs;
    ActionRun* current = nullptr;
    int64_t pass = 0;
    bool gaps = false;

    // Takes a run off its node; the list itself is tidied after the pass.
    void forget(ActionRun* run) {
        run->gone = true;
        gaps = true;
        std::erase(Node::State::of(run->node).actions, run);
    }

    void end(ActionRun* run) {
        if (run->gone) return;
        forget(run);
        const Ref<Action> action = std::move(run->action);
        action->underWay_ = false;
        if (run->steps > 0) action->stop();
        // Its functions may hold the last reference to what is calling right now.
        action->retain();
        action->autorelease();
    }

    void tidy() {
        if (!gaps || current) return;
        gaps = false;
        std::erase_if(runs, [](const std::unique_ptr<ActionRun>& run) { return run->gone; });
    }
};

ActionRunner& ActionRunner::instance() {
    static auto* runner = new ActionRunner();  // never destroyed: nodes may die after it
    return *runner;
}

ActionRunner::ActionRunner() : state_(new State) {}
ActionRunner::~ActionRunner() {
    delete state_;
}

void ActionRunner::run(Node* node, Action* action) {
    if (action->underWay_) return log::error("An action can only run once at a time");
    State& s = *state_;
    action->underWay_ = true;
    // A chain that restarts itself goes on in the next pass, or the pass would never end.
    const bool chained = s.current && s.current->begun == s.pass;
    s.runs.push_back(std::make_unique<ActionRun>(
        ActionRun{node, Ref<Action>(action), chained ? s.pass + 1 : 0}));
    Node::State::of(node).actions.push_back(s.runs.back().get());
}

void ActionRunner::stop(Node* node, Action* action) {
    for (ActionRun* run : Node::State::of(node).actions)
        if (run->action.get() == action) return state_->end(run);
}

void ActionRunner::stopAll(Node* node) {
    // What a `stop` hook starts anew goes on.
    const std::vector<ActionRun*> runs = Node::State::of(node).actions;
    for (ActionRun* run : runs) state_->end(run);
}

Action* ActionRunner::byTag(const Node* node, int tag) const {
    for (ActionRun* run : Node::State::of(node).actions)
        if (run->action->tag() == tag) return run->action;
    return nullptr;
}

void ActionRunner::advance(float dt) {
    State& s = *state_;
    if (s.runs.empty()) return;
    ++s.pass;
    // A long frame must not swallow an opening that was begun in it.
    const float first = std::min(dt, Director::instance().frameInterval());
    for (std::size_t i = 0; i < s.runs.size(); ++i) {
        ActionRun* run = s.runs[i].get();
        if (run->gone || run->from > s.pass) continue;
        if (!run->node->isRunning() || run->node->isPaused()) continue;
        Ref<Node> node(run->node);
        const Ref<Action> action = run->action;
        s.current = run;
        if (run->steps++ == 0) {
            run->begun = s.pass;
            action->start(node);
        }
        if (!run->gone) action->step(run->steps <= 2 ? first : dt);
        if (!run->gone && action->isDone()) s.end(run);
    }
    s.current = nullptr;
    s.tidy();
}

}  // namespace engine
