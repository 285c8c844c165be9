#pragma once

#include <map>

#include "data/Records.h"
#include "data/UnitData.h"

namespace DB {

// The zones of the world, by number. Loaded once.
class ZoneData : public UnitData {
public:
    ZoneData();
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    // Between the number that players see and the id that the server knows; 0 for what is not
    // there.
    int getZoneID(int zoneNumber) const;
    int getZoneNum(int zoneId) const;

private:
    std::map<int, TZoneData> zones_;
};

}  // namespace DB
