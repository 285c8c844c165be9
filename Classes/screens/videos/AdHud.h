#pragma once

#include "app/Ids.h"
#include "app/TimerEventController.h"
#include "engine/ui/Widgets.h"
#include "platform/MediationController.h"

class TorvoButton;
namespace DB {
struct TAdvertiseData;
}
namespace engine {
class Skeleton;
}

// An icon among those at the right of the battle that plays a video for a reward. It lights up when
// one can be watched; after one it counts down to the next in whole minutes. A subclass says what a
// tap does.
class AdHudBase : public engine::Node,
                  public TimerDelegate,
                  public External::Ad::MediationDelegate {
public:
    using Node::init;
    void onEnter() override;
    void onExit() override;
    void onTimer(int timerId, int secondsLeft) override;
    void setAdEnabled(bool enabled) override;

protected:
    bool init(DB::TAdvertiseData* video, const char* skeleton);
    virtual void play() = 0;  // there is a video
    AdRewardType type() const;

    DB::TAdvertiseData* video_ = nullptr;  // the table's

private:
    void tap();
    void setAdCooltime();
    void setAnimationState();
    void checkAdLoad();

    bool isReady_ = false, isCooling_ = false;
    engine::Skeleton* figure_ = nullptr;  // children of the button
    engine::Text* label_ = nullptr;
};

// Plays a video straight away, for rubies.
class AdRubyReward : public AdHudBase {
public:
    static AdRubyReward* create(DB::TAdvertiseData* video) {
        return engine::create<AdRubyReward>(video);
    }
    bool init(DB::TAdvertiseData* video);

protected:
    void play() override;
};

// Shows the chest that a video opens.
class AdBoxReward : public AdHudBase {
public:
    static AdBoxReward* create(DB::TAdvertiseData* video) {
        return engine::create<AdBoxReward>(video);
    }
    bool init(DB::TAdvertiseData* video);

protected:
    void play() override;
};

namespace AdHudFactory {

// Null for a video that has no icon: the one for the time away is offered with that.
AdHudBase* create(DB::TAdvertiseData& video);

}  // namespace AdHudFactory
