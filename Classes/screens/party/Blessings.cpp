/*
 * Computes what passive items give at their level and writes it out by column. column() walks the
 * item table once for each passive type of the column and turns each stat's valueAt() into a line
 * of text.
 */
#include "screens/party/Blessings.h"

#include "stats/GetStatInfo.h"
#include "stats/StatController.h"
#include "tables/PassiveItemData.h"

namespace {

constexpr int kAttack = 1, kDefence = 2, kSkills = 4, kFortune = 8;
const std::vector<int> kColumns[] = {{kAttack}, {kDefence, kSkills}, {kFortune}};

}  // namespace

float blessings::valueAt(const DB::TStatData& stat, int level) {
    if (level <= 0) return 0;
    const auto steps = static_cast<float>(level);
    // These two kinds grow from a base value: with BasicValue 50, BuildupValue 10 and level 5, ADR
    // gives 100 / 100 * 100 = 100 and HPR 100 / 1000 * 100 = 10.
    if (stat.StatType == stat_kind::ADR || stat.StatType == stat_kind::HPR) {
        const float unit = stat.StatType == stat_kind::ADR ? 100 : 1000;
        return (steps * static_cast<float>(stat.BuildupValue) +
                static_cast<float>(stat.BasicValue)) /
               unit * 100;
    }
    const float first = static_cast<float>(stat.BasicRate.to_number()) * 0.01f;
    // Growth is a share of the first value: BasicRate 500 gives 5, and with BuildupRate 1000 each
    // level adds 0.5, so level 3 gives 6.5.
    return first + steps * (static_cast<float>(stat.BuildupRate) * first * 0.0001f);
}

std::string blessings::column(int number) {
    std::string lines;
    for (const int type : kColumns[number - 1])
        for (const DB::TPassiveItemData* passive : DB::PassiveItemData::get()->items()) {
            if (passive->PassiveType != type) continue;
            const StatContainer* const stats =
                StatController::getInstance()->getStatContainer(passive->Id);
            if (!stats) continue;
            for (const auto& stat : stats->getStatArray()) {
                if (!lines.empty()) lines += '\n';
                lines += GetStatInfo::getInstance()->getStrDetailGlobalStat(
                    passive->Id, valueAt(*stat->getStatData(), passive->BuildUp));
            }
        }
    return lines;
}
