#pragma once

#include "app/GameComponent.h"

// Shows the server's emergency notice, once, over everything else. A component of the stage.
class EmergencyComponent : public GameComponent {
public:
    static EmergencyComponent* create() { return engine::create<EmergencyComponent>(); }
    void onAdd() override;

private:
    void loadEmergencyNotice();
    bool requested_ = false;
};
