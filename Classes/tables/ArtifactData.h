#pragma once

#include "tables/ItemTable.h"

namespace DB {

// Artifacts belong to the whole party.
class ArtifactData : public ItemTable {
public:
    ArtifactData();
    static ArtifactData* get() { return typed<ArtifactData>(Type::ArtifactData); }
    bool init(TSqliteConnection* connections) override;

    std::vector<TItemData*> ownedArtifacts() const;
    // Of those the player has, as far as they are built up; or of all, with their artifact in
    // `ItemId`.
    std::vector<TStatData*> ownedStats() { return statRows(ownedArtifacts(), false, true); }
    std::vector<TStatData*> allStats() { return statRows(items_, true, false); }

protected:
    void applyStats(const TItemData& artifact) override;
    void announce(const TItemData& artifact, int quantity) override;
};

}  // namespace DB
