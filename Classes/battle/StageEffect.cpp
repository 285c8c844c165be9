/*
 * Makes one of three named effects, which starts hidden and plays when an event carries its name.
 * `play` and `reset` switch the node's visibility and the figure's motion together.
 */
#include "battle/StageEffect.h"

#include "app/Events.h"

StageEffect* StageEffect::create(std::string_view name) {
    static constexpr struct {
        std::string_view name;
        const char* figure;
    } kKinds[] = {{"AngrySteamEffect", "spine.steam.motion"},
                  {"OverPowerEffect", "spine.overpower.motion"},
                  {"RearBlastEffect", "spine.rear.blast.motion"}};
    for (const auto& kind : kKinds)
        if (kind.name == name) return engine::create<StageEffect>(kind.name, kind.figure);
    return nullptr;
}

bool StageEffect::init(std::string_view name, const char* figure) {
    if (!Node::init()) return false;
    setName(name);
    // Only the pointer is kept; the texts in `kKinds` last as long as the program.
    figure_ = figure;
    setVisible(false);
    events::hear(events::showEffect, this, [this](const engine::ValueMap* called) {
        if (called && called->count("Name") && called->at("Name").asString() == this->name())
            play();
    });
    return true;
}

void StageEffect::play() {
    setVisible(true);
    // The figure is looked up at each call, since it is added after `init`; without one only the
    // visibility changes.
    if (Node* figure = childByName(figure_)) figure->resume();
}

void StageEffect::reset() {
    setVisible(false);
    if (Node* figure = childByName(figure_)) figure->pause();
}
