/*
 * Hands touches and key releases to registered listeners, in an order worked out anew for each new
 * touch or key from their priorities and from where their nodes stand in the tree. A new touch
 * goes from listener to listener; whoever returns true from its began handler claims the finger,
 * and moves and the end go to the claimers alone. Handlers may add, remove or end things in the
 * middle of a walk, so the loops run over copies and look again at the entry and the finger. Text
 * goes past the listeners, straight to the field that has the keyboard.
 */
#include "engine/scene/Touches.h"

#include <algorithm>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/app/Director.h"
#include "engine/scene/NodeState.h"
#include "engine/ui/Widgets.h"

namespace engine {

namespace {

struct KeyListener : Object {
    std::function<void(Key)> released;
};

// A listener and where it stands. It outlives its removal for as long as a walk or a finger holds
// it.
struct Entry : Object {
    Ref<Object> listener;
    Node* node = nullptr;
    int priority = 0;
    bool processWide = false;
    // Whether the node was already in the scene when the listener was added. Such a listener goes
    // when the node leaves; one added earlier stays and hears again after the next entry.
    bool boundInScene = false;
    bool removed = false;
    int64_t order = 0;

    // Without a node only removal silences an entry; with one, it is also deaf while the node is
    // not running.
    bool canHear() const { return !removed && (!node || node->isRunning()); }
};

// What holds on to a finger, in the order of their claims.
struct Finger {
    Touch touch;
    std::vector<Ref<Entry>> claims;
};

// A null node counts as shown, so listeners without a node pass.
bool isShown(const Node* node) {
    for (; node; node = node->parent())
        if (!node->isVisible()) return false;
    return true;
}

}  // namespace

struct Touches::State {
    // A step on the way from the scene down to a node: z, then arrival. Of two nodes the one with
    // the greater way is on top; a child is on top of its parent.
    using Step = std::pair<int, int64_t>;

    struct Listeners {
        std::unordered_map<const Object*, Ref<Entry>> all;  // a listener stands in one place
        // Plain pointers, as the references are held in `all`; an entry has to leave both in the
        // same call.
        std::unordered_map<const Node*, std::vector<Entry*>> byNode;
    };
    Listeners touches, keys;
    std::vector<Finger> fingers;
    int64_t orders = 0;

    // Climbs from the node to the root and then turns round only the part it added, since `way`
    // may already hold others. The root adds no step. A node with z 2, arrival 5 in a parent with
    // z 0, arrival 1 under the scene gives (0,1), (2,5).
    static void appendWay(std::vector<Step>& way, const Node* node) {
        const auto begin = static_cast<std::ptrdiff_t>(way.size());
        for (; node->parent(); node = node->parent()) {
            const Node::State& s = Node::State::of(node);
            way.emplace_back(s.z, s.arrival);
        }
        std::reverse(way.begin() + begin, way.end());
    }

    // Those who can hear now, in the order in which they are asked.
    static std::vector<Ref<Entry>> inOrder(const Listeners& listeners) {
        struct Ranked {
            Entry* entry;
            // Indices rather than pointers, because `ways` may move in memory while it grows.
            std::size_t from, to;  // its way, in `ways`
        };
        std::vector<Ranked> ranked;
        std::vector<Step> ways;
        ranked.reserve(listeners.all.size());
        for (const auto& [listener, entry] : listeners.all) {
            if (!entry->canHear() || !isShown(entry->node)) continue;
            const std::size_t from = ways.size();
            if (entry->node) appendWay(ways, entry->node);
            ranked.push_back({entry, from, ways.size()});
        }
        // Negative priorities come first, then listeners with a node, then priorities from zero
        // up: -5, node, 0, 3.
        const auto group = [](const Entry& entry) {
            return entry.node ? 0 : entry.priority < 0 ? -1 : 1;
        };
        std::sort(ranked.begin(), ranked.end(), [&](const Ranked& a, const Ranked& b) {
            const Entry &x = *a.entry, &y = *b.entry;
            if (group(x) != group(y)) return group(x) < group(y);
            if (x.node != y.node) {
                const Step* all = ways.data();
                // The sides are swapped so that the greater way, the node on top, is asked first.
                // A way that merely continues another is the greater, which puts a child before
                // its parent.
                return std::lexicographical_compare(all + b.from, all + b.to, all + a.from,
                                                    all + a.to);
            }
            return x.priority != y.priority ? x.priority < y.priority : x.order < y.order;
        });
        std::vector<Ref<Entry>> result;
        result.reserve(ranked.size());
        for (const Ranked& each : ranked) result.emplace_back(each.entry);
        return result;
    }

    void add(Listeners& listeners, Object* listener, Node* node, int priority, bool processWide) {
        // A listener added again gives up its old place and gets a new order number, so it goes
        // behind its equals.
        remove(listeners, listener);
        auto* entry = new Entry();
        entry->autorelease();
        entry->listener = listener;
        entry->node = node;
        entry->priority = priority;
        entry->processWide = processWide;
        entry->order = ++orders;
        listeners.all[listener] = entry;
        if (!node) return;
        Node::State& s = Node::State::of(node);
        entry->boundInScene = s.inScene;
        s.uses |= Node::State::Touches;
        listeners.byNode[node].push_back(entry);
    }

