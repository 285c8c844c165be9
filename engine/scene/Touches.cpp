#include "engine/scene/Touches.h"

#include <algorithm>

#include "engine/app/Director.h"
#include "engine/scene/NodeState.h"
#include "engine/ui/Widgets.h"

namespace engine {

namespace {

struct KeyListener : Object {
    std::function<void(Key)> released;
};

struct Entry {
    Ref<Object> listener;
    Node* node = nullptr;
    int priority = 0;
    bool processWide = false;
    bool boundInScene = false;
    int64_t order = 0;
};

// What holds on to a finger, in the order of their claims.
struct Finger {
    Touch touch;
    std::vector<Entry> claims;
};

bool isShown(const Node* node) {
    for (; node; node = node->parent())
        if (!node->isVisible()) return false;
    return true;
}

}  // namespace

struct Touches::State {
    std::vector<Entry> touchers, keys;
    std::vector<Finger> fingers;
    int64_t orders = 0;

    // Where a node is drawn: the places on the way down to it. Of two nodes the greater one is on
    // top; a child is on top of its parent.
    static std::vector<std::pair<int, int64_t>> place(const Node* node) {
        std::vector<std::pair<int, int64_t>> steps;
        for (; node->parent(); node = node->parent()) {
            const Node::State& s = Node::State::of(node);
            steps.emplace_back(s.z, s.arrival);
        }
        std::reverse(steps.begin(), steps.end());
        return steps;
    }

    // Those who can hear now, in the order in which they are asked.
    static std::vector<Entry> inOrder(const std::vector<Entry>& all) {
        struct Ranked {
            const Entry* entry;
            int group;
            std::vector<std::pair<int, int64_t>> place;
        };
        std::vector<Ranked> ranked;
        for (const Entry& entry : all) {
            if (entry.node && (!entry.node->isRunning() || !isShown(entry.node))) continue;
            ranked.push_back({&entry, entry.node ? 0 : entry.priority < 0 ? -1 : 1, {}});
            if (entry.node) ranked.back().place = place(entry.node);
        }
        std::sort(ranked.begin(), ranked.end(), [](const Ranked& a, const Ranked& b) {
            if (a.group != b.group) return a.group < b.group;
            if (a.group == 0 && a.entry->node != b.entry->node) return b.place < a.place;
            if (a.entry->priority != b.entry->priority)
                return a.entry->priority < b.entry->priority;
            return a.entry->order < b.entry->order;
        });
        std::vector<Entry> result;
        for (const Ranked& each : ranked) result.push_back(*each.entry);
        return result;
    }

    void add(std::vector<Entry>& all, Entry entry) {
        entry.order = ++orders;
        if (entry.node) {
            Node::State& s = Node::State::of(entry.node);
            entry.boundInScene = s.inScene;
            s.uses |= Node::State::Touches;
        }
        all.push_back(std::move(entry));
    }

    bool has(const Entry& entry) const {
        for (const Entry& other : touchers)
            if (other.order == entry.order) return true;
        return false;
    }

    template <class Choose>
    void drop(Choose choose) {
        // Their functions may hold the last reference to others.
        std::vector<Entry> gone;
        for (auto* all : {&touchers, &keys})
            std::erase_if(*all, [&](const Entry& entry) {
                if (!choose(entry)) return false;
                gone.push_back(entry);
                return true;
            });
        for (const Entry& entry : gone) {
            entry.listener->retain();
            entry.listener->autorelease();
        }
    }

    void dropOf(const Node* node, bool boundInSceneOnly) {
        drop([&](const Entry& entry) {
            return entry.node == node && (entry.boundInScene || !boundInSceneOnly);
        });
        for (const auto* all : {&touchers, &keys})
            for (const Entry& entry : *all)
                if (entry.node == node) return;
        Node::State::of(node).uses &= static_cast<uint8_t>(~Node::State::Touches);
    }

    Finger* finger(int id) {
        for (Finger& finger : fingers)
            if (finger.touch.id == id) return &finger;
        return nullptr;
    }

    // Tells everyone who claimed the finger and still listens.
    void tell(const Finger& finger, std::function<void(const Touch&)> TouchListener::*part) {
        for (const Entry& entry : finger.claims) {
            if (!has(entry)) continue;
            Ref<Node> alive(entry.node);
            const auto call = static_cast<TouchListener*>(entry.listener.get())->*part;
            if (call) call(finger.touch);
        }
    }

