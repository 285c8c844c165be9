#pragma once

#include <functional>
#include <vector>

#include "data/Singleton.h"

namespace DB {
struct TOfflineRewardData;
}

// Pays the player for the time that he was away: once the battle has loaded, and when he turns back
// to the game from another app. The coins are those of the monsters that his heroes would have met
// in his furthest stage; the server has the last word on the minutes.
class OfflineController : public Singleton<OfflineController> {
public:
    // When he came back and when he had left, in seconds by the server's clock.
    void setTime(int64_t on, int64_t off);
    int getOffTime() const;  // the seconds away that count

    // Pays what is due, and shows it. `done` comes when the popup is open or there will be none,
    // but not while an earlier one is still open or on its way.
    void showReward(std::function<void()> done);
    void enterForeground();
    // A video doubles it; `done` comes with the server's answer.
    void sendDoUserOffRewardAdvertise(std::function<void()> done);
    // At once, or when what he sees of it has gone: other news wait for that.
    void afterwards(std::function<void()> call);
    // The popup has gone, or there was none: the next time away may come.
    void initalize();

private:
    void checkRewardData(std::function<void()> done);
    void showPopup(const DB::TOfflineRewardData* reward);

    bool busy_ = false;
    std::vector<std::function<void()>> afterwards_;
    int64_t onTime_ = 0, offTime_ = 0;
};
