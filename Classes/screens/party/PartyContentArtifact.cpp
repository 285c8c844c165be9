/*
 * Fits the general item panel to artifacts: one description of layouts and table serves both the
 * panel and its slots, and createSlot() makes the matching slot.
 */
#include "screens/party/PartyContentArtifact.h"

#include "tables/ArtifactData.h"

namespace {

// The table is given as a function, so it is fetched when asked for and not while constants are
// set up.
constexpr ItemPanel::Manner kArtifacts{
    .layout = "res/dev/csb/menu/party/artifact/party_content_artifact.csb",
    .table = []() -> DB::ItemTable* { return DB::ArtifactData::get(); },
    .slotLayout = "res/dev/csb/menu/party/artifact/slot_artifact.csb",
    .upgraded = nullptr,
};

}  // namespace

bool PartyContentArtifact::init(std::function<void()> grown) {
    return ItemPanel::init(kArtifacts, DB::ArtifactData::get()->items(), std::move(grown));
}

ItemSlot* PartyContentArtifact::createSlot() {
    return SlotArtifact::create();
}

bool SlotArtifact::init() {
    return ItemSlot::init(kArtifacts);
}
