#pragma once

#include <vector>

#include "app/Events.h"
#include "engine/scene/Component.h"

// The base of the game's components: event listeners that it registers go when it is taken off its
// node, so a part hears exactly as long as it is attached.
class GameComponent : public engine::Component {
public:
    ~GameComponent() override;

    // Hears before listeners that are bound to nodes.
    virtual void addComponentEventListener(engine::EventListener* listener);

    template <class Payload>
    void hear(const events::Event<Payload>& event, typename events::CallOf<Payload>::Type call) {
        addComponentEventListener(events::hear(event, events::kBeforeNodes, std::move(call)));
    }

    void onRemove() override;

private:
    void dropListeners();
    std::vector<engine::Ref<engine::EventListener>> listeners_;
};
