/*
 * Sends a player away from the road to treasures, the day's dungeon and lairs, plays there with
 * touches, and sums up how it went. setOut() chooses a trip and enter() starts it. From then on
 * the timers set in the constructor act, which do nothing while isAway_ is false. look() has to be
 * called again and again: it notes how a fight ended, and it ends the trip once he is back on the
 * road. Treasures are settled apart from that, in endTreasure(), when their closing event comes.
 * What was tried and won steers the next choice, and feeds tell() and hasWonEverywhere().
 */
#include "Outings.h"

#include <algorithm>
#include <cstdio>
#include <string>

#include "Thumb.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Random.h"
#include "host/GameSteps.h"
#include "host/Screen.h"
#include "modes/BossModeController.h"
#include "modes/EventModeManager.h"
#include "modes/SideBattleMode.h"
#include "tables/DailyDungeonData.h"
#include "tables/DungeonData.h"
#include "tables/GameContentData.h"
#include "tables/HeroData.h"

namespace {

// Steps of a treasure run from 1 to kSteps. With fewer keys than kFewestKeys the lairs aren't even
// loaded.
constexpr int kSteps = 4, kFewestKeys = 4;
constexpr int kAimedWell = 90;     // of a hundred crows
constexpr float kStronger = 1.2f;  // than when he was beaten, or he doesn't go there again
// Indexed by DungeonType, which tell() gets back from a key of runs_ as key / 10.
const char* const kTreasures[] = {"", "coins", "rubies", "stone"};

EventModeManager& treasure() {
    return *EventModeManager::getInstance();
}

bool isOpen(Dungeon dungeon) {
    return GameContentStateController::getInstance()->askFor(contentIdOf(dungeon)) !=
           GameContentStateController::Locked;
}

// With build-ups, of those on the ground.
float partyLevel() {
    // A mean: heroes at 100 + 20 and 80 + 0 make 100. With nobody on the ground it is 0 instead of
    // a division by zero.
    float sum = 0, count = 0;
    for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
        if (hero->PositionId > 0) sum += static_cast<float>(hero->Lv + hero->BuildUp), ++count;
    return count > 0 ? sum / count : 0;
}

std::string party() {
    std::string ids;
    for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
        if (hero->PositionId > 0) ids += std::to_string(hero->Id) + ",";
    return ids;
}

}  // namespace

// tapsASecond has to be above zero, as the interval is its reciprocal: 4 make a tap every 0.25 s.
// The timers aren't stopped between trips, so each callback checks isAway_ for itself.
Outings::Outings(float tapsASecond) : began_(engine::clock::monotonicSeconds()) {
    engine::Scheduler& scheduler = engine::Scheduler::instance();
    scheduler.schedule(this, "tap", 1 / tapsASecond, [this](float) { tap(); });
    scheduler.schedule(this, "aim", 0.1f, [this](float) { aim(); });
    scheduler.schedule(this, "skills", 0.7f, [this](float) { useSkills(); });
    events::hearAlways(events::eventEnd, events::kAfterNodes, [this] {
        engine::Scheduler::instance().post(
            [this] { endTreasure(); });  // what it brings is known then
    });
}

// Evening::fight() stops touching the ground while this holds, since tap() and aim() do the
// touching there.
bool Outings::isInTreasure() const {
    return isAway_ && GameController::getInstance()->getPlayModeType() == PlayModeType::Event;
}

// --- where to ---

void Outings::setOut() {
    // Stage 100 is the master's, and he doesn't walk out on that fight. The order below is one of
    // preference; lairs come last, and their choice is made in a callback, so there is no result
    // to wait for.
    if (isAway_ || PlayDataManager::getInstance()->getCurrentStage() == 100) return;
    if (!goToTreasure() && !goToDaysDungeon()) goToLair();
}

void Outings::enter(int level) {
    // Set before the answer comes, so that a second setOut() meanwhile does nothing; a refused
    // entry takes it back.
    isAway_ = true;
    // He is still on the road at this moment. A hasLeft_ kept from the last trip would make the
    // next look() believe that he has already returned.
    hasLeft_ = isDecided_ = false;
    entered_ = engine::clock::monotonicSeconds();
    host::game::act({"enter", std::to_string(level)}, [this](int code) {
        if (code != 0) isAway_ = false;
    });
}

