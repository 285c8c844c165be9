/*
 * Runs the timed treasure dungeons: a mode that sets up background, music and field, a timer, and
 * a HUD with an exit button. registerTreasures() has to run before the factories can make either
 * by name. The battle type decides which field is opened, whether there is a timer and whether
 * there is a HUD at all. The dungeon, its level and the time played are shared through the
 * EventModeManager.
 */
#include "modes/EventMode.h"

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "battle/SceneBackground.h"
#include "hud/TimerDpsDisplay.h"
#include "modes/EventModeManager.h"
#include "modes/ExitButton.h"
#include "tables/DungeonData.h"

namespace {

const HudPart kParts[] = {
    {"HudUserProperty", 25001, {0, 1}, {18, -6}, {0, 1}},
    {"HudTimerDisplay", 20000, {}, {}, {}},
};
constexpr HudPart kExit{"btn_exit", 20000, {0.95f, 0.95f}, {}, {1, 1}};

// A treasure's time is the player's, whatever the speed of the game.
class EventTimer : public ModeTimer {
public:
    static EventTimer* create() { return engine::create<EventTimer>(); }
    void onAdd() override {
        const DB::TEventDungeonLevelData* level =
            EventModeManager::getInstance()->getDungeonLvData();
        startClock("EventModeTimer", level ? level->TimeLimit : 0, false, [this] {
            AudioManager::getInstance()->playSe("SE.Mode.Common.Timer.TimeOut");
            display()->end();
        });
    }
    void end() override {
        // The time is handed over before the clock is stopped, while it can surely still be read.
        EventModeManager::getInstance()->setPlayTime(getTimeDuration());
        stopClock();
    }
};

}  // namespace

void registerTreasures() {
    PlayModeFactory::add("EventMode", [] { return EventMode::create(); });
    HUDFactory::registerMaker("EventMode", EventModeHUD::create);
}

void EventMode::onAdd() {
    PlayMode::onAdd();
    events::post(events::lockTapAttack);  // taps are the field's
    // Background and field are set up before the loading screen is told to close and the door
    // opens, so the player doesn't see them being built.
    load();
    events::post(events::closeLoading);
    moveDoor("open");
}

void EventMode::load() {
    if (const auto* dungeon = EventModeManager::getInstance()->getDungeonData()) {
        if (SceneBackground* ground = background()) ground->showBackground(dungeon->Background);
        playMusic(dungeon->BGM);
    }
    EventModeBase* const field = EventModeBase::create(getBattleType());
    // May be null if no field was made for the battle type, so end() and onRemove() check it.
    field_ = field;
    if (field) field->open(this);
}

ModeTimer* EventMode::createModeTimer() {
    // A ruby battle has no clock; null stands for no timer.
    return getBattleType() == "ruby" ? nullptr : EventTimer::create();
}

void EventMode::end() {
    if (field_) field_->end();
}

void EventMode::onRemove() {
    if (GameController::getInstance()->isClosing()) return;
    // On the way out of the scene everything goes with it.
    if (GameController::getInstance()->getConnectionState() <= connection::kMaintenance) {
        // Here the scene stays, so the mode has to take away the background and the field that
        // load() brought.
        if (SceneBackground* ground = background()) ground->removeBackground();
        if (field_) field_->removeFromParent();
    }
    PlayMode::onRemove();
}

HUD* EventModeHUD::create(const std::string& battleType) {
    return EventModeBase::isKnown(battleType) ? engine::create<EventModeHUD>() : nullptr;
}

void EventModeHUD::onEnter() {
    HUD::onEnter();
    // A HUD can enter more than once. The exit button serves as the mark that parts and listeners
    // are there, so it must be added along with them.
    if (part(kExit.name)) return;
    addParts(kParts);
    auto* const exit = ExitButton::create("ui_0019", [] { events::post(events::giveUp); });
    add(kExit, exit);
    // Both listeners are tied to the button whose pointer they capture. It counts as running from
    // the start of the event to its end.
    events::hear(events::eventStart, exit, [exit](PlayMode*) { exit->setRunning(true); });
    events::hear(events::eventEnd, exit, [exit] { exit->setRunning(false); });
}