    // Its functions may hold the last reference to what is just running: they go with the frame.
    static void forget(Listeners& listeners, Entry* entry) {
        entry->removed = true;
        // The extra reference has to be taken before the erase, which may drop the last other one;
        // callers still use the entry afterwards.
        entry->retain();
        entry->autorelease();
        listeners.all.erase(entry->listener.get());
    }

    static void remove(Listeners& listeners, const Object* listener) {
        const auto at = listeners.all.find(listener);
        if (at == listeners.all.end()) return;
        Entry* entry = at->second;
        if (entry->node) {
            const auto ofNode = listeners.byNode.find(entry->node);
            std::erase(ofNode->second, entry);
            if (ofNode->second.empty()) listeners.byNode.erase(ofNode);
        }
        forget(listeners, entry);
    }

    void removeOf(const Node* node, bool boundInSceneOnly) {
        bool left = false;
        for (Listeners* listeners : {&touches, &keys}) {
            const auto at = listeners->byNode.find(node);
            if (at == listeners->byNode.end()) continue;
            // Forgetting an entry changes `all` but not the list being filtered here, so it may
            // happen inside the test.
            std::erase_if(at->second, [&](Entry* entry) {
                if (boundInSceneOnly && !entry->boundInScene) return false;
                forget(*listeners, entry);
                return true;
            });
            if (at->second.empty())
                listeners->byNode.erase(at);
            else
                left = true;
        }
        // The mark covers touches and keys together and goes only when neither has anything left
        // for the node.
        if (!left) Node::State::of(node).uses &= static_cast<uint8_t>(~Node::State::Touches);
    }

    void removeAll(bool processWideToo) {
        for (Listeners* listeners : {&touches, &keys}) {
            // Collected first, since each removal erases from the map that is being walked.
            std::vector<Ref<Object>> gone;
            for (const auto& [listener, entry] : listeners->all)
                if (processWideToo || !entry->processWide) gone.push_back(entry->listener);
            for (const Ref<Object>& listener : gone) remove(*listeners, listener);
        }
    }

    // The pointer is good only until `fingers` changes, so it must be looked up again after any
    // handler has run.
    Finger* finger(int id) {
        for (Finger& finger : fingers)
            if (finger.touch.id == id) return &finger;
        return nullptr;
    }

    // Tells everyone who claimed the finger and still listens. Whose node has left the scene
    // meanwhile hears that the touch is lost to it.
    void tell(const Finger& finger, std::function<void(const Touch&)> TouchListener::*part) {
        // `finger` must not be an element of `fingers`: handlers and `disclaim` change that list
        // during the walk.
        for (const Ref<Entry>& entry : finger.claims) {
            if (entry->removed) continue;
            Ref<Node> alive(entry->node);
            const bool lost = !entry->canHear();
            // A copy of the function, so that it stays whole if the handler replaces it or removes
            // its listener.
            const auto call = static_cast<TouchListener*>(entry->listener.get())
                                  ->*(lost ? &TouchListener::cancelled : part);
            // Given up before the call, so that later moves no longer reach it.
            if (lost) disclaim(finger.touch.id, entry);
            if (call) call(finger.touch);
        }
    }

    void disclaim(int id, const Entry* entry) {
        if (Finger* open = finger(id))
            std::erase_if(open->claims, [&](const Ref<Entry>& c) { return c.get() == entry; });
    }

