/*
 * Keeps the stat rows of an item and adds up those of one kind, each at its own build level.
 */
#include "stats/ItemStat.h"

#include "stats/Stat.h"

void ItemStat::addStat(const std::string& key, void* row) {
    // The row must come from new; it is deleted with this object.
    rows_.emplace_back(static_cast<DB::TStatData*>(row));
    rows_.back()->StatKey = key;
}

BigInteger ItemStat::getStatData(const DB::TStatData* row) const {
    return statValueAt(*row, row->ItemBuild);
}

engine::Value ItemStat::getStat(int statType) const {
    BigInteger sum = 0;
    for (const auto& row : rows_)
        if (row->StatType == statType) sum += getStatData(row.get());
    return engine::Value(sum.to_string());
}
