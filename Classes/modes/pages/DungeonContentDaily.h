#pragma once

#include "app/TimerEventController.h"
#include "modes/pages/DungeonContentContainer.h"

class DungeonDailyFormation;
class DungeonDailyReward;
namespace DB {
struct TDailyDungeonData;
struct TDailyDungeonLevelData;
}  // namespace DB

// The day's dungeon: today's master in five steps, what he may leave, and the party for this
// weekday. At the device's midnight the next one takes its place.
class DungeonContentDaily : public DungeonContentContainer, public TimerDelegate {
public:
    static DungeonContentDaily* create() { return engine::create<DungeonContentDaily>(); }
    bool init() override;
    void onTimer(int timerId, int secondsLeft) override;

    // Counts down to the next day's dungeon; whoever shows today's hears of its end.
    static void tellMidnight(TimerDelegate* delegate);

protected:
    void fill() override;

private:
    void loadSteps();
    void askEntries();
    void choose(DB::TDailyDungeonLevelData& level);
    void showWay();
    std::string whyClosed(int runsLeft) const;
    void enter();

    ContentSelector steps_;
    DungeonDailyReward* rewards_ = nullptr;       // a child
    DungeonDailyFormation* formation_ = nullptr;  // a child
    DB::TDailyDungeonData* today_ = nullptr;      // the tables'; null when nobody is at home
    DB::TDailyDungeonLevelData* level_ = nullptr;
};
