/*
 * Reads the stat tables of the content and answers lookups by stat, group, kind and level. init
 * takes the first batch of level factors, then the stats, which it sorts into groups and passes on
 * to StatController, and last the kinds. Further factors are read on demand by heroFactor and the
 * StatFactorData query, which both hold readingFactors_ around the shared map. The groups keep
 * pointers into stats_, so its rows must stay where they are.
 */
#include "stats/StatData.h"

#include <climits>

#include "engine/base/Log.h"
#include "stats/StatController.h"

namespace DB {

StatData::StatData() {
    getByMap<TStatData>(
        "StatData", [this](const engine::ValueMap& wanted) { return stat(need(wanted, "Id")); });
    getByMap<TStatFactorData>("StatFactorData",
                              [this](const engine::ValueMap& wanted) -> TStatFactorData* {
                                  const int level = need(wanted, "BattleLv");
                                  // Held over both the reading and the search. The pointer stays
                                  // valid after the lock is gone, since adding later batches does
                                  // not move the nodes of a std::map. Unlike in heroFactor, a
                                  // level without a row gives null.
                                  const std::lock_guard guard(readingFactors_);
                                  readFactorsUpTo(level);
                                  const auto factor = factors_.find(level);
                                  return factor == factors_.end() ? nullptr : &factor->second;
                              });
    getByMap<TStatInfoData>("GetStatInfoData", [this](const engine::ValueMap& wanted) {
        return kind(need(wanted, "Id"));
    });
    listByMap("StatList", [this](const engine::ValueMap& wanted) {
        return group(need(wanted, "StatGroupGrouping"));
    });
    list("GetStatInfoDataList", [this] { return kinds(); });
}

bool StatData::init(TSqliteConnection* connections) {
    if (!stats_.empty()) return true;
    readFactors(connections->game);

    static const Columns<TStatData> kStats{{"Id", &TStatData::Id},
                                           {"GroupingId", &TStatData::GroupingId},
                                           {"StatId", &TStatData::StatId},
                                           {"StatType", &TStatData::StatType},
                                           {"BasicValue", &TStatData::BasicValue},
                                           {"BasicRate", &TStatData::BasicRate},
                                           {"BuildupValue", &TStatData::BuildupValue},
                                           {"BuildupRate", &TStatData::BuildupRate}};
    stats_.read(
        connections->game,
        "SELECT a.Id, a.GroupingId, a.StatId, b.StatType, b.BasicValue, b.BasicRate, "
        "b.BuildupValue, b.BuildupRate FROM tb_stat_group a JOIN tb_stat b ON a.StatId=b.Id "
        "ORDER BY a.Id ASC",
        kStats);
    for (const TStatData& stat : stats_) {
        groups_[stat.GroupingId].push_back(&stat);
        // Rows come by ascending Id and the first registration of a kind wins, so the lowest Id
        // with a value above 0 counts.
        if (stat.BasicValue > 0)
            StatController::getInstance()->registerBasicValue(stat.StatType, stat.StatId,
                                                              stat.BasicValue);
    }

    static const Columns<TStatInfoData> kKinds{{"Id", &TStatInfoData::Id},
                                               {"Code", &TStatInfoData::Code},
                                               {"StatName", &TStatInfoData::StatName},
                                               {"Icon", &TStatInfoData::Icon},
                                               {"DetailsText", &TStatInfoData::DetailsText}};
    // Code arrives as digits and is turned into one character below: "65" becomes "A".
    kinds_.read(connections->game, "SELECT * FROM tb_stat_type", kKinds);
    // The column holds a character's number.
    for (TStatInfoData& kind : kinds_)
        kind.Code = std::string(1, static_cast<char>(std::atoi(kind.Code.c_str())));
    if (stats_.empty()) engine::log::error("The content has no stats");
    return true;
}

const std::vector<const TStatData*>& StatData::group(int id) const {
    static const std::vector<const TStatData*> kNone;
    const auto group = groups_.find(id);
    return group == groups_.end() ? kNone : group->second;
}

// The caller must hold readingFactors_, which is not recursive. rbegin() needs a filled map:
// hasAllFactors_ is true before the first batch and after an empty one, so the test stops there.
// Reading goes on until the highest level read lies above the wanted one: with batches ending at
// 1000, 2000 and 3000, level 2500 needs three.
void StatData::readFactorsUpTo(int level) const {
    if (hasAllFactors_ || factors_.rbegin()->first > level) return;
    const OpenDatabases open;
    while (!hasAllFactors_ && factors_.rbegin()->first <= level) readFactors(open.game());
}

void StatData::readFactors(sqlite3* content) const {
    constexpr int64_t kAtOnce = 1000;
    static const Columns<TStatFactorData> kFactors{
        {"BattleLv", &TStatFactorData::BattleLv},
        {"HeroFactorAD", &TStatFactorData::HeroFactorAD},
        {"HeroFactorHP", &TStatFactorData::HeroFactorHP}};
    const int64_t last = factors_.empty() ? INT_MIN : factors_.rbegin()->first;
    Query factors(content,
                  "SELECT * FROM tb_stat_factor WHERE BattleLv > ? ORDER BY BattleLv LIMIT ?",
                  {last, kAtOnce});
    int64_t count = 0;
    kFactors.forEach(factors, [&](TStatFactorData factor) {
        factors_.emplace(factor.BattleLv, std::move(factor));
        ++count;
    });
    // A short batch marks the end. With exactly 2000 rows the second batch is still full, and a
    // third one, empty, sets the flag.
    hasAllFactors_ = count < kAtOnce;
}

BigInteger StatData::heroFactor(int level, Factor which) const {
    const std::lock_guard guard(readingFactors_);
    readFactorsUpTo(level);
    // upper_bound finds the first level above, so the row before it is the last at or below: with
    // rows 10 and 20, level 15 takes 10. Below the first row a default BigInteger is returned.
    auto factor = factors_.upper_bound(level);
    return factor == factors_.begin() ? BigInteger() : std::prev(factor)->second.*which;
}

}  // namespace DB
