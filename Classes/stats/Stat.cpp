/*
 * Works out what a stat row is worth at a build level and adds such values into totals. The kind,
 * fixed when the object is made, decides how. Most rows keep a value of their own, but ADR and HPR
 * rows change the basic value held by StatController, which AD and HP then build on. A total
 * therefore needs its build factor, and the basic values must be up to date, before rows are
 * added.
 */
#include "stats/Stat.h"

#include "stats/StatController.h"

namespace {

// When a new row gives nothing although it has an amount.
enum class Zero { Never, WithoutBuild };
struct Kind {
    const char* name;
    Zero zero;
};

// The code is the index into the table. Codes without a name, 0, 9 and 10 among them, give null,
// as does anything outside 1 to 16.
const Kind* kindOf(int code) {
    using enum Zero;
    static constexpr Kind kKinds[17] = {
        {nullptr, Never},     {"AD", Never},        {"HP", Never}, {"DR", Never}, {"AS", Never},
        {"CR", WithoutBuild}, {"CD", Never},        {"SC", Never}, {"SD", Never}, {nullptr, Never},
        {nullptr, Never},     {"CC", WithoutBuild}, {"KC", Never}, {"LC", Never}, {"ADR", Never},
        {"HPR", Never},       {"DRR", Never}};
    return code > 0 && code < 17 && kKinds[code].name ? &kKinds[code] : nullptr;
}

}  // namespace

BigInteger statValueAt(const DB::TStatData& row, int build) {
    // Multiplying before dividing keeps small growth from being lost: a rate of 500 with a growth
    // of 1000 at level 3 gives 500 + 150 = 650.
    return row.BasicRate + row.BasicRate * row.BuildupRate * build / 10000;
}

Stat::Stat(const DB::TStatData* row) : row_(row) {
    // An unknown kind stays 0, and the update methods then do nothing. The value is still 0 here
    // until one of them runs.
    if (row && kindOf(row->StatType)) kind_ = row->StatType;
}

const char* Stat::getName() const {
    const Kind* kind = kindOf(kind_);
    return kind ? kind->name : "";
}

int Stat::getBuild() const {
    return container_ ? container_->getBuild() : 0;
}
int Stat::getContainerType() const {
    return container_ ? container_->getContainerType() : 0;
}

void Stat::updateStatData(const DB::TStatData* row) {
    const Kind* kind = kindOf(kind_);
    if (!row || !kind) return;
    row_ = row;
    if (kind_ == stat_kind::ADR || kind_ == stat_kind::HPR) return updateRate();
    if ((kind_ == stat_kind::AD || kind_ == stat_kind::HP) && row->BasicValue >= 1) {
        basic_ = true;
        // Not an amount: adding a basic row takes the whole base and does not read the value.
        value_ = 1;
        return;
    }
    const int build = getBuild();
    value_ =
        kind->zero == Zero::WithoutBuild && build == 0 ? BigInteger() : statValueAt(*row, build);
}

void Stat::updateBuild(int build) {
    if (!row_ || kind_ == 0) return;
    if (kind_ == stat_kind::ADR || kind_ == stat_kind::HPR) return updateRate();
    // The container stores its new level before it calls this, so both sources agree there.
    const int level = kind_ == stat_kind::CC ? build : getBuild();
    value_ = level < 1 ? BigInteger() : statValueAt(*row_, level);
}

// These raise the basic value of all: it becomes what is registered plus all rates as they are now.
void Stat::updateRate() {
    const int basicKind = kind_ == stat_kind::ADR ? stat_kind::AD : stat_kind::HP;
    StatController& stats = *StatController::getInstance();
    // The sums added earlier have to go first, or they would be counted again below. With 1000
    // registered and rates of 50 and 30, the basic value goes back to 1000 and then becomes 1080.
    for (const StatController::TBasicValue& rate : stats.getRateStatValueListByType(kind_))
        stats.removeBasicValue(basicKind, rate.statId);

    const int build = getBuild();
    const int rate = build != 0 ? row_->BasicValue + build * row_->BuildupValue : 0;
    stats.setRateStatValue(kind_, row_->StatId, rate);
    int sum = 0;
    for (const StatController::TBasicValue& entry : stats.getRateStatValueListByType(kind_))
        sum += entry.value;
    stats.addBasicValue(basicKind, row_->StatId, sum + stats.getBasicValue(basicKind).to_number());
}

Stat& Stat::operator+=(const Stat& other) {
    using namespace stat_kind;
    switch (other.kind_) {
        case 0:
            // A total has kind 0, so adding one total to another changes nothing.
            break;
        case AD:
        case HP: {
            // With a basic value of 100 and a factor of 10 the base is 1000: a basic row adds
            // 1000, a row with the value 2500 adds 250. A factor of 0 adds nothing.
            const BigInteger base =
                StatController::getInstance()->getBasicValue(other.kind_) * buildFactor_;
            (other.kind_ == AD ? ad_ : hp_) += other.basic_ ? base : base * other.value_ / 10000;
            break;
        }
        case CD:
            cd_ += other.value_;
            break;
        case SD:
            sd_ += other.value_;
            break;
        default:
            totals_[other.kind_] += other.value_.to_number();
    }
    return *this;
}

void Stat::reset() {
    row_ = nullptr;
    value_ = ad_ = hp_ = cd_ = sd_ = buildFactor_ = BigInteger();
    for (int& total : totals_) total = 0;
}
