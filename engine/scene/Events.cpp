#include "engine/scene/Events.h"

#include <algorithm>
#include <memory>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/app/Scheduler.h"
#include "engine/scene/NodeState.h"

namespace engine {

namespace {

struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const {
        return std::hash<std::string_view>()(text);
    }
};

using Line = std::vector<Ref<EventListener>>;

}  // namespace

// The listeners of an event stand in calling order. A post walks the line as it is when it begins;
// whoever changes a line that is being walked makes a new one.
struct Events::State {
    std::unordered_map<std::string, std::shared_ptr<Line>, TextHash, std::equal_to<>> lines;
    std::unordered_map<const Node*, std::vector<EventListener*>> byNode;
    // Listeners that are still registered: a late `remove` may hold one that is long gone.
    std::unordered_set<const EventListener*> known;
    std::function<void(std::string_view)> observer;

    Line& change(std::shared_ptr<Line>& line) {
        if (!line) line = std::make_shared<Line>();
        if (line.use_count() > 1) line = std::make_shared<Line>(*line);
        return *line;
    }

    EventListener* add(EventListener* listener) {
        Line& line = change(lines[listener->event_]);
        const auto later = [](int priority, const Ref<EventListener>& other) {
            return priority < other->priority_;
        };
        line.insert(std::upper_bound(line.begin(), line.end(), listener->priority_, later),
                    listener);
        known.insert(listener);
        return listener;
    }

    void drop(EventListener* listener) {
        if (known.erase(listener) == 0) return;
        listener->removed_ = true;
        const auto at = lines.find(listener->event_);
        if (at == lines.end()) return;
        // Its function may hold the last reference to what is just removing it.
        Ref<EventListener> alive(listener);
        Line& line = change(at->second);
        line.erase(std::find_if(line.begin(), line.end(), [&](const Ref<EventListener>& other) {
            return other.get() == listener;
        }));
        listener->retain();
        listener->autorelease();
    }

    template <class Choose>
    void dropOf(const Node* node, Choose choose) {
        const auto at = byNode.find(node);
        if (at == byNode.end()) return;
        std::vector<EventListener*> gone;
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
    if (state_->observer) state_->observer(event);
    const auto at = state_->lines.find(event);
    if (at == state_->lines.end() || at->second->empty()) return;
    const std::shared_ptr<Line> line = at->second;
    for (const Ref<EventListener>& listener : *line) {
        if (listener->removed_) continue;
        if (Node* node = listener->node_) {
            if (!node->isRunning()) continue;
            Ref<Node> alive(node);
            listener->call_(payload);
        } else {
            listener->call_(payload);
        }
    }
}

void Events::postLater(std::function<void()> make) {
    Scheduler::instance().post(std::move(make));
}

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

void Events::removeAll() {
    std::vector<Ref<EventListener>> gone;
    for (const auto& [event, line] : state_->lines)
        for (const Ref<EventListener>& listener : *line)
            if (!listener->processWide_) gone.push_back(listener);
    for (const Ref<EventListener>& listener : gone) remove(listener);
}

void Events::shutDown() {
    removeAll();
    std::vector<Ref<EventListener>> gone;
    for (const auto& [event, line] : state_->lines)
        gone.insert(gone.end(), line->begin(), line->end());
    for (const Ref<EventListener>& listener : gone) state_->drop(listener);
}

bool Events::hasListener(std::string_view event) const {
    const auto at = state_->lines.find(event);
    return at != state_->lines.end() && !at->second->empty();
}

void Events::setObserver(std::function<void(std::string_view event)> observer) {
    state_->observer = std::move(observer);
}

}  // namespace engine
