#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/Ids.h"
#include "data/Singleton.h"

namespace DB {
struct TAdvertiseData;
}

// Turns a watched video into what it promised: rubies, a double reward for the time away, or a
// chest. The server counts the view first; if it refuses, nothing is granted. What became of a
// video is told to everybody: "ad.finish" when it has paid, "ad.unpaid" when it won't.
class AdRewardController : public Singleton<AdRewardController> {
public:
    // Whether a video of that kind can be had now.
    static bool isReady(AdRewardType type);
    static void load(AdRewardType type);
    // Plays one for this row of the content.
    void watch(AdRewardType type, DB::TAdvertiseData* video);
    // A video that was seen to its end still pays, also after a kill; `done` comes then, or at once
    // when there is none. It doubles the last time away, so a new one is claimed only afterwards.
    void payOwed(std::function<void()> done);

private:
    friend Singleton;
    void onMade();
    void recordAdvertise(DB::TAdvertiseData* video, std::function<void()> done);
    void onReward(DB::TAdvertiseData* video, std::function<void()> done) const;

    AdRewardType playType_{};  // of the video that was shown last
    int underWay_ = 0;         // views that the server is being told of
    std::vector<std::function<void()>> afterwards_;
};
