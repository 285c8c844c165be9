#include "play/StageMode.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ledger.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "app/TransferScene.h"
#include "battle/SceneBackground.h"
#include "engine/actions/Action.h"
#include "engine/app/Clock.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "platform/LogManager.h"
#include "play/AutomationHero.h"
#include "play/AutomationMonster.h"
#include "play/AutomationStage.h"
#include "play/StageScene.h"
#include "tables/ZoneData.h"
#include "ui/PlayParts.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

constexpr float kDoorSeconds = 3;
constexpr double kDoorCloses = 0.6;
constexpr int kPictures = 10;  // of zones; the eleventh zone begins again

}  // namespace

void registerPlay() {
    PlayModeFactory::add("StageMode", [] { return StageMode::create(); });
    TransferScene::setMaker(SceneType::Stage, [] { return StageScene::createScene(); });
}

void StageMode::onAdd() {
    PlayMode::onAdd();
    heroes_ = AutomationHero::create();
    monsters_ = AutomationMonster::create();
    stages_ = AutomationStage::create();
    heroes_->setName("AutomationHero");
    monsters_->setName("AutomationMonster");
    stages_->setName("AutomationStage");
    monsters_->setPlayMode(this);
    for (engine::Component* part :
         std::initializer_list<engine::Component*>{heroes_, monsters_, stages_})
        owner()->addComponent(part);
    events::post(events::heroesSpawn);

    hear(events::stageClear, [this] { clearStage(); });
    hear(events::showZoneClearReward, [this] { isBusy_ = isDecided_ = true; });
    hear(events::showZoneFail, [this] {
        isBusy_ = meteorFalls_ = true;
        Ledger::getInstance()->loseZone();
    });
    hear(events::screenFxReset, [this] {
        if (std::exchange(meteorFalls_, false) && isDecided_) showDefeat();
    });
    hear(events::zoneClear, [this] { clearZone(); });
    hear(events::zoneRestart, [this] { stageModeFail(); });
    hear(events::stageRestart, [this] { restartThisStage(); });
    hear(events::zoneReset, [this] { stageReset(); });
    zoneChanged_ = getBattleType() == "NewZone";
    if (getBattleType() == "Warp")
        load();
    else
        initStageMode();
}

void StageMode::onRemove() {
    if (GameController::getInstance()->isClosing()) return;
    // On the way out of the scene everything goes with the stage.
    if (GameController::getInstance()->getConnectionState() <= connection::kMaintenance) {
        if (defeat_) {
            defeat_->removeFromParent();
            GameController::getInstance()->resume();
        }
        if (SceneBackground* ground = background()) ground->removeScrollBackground();
        for (engine::Component* part :
             std::initializer_list<engine::Component*>{stages_, monsters_, heroes_})
            if (part->owner()) part->owner()->removeComponent(part);
    }
    PlayMode::onRemove();
}

template <class Call>
std::function<void()> StageMode::ifStillHere(Call call) {
    return [self = engine::Weak<StageMode>(this), call] {
        if (self && self->owner() && GameController::getInstance()->isOnRoad()) call(*self.get());
    };
}

template <class Call>
std::function<void()> StageMode::behindClosedDoor(Call call) {
    const double closed = engine::clock::monotonicSeconds() + kDoorCloses;
    return ifStillHere([closed, go = ifStillHere(call)](StageMode& mode) {
        const double left = std::max(0.0, closed - engine::clock::monotonicSeconds());
        mode.getStage()->runAction(
            actions::sequence({actions::delay(static_cast<float>(left)), actions::call(go)}));
    });
}

void StageMode::load() {
    if (getBattleType() != "Warp") return loadZoneData();
    loadZone();
    gotoLastStage();
    setBattleType("");  // the next zone begins like any other
}

void StageMode::loadZone() {
    const int number = shownZone_ = PlayDataManager::getInstance()->getCurrentZone();
    const int picture = number % kPictures == 0 ? kPictures : number % kPictures;
    if (SceneBackground* ground = background())
        ground->showScrollBackground(engine::format("stage_%02d", picture));
    if (const DB::TZoneData* zone = DB::ZoneData::get()->zone(number)) playMusic(zone->BGM);
}

void StageMode::initStageMode() {
    loadZone();
    const auto begin = ifStillHere([](StageMode& mode) {
        mode.greetNewZone();
        events::post(events::closeLoading);
        moveDoor("teleport_open");
        mode.behindTheDoor(true, true);
    });
    // Lost just before he left the road.
    if (Ledger::getInstance()->beginsAnew())
        stages_->restart(begin);
    else
        stages_->startStage(begin);
}

