#pragma once

#include <functional>
#include <string>

#include "engine/ui/Widgets.h"

class ZoomActionButton;

// Where the game ends up when it cannot go on; the connection state says why. A full screen with a
// countdown while the server is under maintenance, else a message. Every way out ends the
// application.
class MaintenanceScene : public engine::Scene {
public:
    static engine::Scene* createScene();
    void onEnter() override;

private:
    void setComponent();
    void setup();
    void createMaintenanceScene();
    void loadData();
    void createUIServerORConnection();
    void showServerOff();
    void showConnectionOff();
    void showPopup(const char* title, const char* text, std::function<void()> callback);
    void tick();

    engine::Text* valueLabel_ = nullptr;
    engine::Text* timerLabel_ = nullptr;
    engine::Text* subValueLabel_ = nullptr;
    ZoomActionButton* okButton_ = nullptr;
    ZoomActionButton* linkButton_ = nullptr;
    int64_t maintenanceEndTime_ = 0;
    engine::Ref<engine::Object> countdownAction_;
};
