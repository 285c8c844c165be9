/*
 * Reads the month lengths from the game database and serves them by name, either one month or the
 * whole list. The rows come in Id order, and init has to run before a lookup can find a month.
 */
#include "tables/CalenderData.h"

#include "data/ValueHelper.h"

namespace DB {

CalenderData::CalenderData() {
    getByMap<TCalenderData>("GetCalenderData",
                            [this](const engine::ValueMap& wanted) -> TCalenderData* {
                                const int year = ValueHelper::toInt(wanted, "Year"),
                                          month = ValueHelper::toInt(wanted, "Month");
                                // Year and month must both match, so asking for 2024 and 2 passes
                                // over the February of other years. A month that the table lacks
                                // gives null.
                                for (TCalenderData& row : months_)
                                    if (row.Year == year && row.Month == month) return &row;
                                return nullptr;
                            });
    list("GetCalenderDataList", [this] { return months_.list(); });
}

bool CalenderData::init(TSqliteConnection* connections) {
    static const Columns<TCalenderData> kColumns{{"Id", &TCalenderData::Id},
                                                 {"Year", &TCalenderData::Year},
                                                 {"Month", &TCalenderData::Month},
                                                 {"Days", &TCalenderData::Days}};
    // Once: the clock may be reading them.
    months_.read(connections->game, "SELECT * FROM tb_calender ORDER BY Id ASC", kColumns);
    return true;
}

}  // namespace DB