void StageMode::loadZoneData() {
    loadZone();
    stages_->startStage(ifStillHere([](StageMode& mode) {
        mode.greetNewZone();
        events::post(events::closeLoading);
        mode.playDoorOpen();
        mode.behindTheDoor(false, false);
    }));
}

void StageMode::gotoLastStage() {
    stages_->gotoLastStage(ifStillHere([](StageMode& mode) {
        engine::settings::setInt(setting::kWarpCooltime,
                                 static_cast<int>(TimeManager::getInstance()->getTimeStamp()));
        mode.playDoorOpen();
        mode.behindTheDoor(false, true);
    }));
    heroes_->gotoLastStage(nullptr);
}

void StageMode::greetNewZone() {
    // The server may have refused the way here.
    if (shownZone_ != PlayDataManager::getInstance()->getCurrentZone()) loadZone();
    if (!std::exchange(zoneChanged_, false)) return;
    heroes_->clearZone(nullptr);
    events::post(events::showZoneTitle);
}

void StageMode::playDoorOpen() {
    moveDoor("teleport_open");
}

void StageMode::playDoorClose() {
    moveDoor("teleport_close");
}

void StageMode::behindTheDoor(bool starts, bool teaches) {
    const auto go = ifStillHere([starts, teaches](StageMode& mode) {
        mode.isBusy_ = mode.isDecided_ = false;
        if (starts) events::post(events::stageStart);
        events::post(events::freeTapAttack);
        if (teaches) events::post(events::showTutorial);
        mode.monsters_->clearZone(nullptr);
    });
    getStage()->runAction(actions::sequence({actions::delay(kDoorSeconds), actions::call(go)}));
}

void StageMode::clearStage() {
    if (isDecided_) return;  // lost while the master was announced
    events::post(events::stageScroll);
    // While the server hears of a section, nobody stands there who could begin anew.
    isBusy_ = true;
    stages_->clearStage(ifStillHere([](StageMode& mode) {
        mode.isBusy_ = mode.isDecided_;
        if (mode.isDecided_) return;  // the zone was lost or won meanwhile
        mode.heroes_->clearStage(nullptr);
        mode.monsters_->clearStage([] { events::post(events::showTutorial); });
    }));
}

void StageMode::restartThisStage() {
    if (isBusy_ || monsters_->isZoneWon()) return;
    stages_->restartThisStage(ifStillHere([](StageMode& mode) {
        mode.heroes_->restartThisStage(nullptr);
        mode.monsters_->restart(nullptr);
    }));
}

void StageMode::clearZone() {
    isBusy_ = true;
    LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::Level),
                                       PlayDataManager::getInstance()->getCurrentZone());
    playDoorClose();
    stages_->clearZone(behindClosedDoor([](StageMode& mode) {
        mode.zoneChanged_ = true;
        mode.load();
    }));
}

void StageMode::stageModeFail() {
    // Who falls together with the master, or while his gift waits, has won all the same.
    if (isDecided_ || monsters_->isZoneWon()) return;
    isBusy_ = isDecided_ = true;
    Ledger::getInstance()->loseZone();
    monsters_->clearMonsters();
    // The party falls when the meteor strikes; its dust settles first.
    if (!meteorFalls_) showDefeat();
}

void StageMode::showDefeat() {
    const auto goOn = ifStillHere([](StageMode& mode) {
        GameController::getInstance()->resume();
        events::post(events::heroHolyMode);
        mode.restart();
    });
    GameController::getInstance()->pause();
    defeat_ = play_parts::make("DefeatLayout", goOn);
    if (!defeat_) return goOn();
    SceneHudManager::getInstance()->addChild(defeat_.get(), SceneHudManager::Popup - 1);
}

void StageMode::restart() {
    stages_->restart(ifStillHere([](StageMode& mode) {
        mode.isBusy_ = mode.isDecided_ = false;
        mode.heroes_->restart([] { events::post(events::freeTapAttack); });
        mode.monsters_->restart([] { events::post(events::showTutorial); });
    }));
}

void StageMode::stageReset() {
    isBusy_ = true;
    playDoorClose();
    monsters_->clearMonsters();
    events::post(events::heroHolyMode);
    stages_->restart(behindClosedDoor([](StageMode& mode) {
        mode.isBusy_ = mode.isDecided_ = false;
        mode.heroes_->restart(nullptr);
        mode.monsters_->restart(nullptr);
        events::post(events::showTutorial);
        events::post(events::freeTapAttack);
        mode.playDoorOpen();
    }));
}
