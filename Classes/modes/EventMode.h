#pragma once

#include <string>

#include "modes/EventModeBase.h"
#include "play/PlayMode.h"
#include "ui/HUD.h"

// The play mode of the three treasures: their ground, music, door and clock. What is played in
// front of it is a field of its own kind ("coin", "ruby", "stone").
//
// A run waits for the first tap ("event.start") and ends with the clock or with "give.up", which
// the field says, too, when nothing is left to do: the clock's display hears both and calls `end`.
class EventMode : public PlayMode {
public:
    static EventMode* create() { return engine::create<EventMode>(); }
    void onAdd() override;
    void onRemove() override;
    void load() override;
    void end() override;
    ModeTimer* createModeTimer() override;  // none for rubies

private:
    engine::Weak<EventModeBase> field_;  // on the screen's layer
};

// The purse, the clock and the way out.
class EventModeHUD : public HUD {
public:
    // Null for a battle type that there isn't.
    static HUD* create(const std::string& battleType);
    void onEnter() override;
};

void registerTreasures();
