#pragma once

#include <string>
#include <vector>

#include "ui/Screen.h"

namespace DB {
struct TFactoryData;
}

// The strip of zones above the battle: the current one and the next ones, each with its number and
// its gift. A tap tells more. After a zone was cleared the strip moves on with the next news of the
// party's way, and lets the game go on that the zone's title had stopped.
class ZoneNavigator : public Screen {
public:
    static ZoneNavigator* create() { return engine::create<ZoneNavigator>(); }
    bool init() override;

protected:
    void fill() override;

private:
    void reset();
    void moveNextAction();
    bool zoneCleared_ = false;
    std::vector<std::string> slots_;  // paths of the layout's slots
};

// The stages of the current zone as a bar. The flag rides at the current stage; where the party
// came farthest, a button leads back there.
class StageNavigatorBar : public Screen {
public:
    static StageNavigatorBar* create() { return engine::create<StageNavigatorBar>(); }
    bool init() override;

protected:
    void fill() override;
    void languageChanged() override { updateNavigator(); }

private:
    void updateNavigator();
};

// Announces a new zone for five seconds, while the game goes on behind it.
class ZoneTitle : public Screen {
public:
    static ZoneTitle* create() { return engine::create<ZoneTitle>(); }
    bool init() override;

protected:
    void fill() override;

private:
    void show();
};
