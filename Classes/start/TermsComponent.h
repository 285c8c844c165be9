#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "start/Steps.h"

// Lets a new player agree to the terms of service and the privacy policy, one after the other, and
// tells the server. Refusing either, or a report that fails, ends the application.
class TermsComponent : public engine::Component {
public:
    void setDelegate(ReadyDelegate* delegate) { delegate_ = delegate; }
    void onAdd() override;

private:
    void start();
    void startGameTermsAndConditions();
    void startPrivacyPolicy();
    void open(const char* title, int first, int end, std::function<void()> onAgree);
    void onDelegate();

    ReadyDelegate* delegate_ = nullptr;
    SecondChance chance_;
};
