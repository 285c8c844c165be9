#pragma once

#include "engine/scene/Component.h"
#include "start/Steps.h"

// The splash picture with the title and the app's version. It stays behind everything that follows
// in the login scene; the login begins at once.
class AppSplashComponent : public engine::Component {
public:
    void setDelegate(ReadyDelegate* delegate) { delegate_ = delegate; }
    void onAdd() override;

    // Puts the picture on a node as large as the screen, which holds what it needs.
    static void show(engine::Node* screen);
    // The picture alone, without title and version.
    static engine::Node* createBG(engine::Node* screen);

private:
    static void createHudLayout(engine::Node* screen, const std::string& title);

    ReadyDelegate* delegate_ = nullptr;
};
