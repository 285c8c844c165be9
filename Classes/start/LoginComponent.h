#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Events.h"
#include "engine/ui/Widgets.h"
#include "start/Steps.h"

// The login step. Two answers must come, in either order: what the server says of the app's
// version, and how the player wants to log in. Then the account's login begins.
class LoginComponent : public engine::Component, public UserLoginDelegate {
public:
    void setDelegate(ReadyDelegate* delegate) { delegate_ = delegate; }
    void onAdd() override;
    void onRemove() override;
    void login(bool succeeded) override;

private:
    void createLayout();
    void addEventListener();
    void removeEventListener();
    void addModule();
    void setButtons();
    void show();
    void waitForAccount();
    void onDelegate();
    void startAccount();

    ReadyDelegate* delegate_ = nullptr;
    engine::Ref<engine::Node> layout_;
    int pending_ = 2;
    bool hasAccount_ = false;  // the player has logged in somewhere
    SecondChance version_, account_;
    std::vector<engine::Ref<engine::EventListener>> listeners_;
};
