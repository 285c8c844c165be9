#pragma once

#include "app/GameComponent.h"

// Shakes the ground and what lies behind it when "stage.shake" says so: critical hits, masters that
// land. One shake at a time; what comes meanwhile is dropped. A part of the stage layer.
class StageShake : public GameComponent {
public:
    static StageShake* create() { return engine::create<StageShake>(); }
    void onAdd() override;

private:
    void action(const engine::ValueMap* strength);
    bool busy_ = false;
};
