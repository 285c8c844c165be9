#include "modes/EventMode.h"

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "battle/SceneBackground.h"
#include "hud/TimerDpsDisplay.h"
#include "modes/EventModeManager.h"
#include "modes/ExitButton.h"
#include "tables/DungeonData.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr float kMusicRises = 3;
constexpr char kPictures[] = "res/local/sprite/bg_mode/";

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
        EventModeManager::getInstance()->setPlayTime(getTimeDuration());
        stopClock();
    }
};

SceneBackground* background() {
    return dynamic_cast<SceneBackground*>(
        SceneHudManager::getInstance()->getHud(node_name::kSceneBackground));
}

}  // namespace

void registerTreasures() {
    PlayModeFactory::add("EventMode", [] { return EventMode::create(); });
    HUDFactory::registerMaker("EventMode", EventModeHUD::create);
}

void EventMode::onAdd() {
    PlayMode::onAdd();
    events::post(events::lockTapAttack);  // taps are the field's
    load();
    hear(events::startBgm, [this] { playBackgroundMusic(); });
    events::post(events::closeLoading);
    moveDoor("open");
}

void EventMode::load() {
    const DB::TEventDungeonData* dungeon = EventModeManager::getInstance()->getDungeonData();
    if (dungeon) {
        bgm_ = dungeon->BGM;
        if (SceneBackground* ground = background())
            ground->showBackground(kPictures + dungeon->Background);
    }
    playBackgroundMusic();
    EventModeBase* const field = EventModeBase::create(getBattleType());
    field_ = field;
    if (field) field->open(this);
}

void EventMode::playBackgroundMusic() {
    AudioManager* const audio = AudioManager::getInstance();
    audio->stopBGM();
    audio->setFade(kMusicRises, audio->getVolume(AudioManager::BGM));
    audio->playBGM(bgm_, true);
    audio->resume();
}

ModeTimer* EventMode::createModeTimer() {
    return getBattleType() == "ruby" ? nullptr : EventTimer::create();
}

void EventMode::end() {
    if (field_) field_->end();
}

void EventMode::onRemove() {
    if (GameController::getInstance()->isClosing()) return;
    // On the way out of the scene everything goes with it.
    if (GameController::getInstance()->getConnectionState() <= connection::kMaintenance) {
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
    if (part(kExit.name)) return;
    addParts(kParts);
    auto* const exit = ExitButton::create("ui_0019", [] { events::post(events::giveUp); });
    add(kExit, exit);
    events::hear(events::eventStart, exit, [exit](PlayMode*) { exit->setRunning(true); });
    events::hear(events::eventEnd, exit, [exit] { exit->setRunning(false); });
}
