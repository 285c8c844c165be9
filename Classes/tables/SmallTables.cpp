/*
 * Fills several small tables from the content and keeps beside them what the server says about the
 * player. Each constructor registers the names by which others ask, change or deliver data, and
 * init() reads the rows. Rows survive a repeated init(), so what belongs to a player is reset
 * there apart from the reading. Requests to the server mostly change nothing here by themselves;
 * the state follows when the data comes in through a sync handler. Handlers that return a number
 * use 0 for success and -1 for an unknown row.
 */
#include "tables/SmallTables.h"

#include "app/GameController.h"
#include "app/TimeManager.h"
#include "engine/app/Scheduler.h"
#include "net/ServerManager.h"
#include "stats/StatController.h"
#include "tables/HeroData.h"

using GameServer::Request;

namespace DB {

// --- goods ---

NormalItemData::NormalItemData() {
    // The return type is spelled out because a lambda would otherwise return a copy of the map,
    // and the reference handed on would point to a temporary. The value under DropItemId is
    // compared with ItemCategory, as text.
    mapGetter("ItemData", [this](const engine::ValueMap& wanted) -> const engine::ValueMap& {
        return item(wanted.at("DropItemId").asString());
    });
}

// An unknown category gets the shared empty map, so the caller has a valid reference either way
// and tells a miss by its being empty.
const engine::ValueMap& NormalItemData::item(const std::string& category) const {
    const auto item = items_.find(category);
    return item == items_.end() ? engine::emptyValueMap : item->second;
}

bool NormalItemData::init(TSqliteConnection* connections) {
    // Goods do not depend on the player, so a later init() keeps what is there, and references
    // that item() gave out stay good.
    if (!items_.empty()) return true;
    for (Query rows(connections->game, "SELECT * FROM tb_item_normal"); rows.next();) {
        const std::string category = rows.text("ItemCategory");
        // "Id" holds the category, the same text that the entry is found by, and not a number of
        // the row.
        items_.emplace(category, engine::ValueMap{{"Id", category},
                                                  {"Name", rows.text("Name")},
                                                  {"Icon", rows.text("Icon")},
                                                  {"Type", rows.text("Type")}});
    }
    return true;
}

// --- buffs ---

BuffData::BuffData() {
    getByValue<TBuffData>("BuffData", [this](int id) { return buff(id); });
    listByMap("BuffList",
              [this](const engine::ValueMap& wanted) { return ofType(need(wanted, "Type")); });
    // The server's buffs are taken note of, and nothing is kept.
    sync("SyncUserData", [](const JsonValue&) { return 0; });
    sync("SyncSystemData", [](const JsonValue&) { return 0; });
}

bool BuffData::init(TSqliteConnection* connections) {
    static const Columns<TBuffData> kColumns{{"Id", &TBuffData::Id},
                                             {"Type", &TBuffData::Type},
                                             {"Targets", &TBuffData::Targets},
                                             {"TimeLeft", &TBuffData::TimeLeft},
                                             {"StatGroupGrouping", &TBuffData::StatGroupGrouping},
                                             {"BuffName", &TBuffData::BuffName},
                                             {"Icon", &TBuffData::Icon},
                                             {"StatIcon", &TBuffData::StatIcon},
                                             {"SkillBuffIcon", &TBuffData::SkillBuffIcon},
                                             {"DetailsText", &TBuffData::DetailsText}};
    // read() answers true when it has just filled the rows, as `isFirst` in AdvertiseData::init()
    // shows. A later init() stops here, so the stat containers are not added a second time.
    if (!buffs_.read(connections->game, "SELECT * FROM tb_buff", kColumns)) return true;
    StatController& stats = *StatController::getInstance();
    for (const TBuffData& buff : buffs_) {
        StatContainer* container = stats.addStatContainer(buff.Id);
        // Type 1 becomes kOutside and every other type 0. The container goes by the Id of the
        // buff, and the stats of its group are added under that same Id below.
        container->setContainerType(buff.Type == 1 ? StatContainer::kOutside : 0);
        container->setTargets(buff.Targets);
        container->setName("buff");
        stats.addStatData(buff.Id, buff.StatGroupGrouping);
    }
    return true;
}

EventBuffData::EventBuffData() {
    // "ExcuteDay" is spelled alike in the request, the column and the field. The key here has to
    // match what callers send, and the one in init() the column of the table.
    getByMap<TEventBuffData>("GetEventBuffData", [this](const engine::ValueMap& wanted) {
        return ofDay(need(wanted, "ExcuteDay"));
    });
}

bool EventBuffData::init(TSqliteConnection* connections) {
    static const Columns<TEventBuffData> kColumns{{"Id", &TEventBuffData::Id},
                                                  {"BuffID", &TEventBuffData::BuffID},
                                                  {"BuffBuildUp", &TEventBuffData::BuffBuildUp},
                                                  {"ExcuteDay", &TEventBuffData::ExcuteDay},
                                                  {"Icon", &TEventBuffData::Icon},
                                                  {"TitleText", &TEventBuffData::TitleText},
                                                  {"DetailsText", &TEventBuffData::DetailsText},
                                                  {"NameKR", &TEventBuffData::NameKR}};
    rows_.read(connections->game, "SELECT * FROM tb_event_buff ORDER BY Id ASC", kColumns);
    return true;
}

FunctionItemData::FunctionItemData() {
    getByMap<TFunctionItemData>("ItemData", [this](const engine::ValueMap& wanted) {
        return item(need(wanted, "ItemId"));
    });
    callbackByMap("ChangeUserFunctionState", [this](engine::ValueMap state, Done done) {
        reportState(need(state, "FunctionType"), need(state, "FunctionState"), wordTo(done));
    });
    // Entries are applied one by one. A type that makeItem() does not know is passed over without
    // failing the rest of the list.
    sync("SyncUserData", [this](const JsonValue& list) {
        for (const JsonValue& entry : list.items())
            makeItem(entry["FunctionType"].integer(), entry["LimitTime"].integer(),
                     entry["FunctionState"].integer());
        return 0;
    });
}

bool FunctionItemData::init(TSqliteConnection* connections) {
    static const Columns<TFunctionItemData> kColumns{
        {"Id", &TFunctionItemData::Id},
        {"ItemName", &TFunctionItemData::ItemName},
        {"Icon", &TFunctionItemData::Icon},
        {"FunctionType", &TFunctionItemData::FunctionType},
        {"DurationTime", &TFunctionItemData::DurationTime}};
    // The first read has no earlier player to clean up after, so it ends here. On a later one the
    // three types are set to limit 0 and state 0, through the scheduler and not in place.
    if (items_.read(connections->game, "SELECT * FROM tb_item_function", kColumns)) return true;
    // Another player may have logged in, and the server lists only what he has had.
    engine::Scheduler::instance().post([this] {
        for (int type = 1; type <= 3; ++type) makeItem(type, 0, 0);
    });
    return true;
}

// The server's list and the reset in init() both come through here, so the range of types is
// checked in one place. A new type needs this check and the loop in init() widened together.
void FunctionItemData::makeItem(int type, int limitTime, int state) {
    if (type < 1 || type > 3) return;  // no buff of ours
    GameController::getInstance()->setBuff(
        {{"FunctionType", type}, {"LimitTime", limitTime}, {"FunctionState", state}});
}

// The server's code is dropped: `done` learns that an answer came, not whether it was a good one.
void FunctionItemData::reportState(int type, int state, std::function<void()> done) {
    ServerManager::getInstance()->sendServer(Request::ChangeUserFunctionState,
                                             [done = std::move(done)](int) {
                                                 // Calling an empty std::function throws, so a caller
                                                 // who passes none is let through here.
                                                 if (done) done();
                                             },
                                             nullptr,
                                             {{"FunctionType", type}, {"FunctionState", state}});
}

// --- videos ---

AdvertiseData::AdvertiseData() {
    list("GetAdvertiseList", [this] { return videos(); });
    setByMap("AddViewCount",
             [this](const engine::ValueMap& video) { return addViewCount(need(video, "Id")); });
    // The class has a sync() of its own, which hides the one that registers handlers. Without the
    // qualifier these two calls would not compile.
    UnitData::sync("SyncGetAdvertiseDataList", [](const JsonValue&) { return 0; });
    UnitData::sync("SyncGetUserAdvertiseRewardData",
                   [this](const JsonValue& reply) { return sync(reply); });
}

bool AdvertiseData::init(TSqliteConnection* connections) {
    static const Columns<TAdvertiseData> kColumns{{"Id", &TAdvertiseData::Id},
                                                  {"RewardType", &TAdvertiseData::RewardType},
                                                  {"LimitTime", &TAdvertiseData::LimitTime},
                                                  {"ItemId", &TAdvertiseData::ItemId},
                                                  {"ItemCategory", &TAdvertiseData::ItemCategory},
                                                  {"Quantity", &TAdvertiseData::Quantity},
                                                  {"Icon", &TAdvertiseData::Icon}};
    // Rows are kept between calls, so the minutes may be turned into seconds just once: 5 becomes
    // 300, and a second pass would make it 18000. The counts and times below are the player's and
    // are cleared on each call.
    const bool isFirst = rows_.read(connections->game,
                                    "SELECT * FROM tb_advertise_reward ORDER BY Id ASC", kColumns);
    for (TAdvertiseData& video : rows_) {
        if (isFirst) video.LimitTime *= 60;  // the content counts minutes
        video.ViewCount = 0;
        video.UpdateTime = 0;
    }
    return true;
}

// Counts a view at once, without asking the server. The next sync() overwrites both the count and
// the time with the server's. An unknown Id changes nothing and gives -1.
int AdvertiseData::addViewCount(int id) {
    TAdvertiseData* video = rows_.find(&TAdvertiseData::Id, id);
    if (!video) return -1;
    video->UpdateTime = TimeManager::getInstance()->getTimeStamp();
    ++video->ViewCount;
    return 0;
}

// Goes through the videos, not through the reply, whose fields are named by kind of reward: type 1
// reads "RubyRewardCount" and "RubyRewardUpdate". Videos with the same RewardType therefore get
// the same numbers. LimitTime must already be in seconds, so init() comes first.
int AdvertiseData::sync(const JsonValue& reply) {
    const TimeManager& time = *TimeManager::getInstance();
    for (TAdvertiseData& video : rows_) {
        // Indexed by RewardType, which starts at 1. The null at 0 just fills the place, and the
        // range check has to stay ahead of the lookup because a string cannot be made from null.
        static constexpr const char* kNames[] = {nullptr, "Ruby", "Offline", "Box"};
        if (video.RewardType < 1 || video.RewardType > 3) continue;
        const std::string name = kNames[video.RewardType];
        video.ViewCount = static_cast<int8_t>(reply[name + "RewardCount"].integer());
        const JsonValue update = reply[name + "RewardUpdate"];
        // The time comes as text. Anything else, such as a field that is not set, counts as no
        // view yet.
        video.UpdateTime = update.isText() ? time.getTimeStamp(update.text()) : 0;
        // When nothing is left of the wait, the time is wiped. An UpdateTime of 0 thus stands both
        // for a video without a view and for one whose wait is over.
        if (time.getAfter(video.UpdateTime, static_cast<int>(video.LimitTime)) <= 0)
            video.UpdateTime = 0;
    }
    return 0;
}

// --- the emergency notice ---

NoticeInfoData::NoticeInfoData() {
    // The caller gets the address of the member and not a copy, so what he sees through it changes
    // with the next sync or init().
    callbackByMap("EmergencyNoticeData", [this](engine::ValueMap, Done done) {
        load([this, done](const TNoticeInfoData&) { done(&notice_); });
    });
    sync("SyncEmergencyNoticeData", [this](const JsonValue& reply) {
        // The notice may come alone or in a list, of which the first is taken. An empty one leaves
        // the former notice in place and is no failure.
        const JsonValue notice = reply.isArray() ? reply[0] : reply;
        if (notice.size() == 0) return 0;
        // The values are assigned by position, so their order must be that of the fields in
        // TNoticeInfoData. Fields moved there have to move here too.
        notice_ = {notice["ID"].integer64(),
                   notice["NoticeNo"].integer(),
                   static_cast<int16_t>(notice["LanguageID"].integer()),
                   static_cast<int16_t>(notice["NoticeType"].integer()),
                   notice["NoticeTitle"].text(),
                   notice["NoticeText"].text(),
                   notice["NoticeURL"].text()};
        return 0;
    });
}

// There is no table to read: the notice comes from the server alone, and each init() starts with
// an empty one.
bool NoticeInfoData::init(TSqliteConnection*) {
    notice_ = {};
    return true;
}

// `done` gets what notice_ holds when the answer arrives, whatever its code. It relies on the sync
// handler having stored the notice by then; otherwise it gets the former one, or the empty one
// from init().
void NoticeInfoData::load(std::function<void(const TNoticeInfoData&)> done) {
    ServerManager::getInstance()->sendServer(Request::GetEmergencyNoticeInfoList,
                                             [this, done = std::move(done)](int) {
                                                 if (done) done(notice_);
                                             });
}

// --- journeys ---

JourneyData::JourneyData() {
    // Qualified because the class has a get() of its own, which hides the one that registers a
    // getter.
    UnitData::get<TJourneyUserData>("UserData", [this] { return &user_; });
    list("InfoData", [this] { return journeys(); });
    list("LevelData", [this] { return levels(); });
    // A 0 means that the request went out, not that the journey has begun.
    createByMap("UserPlayData", [this](const engine::ValueMap& play) {
        return begin(need(play, "journey_level_id"), need(play, "hero_id")) ? 0 : -1;
    });
    setByMap("EndPlay", [](const engine::ValueMap& play) {
        end(need(play, "play_id"), play.at("coin").asString());
        return 0;
    });
    setByMap("IcmpEndPlay", [](const engine::ValueMap& play) {
        endAtOnce(need(play, "play_id"), play.at("coin").asString());
        return 0;
    });
    sync("UserData", [this](const JsonValue& user) {
        user_ = {user["Exp"].integer(), user["IcmpCount"].integer(),
                 user["IcmpCountMax"].integer()};
        return 0;
    });
    // Stops at the first play whose journey is unknown and reports -1, but the plays before it
    // stay taken. Unlike syncPlay(), this neither touches the state of the heroes nor clears a
    // journey that is over.
    sync("UserPlayDataList", [this](const JsonValue& list) {
        for (const JsonValue& play : list.items())
            if (!take(play)) return -1;
        return 0;
    });
    sync("UserPlayData", [this](const JsonValue& play) { return syncPlay(play); });
}

bool JourneyData::init(TSqliteConnection* connections) {
    user_ = {};
    static const Columns<TJourneyInfoData> kJourneys{{"Id", &TJourneyInfoData::Id},
                                                     {"Zone", &TJourneyInfoData::Zone},
                                                     {"TotalExp", &TJourneyInfoData::TotalExp},
                                                     {"Icon", &TJourneyInfoData::Icon},
                                                     {"Name", &TJourneyInfoData::Name}};
    journeys_.read(connections->game, "SELECT * FROM tb_journey_info", kJourneys);
    using Level = TJourneyLevelData;
    static const Columns<Level> kLevels{{"Id", &Level::Id},
                                        {"JourneyID", &Level::JourneyID},
                                        {"PlayType", &Level::PlayType},
                                        {"TotalExp", &Level::TotalExp},
                                        {"ReqTime", &Level::ReqTime},
                                        {"HeroLv", &Level::HeroLv},
                                        {"DropCode", &Level::DropCode}};
    levels_.read(connections->game, "SELECT * FROM tb_journey_level", kLevels);
    // The rows outlive a change of player, so the part that describes a play is cleared on every
    // call. PlayResult becomes -1 because 1 would mean that the journey is over.
    for (TJourneyInfoData& journey : journeys_) {
        journey.HeroID = journey.StartTime = journey.ReqTime = 0;
        journey.PlayResult = -1;
        journey.PlayID = 0;
    }
    return true;
}

// Checks the level alone and leaves the hero to the server. Nothing is marked here as under way:
// that happens when the play comes in and take() copies it.
bool JourneyData::begin(int level, int hero) const {
    if (!levels_.find(&TJourneyLevelData::Id, level)) return false;
    ServerManager::getInstance()->sendServer(Request::CreateJourney, {}, nullptr,
                                             {{"journey_level_id", level}, {"hero_id", hero}});
    return true;
}
// Sends the end of a play and leaves the journey as it is until a sync brings the result. The
// coins travel as the text they came in, with no number made of them on the way.
void JourneyData::end(int play, const std::string& coins) {
    ServerManager::getInstance()->sendServer(Request::EndPlayJourney, {}, nullptr,
                                             {{"play_id", play}, {"coin", coins}});
}
// Differs from end() in the request alone; play and coins are sent in the same form.
void JourneyData::endAtOnce(int play, const std::string& coins) {
    ServerManager::getInstance()->sendServer(Request::IcmpEndPlayJourney, {}, nullptr,
                                             {{"play_id", play}, {"coin", coins}});
}

// Two Ids are at work: "JourneyID" finds the row, and "ID" is that of the play, kept in 64 bits as
// PlayID. With an unknown journey nothing is changed and the result is null.
TJourneyInfoData* JourneyData::take(const JsonValue& play) {
    TJourneyInfoData* journey = journeys_.find(&TJourneyInfoData::Id, play["JourneyID"].integer());
    if (!journey) return nullptr;
    journey->HeroID = play["HeroID"].integer();
    journey->PlayResult = play["PlayResult"].integer();
    journey->PlayID = play["ID"].integer64();
    journey->StartTime = play["StartTime"].integer();
    journey->ReqTime = play["ReqTime"].integer();
    return journey;
}

// Takes over one play and moves its hero along. With HeroID 7 and PlayResult 1, hero 7 gets
// ActiveState 1 and the journey loses its hero, times and PlayID, while PlayResult stays 1 for
// whoever shows the outcome. With any other result the hero gets 5 and the journey keeps its
// values.
int JourneyData::syncPlay(const JsonValue& play) {
    TJourneyInfoData* journey = take(play);
    if (!journey) return -1;
    // Looked up before the journey is cleared below, since HeroID is 0 afterwards. A hero that is
    // not found is skipped, and the journey is still brought up to date.
    THeroData* hero = HeroData::get()->hero(journey->HeroID);
    const bool isOver = journey->PlayResult == 1;
    if (hero) hero->ActiveState = isOver ? 1 : 5;  // back, or away
    if (isOver) {
        journey->HeroID = journey->StartTime = journey->ReqTime = 0;
        journey->PlayID = 0;
    }
    return 0;
}

}  // namespace DB
