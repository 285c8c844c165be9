#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Object.h"

namespace engine {

class Node;

// Named events with an untyped payload. A post is synchronous and may nest; the payload may be null
// and lives only during the post.
//
// Order inside one post: fixed priorities below 0, then listeners bound to a node, then fixed ones
// above 0; equals in order of registration. A node-bound listener hears only while its node is in
// the running scene. A listener added during a post is not called for it, one removed is not called
// any more.
class EventListener : public Object {
public:
    const std::string& event() const { return event_; }

private:
    friend class Events;
    std::string event_;
    std::function<void(void*)> call_;
    int priority_ = 0;
    int64_t order_ = 0;  // of registration
    bool processWide_ = false;
    Node* node_ = nullptr;
    bool boundInScene_ = false;
    bool removed_ = false;
};

class Events {
public:
    static Events& instance();

    void post(std::string_view event, void* payload = nullptr);

    EventListener* listen(std::string_view event, int priority, std::function<void(void*)> call);
    EventListener* listen(std::string_view event, Node* node, std::function<void(void*)> call);
    // Survives `removeAll`: for objects that live as long as the process and register only once.
    EventListener* listenAlways(std::string_view event, int priority,
                                std::function<void(void*)> call);

    void remove(EventListener* listener);  // twice is harmless
    void removeAll(Node* node);
    void removeAll();  // spares what was registered with `listenAlways`
    // A node was removed from the scene: what it bound while it was there goes, the rest stays for
    // its return.
    void leftScene(Node* node);
    void shutDown();  // the end: spares nothing
    bool hasListener(std::string_view event) const;

    // The last events posted, newest last, for a failed play's report; and a hook for `until
    // event`.
    void setObserver(std::function<void(std::string_view event)> observer);

private:
    Events();
    ~Events();
    struct State;
    State* state_;
};

}  // namespace engine
