#pragma once

#include "engine/app/Application.h"

// The game as the device sees it: started once, put away and taken out again.
class Game : public engine::ApplicationDelegate {
public:
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

private:
    void registerParts();
    void initPlugin();
};

// For the host.
engine::ApplicationDelegate* createGame();
