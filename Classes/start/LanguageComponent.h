#pragma once

#include "engine/scene/Component.h"
#include "start/Steps.h"

// Lets the player choose a language at the first start; later starts pass straight on.
class LanguageComponent : public engine::Component {
public:
    void setDelegate(ReadyDelegate* delegate) { delegate_ = delegate; }
    void onAdd() override;

private:
    void start();
    ReadyDelegate* delegate_ = nullptr;  // the scene that owns this component
};
