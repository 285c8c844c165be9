#pragma once

#include "engine/ui/Widgets.h"

// Turns the battle dark by hand, whatever the options say. It stands among the icons at the right,
// its middle at its place.
class EcoModeButton : public engine::Node {
public:
    static EcoModeButton* create() { return engine::create<EcoModeButton>(); }
    bool init() override;
};
