#pragma once

#include "tables/ItemTable.h"

namespace DB {

// Every weapon belongs to one hero and raises his stats.
class WeaponData : public ItemTable {
public:
    WeaponData();
    static WeaponData* get() { return typed<WeaponData>(Type::WeaponData); }
    bool init(TSqliteConnection* connections) override;

    std::vector<TItemData*> weaponsOf(int hero) const;
    std::vector<TItemData*> ownedWeaponsOf(int hero) const;
    // The stat rows of a hero's weapons, each with its weapon in `ItemId`: of those he has, as far
    // as they are built up; or of all there are, as they begin.
    std::vector<TStatData*> ownedStats(int hero) {
        return statRows(ownedWeaponsOf(hero), true, true);
    }
    std::vector<TStatData*> allStats(int hero) { return statRows(weaponsOf(hero), true, false); }

protected:
    void applyStats(const TItemData& weapon) override;
    void announce(const TItemData& weapon, int quantity) override;
};

}  // namespace DB
