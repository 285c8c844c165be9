#pragma once

#include "screens/items/ItemPanel.h"

// The party's artifacts. Each makes all heroes stronger, whoever fights.
class PartyContentArtifact : public ItemPanel {
public:
    // `grown`: the party has become stronger.
    static PartyContentArtifact* create(std::function<void()> grown) {
        return engine::create<PartyContentArtifact>(std::move(grown));
    }
    bool init(std::function<void()> grown);

protected:
    ItemSlot* createSlot() override;
};

class SlotArtifact : public ItemSlot {
public:
    static SlotArtifact* create() { return engine::create<SlotArtifact>(); }
    bool init() override;
};
