#pragma once

#include "engine/actions/Action.h"

namespace engine {

// All actions under way. Nodes hand theirs over here; only nodes with actions cost time in a frame.
class ActionRunner {
public:
    static ActionRunner& instance();

    void run(Node* node, Action* action);
    void stop(Node* node, Action* action);
    void stopAll(Node* node);
    Action* byTag(const Node* node, int tag) const;

    // One pass: actions of nodes that are in the running scene and not paused. The director calls
    // it.
    void advance(float dt);

private:
    ActionRunner();
    ~ActionRunner();
    struct State;
    State* state_;
};

}  // namespace engine
