#pragma once

#include "engine/skeleton/Skeleton.h"
#include "ui/Screen.h"

// Announces the zone's master between stage 99 and his own. The game waits meanwhile; then
// "stage.clear" leads on, and the banner leaves. Taken away before, it says nothing more.
class StageBossNoti : public Screen {
public:
    static StageBossNoti* create() { return engine::create<StageBossNoti>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

protected:
    void fill() override;
};

// Ten seconds are left to beat him.
class WarningNotification : public engine::Node {
public:
    static WarningNotification* create() { return engine::create<WarningNotification>(); }
    bool init() override;
    void onExit() override;

private:
    void show();
    void end();
    engine::Skeleton* sign_ = nullptr;
    std::string shown_;  // the toast that stays meanwhile
};
