#pragma once

#include <functional>

#include "engine/ui/Widgets.h"

// "Tap to start": a hand at the lower edge, over a field that is alive already. A touch anywhere
// begins the run, once.
class ModeStartContainer : public engine::Panel {
public:
    static ModeStartContainer* create(std::function<void()> start) {
        return engine::create<ModeStartContainer>(std::move(start));
    }
    bool init(std::function<void()> start);
    using engine::Panel::init;

private:
    void begin();

    std::function<void()> start_;
    engine::Text* text_ = nullptr;
};
