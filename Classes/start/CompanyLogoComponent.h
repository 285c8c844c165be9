#pragma once

#include "engine/scene/Component.h"
#include "start/Steps.h"

// The maker's logo, for four seconds.
class CompanyLogoComponent : public engine::Component {
public:
    void setDelegate(ReadyDelegate* delegate) { delegate_ = delegate; }
    void onAdd() override;

private:
    ReadyDelegate* delegate_ = nullptr;
};