    void finish(int id, std::function<void(const Touch&)> TouchListener::*part) {
        Finger* open = finger(id);
        if (!open) return;
        const Finger last = std::move(*open);
        // Taken out before anyone is told: a handler that ends the same finger finds nothing, and
        // nobody hears the end twice.
        fingers.erase(fingers.begin() + (open - fingers.data()));
        tell(last, part);
    }
};

Vec2 Touch::inView() const {
    // Turns the vertical axis round: in a window 640 high, y 600 becomes 40.
    return {location.x, Director::instance().windowSize().height - location.y};
}

TouchListener* TouchListener::clone() const {
    TouchListener* copy = create();
    copy->began = began;
    copy->moved = moved;
    copy->ended = ended;
    copy->cancelled = cancelled;
    copy->swallows_ = swallows_;
    copy->enabled_ = enabled_;
    return copy;
}

Touches& Touches::instance() {
    static auto* touches = new Touches();  // never destroyed, as with events
    return *touches;
}

Touches::Touches() : state_(new State) {}
Touches::~Touches() {
    delete state_;
}

void Touches::add(TouchListener* listener, Node* node) {
    state_->add(state_->touches, listener, node, 0, false);
}

void Touches::add(TouchListener* listener, int priority, bool processWide) {
    state_->add(state_->touches, listener, nullptr, priority, processWide);
}

void Touches::remove(TouchListener* listener) {
    State::remove(state_->touches, listener);
}

void Touches::removeAll(Node* node) {
    state_->removeOf(node, false);
}
void Touches::leftScene(Node* node) {
    state_->removeOf(node, true);
}
void Touches::removeAll() {
    state_->removeAll(false);
}
void Touches::shutDown() {
    // Fingers are dropped without a word to their claimers.
    state_->fingers.clear();
    state_->removeAll(true);
}

Ref<Object> Touches::addKeyListener(Node* node, std::function<void(Key)> released) {
    auto* listener = new KeyListener();
    listener->autorelease();
    listener->released = std::move(released);
    state_->add(state_->keys, listener, node, 0, false);
    return listener;
}

Ref<Object> Touches::addKeyListener(int priority, std::function<void(Key)> released,
                                    bool processWide) {
    auto* listener = new KeyListener();
    listener->autorelease();
    listener->released = std::move(released);
    state_->add(state_->keys, listener, nullptr, priority, processWide);
    return listener;
}

void Touches::removeKeyListener(Object* listener) {
    State::remove(state_->keys, listener);
}

bool Touches::isCovered(const Node* node, Vec2 world) const {
    std::vector<State::Step> way, other;
    State::appendWay(way, node);
    for (const auto& [key, entry] : state_->touches.all) {
        if (!entry->node || entry->node == node || !entry->canHear()) continue;
        const auto* listener = static_cast<const TouchListener*>(entry->listener.get());
        if (!listener->isEnabled() || !listener->swallows() || !entry->node->isHit(world)) continue;
        other.clear();
        State::appendWay(other, entry->node);
        // What stands inside the node is a part of it.
        const bool isInside =
            other.size() > way.size() && std::equal(way.begin(), way.end(), other.begin());
        // A greater way is on top. For a node at (0,1), a listener at (1,4) covers it, while one
        // at (0,1), (3,2) begins with the same steps and so lies inside it.
        if (way < other && !isInside) return true;
    }
    return false;
}

// --- the host's side ---

void Touches::begin(int finger, Vec2 location) {
    // A finger that begins again without having ended is first cancelled for its old claimers.
    if (state_->finger(finger)) state_->finish(finger, &TouchListener::cancelled);
    Touch touch;
    touch.id = finger;
    touch.location = touch.previous = touch.start = location;
    // Entered before anyone is asked, so that a handler that cancels the touches reaches this one
    // too.
    state_->fingers.push_back({touch, {}});
    for (const Ref<Entry>& entry : State::inOrder(state_->touches)) {
        // Those asked before may have changed everything.
        if (!entry->canHear() || !isShown(entry->node)) continue;
        const auto* listener = static_cast<const TouchListener*>(entry->listener.get());
        // Without a began handler a listener cannot claim, and so hears nothing of the finger
        // later.
        if (!listener->isEnabled() || !listener->began) continue;
        Ref<Node> alive(entry->node);
        const auto call = listener->began;
        const bool claims = call(touch);
        Finger* open = state_->finger(finger);
        if (!open) {
            // The handler ended every touch, or stopped the loop: whoever claims this one hears it.
            if (claims) state_->tell({touch, {entry}}, &TouchListener::cancelled);
            return;
        }
        if (!claims) continue;
        open->claims.push_back(entry);
        // Swallowing takes effect only with a claim. Those who claimed earlier without swallowing
        // keep the finger as well.
        if (listener->swallows()) return;
    }
}

void Touches::move(int finger, Vec2 location) {
    Finger* open = state_->finger(finger);
    if (!open) return;
    open->touch.previous = open->touch.location;
    open->touch.location = location;
    // The place is kept up to date even when nobody has claimed the finger.
    if (open->claims.empty()) return;
    const Finger now = *open;
    state_->tell(now, &TouchListener::moved);
}

void Touches::end(int finger, Vec2 location) {
    if (Finger* open = state_->finger(finger)) {
        open->touch.previous = open->touch.location;
        open->touch.location = location;
    }
    state_->finish(finger, &TouchListener::ended);
}

void Touches::cancelAll() {
    // Ends because each finger leaves the list before its handlers run; one begun by a handler
    // meanwhile is cancelled too.
    while (!state_->fingers.empty())
        state_->finish(state_->fingers.front().touch.id, &TouchListener::cancelled);
}

void Touches::keyReleased(Key key) {
    // Keys are not claimed: a listener cannot keep one from those after it, except by removing
    // them or taking their node out of the scene.
    for (const Ref<Entry>& entry : State::inOrder(state_->keys)) {
        if (!entry->canHear()) continue;
        Ref<Node> alive(entry->node);
        const auto call = static_cast<KeyListener*>(entry->listener.get())->released;
        if (call) call(key);
    }
}

void Touches::text(const std::string& characters) {
    // Without a field that has the keyboard, the characters are dropped.
    if (TextField* field = TextField::withKeyboard()) field->insert(characters);
}

void Touches::deleteBackward() {
    if (TextField* field = TextField::withKeyboard()) field->deleteBackward();
}

}  // namespace engine
