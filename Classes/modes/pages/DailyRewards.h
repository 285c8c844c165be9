#pragma once

#include <vector>

#include "ui/Screen.h"

class ClippedIcon;
namespace DB {
struct TDailyDungeonExpectedRewardData;
}

// A thing that the day's dungeon may give: in colour and with its chance where the chosen step has
// it, else grey.
class SlotDailyRewardItem : public Screen {
public:
    static SlotDailyRewardItem* create(int item) {
        return engine::create<SlotDailyRewardItem>(item);
    }
    using Screen::init;
    bool init(int item);
    void setDailyData(const std::vector<DB::TDailyDungeonExpectedRewardData*>& expected);

protected:
    void fill() override;

private:
    int item_ = 0;
    ClippedIcon* icon_ = nullptr;  // a child; null for what no table knows
};

// All that the days' masters leave: artifacts, and stones beside them.
class DungeonDailyReward : public Screen {
public:
    static DungeonDailyReward* create() { return engine::create<DungeonDailyReward>(); }
    bool init() override;
    void setData(const std::vector<DB::TDailyDungeonExpectedRewardData*>& expected);

protected:
    void fill() override;

private:
    std::vector<SlotDailyRewardItem*> slots_;  // children
};
