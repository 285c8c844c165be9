#pragma once

#include <string>

#include "data/Singleton.h"

namespace DB {
struct TAdvertiseData;
}

namespace External::Ad {

// Wants to know whether videos can be had; the buttons that offer them.
class MediationDelegate {
public:
    virtual ~MediationDelegate() = default;
    virtual void setAdEnabled(bool enabled) = 0;
};

// The door to the videos that pay. The app's Java side loads and shows them, and tells what becomes
// of each: the game waits while one plays, and a confirmed reward is announced as "on.reward.ad".
// One that ends without, or never begins, is "ad.unpaid"; the player
// is told of the latter. Main thread.
class MediationController : public Singleton<MediationController> {
public:
    void init() {}
    void setDelegate(MediationDelegate* delegate) { delegate_ = delegate; }
    MediationDelegate* getDelegate() const { return delegate_; }

    bool isReady(const std::string& placement) const;
    void load(const std::string& placement);
    // `context` is what the video pays for; it comes back with the reward. Ask `isReady` first.
    void show(const std::string& placement, DB::TAdvertiseData* context);

    // What the Java side reports. Only the end of a video lets the game go on, whatever else fails.
    void onStart();
    void onReward();
    void onRewardFailure() {}
    void onClose();
    void onError();

private:
    void giveUp();

    DB::TAdvertiseData* context_ = nullptr;  // of the video shown last
    enum class State { Over, Asked, Playing } state_ = State::Over;
    bool holds_ = false;  // the game, from its start to its end
    int shown_ = 0;
    MediationDelegate* delegate_ = nullptr;
};

}  // namespace External::Ad
