/*
 * Keeps the journeys a hero can be sent on, their levels and the player's journey totals, and
 * passes orders about them to the server. init reads the content from the game database; who is
 * away, since when and with what result comes from the server. begin, end and endAtOnce send a
 * request and change nothing here. The sync handlers write what the server tells into the rows of
 * journeys_ through take, and syncPlay also sets the state of the hero in HeroData. So init must
 * have filled journeys_ before a play can find its journey.
 */
#include "tables/JourneyData.h"

#include "net/ServerManager.h"
#include "tables/HeroData.h"

using GameServer::Request;

namespace DB {

// Play ids are 64 bits wide and travel as text in these maps, so they are parsed here and turned
// back into text when they are sent.
static int64_t idOf(const engine::ValueMap& play) {
    return std::atoll(play.at("play_id").asString().c_str());
}

JourneyData::JourneyData() {
    UnitData::get<TJourneyUserData>("UserData", [this] { return &user_; });
    list("InfoData", [this] { return journeys(); });
    list("LevelData", [this] { return levels(); });
    createByMap("UserPlayData", [this](const engine::ValueMap& play) {
        return begin(need(play, "journey_level_id"), need(play, "hero_id")) ? 0 : -1;
    });
    setByMap("EndPlay", [](const engine::ValueMap& play) {
        end(idOf(play), play.at("coin").asString());
        return 0;
    });
    setByMap("IcmpEndPlay", [](const engine::ValueMap& play) {
        endAtOnce(idOf(play), play.at("coin").asString());
        return 0;
    });
    sync("UserData", [this](const JsonValue& user) {
        user_ = {user["Exp"].integer(), user["IcmpCount"].integer(),
                 user["IcmpCountMax"].integer()};
        return 0;
    });
    // Stops with -1 at the first play of an unknown journey; the plays before it stay applied.
    // Just take runs here, so heroes keep their ActiveState and a finished play keeps its ids,
    // unlike in syncPlay.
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
    for (TJourneyInfoData& journey : journeys_) {
        // None of these is among the columns read above, so they are put back by hand to the state
        // before any play: nobody away, and -1 for no result.
        journey.HeroID = journey.StartTime = journey.ReqTime = 0;
        journey.PlayResult = -1;
        journey.PlayID = 0;
    }
    return true;
}

// True means that the request went out, not that the server agreed. The level is checked here, the
// hero is not.
bool JourneyData::begin(int level, int hero) const {
    if (!levels_.find(&TJourneyLevelData::Id, level)) return false;
    ServerManager::getInstance()->sendServer(Request::CreateJourney, {}, nullptr,
                                             {{"journey_level_id", level}, {"hero_id", hero}});
    return true;
}
void JourneyData::end(int64_t play, const std::string& coins) {
    ServerManager::getInstance()->sendServer(Request::EndPlayJourney, {}, nullptr,
                                             {{"play_id", std::to_string(play)}, {"coin", coins}});
}
void JourneyData::endAtOnce(int64_t play, const std::string& coins) {
    ServerManager::getInstance()->sendServer(Request::IcmpEndPlayJourney, {}, nullptr,
                                             {{"play_id", std::to_string(play)}, {"coin", coins}});
}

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

int JourneyData::syncPlay(const JsonValue& play) {
    TJourneyInfoData* journey = take(play);
    if (!journey) return -1;
    // The hero is looked up before the id is cleared below, since a finished play still names him.
    // With HeroID 7 and PlayResult 1, hero 7 gets state 1, then the journey's HeroID becomes 0,
    // while PlayResult stays 1. An unknown hero is passed over and the journey still changes.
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
