#pragma once

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// How many days each month has, for the server's clock.
class CalenderData : public UnitData {
public:
    CalenderData();
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

private:
    Rows<TCalenderData> months_;
};

}  // namespace DB