    void finish(int id, std::function<void(const Touch&)> TouchListener::*part) {
        Finger* open = finger(id);
        if (!open) return;
        const Finger last = std::move(*open);
        fingers.erase(fingers.begin() + (open - fingers.data()));
        tell(last, part);
    }
};

Vec2 Touch::inView() const {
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
    state_->add(state_->touchers, {.listener = listener, .node = node});
}

void Touches::add(TouchListener* listener, int priority, bool processWide) {
    state_->add(state_->touchers,
                {.listener = listener, .priority = priority, .processWide = processWide});
}

void Touches::remove(TouchListener* listener) {
    state_->drop([&](const Entry& entry) { return entry.listener.get() == listener; });
}

void Touches::removeAll(Node* node) {
    state_->dropOf(node, false);
}
void Touches::leftScene(Node* node) {
    state_->dropOf(node, true);
}
void Touches::removeAll() {
    state_->drop([](const Entry& entry) { return !entry.processWide; });
}
void Touches::shutDown() {
    state_->fingers.clear();
    state_->drop([](const Entry&) { return true; });
}

Ref<Object> Touches::addKeyListener(Node* node, std::function<void(Key)> released) {
    auto* listener = new KeyListener();
    listener->autorelease();
    listener->released = std::move(released);
    state_->add(state_->keys, {.listener = listener, .node = node});
    return listener;
}

Ref<Object> Touches::addKeyListener(int priority, std::function<void(Key)> released,
                                    bool processWide) {
    auto* listener = new KeyListener();
    listener->autorelease();
    listener->released = std::move(released);
    state_->add(state_->keys,
                {.listener = listener, .priority = priority, .processWide = processWide});
    return listener;
}

void Touches::removeKeyListener(Object* listener) {
    state_->drop([&](const Entry& entry) { return entry.listener.get() == listener; });
}

bool Touches::isCovered(const Node* node, Vec2 world) const {
    const auto place = State::place(node);
    for (const Entry& entry : state_->touchers) {
        if (!entry.node || entry.node == node) continue;
        const auto* listener = static_cast<const TouchListener*>(entry.listener.get());
        if (!listener->isEnabled() || !listener->swallows() || !entry.node->isRunning()) continue;
        const auto other = State::place(entry.node);
        if (!(place < other)) continue;
        // What stands inside the node is a part of it.
        if (other.size() > place.size() && std::equal(place.begin(), place.end(), other.begin()))
            continue;
        if (entry.node->isHit(world)) return true;
    }
    return false;
}

// --- the host's side ---

void Touches::begin(int finger, Vec2 location) {
    if (state_->finger(finger)) state_->finish(finger, &TouchListener::cancelled);
    Touch touch;
    touch.id = finger;
    touch.location = touch.previous = touch.start = location;
    state_->fingers.push_back({touch, {}});
    for (const Entry& entry : State::inOrder(state_->touchers)) {
        const auto* listener = static_cast<const TouchListener*>(entry.listener.get());
        if (!listener->isEnabled() || !listener->began || !state_->has(entry)) continue;
        if (entry.node && !isShown(entry.node)) continue;
        Ref<Node> alive(entry.node);
        const auto call = listener->began;
        if (!call(touch)) continue;
        // A handler may have ended every touch, or stopped the loop.
        Finger* open = state_->finger(finger);
        if (!open) return;
        open->claims.push_back(entry);
        if (listener->swallows()) return;
    }
}

void Touches::move(int finger, Vec2 location) {
    Finger* open = state_->finger(finger);
    if (!open) return;
    open->touch.previous = open->touch.location;
    open->touch.location = location;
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
    while (!state_->fingers.empty())
        state_->finish(state_->fingers.front().touch.id, &TouchListener::cancelled);
}

void Touches::keyReleased(Key key) {
    for (const Entry& entry : State::inOrder(state_->keys)) {
        bool listens = false;
        for (const Entry& other : state_->keys) listens = listens || other.order == entry.order;
        if (!listens) continue;
        Ref<Node> alive(entry.node);
        const auto call = static_cast<KeyListener*>(entry.listener.get())->released;
        if (call) call(key);
    }
}

void Touches::text(const std::string& characters) {
    if (TextField* field = TextField::withKeyboard()) field->insert(characters);
}

void Touches::deleteBackward() {
    if (TextField* field = TextField::withKeyboard()) field->deleteBackward();
}

}  // namespace engine
