#pragma once

#include "engine/scene/Node.h"

// A figure over the whole screen that shows when "show.effect" calls its name, and until `reset`.
// Whoever adds it gives it its figure, as a child with the kind's name for it.
class StageEffect : public engine::Node {
public:
    // "AngrySteamEffect", "OverPowerEffect" or "RearBlastEffect"; null for others.
    static StageEffect* create(std::string_view name);
    using Node::init;
    bool init(std::string_view name, const char* figure);

    void play();
    void reset();

private:
    const char* figure_ = "";
};
