#include "tables/StageModeData.h"

#include <algorithm>

#include "app/GameController.h"
#include "app/Ledger.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "app/TransferScene.h"
#include "engine/app/Scheduler.h"
#include "engine/files/Settings.h"
#include "net/ServerManager.h"
#include "tables/ResFactoryData.h"
#include "tables/TutorialData.h"
#include "tables/ZoneData.h"

using GameServer::Request;

namespace DB {

namespace {

constexpr int8_t kStagePlay = 1;
constexpr int kPlaysElsewhere = 2001;
constexpr int kNoSuchZone = 2002;
constexpr int kMasterStage = 100;
constexpr unsigned kMaster = 0x40;

using Mob = StageModeData::Mob;

// A won zone's end is still to come: the server had trouble with it. The next one opens with it.
bool isEndOnItsWay() {
    const auto& entries = Ledger::getInstance()->entries();
    return std::any_of(entries.begin(), entries.end(), [](const Ledger::Entry& entry) {
        return entry.kind == Request::EndUserPlaySimple;
    });
}

// What the zone leaves comes along with the report that it is won. The last one's comes with the
// purse, since its master falls again and again.
void giveGift(int zoneId) {
    if (ZoneData::get()->getZoneNum(zoneId) < PlayDataManager::kLastZone)
        ResFactoryData::get()->rewardZone(zoneId);
}

// One row of a stage: every key is there, also when there is no such row; none when the query
// fails.
engine::ValueMap stageMob(const OpenDatabases& open, Mob mob, int zone, int stage) {
    const char* level = mob == Mob::Normal  ? "NorStageLevelId"
                        : mob == Mob::Elite ? "EliteStageLevelId"
                                            : "BossStageLevelId";
    const char* quantity = mob == Mob::Normal ? "NorQuantity" : "EliteQuantity";
    const std::string sql =
        std::string("SELECT a.Stage, a.ZoneId, a.NorStageLevelId, a.EliteStageLevelId, a.") +
        quantity + " AS Number, b.* FROM tb_stage a JOIN tb_stage_level b ON a." + level +
        "=b.Id JOIN tb_zone c ON a.ZoneId=c.Id WHERE c.Zone=? AND a.Stage=?";
    Query row(open.game(), sql, {zone, stage});
    const bool found = row.next();
    engine::ValueMap result;
    if (row.failed()) return result;
    const auto number = [&](const char* key, const char* column) {
        result[key] = found ? row.integer(column) : 0;
    };
    if (mob != Mob::Boss) {
        number("Stage", "Stage");
        number("ZoneId", "ZoneId");
        number("Quantity", "Number");
        number(level, level);
        number("MobType", "MobType");
    }
    for (const char* key : {"Id", "MobAT", "MobDT", "MobDDR", "MobAS", "KeyRate"}) number(key, key);
    for (const char* key : {"MobHP", "MobAD", "CoinDrop"})
        result[key] = found ? row.text(key) : std::string();
    return result;
}

}  // namespace

StageModeData::StageModeData() {
    predicate("ClearPlaySection", [this](const engine::ValueMap&) { return isSectionCleared(); });
    const auto lend = [this](void (StageModeData::*ask)(Sections)) {
        return [this, ask](engine::ValueMap, ListDone done) {
            (this->*ask)([this, done](Stages stages) {
                std::swap(lent_, lentBefore_);
                lent_ = std::move(stages);
                std::vector<void*> records;
                for (TStagePlayData& stage : lent_) records.push_back(&stage);
                done(records);
            });
        };
    };
    callbackListByMap("RequestPlayData", lend(&StageModeData::requestPlay));
    callbackListByMap("BeginStagePlay", lend(&StageModeData::beginPlay));
    callbackListByMap("StagePlayDataList", lend(&StageModeData::loadSections));
    callbackByMap("EndStagePlay", [this](engine::ValueMap, Done done) { endPlay(wordTo(done)); });
    sync("SyncStageRewardList", [this](const JsonValue& list) {
        clear();
        for (const JsonValue& stage : list.items())
            play_->Sections.push_back({static_cast<int16_t>(stage["Stage"].integer()),
                                       static_cast<int8_t>(stage["MobType"].integer()),
                                       static_cast<int8_t>(stage["KeyCount"].integer())});
        return 0;
    });
    sync("SyncUserZoneList", [this](const JsonValue& list) { return syncZones(list); });

    const auto mob = [](Mob kind) {
        return [kind](engine::ValueMap wanted, ValueMapHandler done) {
            loadMob(kind, need(wanted, "Zone"), need(wanted, "Stage"), done);
        };
    };
    mapCallback("NormalMobStageData", mob(Mob::Normal));
    mapCallback("EliteMobStageData", mob(Mob::Elite));
    mapCallback("BossMobStageData", mob(Mob::Boss));
    mapListCallback("StageMobList", [](engine::ValueMap wanted, ValueMapVectorHaldler done) {
        loadMobs(need(wanted, "Zone"), need(wanted, "Stage"), done);
    });
    mapCallback("LastStageData",
                [](engine::ValueMap, ValueMapHandler done) { loadLastStage(done); });
    callbackByMap("StageModeData", [](engine::ValueMap progress, Done done) {
        saveLastStage(need(progress, "Zone"), need(progress, "Stage"), wordTo(done));
    });
}

bool StageModeData::init(TSqliteConnection*) {
    *play_ = {};
    initPlayZoneNum();
    return true;
}

void StageModeData::clear() {
    play_->Sections.clear();
}

int StageModeData::getZoneNum(int zoneId) const {
    return ZoneData::get()->getZoneNum(zoneId);
}
int StageModeData::getZoneID(int zoneNumber) const {
    return ZoneData::get()->getZoneID(zoneNumber);
}

void StageModeData::initPlayZoneNum() {
    PlayDataManager& progress = *PlayDataManager::getInstance();
    progress.setCurrentZone(getZoneNum(progress.getCurrentZoneID()));
}

// --- what walks there ---

void StageModeData::loadMob(Mob kind, int zone, int stage, ValueMapHandler done) {
    inBackground<engine::ValueMap>(
        [=](const OpenDatabases& open) { return stageMob(open, kind, zone, stage); },
        [done = std::move(done)](engine::ValueMap row) { done(row); });
}

void StageModeData::loadMobs(int zone, int stage, ValueMapVectorHaldler done) {
    using Mobs = std::vector<engine::ValueMap>;
    inBackground<Mobs>(
        [=](const OpenDatabases& open) {
            Mobs mobs;
            for (const Mob kind : {Mob::Normal, Mob::Elite}) {
                engine::ValueMap row = stageMob(open, kind, zone, stage);
                if (row.empty() || row["Id"].asInt() == 0) continue;
                row["NorQuantity"] = row["EliteQuantity"] = row["Quantity"];
                const bool isNew = mobs.empty() || !(mobs.back()["Id"] == row["Id"]) ||
                                   !(mobs.back()["Quantity"] == row["Quantity"]);
                if (isNew) mobs.push_back(row);
            }
            return mobs;
        },
        [done = std::move(done)](Mobs mobs) { done(mobs); });
}

void StageModeData::loadLastStage(ValueMapHandler done) {
    inBackground<engine::ValueMap>(
        [](const OpenDatabases& open) -> engine::ValueMap {
            Query last(open.user(),
                       "SELECT (SELECT IntVar FROM tb_score WHERE Name='stage'), (SELECT StrVar "
                       "FROM tb_score WHERE Name='zone')");
            if (!last.next()) return {};
            return {{"Stage", last.integer(0)}, {"Zone", last.text(1)}};
        },
        [done = std::move(done)](engine::ValueMap last) { done(last); });
}

void StageModeData::saveLastStage(int zone, int stage, std::function<void()> done) {
    inBackground<bool>(
        [=](const OpenDatabases& open) {
            Query(open.user(), "UPDATE tb_score SET IntVar=? WHERE Name='stage'", {stage}).run();
            // Both, since it is read as text.
            return Query(open.user(), "UPDATE tb_score SET IntVar=?, StrVar=? WHERE Name='zone'",
                         {zone, std::to_string(zone)})
                .run();
        },
        [done = std::move(done)](bool) {
            if (done) done();
        });
}

// --- sections ---

bool StageModeData::isSectionCleared() const {
    return PlayDataManager::getInstance()->getCurrentStage() > play_->EndValue;
}

void StageModeData::setUserStagePlaySection() {
    PlayDataManager& progress = *PlayDataManager::getInstance();
    play_->BeginValue = progress.getCurrentStage();
    progress.setBeginStage(play_->BeginValue);
    // Cut short before a stage is cleared, it ends where it began.
    progress.setRecentStageNum(play_->BeginValue - 1);
    play_->EndValue = play_->BeginValue <= 91 ? play_->BeginValue + 9 : 100;
    play_->ServerTarget = getZoneID(progress.getCurrentZone());
}

void StageModeData::hand(const Sections& done) const {
    if (!done) return;
    Stages stages = play_->Sections;
    for (TStagePlayData& stage : stages)
        if (const auto fallen = fallenKeys_.find(stage.Stage); fallen != fallenKeys_.end())
            stage.KeyCount = static_cast<int8_t>(std::max(0, stage.KeyCount - fallen->second));
    done(std::move(stages));
}

void StageModeData::requestPlay(Sections done) {
    PlayDataManager& progress = *PlayDataManager::getInstance();
    if (!engine::settings::getBool(setting::kTutorialComplete)) progress.setStagePlayID(0);
    // One whose end is written down is over, though its number is still known.
    play_->UserPlayID = progress.getStagePlayID() != 0 ? Ledger::getInstance()->openPlay() : 0;
    play_->PlayType = kStagePlay;
    play_->PlayTarget = progress.getCurrentZoneID();
    if (play_->UserPlayID != 0) return loadSections(std::move(done));
    beginPlay(std::move(done));
}

void StageModeData::beginPlay(Sections done) {
    setUserStagePlaySection();
    beginSection(std::move(done));
}

void StageModeData::begin(std::shared_ptr<TUserPlayData> play, std::function<void(int)> done) {
    ServerManager::getInstance()->sendServer(
        Request::BeginUserPlay,
        [done = std::move(done)](int code) {
            if (code != kPlaysElsewhere) return done(code);
            GameController::getInstance()->setConnectionState(connection::kTakenOver);
            TransferScene::handOver(SceneType::Maintenance);
        },
        std::move(play));
}

void StageModeData::beginSection(Sections done) {
    if (Ledger::getInstance()->wonZone() != 0) {
        return tellWonZones([this, done = std::move(done)] {
            if (Ledger::getInstance()->wonZone() != 0) {
                clear();
                return hand(done);
            }
            // Their gifts and workshops are here.
            ServerManager::getInstance()->sendServer(Request::GetUserInfoData);
            ResFactoryData::get()->reload({});
            beginSection(done);
        });
    }
    clear();
    fallenKeys_.clear();
    play_->PlayType = kStagePlay;
    play_->PlayTarget = getZoneID(PlayDataManager::getInstance()->getCurrentZone());
    begin(play_, [this, done = std::move(done)](int code) {
        if (code == 0) {
            PlayDataManager::getInstance()->setStagePlayID(static_cast<int>(play_->UserPlayID));
            // Or a start after a kill would take the last zone's hundredth stage for this one's.
            if (play_->BeginValue == 1) engine::settings::flush();
            Ledger::getInstance()->setOpenPlay(play_->UserPlayID);
        } else {
            clear();
        }
        code == kNoSuchZone && !isEndOnItsWay() ? beginWhereServerSays(done) : hand(done);
    });
}

// The zone isn't open there: the last one's end was refused. Who went on here would lose all that
// he reaches with the next start.
void StageModeData::beginWhereServerSays(Sections done) {
    const int refused = PlayDataManager::getInstance()->getCurrentZone();
    ServerManager::getInstance()->sendServer(
        Request::GetUserZoneListByUser, [this, refused, done = std::move(done)](int) {
            const bool isElsewhere = PlayDataManager::getInstance()->getCurrentZone() != refused;
            isElsewhere ? beginPlay(done) : hand(done);
        });
}

// What is known of them counts when the server doesn't answer.
void StageModeData::loadSections(Sections done) {
    ServerManager::getInstance()->sendServer(
        Request::GetUserPlayZoneDataByPlay, [this, done = std::move(done)](int) { hand(done); },
        play_);
}

bool StageModeData::prepareEnd() {
    play_->UserPlayID = Ledger::getInstance()->openPlay();
    play_->BeginValue = PlayDataManager::getInstance()->getBeginStage();
    play_->PlayType = kStagePlay;
    return play_->UserPlayID != 0;
}

void StageModeData::endPlay(std::function<void()> done) {
    if (prepareEnd()) {
        return ServerManager::getInstance()->sendServer(
            Request::EndUserPlaySimple,
            [done = std::move(done)](int code) {
                if (code == 0) engine::settings::setBool(setting::kCommitEndUserPlay, true);
                if (done) done();
            },
            play_);
    }
    const PlayDataManager& progress = *PlayDataManager::getInstance();
    const GameController& game = *GameController::getInstance();
    const int fallen = progress.getMonsterScore(0x10) + progress.getMonsterScore(0x20) +
                       progress.getMonsterScore(kMaster);
    const bool hasNews = fallen != 0 || !game.getPlayCoin().is_zero() ||
                         game.getPlayDungeonKey() != 0 || Ledger::getInstance()->isZoneLost();
    if (!hasNews) {
        if (done) engine::Scheduler::instance().post(std::move(done));
        return;
    }
    // The server has yet to hear that it began.
    play_->EndValue = progress.getRecentStageNum();
    beginSection([this, done = std::move(done)](const Stages&) {
        if (Ledger::getInstance()->openPlay() != 0)
            endPlay(done);
        else if (done)
            done();
    });
}

void StageModeData::endZone(std::function<void()> done) {
    PlayDataManager& progress = *PlayDataManager::getInstance();
    if (Ledger::getInstance()->openPlay() != 0) {
        const Ledger::Together together;
        giveGift(progress.getCurrentZoneID());
        return endPlay(std::move(done));
    }
    // Its master counts when it is told.
    if (Ledger::getInstance()->winZone(progress.getCurrentZoneID()))
        progress.addMonsterScore(kMaster, -1);
    tellWonZones(std::move(done));
}

// Each with a play of its own, which begins and ends at its master.
void StageModeData::tellWonZones(std::function<void()> done) {
    const int zone = Ledger::getInstance()->wonZone();
    if (zone == 0) return engine::Scheduler::instance().post(std::move(done));
    const auto play = std::make_shared<TUserPlayData>();
    play->PlayType = kStagePlay;
    play->PlayTarget = zone;
    play->BeginValue = play->EndValue = kMasterStage;
    begin(play, [this, play, zone, done = std::move(done)](int code) {
        // Only a zone that stays closed is given up: the end of one before it was refused.
        if (code != 0 && (code != kNoSuchZone || isEndOnItsWay())) return done();
        // Who else begins a section tells of it, too.
        if (Ledger::getInstance()->wonZone() != zone) return tellWonZones(done);
        // The settings may still have its master's fall, which the next start would tell again.
        if (code == 0) engine::settings::flush();
        const Ledger::Together together;
        Ledger::getInstance()->forgetWonZone();
        if (code == 0) {
            PlayDataManager& progress = *PlayDataManager::getInstance();
            const int result = progress.getPlayModeResult(), stage = progress.getRecentStageNum();
            progress.setPlayModeResult(1);
            progress.setRecentStageNum(kMasterStage);
            progress.addMonsterScore(kMaster);
            giveGift(zone);
            ServerManager::getInstance()->sendServer(Request::EndUserPlaySimple, {}, play);
            progress.setPlayModeResult(result);
            progress.setRecentStageNum(stage);
        }
        tellWonZones(done);
    });
}

void StageModeData::writeEnd() {
    PlayDataManager& progress = *PlayDataManager::getInstance();
    progress.setPlayModeResult(Ledger::getInstance()->openPlay() != 0);
    // The settings are written after the ledger: a play that only they still know is told already.
    if (prepareEnd())
        ServerManager::getInstance()->writeDown(Request::EndUserPlaySimple, play_);
    else if (progress.getStagePlayID() == 0 && progress.getRecentStageNum() == kMasterStage &&
             progress.getMonsterScore(kMaster) > 0)
        Ledger::getInstance()->winZone(getZoneID(progress.getRecentZoneNum()));
}

void StageModeData::reportEarned(std::function<void()> done) {
    PlayDataManager& progress = *PlayDataManager::getInstance();
    progress.setPlayModeResult(0);
    progress.setBeginStage(progress.getCurrentStage());
    progress.setRecentStageNum(progress.getCurrentStage());
    endPlay(std::move(done));
}

int StageModeData::syncZones(const JsonValue& list) {
    const std::vector<JsonValue> zones = list.items();
    if (zones.empty()) return -1;
    const JsonValue* current = &zones.back();
    for (const JsonValue& zone : zones)
        if (zone["ClearZone"].integer() == 0) {
            current = &zone;
            break;
        }
    int id = (*current)["ZoneID"].integer(), number = getZoneNum(id);
    const bool isLost = Ledger::getInstance()->isZoneLost();
    // Nobody walks anywhere else: the game would stand still for good.
    int stage = isLost ? 1 : std::clamp((*current)["PlayStage"].integer(), 1, 100);
    int last = (*current)["MaxStage"].integer();
    // Zones that the server has yet to hear of are won all the same: he goes on behind them.
    const int won = getZoneNum(Ledger::getInstance()->lastWonZone());
    if (won != 0 && won >= number) {
        number = std::min(won + 1, PlayDataManager::kLastZone);
        id = getZoneID(number);
        stage = last = 1;
    }
    PlayDataManager& progress = *PlayDataManager::getInstance();
    progress.setCurrentZone(number);
    progress.setCurrentZoneID(id);
    progress.setCurrentStage(stage);
    progress.setLastStage(last);
    progress.setRecentStageNum(stage);
    progress.setRecentZoneNum(number);

    // Until the first lessons are over, each start begins at the first stage. Without the server's
    // word on the lessons the player stays where he was, and so does who has left their zone.
    TutorialData& lessons = *TutorialData::get();
    if (number == 1 && lessons.isKnown() && lessons.isOpen(kTutorialEndStep)) {
        progress.setCurrentStage(1);
        progress.setRecentStageNum(1);
        progress.setLastStage(1);
    }
    return 0;
}

void StageModeData::saveClearZone(int zoneId, std::function<void()> done) {
    inBackground<bool>(
        [zoneId](const OpenDatabases& open) {
            Query(open.user(), "INSERT OR IGNORE INTO tb_zone(Id) VALUES(?)", {zoneId}).run();
            return Query(open.user(), "UPDATE tb_zone SET RemainingTime=0 WHERE Id=?", {zoneId})
                .run();
        },
        [done = std::move(done)](bool) {
            if (done) done();
        });
}

}  // namespace DB