// The hardest step as soon as it is open, and an easier one after a failure.
bool Outings::goToTreasure() {
    if (!isOpen(Dungeon::Treasure)) return false;
    // Without this, entries used up on an earlier date would still count against EnterLimit below.
    if (!TimeManager::getInstance()->isSameAsDateOfGamePlay(setting::kDailyResetTreasure))
        DB::DungeonData::get()->resetEnterCount();  // as their page does
    for (const DB::TEventDungeonData* each : DB::DungeonData::get()->dungeons()) {
        if (each->EnterCount >= each->EnterLimit) continue;
        // A reference, so the 1 set below stays in steps_ for endTreasure(). Where no level has
        // this difficulty, the loop goes on to the next treasure.
        int& step = steps_[each->DungeonType];
        if (each->EnterLevel == 0) step = 1;
        for (const DB::TEventDungeonLevelData* level : DB::DungeonData::get()->levels(each->Id))
            if (level->Difficulty == step) return enter(level->Id), true;
    }
    return false;
}

bool Outings::goToDaysDungeon() {
    const DB::DailyDungeonData& days = *DB::DailyDungeonData::get();
    const DB::TDailyDungeonData* const today =
        days.dungeon(TimeManager::getInstance()->getWeekDay());
    if (!today || today->EnterCount >= today->EnterLimit || !isOpen(Dungeon::Daily)) return false;
    const DB::TDailyDungeonLevelData* hardest = nullptr;
    const float own = partyLevel();
    // The last match stays, which counts on levels() naming the easier ones first. One tried at
    // party level 100 is left alone at 119 and taken again at 121; an untried one counts as 0 and
    // passes.
    for (const DB::TDailyDungeonLevelData* level : days.levels(today->Id))
        if (level->Lv <= own && tried_[level->ID] * kStronger <= own) hardest = level;
    if (!hardest) return false;
    host::game::act({"days-party", party()}, [](int) {});
    // At least 1, as no level above his own is chosen: 130 against 100 gives 1.3, which tell()
    // sorts into its bands.
    fight_ = {.rank = hardest->Rank, .above = own / static_cast<float>(hardest->Lv)};
    // Noted on setting out, so a level that he wins waits for him to grow as well.
    tried_[hardest->ID] = own;
    enter(hardest->ID);
    return true;
}

// The hardest that he hasn't tried yet, or not since he has grown; else one that he can have at
// once; else one that he can beat.
void Outings::goToLair() {
    if (!isOpen(Dungeon::Boss) ||
        GameController::getInstance()->getPropertyToInt(property::kDungeonKey) < kFewestKeys)
        return;
    DB::BossModeData::loadAllBattles([this](const DB::BossModeData::Battles& all) {
        // The battles may arrive later than they were asked for, so whether he is away and how
        // many keys he has are looked up afresh.
        if (isAway_) return;
        const int keys = GameController::getInstance()->getPropertyToInt(property::kDungeonKey);
        const float own = partyLevel();
        const DB::TBossBattleData *news = nullptr, *fast = nullptr, *beaten = nullptr;
        for (const DB::TBossBattleData& battle : all) {
            if (static_cast<float>(battle.Lv) > own || keys < battle.Quantity) continue;
            // Won in under half the time allowed: of 60 seconds, 29 are fast and 30 are not.
            const bool isFast = battle.Clear && battle.ClearTime < battle.BattleTime / 2;
            // The last match in the list stays here, whereas the two below compare ranks, and the
            // later one wins a tie.
            if (!battle.Clear && tried_[battle.ID] * kStronger <= own) news = &battle;
            if (isFast && (!fast || battle.Rank >= fast->Rank)) fast = &battle;
            if (battle.Clear && (!beaten || battle.Rank >= beaten->Rank)) beaten = &battle;
        }
        if (!news && fast) {
            // The battle has to be set first, as instanceJoin() isn't told which one is meant. He
            // never leaves the road for this, so isAway_ stays false and no fight is recorded.
            BossModeController::getInstance()->setBossDungeonData(*fast);
            BossModeController::getInstance()->instanceJoin(1, nullptr);
            ++atOnce_;
            return;
        }
        // With nothing new, this point is reached only if no battle is fast, so `beaten` is one
        // that took him half the time or longer.
        const DB::TBossBattleData* const battle = news ? news : beaten;
        if (!battle) return;
        fight_ = {
            .rank = battle->Rank, .above = own / static_cast<float>(battle->Lv), .isLair = true};
        tried_[battle->ID] = own;
        enter(battle->ID);
    });
}

