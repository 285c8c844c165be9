#include "tables/CalenderData.h"

#include "data/Query.h"
#include "data/ValueHelper.h"

namespace DB {

CalenderData::CalenderData() {
    getByMap<TCalenderData>("GetCalenderData",
                            [this](const engine::ValueMap& wanted) -> TCalenderData* {
                                const int year = ValueHelper::toInt(wanted, "Year"),
                                          month = ValueHelper::toInt(wanted, "Month");
                                for (TCalenderData& row : months_)
                                    if (row.Year == year && row.Month == month) return &row;
                                return nullptr;
                            });
    list("GetCalenderDataList", [this]() -> const std::vector<void*>& { return list_; });
}

bool CalenderData::init(TSqliteConnection* connections) {
    if (!months_.empty()) return true;  // the clock may be reading them
    static const Columns<TCalenderData> kColumns{{"Id", &TCalenderData::Id},
                                                 {"Year", &TCalenderData::Year},
                                                 {"Month", &TCalenderData::Month},
                                                 {"Days", &TCalenderData::Days}};
    months_ = load(connections->game, "SELECT * FROM tb_calender ORDER BY Id ASC", kColumns);
    for (TCalenderData& month : months_) list_.push_back(&month);
    return true;
}

}  // namespace DB
