#include "tables/TutorialData.h"

#include <algorithm>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ledger.h"
#include "app/SettingKeys.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "net/ServerManager.h"
#include "tables/HeroData.h"

using GameServer::Request;

namespace DB {

namespace {

constexpr int kLastSkippableStep = 40430000;
constexpr int kSeriesNumber = 40420904;
constexpr int kGift = 30200102;  // an hour of double speed
constexpr int kKnight = 10100001, kKnightsLevel = 10;

// What he has learned meanwhile, he keeps.
int growTo(int heroId, int level) {
    HeroData& heroes = *HeroData::get();
    const THeroData* const hero = heroes.hero(heroId);
    return hero && hero->Lv >= level ? 0 : heroes.setLevel(heroId, level);
}

}  // namespace

TutorialData::TutorialData() {
    getByMap<TTutorialData>("TutorialData", [this](const engine::ValueMap& wanted) {
        return step(need(wanted, "Id"));
    });
    callbackByMap("DoUserTutorial", [this](engine::ValueMap progress, Done done) {
        report(need(progress, "tutorialNum"), wordTo(done));
    });
    callbackByMap("DoUserTutorialSkip",
                  [this](engine::ValueMap, Done done) { skip(wordTo(done)); });
    callbackByMap("UpdateUserHero", [this](engine::ValueMap hero, Done done) {
        reportHero(need(hero, "Id"), need(hero, "Active"), need(hero, "PositionId"), wordTo(done));
    });
    callbackByMap("CompleteTutorial", [this](engine::ValueMap wanted, Done done) {
        if (complete(need(wanted, "Id"))) done(nullptr);
    });
    callbackByMap("AllCompleteTutorial", [this](engine::ValueMap, Done done) {
        completeAll();
        done(nullptr);
    });
    listByMap("LoadStageTutorialList",
              [this](const engine::ValueMap& wanted) { return openSteps(need(wanted, "Stage")); });
    sync("SyncUserTutorial", [this](const JsonValue& list) { return syncProgress(list); });
    // The hero who makes up for a skipped tutorial.
    sync("SyncUserHero", [](const JsonValue& hero) {
        return hero.isObject() ? growTo(hero["HeroID"].integer(), hero["Lv"].integer())
                               : growTo(kKnight, kKnightsLevel);
    });
}

bool TutorialData::init(TSqliteConnection* connections) {
    known_ = false;
    for (auto& [id, row] : steps_) row.completed = false;
    if (!steps_.empty()) return true;
    static const Columns<TTutorialData> kColumns{{"Id", &TTutorialData::Id},
                                                 {"Stage", &TTutorialData::Stage},
                                                 {"Zone", &TTutorialData::Zone},
                                                 {"Tutorial", &TTutorialData::Tutorial},
                                                 {"Description", &TTutorialData::Description}};
    Query rows(connections->game, "SELECT * FROM tb_tutorial ORDER BY Id ASC");
    kColumns.forEach(rows, [this](TTutorialData row) { steps_.emplace(row.Id, std::move(row)); });
    return true;
}

TTutorialData* TutorialData::step(int id) {
    const auto row = steps_.find(id);
    return row == steps_.end() ? nullptr : &row->second;
}

std::vector<TTutorialData*> TutorialData::openSteps(int stage) {
    std::vector<TTutorialData*> open;
    for (auto& [id, row] : steps_)
        if (row.Stage == stage && !row.completed) open.push_back(&row);
    return open;
}

std::vector<TTutorialData*> TutorialData::passedJoinings(int zone, int stage) {
    std::vector<TTutorialData*> passed;
    for (auto row = steps_.upper_bound(kLastSkippableStep); row != steps_.end(); ++row)
        if (std::pair<int, int>(row->second.Zone, row->second.Stage) < std::pair(zone, stage))
            passed.push_back(&row->second);
    return passed;
}

bool TutorialData::complete(int id) {
    TTutorialData* found = step(id);
    if (found) found->completed = true;
    return found != nullptr;
}

void TutorialData::completeAll() {
    completeUpTo(kLastSkippableStep);
}

void TutorialData::completeUpTo(int last) {
    for (auto& [id, row] : steps_) {
        if (id > last) break;
        row.completed = true;
    }
}

void TutorialData::report(int id, Then done) {
    tell(Request::DoUserTutorial, {{"tutorialNum", id}}, std::move(done));
}

// He grows at once: a level that is bought before the answer comes has the price of his new level,
// as it has for the server.
void TutorialData::skip(Then done) {
    growTo(kKnight, kKnightsLevel);
    tell(Request::DoUserTutorialSkip, {{"Id", kKnight}, {"Reached", kKnightsLevel}},
         std::move(done));
}

void TutorialData::reportHero(int heroId, int state, int position, Then done) {
    ServerManager::getInstance()->sendServer(
        Request::ChangeStateUserHero,
        [done = std::move(done)](int) {
            if (done) done();
        },
        nullptr, {{"Id", heroId}, {"Active", state}, {"PositionId", position}});
}

void TutorialData::reportJoining(int heroId, int state, int position, int lesson) {
    const Ledger::Together together;
    reportHero(heroId, state, position, nullptr);
    if (lesson != 0) report(lesson, nullptr);
}

void TutorialData::reportSeries(bool bringsGift, Then done) {
    HeroData::get()->reportAll();  // his level grows from what he has learned
    const Ledger::Together together;
    skip(nullptr);
    std::vector<Ledger::Goods> gift;
    if (bringsGift) gift.push_back({item_category::kFunctionItem, kGift, 1});
    ServerManager::getInstance()->claim(Request::DoUserTutorial, std::move(gift),
                                        [done = std::move(done)](int) {
                                            if (done) done();
                                        },
                                        nullptr, {{"tutorialNum", kSeriesNumber}});
}

// The tutorial goes on whatever the server says.
void TutorialData::tell(int request, const engine::ValueMap& parameters, Then done) {
    ServerManager::getInstance()->sendServer(
        static_cast<Request::Type>(request),
        [done = std::move(done), request](int code) {
            if (code != 0)
                events::post(events::systemError,
                             engine::Value(engine::format("%s::%s:%d\ncode: %d", "TutorialData",
                                                          "report", request, code)));
            if (done) done();
        },
        nullptr, parameters);
}

int TutorialData::syncProgress(const JsonValue& list) {
    if (list.size() == 0) return 0;
    known_ = true;
    const int reached = list[list.size() - 1]["TutorialNum"].integer();
    GameController::getInstance()->setPlayPrologue(reached < 1);
    engine::settings::setBool(setting::kTutorialComplete, reached >= 1);
    completeUpTo(reached);
    return 0;
}

}  // namespace DB