// --- there ---

void Outings::look() {
    if (!isAway_) return;
    const bool onRoad = GameController::getInstance()->isOnRoad();
    // hasLeft_ tells whether the previous look found him off the road. On the road right after
    // enter() is thus not yet a return; off it and then on it again is.
    if (hasLeft_ && onRoad) isAway_ = false;
    hasLeft_ = !onRoad;
    const SideBattleMode* const run = SideBattleMode::current();
    if (!run || isDecided_) return;
    // The fight is over when the node for a win or for a loss shows; with neither he is still
    // fighting.
    fight_.isWon = host::screen::find(run->kind().won);
    if (!fight_.isWon && !host::screen::find(run->kind().lost)) return;
    // The result stays on the screen for several looks, and would be recorded at each of them
    // without this.
    isDecided_ = true;
    fight_.seconds = run->clearSeconds();
    fight_.minute = static_cast<int>(entered_ - began_) / 60;
    fights_.push_back(fight_);
}

// The heroes' cards launch their skills there, one card after the other.
void Outings::useSkills() {
    if (!isAway_ || !GameController::getInstance()->isInLair()) return;
    // Goes 1, 2, 3 and back to 1.
    card_ = card_ % 3 + 1;
    thumb::press(("hero.slot." + std::to_string(card_) + ">btn_hero").c_str());
}

void Outings::tap() {
    // Comes before getDungeonData(), which is only followed once the treasure has started.
    if (!isAway_ || !treasure().isStartMode()) return;
    const auto kind = static_cast<TreasureKind>(treasure().getDungeonData()->DungeonType);
    // Left to aim(), where blind tapping would spoil the share of misses.
    if (kind == TreasureKind::Ruby) return;
    const bool turns = kind == TreasureKind::Stone && host::screen::find("spine.swipe");
    thumb::touch(thumb::kPressing, thumb::kField, turns ? engine::Vec2{0, 120} : engine::Vec2{});
}

// At crows: as soon as one is in the ring, or not at all.
void Outings::aim() {
    if (!isAway_ || !treasure().isStartMode() ||
        treasure().getDungeonData()->DungeonType != static_cast<int>(TreasureKind::Ruby))
        return;
    const bool isThere = host::game::value("targets", 0) != "0";
    // isAimed_ allows one draw for each appearance. Drawn at every tenth of a second, two tries
    // would already hit 99 times in a hundred. "targets" has to read 0 again before the next draw.
    if (isThere && !isAimed_ && engine::random::integer(1, 100) <= kAimedWell)
        thumb::touch(thumb::kPressing, thumb::kField);
    isAimed_ = isThere;
}

void Outings::endTreasure() {
    const DB::TEventDungeonLevelData* const level = treasure().getDungeonLvData();
    if (!level) return;
    const int kind = treasure().getDungeonData()->DungeonType;
    const bool isStone = kind == static_cast<int>(TreasureKind::Stone);
    const bool isWon = isStone ? treasure().getTotalStone() > 0 : treasure().isLimit();
    // Kind 2 at step 3 is kept under 23, which tell() takes apart with / 10 and % 10, so a
    // difficulty has to stay below 10.
    Runs& runs = runs_[kind * 10 + level->Difficulty];
    ++runs.count;
    runs.won += isWon;
    // A share from 0 to 1 is added up: 45 of 60 give 0.75, while stone counts as all or nothing.
    // tell() divides by the runs.
    runs.caught += isStone ? static_cast<float>(isWon)
                           : static_cast<float>(treasure().getMonsterKillCount()) /
                                 static_cast<float>(treasure().getLimitCount());
    runs.seconds += treasure().getPlayTime();
    runs.brought += static_cast<float>(treasure().getTotalCash());
    // A loss at step 4 leads to 3, a win there back to 4, and 1 is the floor. Rubies go to the top
    // step however the run ended.
    steps_[kind] = isWon || kind == static_cast<int>(TreasureKind::Ruby)
                       ? kSteps
                       : std::max(1, steps_[kind] - 1);
}

