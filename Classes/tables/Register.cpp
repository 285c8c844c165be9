#include "tables/Register.h"

#include "data/DataHelper.h"
#include "data/ScoreData.h"
#include "tables/CalenderData.h"
#include "tables/ZoneData.h"

void registerTables() {
    using DB::DataFactory;
    using Type = DB::UnitData::Type;
    DataFactory::registerTable<DB::CalenderData>(Type::CalenderData);
    DataFactory::registerTable<DB::ScoreData>(Type::ScoreData);
    DataFactory::registerTable<DB::ZoneData>(Type::ZoneData);
}
