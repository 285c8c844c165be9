#pragma once

#include "engine/skeleton/Skeleton.h"
#include "ui/Screen.h"

// The master's time is over: the screen reddens, a meteor falls on the party, and the zone begins
// again.
class ZoneFail : public Screen {
public:
    static ZoneFail* create() { return engine::create<ZoneFail>(); }
    bool init() override;
    void onExit() override;

protected:
    void fill() override;

private:
    void show();
    void fall();
    void strike();
    void end();

    engine::Skeleton* meteor_ = nullptr;  // a child of "root"
    bool struck_ = true;                  // false as long as a meteor holds the battle
};

// The zone is lost: the ground darkens, the defeat is shown, and then the play may go on. Made by
// the stage mode, which waits for `done`; it leaves by itself.
class StageModeFail : public engine::Panel {
public:
    static StageModeFail* create(std::function<void()> done) {
        return engine::create<StageModeFail>(std::move(done));
    }
    using Panel::init;
    bool init(std::function<void()> done);

private:
    void linger();
    std::function<void()> done_;
};
