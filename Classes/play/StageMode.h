#pragma once

#include "play/PlayMode.h"

class AutomationHero;
class AutomationMonster;
class AutomationStage;

// The normal game: zones of a hundred stages, one after the other. It fights and counts nothing
// itself; it conducts the three automations (stage, heroes, monsters), opens and closes the door,
// and gives each zone its picture and its music.
//
//   stage.clear -> the party walks, the next monsters come
//   zone.clear (the reward was taken) -> the door, the next zone
//   zone.restart (nobody stands, or the master's time is over) -> the defeat, stage 1
//   zone.reset (the reward was left lying) -> the door, the same zone from stage 1
class StageMode : public PlayMode {
public:
    static StageMode* create() { return engine::create<StageMode>(); }
    void onAdd() override;
    void onRemove() override;

    void start() override { restartThisStage(); }
    void load() override;
    void end() override { stageModeFail(); }

private:
    // A step that comes later, unless the mode has gone by then.
    template <class Call>
    std::function<void()> ifStillHere(Call call);
    // The same, but not before the door that begins to close now has closed.
    template <class Call>
    std::function<void()> behindClosedDoor(Call call);

    void loadZone();
    void initStageMode();
    void loadZoneData();
    void gotoLastStage();
    void greetNewZone();
    void clearStage();
    void clearZone();
    void restartThisStage();
    void stageModeFail();
    void showDefeat();
    void stageReset();
    void restart();
    void playDoorOpen();
    void playDoorClose();
    // What follows three seconds after the door has begun to open.
    void behindTheDoor(bool starts, bool teaches);

    bool zoneChanged_ = false;
    // A door, a reward or a defeat is under way: the stage can't begin anew meanwhile.
    bool isBusy_ = true;
    // The zone is won, or lost and about to begin anew: no further defeat counts until it begins.
    bool isDecided_ = false;
    bool meteorFalls_ = false;
    int shownZone_ = 0;                  // whose picture and music there are
    engine::Weak<engine::Node> defeat_;  // while it shows
    AutomationStage* stages_ = nullptr;  // parts of the stage layer
    AutomationHero* heroes_ = nullptr;
    AutomationMonster* monsters_ = nullptr;
};

// Names the makers of the stage mode; called once at launch.
void registerPlay();
