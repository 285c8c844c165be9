/*
 * Works out the coins of a monster: a base amount and whole percents on top of it. `getBuildUp`
 * gives the level, `bonusRow` the rates that go with it, and the first `getDropCoin` joins the
 * two. The second one loads the base of a stage and then goes through the first, answering by
 * callback.
 */
#include "battle/CoinController.h"

#include <cmath>

#include "app/PlayDataManager.h"
#include "app/TimeManager.h"
#include "stats/StatController.h"
#include "tables/BuffData.h"
#include "tables/PassiveItemData.h"
#include "tables/StageModeData.h"

namespace {

constexpr int kCoinBonus = 32709001;  // the passive and its stats

// The first stat of kind CC wins. Null when the container or such a stat is missing, and then the
// base stays as it is.
const DB::TStatData* bonusRow() {
    const StatContainer* source = StatController::getInstance()->getStatContainer(kCoinBonus);
    if (source)
        for (const auto& stat : source->getStatArray())
            if (stat->getStatData() && stat->getStatData()->StatType == stat_kind::CC)
                return stat->getStatData();
    return nullptr;
}

}  // namespace

int CoinController::getBuildUp(bool withoutEventBuff) {
    const DB::TPassiveItemData* passive = DB::PassiveItemData::get()->item(kCoinBonus);
    const int own = passive ? passive->BuildUp : 0;
    if (withoutEventBuff) return own;
    const auto* today = DB::EventBuffData::get()->ofDay(TimeManager::getInstance()->getWeekDay());
    return own + (today ? today->BuffBuildUp : 0);
}

BigInteger CoinController::getDropCoin(const BigInteger& base, bool withoutEventBuff) {
    const int build = getBuildUp(withoutEventBuff);
    const DB::TStatData* row = build > 0 ? bonusRow() : nullptr;
    if (!row) return base;
    // Single precision, and one rounding for the sum: whole percents depend on it.
    const float percent = static_cast<float>(row->BasicRate.to_number()) * 0.01f;
    // What one level adds, in percent. With BasicRate 1000 and BuildupRate 500, `percent` is 10
    // and `growth` 0.5, so level 10 raises by 15.
    const float growth = static_cast<float>(row->BuildupRate) * percent * 0.0001f;
    const float raised = std::fma(static_cast<float>(build), growth, percent);
    // The cast drops the fraction of a percent. Multiplying before dividing keeps small amounts
    // alive: 7 coins at 15 percent give 105 / 100 = 1 more.
    return base + base * BigInteger(static_cast<long long>(raised)) / 100;
}

void CoinController::getDropCoin(std::function<void(const BigInteger&)> done,
                                 bool withoutEventBuff) {
    const PlayDataManager& progress = *PlayDataManager::getInstance();
    DB::StageModeData::loadMob(
        DB::StageModeData::Mob::Normal, progress.getCurrentZone(), progress.getLastStage(),
        [done = std::move(done), withoutEventBuff](const engine::ValueMap& row) {
            if (row.empty()) return done(0);
            done(getDropCoin(BigInteger(row.at("CoinDrop").asString()), withoutEventBuff));
        });
}
