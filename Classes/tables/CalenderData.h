#pragma once

#include <vector>

#include "data/Records.h"
#include "data/UnitData.h"

namespace DB {

// How many days each month has, for the server's clock.
class CalenderData : public UnitData {
public:
    CalenderData();
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

private:
    std::vector<TCalenderData> months_;
    std::vector<void*> list_;
};

}  // namespace DB
