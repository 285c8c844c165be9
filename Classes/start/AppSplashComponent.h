#pragma once

#include "engine/scene/Component.h"
#include "start/Steps.h"

// The splash picture with the title and the app's version. It stays behind everything that follows
// in the login scene; the login begins at once.
class AppSplashComponent : public engine::Component {
public:
    void setDelegate(ReadyDelegate* delegate) { delegate_ = delegate; }
    void onAdd() override;

private:
    void createBG();
    void createHudLayout(const std::string& title);

    ReadyDelegate* delegate_ = nullptr;
    engine::Node* background_ = nullptr;
    engine::Node* overlay_ = nullptr;
};
