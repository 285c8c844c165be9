#pragma once

#include "engine/scene/Component.h"

// Keeps its name on the display of a fight's time and damage. Each play mode could count there what
// its monsters take; none does.
class DpsController : public engine::Component {
public:
    static DpsController* create() {
        auto* made = engine::create<DpsController>();
        made->setName("DpsController");
        return made;
    }
};
