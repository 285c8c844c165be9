/*
 * Delivers a named event to its listeners, ordered by priority and registration. Each name has a
 * line of slots that holds references to its listeners; known tells which are registered, and
 * byNode lists those bound to a node, so that they can go together. A change to a line that a post
 * is walking goes into a copy, which lets listeners add, remove and post from inside a call.
 * Removal ends in State::drop, which also marks the listener, as the old line may still hold it.
 */
#include "engine/scene/Events.h"

#include <algorithm>
#include <memory>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/scene/NodeState.h"

namespace engine {

namespace {

// With the transparent equal_to below, find takes a string_view without building a string.
struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const {
        return std::hash<std::string_view>()(text);
    }
};

// The listeners of an event in calling order. One that goes leaves a gap, closed when there are
// many: a whole stage of them may leave one by one.
struct Line {
    struct Slot {
        std::pair<int, int64_t> rank;  // priority, then registration
        Ref<EventListener> listener;
    };
    // Sorted by rank, gaps included: a gap keeps its rank, so the binary search still works.
    std::vector<Slot> slots;
    std::size_t gaps = 0;

    bool isEmpty() const { return slots.size() == gaps; }

    std::vector<Slot>::iterator at(std::pair<int, int64_t> rank) {
        return std::lower_bound(
            slots.begin(), slots.end(), rank,
            [](const Slot& slot, std::pair<int, int64_t> rank) { return slot.rank < rank; });
    }

    void remove(std::pair<int, int64_t> rank) {
        at(rank)->listener = nullptr;
        // 16 gaps among 40 slots stay, as 32 < 40; the 20th closes them all.
        if (++gaps < 16 || gaps * 2 < slots.size()) return;
        std::erase_if(slots, [](const Slot& slot) { return !slot.listener; });
        gaps = 0;
    }
};

}  // namespace

// A post walks the line as it is when it begins; whoever changes a line that is being walked makes
// a new one.
struct Events::State {
    // Names are never erased, so drop can count on finding the line of a registered listener.
    std::unordered_map<std::string, std::shared_ptr<Line>, TextHash, std::equal_to<>> lines;
    std::unordered_map<const Node*, std::vector<EventListener*>> byNode;
    // Listeners that are still registered: a late `remove` may hold one that is long gone.
    std::unordered_set<EventListener*> known;
    std::function<void(std::string_view)> observer;
    int64_t orders = 0;

    void dropAll(bool processWideToo);

    Line& change(std::shared_ptr<Line>& line) {
        if (!line) line = std::make_shared<Line>();
        // A second owner is a post in progress. It keeps the old line, and the map gets the copy.
        if (line.use_count() > 1) line = std::make_shared<Line>(*line);
        return *line;
    }

    EventListener* add(EventListener* listener) {
        Line& line = change(lines[listener->event_]);
        listener->order_ = ++orders;
        const std::pair rank(listener->priority_, listener->order_);
        // The newest order is the highest, so the listener lands behind its equals.
        line.slots.insert(line.at(rank), {rank, listener});
        known.insert(listener);
        return listener;
    }

    void drop(EventListener* listener) {
        // By address alone: the pointer may be stale, so no field is read before this check.
        if (known.erase(listener) == 0) return;
        listener->removed_ = true;
        // Its function may hold the last reference to what is just removing it.
        listener->retain();
        listener->autorelease();
        change(lines.find(listener->event_)->second)
            .remove({listener->priority_, listener->order_});
    }

    template <class Choose>
    void dropOf(const Node* node, Choose choose) {
        const auto at = byNode.find(node);
        if (at == byNode.end()) return;
        std::vector<EventListener*> gone;
        // Taken out of byNode before the first drop, which does not touch that table itself.
        std::erase_if(at->second, [&](EventListener* listener) {
            if (!choose(*listener)) return false;
            gone.push_back(listener);
            return true;
        });
        if (at->second.empty()) {
            byNode.erase(at);
            Node::State::of(node).uses &= static_cast<uint8_t>(~Node::State::Events);
        }
        for (EventListener* listener : gone) drop(listener);
    }
};

Events& Events::instance() {
    // Never destroyed: objects that die with the process still take their listeners off.
    static auto* events = new Events();
    return *events;
}

Events::Events() : state_(new State) {}
Events::~Events() {
    delete state_;
}

void Events::post(std::string_view event, void* payload) {
    // Told of a post even when nobody listens.
    if (state_->observer) state_->observer(event);
    const auto at = state_->lines.find(event);
    if (at == state_->lines.end() || at->second->isEmpty()) return;
    // This reference keeps the line alive through the walk and makes change copy it.
    const std::shared_ptr<Line> line = at->second;
    for (const auto& [rank, listener] : line->slots) {
        if (!listener || listener->removed_) continue;
        if (Node* node = listener->node_) {
            // Asked at the listener's turn: an earlier one may have taken the node off the scene.
            if (!node->isRunning()) continue;
            Ref<Node> alive(node);
            listener->call_(payload);
        } else {
            listener->call_(payload);
        }
    }
}

// A fixed priority of 0 equals that of node-bound listeners, and registration decides between
// them.
EventListener* Events::listen(std::string_view event, int priority,
                              std::function<void(void*)> call) {
    auto* listener = new EventListener();
    listener->autorelease();
    listener->event_ = event;
    listener->priority_ = priority;
    listener->call_ = std::move(call);
    return state_->add(listener);
}

EventListener* Events::listen(std::string_view event, Node* node, std::function<void(void*)> call) {
    auto* listener = new EventListener();
    listener->autorelease();
    listener->event_ = event;
    listener->node_ = node;
    listener->call_ = std::move(call);
    Node::State& s = Node::State::of(node);
    // Node::State::enter sets inScene before onEnter, so what onEnter binds goes when the node
    // leaves; what was bound before that stays.
    listener->boundInScene_ = s.inScene;
    s.uses |= Node::State::Events;
    state_->byNode[node].push_back(listener);
    return state_->add(listener);
}

EventListener* Events::listenAlways(std::string_view event, int priority,
                                    std::function<void(void*)> call) {
    EventListener* listener = listen(event, priority, std::move(call));
    listener->processWide_ = true;
    return listener;
}

void Events::remove(EventListener* listener) {
    if (!listener || !state_->known.contains(listener)) return;
    if (const Node* node = listener->node_)
        state_->dropOf(node, [&](const EventListener& other) { return &other == listener; });
    else
        state_->drop(listener);
}

void Events::removeAll(Node* node) {
    state_->dropOf(node, [](const EventListener&) { return true; });
}

void Events::leftScene(Node* node) {
    state_->dropOf(node, [](const EventListener& listener) { return listener.boundInScene_; });
}

void Events::State::dropAll(bool processWideToo) {
    std::vector<EventListener*> gone;
    // Collected first, because each removal shrinks known.
    for (EventListener* listener : known)
        if (processWideToo || !listener->processWide_) gone.push_back(listener);
    for (EventListener* listener : gone) Events::instance().remove(listener);
}

void Events::removeAll() {
    state_->dropAll(false);
}
void Events::shutDown() {
    state_->dropAll(true);
}

// Also true when the listeners' nodes are all out of the scene and a post would reach none of
// them.
bool Events::hasListener(std::string_view event) const {
    const auto at = state_->lines.find(event);
    return at != state_->lines.end() && !at->second->isEmpty();
}

void Events::setObserver(std::function<void(std::string_view event)> observer) {
    state_->observer = std::move(observer);
}

}  // namespace engine
