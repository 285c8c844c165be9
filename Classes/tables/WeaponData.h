#pragma once

#include "tables/ItemTable.h"

namespace DB {

// Every weapon belongs to one hero and raises his stats.
class WeaponData : public ItemTable {
public:
    WeaponData();
    static WeaponData* get() { return typed<WeaponData>(Type::WeaponData); }
    bool init(TSqliteConnection* connections) override;

protected:
    void applyStats(const TItemData& weapon) override;
    void announce(const TItemData& weapon, int quantity) override;

private:
    const std::vector<void*>& ofHero(int hero);
    std::vector<TItemData*> weaponsOf(int hero, bool ownedOnly) const;
};

// Artifacts belong to the whole party.
class ArtifactData : public ItemTable {
public:
    ArtifactData();
    static ArtifactData* get() { return typed<ArtifactData>(Type::ArtifactData); }
    bool init(TSqliteConnection* connections) override;

protected:
    void applyStats(const TItemData& artifact) override;
    void announce(const TItemData& artifact, int quantity) override;
};

}  // namespace DB
