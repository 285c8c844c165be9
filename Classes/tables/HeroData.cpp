/*
 * Holds the heroes with their levels, build-ups, places and choices, and reports changes to the
 * server. Most changes show in memory at once: level and build-up steps are gathered in batches
 * and reported as a sum, while skin and skill slot choices can be taken back if the server refuses
 * them. Init loads the tables, then syncHeroes and syncFormations lay the server's state over
 * them. The list heroes_ is sorted by Id, which the lookup in hero() depends on, and the records
 * stay at their addresses, so pointers to them last through a new login.
 */
#include "tables/HeroData.h"

#include <algorithm>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ledger.h"
#include "app/Links.h"
#include "app/SelfTimer.h"
#include "data/ValueHelper.h"
#include "engine/base/Log.h"
#include "net/ServerManager.h"
#include "stats/StatController.h"
#include "tables/ItemSkinData.h"
#include "tables/WeaponData.h"

using GameServer::Request;

namespace DB {

namespace {

constexpr int kReportAfter = 1000;  // milliseconds

const Columns<THeroData>& heroColumns() {
    // PositionId is read into two fields, so the default remains known after the hero has been
    // moved.
    static const Columns<THeroData> all{{"Id", &THeroData::Id},
                                        {"HeroName", &THeroData::HeroName},
                                        {"Icon", &THeroData::Icon},
                                        {"HeroImage", &THeroData::HeroImage},
                                        {"Motion", &THeroData::Motion},
                                        {"AttackSound", &THeroData::AttackSound},
                                        {"StatGroupGrouping", &THeroData::StatGroupGrouping},
                                        {"HeroAT", &THeroData::HeroAT},
                                        {"HeroDT", &THeroData::HeroDT},
                                        {"SkinNum", &THeroData::SkinNum},
                                        {"Sorting", &THeroData::Sorting},
                                        {"BasicSkill", &THeroData::BasicSkill},
                                        {"SkillSlotNum", &THeroData::SkillSlotNum},
                                        {"PositionId", &THeroData::PositionId},
                                        {"PositionId", &THeroData::DefaultPositionId},
                                        {"DefaultWeaponItemID", &THeroData::DefaultWeaponItemID},
                                        {"DefaultSkinItemID", &THeroData::DefaultSkinItemID}};
    return all;
}

// Whatever the server says, the hero stays as the player has him.
void send(Request::Type change, const engine::ValueMap& parameters, std::function<void()> done) {
    ServerManager::getInstance()->sendServer(
        change,
        [done = std::move(done)](int) {
            if (done) done();
        },
        nullptr, parameters);
}

}  // namespace

HeroData::HeroData() {
    getNumber("ActiveHeroMaxLevel", [this] { return maxLevel(); });
    getByMap<const THeroLevelData>("HeroLevelupData", [this](const engine::ValueMap& wanted) {
        return levelUp(need(wanted, "Lv"));
    });
    getByMap<THeroData>(
        "HeroData", [this](const engine::ValueMap& wanted) { return hero(need(wanted, "Id")); });
    list("ActiveHeroList", [this] { return ownedHeroes(); });
    list("HeroList", [this] { return heroes_; });
    setByMap("AddHero", [this](const engine::ValueMap& hero) {
        return addHero(need(hero, "Id"), need(hero, "Active"), need(hero, "PositionId"));
    });
    // Done runs at once and doesn't wait for the server: the step is only put in a batch here.
    // BuildUpHero does the same, but BuildDown waits for its answer.
    callbackByMap("LevelUpHeroByCoin", [this](engine::ValueMap step, Done done) {
        levelUpByCoin(need(step, "Id"), need(step, "Lv"));
        done(nullptr);
    });
    callbackByMap("BuildUpHero", [this](engine::ValueMap step, Done done) {
        buildUp(need(step, "Id"), need(step, "Buildup"));
        done(nullptr);
    });
    callbackByMap("BuildDown", [this](engine::ValueMap wanted, Done done) {
        buildDown(need(wanted, "Id"), wordTo(done));
    });
    callbackByMap("SetActiveHero", [this](engine::ValueMap state, Done done) {
        if (!hero(need(state, "Id"))) return;
        setState(need(state, "Id"), need(state, "Active"));
        done(nullptr);
    });
    listSetter<THeroData>("SetHeroesPosition",
                          [this](const std::vector<THeroData*>& heroes) { setPositions(heroes); });
    callbackByMap("ChangeUserHeroStatesAll",
                  [this](engine::ValueMap, Done done) { reportStates(wordTo(done)); });
    callbackByMap("ChangeUserHeroSkillSlotNum", [this](engine::ValueMap slot, Done done) {
        setSkillSlot(need(slot, "Id"), need(slot, "SkillSlotNum"), codeTo(done));
    });
    callbackByMap("ChangeUserHeroSkinNum", [this](engine::ValueMap skin, Done done) {
        setSkin(need(skin, "HeroID"), need(skin, "SkinNum"), codeTo(done));
    });
    sync("SyncUserHero", [this](const JsonValue& list) { return syncHeroes(list); });
    setByMap("DirectLevelup", [this](const engine::ValueMap& hero) {
        return setLevel(need(hero, "Id"), need(hero, "Lv"));
    });
    getByValue<TFormationData>("FormationData", [this](int id) { return formation(id); });
    setByRecord<TFormationData>("FormationData", [this](TFormationData& formation) {
        saveFormation(formation);
        return 0;
    });
    sync("FormationList", [this](const JsonValue& list) { return syncFormations(list); });
}

HeroData::~HeroData() {
    // The listener calls into this object, so it must not outlive it.
    if (listener_) engine::Events::instance().remove(listener_);
}

bool HeroData::init(TSqliteConnection* connections) {
    // Steps not yet reported are dropped with the old session. Their timers still fire, and pop
    // ignores them when it finds no steps.
    levelUps_ = buildUps_ = {};
    choices_.clear();
    // Gives a starting row to heroes that the user's table doesn't have yet. Rows that exist are
    // ignored by the insert and keep their values.
    Query(connections->user,
          "INSERT OR IGNORE INTO tb_hero(id, lv, build, active, positionid, SkillSlotNum) "
          "SELECT id, 1, 0, 0, 0, SkillSlotNum FROM game.tb_hero")
        .run();

    // Levels and positions are the same for all players, so they are read once and kept on later
    // logins.
    if (levels_.empty()) {
        static const Columns<THeroLevelData> kLevels{{"Lv", &THeroLevelData::Lv},
                                                     {"Cost", &THeroLevelData::Cost},
                                                     {"Cost10", &THeroLevelData::Cost10},
                                                     {"Cost100", &THeroLevelData::Cost100}};
        Query levels(connections->game, "SELECT * FROM tb_hero_level");
        kLevels.forEach(
            levels, [this](THeroLevelData level) { levels_.emplace(level.Lv, std::move(level)); });
        static const Columns<THeroPositionData> kPositions{
            {"Id", &THeroPositionData::Id},
            {"PositionX", &THeroPositionData::PositionX},
            {"PositionY", &THeroPositionData::PositionY},
            {"AggroPoint", &THeroPositionData::AggroPoint}};
        Query positions(connections->game, "SELECT * FROM tb_hero_position");
        kPositions.forEach(positions, [this](const THeroPositionData& position) {
            positions_.emplace(position.Id, position);
        });
    }

    // Another player may have logged in: heroes begin anew, in their places in memory.
    const std::vector<THeroData> fresh =
        load(connections->game, "SELECT * FROM tb_hero ORDER BY Id DESC", heroColumns());
    for (const THeroData& row : fresh) {
        // The record is overwritten where it is, so pointers handed out before stay good. Fields
        // outside the columns, such as Lv and ActiveState, fall back to their defaults until
        // syncHeroes.
        if (THeroData* known = hero(row.Id))
            *known = row;
        else
            heroes_.insert(
                std::lower_bound(heroes_.begin(), heroes_.end(), row.Id,
                                 [](const THeroData* hero, int id) { return hero->Id < id; }),
                rows_.add(row));
        StatController& stats = *StatController::getInstance();
        StatContainer* container = stats.addStatContainer(row.Id, row.Id);
        container->setContainerType(StatContainer::kOwner);
        container->setName("hero");
        stats.renewStatData(row.Id, row.StatGroupGrouping);
    }

    // Only HeroID is kept; the places, states and slots of the last player are set to 0.
    for (TFormationData& formation : formations_)
        for (TFormationHeroData& hero : formation.Formation) hero = {hero.HeroID, 0, 0, 0};
    if (formations_.empty()) {
        for (Query rows(connections->game, "SELECT * FROM tb_formation"); rows.next();) {
            TFormationData formation{rows.integer("ID"), {}};
            // Each formation gets an entry for each hero, so heroes_ must be filled by now.
            // syncFormations only changes entries that it finds here.
            for (const THeroData* hero : heroes_)
                formation.Formation.push_back({hero->Id, 0, 0, 0});
            formations_.add(std::move(formation));
        }
    }
    return true;
}

THeroData* HeroData::hero(int id) const {
    // A binary search, which works only while heroes_ is in rising order of Id. An unknown id
    // gives null.
    const auto at =
        std::lower_bound(heroes_.begin(), heroes_.end(), id,
                         [](const THeroData* hero, int wanted) { return hero->Id < wanted; });
    return at != heroes_.end() && (*at)->Id == id ? *at : nullptr;
}

std::vector<THeroData*> HeroData::ownedHeroes() const {
    std::vector<THeroData*> owned;
    for (THeroData* hero : heroes_)
        if (hero->ActiveState > kNotOwned) owned.push_back(hero);
    return owned;
}

const THeroLevelData* HeroData::levelUp(int level) const {
    const auto row = levels_.find(level);
    return row == levels_.end() ? nullptr : &row->second;
}

int HeroData::maxLevel() const {
    int highest = 0;
    // Level and build-up count together: a hero with 120 and 5 makes 125 and beats one with 122
    // and 0. Without heroes the result is 0.
    for (const THeroData* hero : heroes_) highest = std::max(highest, hero->Lv + hero->BuildUp);
    return highest;
}

// --- levels and build-ups ---

void HeroData::levelUpByCoin(int heroId, int levels) {
    THeroData* hero = this->hero(heroId);
    // A batch has room for one hero only, so the steps of another are reported before this one's
    // are added. This happens even if the new hero then can't rise.
    if (levelUps_.hero != 0 && levelUps_.hero != heroId) flush(levelUps_);
    if (!hero || hero->Lv >= kHighestLevel) return;
    // The new level shows at once. No coins are taken here, whereas buildUp takes its stones
    // itself.
    hero->Lv = static_cast<int16_t>(hero->Lv + levels);
    add(levelUps_, heroId, levels);
}

void HeroData::buildUp(int heroId, int steps) {
    THeroData* hero = this->hero(heroId);
    if (!hero) return;
    if (buildUps_.hero != 0 && buildUps_.hero != heroId) flush(buildUps_);
    GameController& game = *GameController::getInstance();
    // Checked before anything changes, so without enough stones neither the hero nor the stock is
    // touched.
    if (steps <= 0 || game.getPropertyToInt(property::kBuildStone) < steps) return;
    hero->BuildUp = static_cast<int16_t>(hero->BuildUp + steps);
    game.subProperty(property::kBuildStone, steps);
    add(buildUps_, heroId, steps);
}

void HeroData::add(Batch& batch, int heroId, int count) {
    // Set up with the first step and kept from then on. When the app goes to the background,
    // waiting steps are reported at once instead of being left to their timers.
    if (!listener_)
        listener_ =
            events::hearAlways(events::appBackground, events::kAfterNodes, [this] { reportAll(); });
    batch.hero = heroId;
    batch.steps.emplace_back(heroId, count);
    // The batch is captured by reference, which holds because both batches are members. Steps at
    // 0, 300 and 600 ms are popped at 1000, 1300 and 1600 ms, and the last pop sends one report.
    SelfTimer().setTimeout([this, &batch] { pop(batch); }, kReportAfter);
}

// Each step has its own timer, and each timer takes one step off: the last one reports the sum.
void HeroData::pop(Batch& batch) {
    // After a flush, timers are left over. They find nothing here, or take a newer step early;
    // either way a step is counted once.
    if (batch.steps.empty()) return;
    batch.hero = batch.steps.back().first;
    batch.count += batch.steps.back().second;
    batch.steps.pop_back();
    if (batch.steps.empty()) report(batch);
}

void HeroData::flush(Batch& batch) {
    while (!batch.steps.empty()) pop(batch);
}

void HeroData::reportAll() {
    flush(levelUps_);
    flush(buildUps_);
}

void HeroData::report(Batch& batch) {
    // The batch is emptied before the call goes out, so steps made while the server answers start
    // a new sum.
    const int heroId = std::exchange(batch.hero, 0), count = std::exchange(batch.count, 0);
    const bool isLevel = &batch == &levelUps_;
    const THeroData* hero = this->hero(heroId);
    // The report carries both the steps and the total: three steps from level 40 send Lv 3 and
    // Reached 43. The total is what reached() looks for when a report has had no answer.
    const int reached = !hero ? 0 : isLevel ? hero->Lv : hero->BuildUp;
    if (!isLevel) events::post(events::showIndicator);
    ServerManager::getInstance()->sendServer(
        isLevel ? Request::LevelUpUserHeroByCoin : Request::BuildUpUserHero,
        [this, heroId, isLevel](int) {
            // Runs whatever the code is, since the steps already count in memory.
            refreshStats(heroId);
            int id = heroId;
            events::post(events::updateHeroStatUi, &id);
            if (!isLevel) events::post(events::closeIndicator);
        },
        nullptr, {{"Id", heroId}, {isLevel ? "Lv" : "Buildup", count}, {"Reached", reached}});
}

void HeroData::refreshStats(int heroId) {
    const THeroData* hero = this->hero(heroId);
    if (!hero) return;
    StatController::getInstance()->updateContainerBuild(heroId, hero->Lv + hero->BuildUp);
    StatController::getInstance()->updateHeroStat(heroId);
}

void HeroData::buildDown(int heroId, std::function<void()> done) {
    // The server has to know of every step that it shall take back. Steps made while it answers
    // stay.
    flush(buildUps_);
    const THeroData* before = hero(heroId);
    ServerManager::getInstance()->sendServer(
        Request::BuildDownUserHero,
        [this, heroId, steps = before ? before->BuildUp : int16_t{0},
         done = std::move(done)](int code) {
            // Looked up again when the answer comes, and nothing is given back if the server
            // refused.
            THeroData* hero = this->hero(heroId);
            if (code == 0 && hero) {
                GameController::getInstance()->addProperty(property::kBuildStone, steps, 0);
                hero->BuildUp = static_cast<int16_t>(hero->BuildUp - steps);
                refreshStats(heroId);
                int id = heroId;
                events::post(events::updateHeroStatUi, &id);
            }
            if (done) done();
        },
        nullptr, {{"Id", heroId}});
}

int HeroData::addHero(int heroId, int state, int position) {
    THeroData* hero = this->hero(heroId);
    if (!hero) return -1;
    // Only the number of the place is set here; the coordinates come with place().
    hero->PositionId = static_cast<int8_t>(position);
    hero->ActiveState = static_cast<int8_t>(state);
    hero->Lv = 1;
    hero->BuildUp = 0;
    if (const auto& notice = Links::get().setNotice) notice(1, heroId, 1);
    events::post(events::noticeHero);
    StatController::getInstance()->updateContainerStatData(heroId, hero->StatGroupGrouping,
                                                           hero->Lv + hero->BuildUp);
    // The hero brings his default weapon and skin. The stats are refreshed after both have been
    // added.
    WeaponData::get()->addCopies(hero->DefaultWeaponItemID, 1);
    ItemSkinData::get()->addSkin(hero->DefaultSkinItemID, 1);
    refreshStats(heroId);
    return 0;
}

int HeroData::setLevel(int heroId, int level) {
    THeroData* hero = this->hero(heroId);
    if (!hero) return -1;
    // Sets the level outright, with no step in a batch and no report to the server from here.
    hero->Lv = static_cast<int16_t>(level);
    if (const auto& tell = Links::get().heroLevelChanged) tell(heroId);
    refreshStats(heroId);
    events::post(events::updateHeroLevel, hero);
    const auto& fighter = Links::get().heroObject;
    // Without the link the event still goes out, with null for the fighter, so listeners have to
    // expect that.
    events::post(events::heroLevelUp, fighter ? fighter(heroId) : nullptr);
    return 0;
}

// --- places ---

void HeroData::place(THeroData& hero, int position) {
    hero.PositionId = static_cast<int8_t>(position);
    auto place = positions_.find(position);
    // A position without a row borrows the spot of position 1, while PositionId keeps the number
    // asked for. If that row is missing too, the old coordinates stay.
    if (place == positions_.end()) place = positions_.find(1);
    if (place == positions_.end()) return;
    hero.PositionX = place->second.PositionX;
    hero.PositionY = place->second.PositionY;
    hero.AggroPoint = place->second.AggroPoint;
}

void HeroData::setPositions(const std::vector<THeroData*>& heroes) {
    // They may be the table's own records.
    struct Place {
        int id;
        int8_t position, state;
    };
    // The wishes are copied first, because the next loop sets PositionId to 0 in what may be the
    // same records.
    std::vector<Place> wanted;
    for (const THeroData* hero : heroes)
        wanted.push_back({hero->Id, hero->PositionId, hero->ActiveState});
    for (THeroData* hero : heroes_) {
        if (hero->ActiveState == kNotOwned) continue;
        // Owned heroes are all taken off their places, and the dead stay dead. Those in the list
        // get their state and place back below; the others remain at 0.
        hero->ActiveState = hero->ActiveState == kDead ? kDead : kOwned;
        hero->PositionId = 0;
    }
    for (const Place& place : wanted) {
        THeroData* hero = this->hero(place.id);
        if (!hero) continue;
        hero->ActiveState = place.state;
        this->place(*hero, place.position);
        if (const auto& tell = Links::get().heroPlaceChanged) tell(place.id);
    }
    events::post(events::showIndicator);
    // Closes the indicator whatever the server says, since send passes no code on.
    reportStates([] { events::post(events::closeIndicator); });
}

void HeroData::reportStates(std::function<void()> done) {
    send(Request::ChangeUserHeroStatesAll, {}, std::move(done));
}

void HeroData::setState(int heroId, int state) {
    if (THeroData* hero = this->hero(heroId)) hero->ActiveState = static_cast<int8_t>(state);
}

// Without an answer a choice stands: the server may have it. What is refused gives way to what the
// server last agreed to, as soon as no later choice is under way.
template <class Number>
void HeroData::choose(int heroId, Number THeroData::*choice, int value, Request::Type change,
                      const engine::ValueMap& parameters, Answer done) {
    // Keyed by hero and kind of change, so a skin and a skill slot under way for one hero don't
    // disturb each other.
    const std::pair<int, int> key{heroId, change};
    if (THeroData* const hero = this->hero(heroId)) {
        Choice& under = choices_[key];
        // Only the first of several overlapping choices saves the old value; later ones would save
        // a value that the server hasn't agreed to.
        if (under.asked++ == 0) under.agreed = hero->*choice;
        hero->*choice = static_cast<Number>(value);
    }
    ServerManager::getInstance()->sendServer(
        change,
        [=, done = std::move(done)](int code) {
            HeroData& heroes = *HeroData::get();
            const auto found = heroes.choices_.find(key);
            // Init clears the choices, so an answer from before a new login may find nothing. It
            // then changes no hero and only calls done.
            if (found != heroes.choices_.end()) {
                Choice& under = found->second;
                if (code <= 0) under.agreed = value;
                // Say the slot is 1, and 2 and then 3 are chosen: 3 shows at once. If 2 is
                // accepted and 3 refused, agreed is 2, and the last answer sets the slot to 2.
                if (--under.asked == 0) {
                    // The hero exists here, as an entry is made only for a known hero and init
                    // doesn't remove any.
                    heroes.hero(heroId)->*choice = static_cast<Number>(under.agreed);
                    heroes.choices_.erase(found);
                }
            }
            if (done) done(code);
        },
        nullptr, parameters);
}

void HeroData::setSkillSlot(int heroId, int slot, Answer done) {
    choose(heroId, &THeroData::SkillSlotNum, slot, Request::ChangeUserHeroSkillSlotNum,
           {{"Id", heroId}, {"SkillSlotNum", slot}}, std::move(done));
}

void HeroData::setSkin(int heroId, int skin, Answer done) {
    // This request names the hero "HeroID", while the one for the skill slot uses "Id".
    choose(heroId, &THeroData::SkinNum, skin, Request::ChangeUserHeroSkinNum,
           {{"HeroID", heroId}, {"SkinNum", skin}}, std::move(done));
}

TFormationData* HeroData::formation(int contentId) const {
    return formations_.find(&TFormationData::ContentID, contentId);
}

void HeroData::saveFormation(const TFormationData& formation) {
    // Sends a copy, so the caller may change or drop its formation right away. No answer is
    // awaited.
    ServerManager::getInstance()->sendServer(Request::SetFormation, {},
                                             std::make_shared<TFormationData>(formation));
}

// --- what the server knows ---

// Steps without an answer count: the server may have heard of them or not.
int HeroData::reached(int heroId, std::initializer_list<Request::Type> reports, int atServer) {
    // The highest value wins: if the server says 40 and an open report has Reached 43, the result
    // is 43. If the server already says 45, it stays 45.
    for (const Ledger::Entry& entry : Ledger::getInstance()->entries())
        if (std::ranges::find(reports, entry.kind) != reports.end() &&
            ValueHelper::toInt(entry.values, "Id") == heroId)
            atServer = std::max(atServer, ValueHelper::toInt(entry.values, "Reached"));
    return atServer;
}

int HeroData::syncHeroes(const JsonValue& list) {
    for (const JsonValue& entry : list.items()) {
        THeroData* hero = this->hero(entry["HeroID"].integer());
        if (!hero) continue;
        const int state = entry["ActiveState"].integer();
        hero->ID = entry["ID"].integer();
        hero->BuildUp = static_cast<int16_t>(
            reached(hero->Id, {Request::BuildUpUserHero}, entry["BuildUp"].integer()));
        // A skipped tutorial can raise the level as well, so its open reports count here, but not
        // for the build-up.
        hero->Lv = static_cast<int16_t>(
            reached(hero->Id, {Request::LevelUpUserHeroByCoin, Request::DoUserTutorialSkip},
                    entry["Lv"].integer()));
        // States 2 to 4 are brought down to the single state kOnTheGround; other values are taken
        // as they come.
        hero->ActiveState = static_cast<int8_t>(state >= 2 && state <= 4 ? kOnTheGround : state);
        hero->SkillSlotNum = entry["SkillSlotNum"].integer();
        hero->SkinNum = static_cast<uint8_t>(entry["SkinNum"].integer());
        place(*hero, entry["PositionID"].integer());
        StatController::getInstance()->updateContainerStatData(hero->Id, hero->StatGroupGrouping,
                                                               hero->Lv + hero->BuildUp);
    }
    // Called after the loop, when the levels in the list are in place, and also when the list was
    // empty.
    Ledger::getInstance()->levelsAreHere();
    return 0;
}

int HeroData::syncFormations(const JsonValue& list) {
    for (const JsonValue& entry : list.items()) {
        TFormationData* formation = this->formation(entry["ContentID"].integer());
        if (!formation) continue;
        for (const JsonValue& place : entry["Formation"].items())
            for (TFormationHeroData& hero : formation->Formation) {
                // Heroes that the server doesn't list keep their entry, and listed heroes that the
                // formation doesn't know are passed over.
                if (hero.HeroID != place["HeroID"].integer()) continue;
                hero.ActiveState = place["ActiveState"].integer();
                hero.PositionID = place["PositionID"].integer();
                hero.SkillSlotNum = place["SkillSlotNum"].integer();
            }
    }
    return 0;
}

}  // namespace DB
