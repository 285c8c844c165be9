/*
 * Loads the zones once from two joined tables into a map by zone number, and answers from it.
 * `zone` is the lookup that the map getter and `getZoneID` build on; `getZoneNum` goes the other
 * way and has to search.
 */
#include "tables/ZoneData.h"

#include "data/Query.h"
#include "data/ValueHelper.h"

namespace DB {

namespace {

// Built on the first call and then shared. The names must match the columns that the query in
// `init` yields, from both tables.
const Columns<TZoneData>& columns() {
    static const Columns<TZoneData> all{{"Id", &TZoneData::Id},
                                        {"Zone", &TZoneData::Zone},
                                        {"ZoneName", &TZoneData::ZoneName},
                                        {"BGM", &TZoneData::BGM},
                                        {"RewardItemId", &TZoneData::RewardItemId},
                                        {"Background", &TZoneData::Background},
                                        {"Quantity", &TZoneData::Quantity},
                                        {"ProductionTime", &TZoneData::ProductionTime},
                                        {"BossId", &TZoneData::BossId},
                                        {"BossAT", &TZoneData::BossAT},
                                        {"BossDT", &TZoneData::BossDT},
                                        {"EliteOn", &TZoneData::EliteOn},
                                        {"EliteAT", &TZoneData::EliteAT},
                                        {"EliteDT", &TZoneData::EliteDT},
                                        {"AppearType", &TZoneData::AppearType},
                                        {"Race", &TZoneData::Race}};
    return all;
}

}  // namespace

ZoneData::ZoneData() {
    getByMap<const TZoneData>("ZoneData", [this](const engine::ValueMap& wanted) {
        return zone(ValueHelper::toInt(wanted, "Zone"));
    });
}

bool ZoneData::init(TSqliteConnection* connections) {
    // The columns of `b` are named one by one because `b.*` would bring a second `Id` beside the
    // zone's own. The join is an inner one, so a zone whose `ZoneSettingId` finds no setting is
    // not loaded.
    Query query(connections->game,
                "SELECT a.*, b.ZoneName, b.Background, b.BGM, b.Race, b.BossId, b.BossAT, "
                "b.BossDT, b.EliteOn, "
                "b.EliteAT, b.EliteDT, b.AppearType FROM tb_zone a JOIN tb_zone_setting b ON b.Id "
                "= a.ZoneSettingId");
    // `emplace` keeps the first zone when a number comes twice. The key is a plain number, which
    // moving the record does not spoil.
    columns().forEach(query,
                      [this](TZoneData zone) { zones_.emplace(zone.Zone, std::move(zone)); });
    return true;
}

// The pointer stays good while the entry is in the map, since a `std::map` doesn't move its
// entries when others are added.
const TZoneData* ZoneData::zone(int number) const {
    const auto zone = zones_.find(number);
    return zone == zones_.end() ? nullptr : &zone->second;
}

int ZoneData::getZoneID(int zoneNumber) const {
    // `this->` is needed because the local variable hides the method.
    const TZoneData* zone = this->zone(zoneNumber);
    return zone ? zone->Id : 0;
}

int ZoneData::getZoneNum(int zoneId) const {
    // Goes by rising number, so the lowest one wins if two zones share an id. If zone 12 has id 7,
    // `getZoneID(12)` gives 7 and this gives 12 for 7.
    for (const auto& [number, zone] : zones_)
        if (zone.Id == zoneId) return number;
    return 0;
}

}  // namespace DB
