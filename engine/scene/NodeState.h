#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace engine {

struct ActionRun;

// What a node remembers. Shared with the services that act on nodes, so that a node which uses none
// of them costs them nothing.
struct Node::State {
    // Which services hold something for the node.
    enum Use : uint8_t { Timers = 1, Events = 2, Touches = 4 };

    std::string name;
    Vec2 position, anchor, extra;
    Size size;
    float scaleX = 1, scaleY = 1, rotation = 0;
    float cosine = 1, sine = 0;  // of the rotation
    int tag = -1, z = 0;
    void* userData = nullptr;
    Ref<Object> userObject;

    Node* parent = nullptr;
    int64_t arrival = 0;    // among the children of its parent
    std::size_t place = 0;  // in its parent's list
    // Each holds a reference. What was removed leaves a gap until the next sorting, which waits
    // while the list is being drawn.
    std::vector<Node*> children;
    int walks = 0;
    std::size_t gaps = 0;
    int64_t arrivals = 0;
    bool sorted = true;

    std::vector<Component*> components;  // holds references; gaps only during a walk
    int componentWalks = 0;

    Color3 color, displayedColor;
    uint8_t opacity = 255, displayedOpacity = 255;
    bool visible = true, ignoresAnchor = false;
    bool cascadesOpacity = false, cascadesColor = false;

    bool inScene = false;   // from before the enter hook to after the exit hook
    bool running = false;   // between the base calls of the two
    bool leaving = false;   // the exit hook is running
    bool finished = false;  // has been told that entering is over
    bool paused = false;
    bool cleaned = false;  // on its way out: the clean-up is done
    uint8_t uses = 0;
    int updateSlot = -1;              // in the scheduler's list
    std::vector<ActionRun*> actions;  // under way; the action runner's

    static State& of(const Node* node) { return *node->state_; }

    // Closes the gaps and puts the children in drawing order.
    void sortChildren();
    static bool isBelow(const Node* a, const Node* b);
    // A copy for hooks, which may add and remove while it is walked.
    std::vector<Ref<Node>> inOrder();

    static void enter(Node* node);
    static void finishEntering(Node* node);
    static void leave(Node* node);
    // After the exit: what is bound to a running node ends, here and below.
    static void strip(Node* node);
    // The end of a node, top down: parts are detached while everything is still whole. `whole`: the
    // children that others hold too.
    static void cleanUp(Node* node, bool whole);
    static void refreshLook(Node* node);

    static void enter(Component& component);
    static void leave(Component& component);
    static void detach(Component& component);  // runs its hooks; it stands in the list until...
    void drop(Component& component);
    // While true, no hook runs any more: the application is over.
    static bool silent;
};

}  // namespace engine
