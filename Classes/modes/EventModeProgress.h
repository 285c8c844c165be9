#pragma once

#include "app/Ids.h"
#include "ui/Screen.h"

// How far a run through a treasure is. Of purses and crows it shows how many are still to come and
// runs dry; at the stone it fills, and signs on it tell when the stone has to be turned. Each
// change shakes it.
class EventModeProgress : public Screen {
public:
    static EventModeProgress* create(TreasureKind kind) {
        return engine::create<EventModeProgress>(kind);
    }
    bool init(TreasureKind kind);
    using Screen::init;

    void setCount(int done, int goal);

private:
    void shake();

    TreasureKind kind_ = TreasureKind::None;
    engine::LoadingBar* bar_ = nullptr;
    engine::Text* label_ = nullptr;
    engine::Vec2 place_;  // at rest
};