// --- how it went ---

void Outings::tell() const {
    if (fights_.empty()) return;
    std::printf("  %zu fights in lairs and the day's dungeon, %d lairs had at once\n",
                fights_.size(), atOnce_);
    // fights_ is in order of time and try_emplace() keeps what is there, so the earliest fight of
    // each rank remains.
    std::map<int, const Fight*> first;
    for (const Fight& fight : fights_)
        if (fight.isLair) first.try_emplace(fight.rank, &fight);
    std::printf("  first met:");
    for (const auto& [rank, fight] : first) std::printf("  rank %d minute %d", rank, fight->minute);
    std::printf("\n  level above the door's   fights   lost   seconds of a won fight\n");
    // `least` belongs to a band and `most` to the next one, so no fight is counted twice.
    constexpr struct {
        float least, most;
        const char* name;
    } kBands[] = {{1, 1.2f, "up to 20 %"},
                  {1.2f, 1.35f, "20 to 35 %"},
                  {1.35f, 1.6f, "35 to 60 %"},
                  {1.6f, 1000, "more"}};
    for (const bool isLair : {true, false})
        for (const auto& band : kBands) {
            int count = 0, won = 0;
            float seconds = 0;
            for (const Fight& fight : fights_) {
                if (fight.isLair != isLair || fight.above < band.least || fight.above >= band.most)
                    continue;
                ++count;
                // A lost fight counts, but its seconds stay out of the mean.
                if (!fight.isWon) continue;
                ++won;
                seconds += fight.seconds;
            }
            if (count > 0)
                std::printf("  %-5s %17s  %7d  %5d  %8.1f\n", isLair ? "lair" : "day", band.name,
                            count, count - won, won > 0 ? seconds / static_cast<float>(won) : 0);
        }
    for (const auto& [key, runs] : runs_) {
        // Never zero, as endTreasure() counts a run as soon as it makes the entry.
        const auto count = static_cast<float>(runs.count);
        std::printf("  %-6s step %d: %d runs, %d won, %.0f %% caught, %.1f s, brought %.0f\n",
                    kTreasures[key / 10], key % 10, runs.count, runs.won, 100 * runs.caught / count,
                    runs.seconds / count, runs.brought / count);
    }
}

bool Outings::hasWonEverywhere() const {
    bool isComplete = true;
    // Doesn't stop at the first failure, so every place without a win is named. The result
    // decides, through Evening::isComplete(), how the process exits.
    const auto expect = [&isComplete](bool holds, const char* what) {
        if (!holds) std::fprintf(stderr, "bench_evening: no %s was won\n", what);
        isComplete = isComplete && holds;
    };
    const auto hasWon = [this](bool inLair) {
        return std::any_of(fights_.begin(), fights_.end(), [inLair](const Fight& fight) {
            return fight.isLair == inLair && fight.isWon;
        });
    };
    if (isOpen(Dungeon::Boss)) expect(hasWon(true), "lair");
    if (isOpen(Dungeon::Treasure))
        for (const int kind : {1, 2, 3})
            expect(std::any_of(runs_.begin(), runs_.end(),
                               [kind](const auto& runs) {
                                   // A treasure passes with anything caught at any step, even if
                                   // no run reached its limit.
                                   return runs.first / 10 == kind && runs.second.caught > 0;
                               }),
                   kTreasures[kind]);
    // Up to a party level of 100 a day's dungeon without a win is no failure.
    if (isOpen(Dungeon::Daily) && partyLevel() > 100) expect(hasWon(false), "dungeon of the day");
    return isComplete;
}
