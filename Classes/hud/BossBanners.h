#pragma once

#include "engine/skeleton/Skeleton.h"
#include "ui/Screen.h"

// Announces the zone's master between stage 99 and his own. The game waits meanwhile; then
// "stage.clear" leads on, and the banner leaves.
class StageBossNoti : public Screen {
public:
    static StageBossNoti* create() { return engine::create<StageBossNoti>(); }
    bool init() override;

protected:
    void fill() override;
};

// Ten seconds are left to beat him.
class WarningNotification : public engine::Node {
public:
    static WarningNotification* create() { return engine::create<WarningNotification>(); }
    bool init() override;

private:
    void show();
    void end();
    engine::Skeleton* sign_ = nullptr;
    std::string shown_;  // the toast that stays meanwhile
};
