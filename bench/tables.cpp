// Filling all tables from the content set, beside what it takes at least: stepping through the same
// rows of the same keyed databases and reading every column.
#include <benchmark/benchmark.h>

#include "data/DataHelper.h"
#include "data/Query.h"
#include "stats/StatController.h"
#include "support/Folder.h"
#include "support/GameContent.h"
#include "tables/HeroData.h"

namespace {

void prepare() {
    static const Folder folder;
    static const bool isReady = openGameContent(CONTENT_DIR, folder.path());
    if (!isReady) std::abort();
}

// The tables that are kept in memory; the big ones of zones and stages are asked as one goes.
constexpr const char* kTables[] = {"tb_stat",
                                   "tb_stat_group",
                                   "tb_stat_factor",
                                   "tb_stat_type",
                                   "tb_buff",
                                   "tb_event_buff",
                                   "tb_hero",
                                   "tb_hero_level",
                                   "tb_hero_position",
                                   "tb_active_skill",
                                   "tb_hero_active_skill",
                                   "tb_item_normal",
                                   "tb_item_weapon",
                                   "tb_item_weapon_upgrade",
                                   "tb_item_weapon_stat",
                                   "tb_item_buildup",
                                   "tb_item_artifact",
                                   "tb_item_artifact_upgrade",
                                   "tb_item_artifact_stat",
                                   "tb_item_skin",
                                   "tb_item_function",
                                   "tb_item_passive",
                                   "tb_item_passive_upgrade",
                                   "vw_item",
                                   "tb_mob",
                                   "tb_boss",
                                   "tb_zone_setting",
                                   "tb_zone",
                                   "tb_dungeon_daily_info",
                                   "tb_dungeon_daily_level",
                                   "vw_daily_dungeon_reward_items",
                                   "tb_dungeon_info",
                                   "tb_dungeon_level",
                                   "tb_journey_info",
                                   "tb_journey_level",
                                   "tb_shop_normal",
                                   "tb_shop_special",
                                   "tb_shop_daily",
                                   "tb_shop_box",
                                   "tb_shop_skin",
                                   "tb_package_group",
                                   "tb_advertise_reward",
                                   "tb_reward_action",
                                   "tb_quest_daily",
                                   "tb_quest_achieve",
                                   "tb_quest_achieve_level",
                                   "tb_gamecenter_achievement",
                                   "tb_rank_group_info",
                                   "tb_type_goal",
                                   "tb_rank_reward_level",
                                   "tb_calender",
                                   "tb_game_content",
                                   "tb_game_content_initalize",
                                   "tb_tutorial",
                                   "tb_scene_cartoon"};

void StepThroughTheRows(benchmark::State& state) {
    prepare();
    for (auto _ : state) {
        const DB::OpenDatabases open;
        std::size_t bytes = 0;
        for (const char* table : kTables)
            for (DB::Query rows(open.game(), std::string("SELECT * FROM ") + table); rows.next();)
                for (int column = 0; column < rows.columns(); ++column)
                    bytes += rows.text(column).size();
        benchmark::DoNotOptimize(bytes);
    }
}
BENCHMARK(StepThroughTheRows)->Iterations(20)->Unit(benchmark::kMillisecond);

// Rows are read once in a process, so each run is a first one.
void FillAllTables(benchmark::State& state) {
    prepare();
    for (auto _ : state) DB::DataHelper::getInstance()->initialize(nullptr);
}
BENCHMARK(FillAllTables)->Iterations(1)->Unit(benchmark::kMillisecond);

void FillThemForAnotherPlayer(benchmark::State& state) {
    prepare();
    for (auto _ : state) DB::DataHelper::getInstance()->initialize(nullptr);
}
BENCHMARK(FillThemForAnotherPlayer)->Iterations(20)->Unit(benchmark::kMillisecond);

// A party of six whose stats come from 200 sources: all of it anew, as after a new artifact, and
// what a level-up touches.
constexpr int kSources = 200, kFirstHero = 10100001, kHeroes = 6;

StatController& stats() {
    static const bool isReady = [] {
        prepare();
        if (DB::HeroData::get()->heroes().empty())
            DB::DataHelper::getInstance()->initialize(nullptr);
        static DB::TStatData rows[8];
        for (int kind = 1; kind <= 8; ++kind) {
            rows[kind - 1].StatType = static_cast<int16_t>(kind);
            rows[kind - 1].BasicRate = 250;
            rows[kind - 1].BuildupRate = 1000;
        }
        StatController& all = *StatController::getInstance();
        for (int source = 1; source <= kSources; ++source) {
            StatContainer* container = all.addStatContainer(900000000 + source);
            for (const DB::TStatData& row : rows) container->addStatData(&row);
            container->updateStatBuild(source);
        }
        for (int hero = 0; hero < kHeroes; ++hero)
            all.updateContainerBuild(kFirstHero + hero, 1000);
        return true;
    }();
    if (!isReady) std::abort();
    return *StatController::getInstance();
}

void RebuildAPartysStats(benchmark::State& state) {
    StatController& all = stats();
    for (auto _ : state)
        for (int hero = 0; hero < kHeroes; ++hero) all.applyToTarget(kFirstHero + hero);
}
BENCHMARK(RebuildAPartysStats)->Unit(benchmark::kMicrosecond);

void RaiseOneHerosLevel(benchmark::State& state) {
    StatController& all = stats();
    int level = 1000;
    for (auto _ : state) {
        all.updateContainerBuild(kFirstHero, ++level % 7000);
        all.applyToTarget(kFirstHero);
    }
}
BENCHMARK(RaiseOneHerosLevel)->Unit(benchmark::kMicrosecond);

}  // namespace
