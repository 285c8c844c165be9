#pragma once

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// Turns drop codes into goods, and keeps what was won until it is shown.
class DropItemData : public UnitData {
public:
    DropItemData();
    static DropItemData* get() { return typed<DropItemData>(Type::DropItemData); }
    bool init(TSqliteConnection*) override { return true; }
    void clear() override {}
    void reset() override {}

    // Rolls a drop code; what it gave can be loaded then.
    static void roll(int code, std::function<void()> done);
    static void loadRewards(std::function<void(std::vector<TRewardItemData>)> done);
    static void clearRewards(std::function<void(int code)> done);
};

}  // namespace DB
