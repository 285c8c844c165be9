#include "play/AutomationStage.h"

#include <algorithm>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ledger.h"
#include "app/PlayDataManager.h"
#include "battle/GameObject.h"
#include "engine/base/Text.h"
#include "net/ServerManager.h"
#include "notices/NoticeUIManager.h"
#include "platform/LogManager.h"
#include "quests/QuestManager.h"
#include "tables/ResFactoryData.h"
#include "tables/StageModeData.h"

namespace {

PlayDataManager& progress() {
    return *PlayDataManager::getInstance();
}

void run(const AutomationStage::Done& done) {
    if (done) done();
}

// The zone's workshop begins to work, and a red dot leads there.
void openWorkshop(int zoneId) {
    DB::ResFactoryData* const factories = DB::ResFactoryData::get();
    const DB::TFactoryData* const workshop = factories->factory(zoneId);
    if (!workshop || workshop->ProductionTime <= 0) return;
    factories->reload([zoneId] {
        NoticeUIManager::getInstance()->setNotice(NoticeUIManager::kState, zoneId, 1);
        events::post(events::noticeProduct);
    });
}

}  // namespace

void AutomationStage::onAdd() {
    GameComponent::onAdd();
    hear(events::objectClear, [this](GameObject* fallen) {
        if (!fallen) return;
        dropDungeonKey(fallen);
        progress().addMonsterScore(fallen->getClassType());
    });
    hear(events::beginStagePlay, [this] { beginStagePlay(nullptr); });
}

void AutomationStage::startStage(Done done) {
    sections_.clear();
    DB::StageModeData::get()->requestPlay(
        [self = engine::Weak<AutomationStage>(this), done](DB::StageModeData::Stages stages) {
            if (!self || !self->owner()) return;
            self->sections_ = std::move(stages);
            run(done);
        });
}

void AutomationStage::beginStagePlay(Done done) {
    if (done) waiting_.push_back(std::move(done));
    if (beginPending_) return;
    beginPending_ = true;
    GameController* const game = GameController::getInstance();
    for (const int property : {property::kCoin, property::kBuildStone, property::kDungeonKey})
        game->resetProperty(property);
    DB::StageModeData::get()->clear();
    DB::StageModeData::get()->beginPlay(
        [self = engine::Weak<AutomationStage>(this)](DB::StageModeData::Stages stages) {
            if (!self || !self->owner()) return;
            const std::vector<Done> waiting = std::exchange(self->waiting_, {});
            self->beginPending_ = false;
            if (!GameController::getInstance()->isOnRoad()) return;
            self->sections_ = std::move(stages);
            for (const Done& next : waiting) next();
        });
}

void AutomationStage::endStagePlay(Done done, int result) {
    progress().setPlayModeResult(result);
    DB::StageModeData::get()->endPlay([self = engine::Weak<AutomationStage>(this), done] {
        if (self && self->owner()) self->beginStagePlay(done);
    });
}

void AutomationStage::tellNewStage() {
    events::post(events::updateNavigator);
    events::post(events::autoIncreaseLevel);
}

void AutomationStage::clearStage(Done done) {
    progress().setRecentStageNum(progress().getCurrentStage());
    progress().incCurrentStage();
    tellNewStage();
    if (!DB::StageModeData::get()->isSectionCleared()) return run(done);
    endStagePlay(std::move(done), Cleared);
    events::post(events::runHeroPlz);
}

void AutomationStage::restart(Done done) {
    if (!GameController::getInstance()->isOnRoad()) return;
    Ledger::getInstance()->beginAnew();
    progress().setRecentStageNum(progress().getCurrentStage());
    progress().resetCurrentStage();
    GameController::getInstance()->addChallengeCount(1);
    tellNewStage();
    endStagePlay(std::move(done), Abandoned);
}

void AutomationStage::gotoLastStage(Done done) {
    Ledger::getInstance()->beginAnew();
    progress().setRecentStageNum(progress().getCurrentStage());
    progress().setCurrentStage(progress().getLastStage());
    tellNewStage();
    endStagePlay(std::move(done), Abandoned);
}

void AutomationStage::restartThisStage(Done done) {
    tellNewStage();
    run(done);
}

void AutomationStage::clearZone(Done done) {
    progress().setPlayModeResult(Cleared);
    progress().setRecentStageNum(progress().getCurrentStage());
    progress().setRecentZoneNum(progress().getCurrentZone());
    zoneClearEndPlay(std::move(done));
}

void AutomationStage::zoneClearEndPlay(Done done) {
    DB::StageModeData::get()->endZone([self = engine::Weak<AutomationStage>(this), done] {
        // The zone is won, whoever is still there to see it.
        QuestManager::getInstance()->work(quest_goal::kZones, 1);
        External::Firebase::Analytics::logEvent(
            engine::format("zone_clear_%d", progress().getCurrentZone()));
        progress().setEndPlay();
        GameController::getInstance()->resetChallenge();
        openWorkshop(progress().getCurrentZoneID());
        // Its gift comes once, however often its master falls.
        ServerManager::getInstance()->sendServer(GameServer::Request::GetUserInfoData);
        progress().resetCurrentStage();
        progress().incCurrentZone();
        if (self && self->owner()) run(done);
    });
}

// The first monsters to fall in a stage drop its keys, one each.
void AutomationStage::dropDungeonKey(GameObject* fallen) {
    if (!(fallen->getClassType() & class_type::kMonster)) return;
    const int stage = progress().getCurrentStage();
    const auto section = std::find_if(sections_.begin(), sections_.end(),
                                      [stage](const auto& row) { return row.Stage == stage; });
    if (section == sections_.end() || section->KeyCount <= 0) return;
    --section->KeyCount;
    DB::StageModeData::get()->takeKey(stage);
    GameController::getInstance()->addProperty(property::kDungeonKey, 1, 0);
    events::post(events::dropDungeonKey, fallen);
}
