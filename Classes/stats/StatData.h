#pragma once

#include <map>
#include <mutex>
#include <unordered_map>

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

struct TStatFactorData {
    int BattleLv = 0;
    BigInteger HeroFactorAD, HeroFactorHP;
};

// How a kind of stat is shown.
struct TStatInfoData {
    int Id = 0;
    std::string Code;  // one character
    std::string StatName, Icon, DetailsText;
};

// Every entry of every stat group. Loaded before all other tables, which register their stats while
// they load.
class StatData : public UnitData {
public:
    StatData();
    static StatData* get() { return typed<StatData>(Type::StatData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const std::vector<const TStatData*>& group(int id) const;
    TStatData* stat(int statId) const { return stats_.find(&TStatData::StatId, statId); }
    const std::vector<TStatInfoData*>& kinds() const { return kinds_.list(); }
    TStatInfoData* kind(int statType) const { return kinds_.find(&TStatInfoData::Id, statType); }
    // Of the nearest level below, where a level has no row.
    using Factor = BigInteger TStatFactorData::*;
    BigInteger heroFactor(int level, Factor which = &TStatFactorData::HeroFactorAD) const;

private:
    // There are thousands of levels, with ever longer numbers, and most players never see the last
    // ones: they are read as far as heroes have come.
    void readFactorsUpTo(int level) const;
    void readFactors(sqlite3* content) const;  // the next ones
    Rows<TStatData> stats_;
    std::unordered_map<int, std::vector<const TStatData*>> groups_;
    mutable std::mutex readingFactors_;
    mutable std::map<int, TStatFactorData> factors_;
    mutable bool hasAllFactors_ = true;  // until the first are here
    Rows<TStatInfoData> kinds_;
};

}  // namespace DB
