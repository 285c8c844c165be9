#pragma once

#include <map>

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// The zones of the world, by number. Loaded once.
//
//   const DB::TZoneData* zone = DB::ZoneData::get()->zone(12);
class ZoneData : public UnitData {
public:
    ZoneData();
    static ZoneData* get() { return typed<ZoneData>(Type::ZoneData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const TZoneData* zone(int number) const;  // null for what is not there
    const std::map<int, TZoneData>& zones() const { return zones_; }
    // Between the number that players see and the id that the server knows; 0 for what is not
    // there.
    int getZoneID(int zoneNumber) const;
    int getZoneNum(int zoneId) const;

private:
    std::map<int, TZoneData> zones_;
};

}  // namespace DB
