#pragma once

#include "app/TimerEventController.h"
#include "ui/Screen.h"

namespace DB {
struct TFactoryData;
}

// What one zone makes: how long until the next piece is ready, or a lock until the zone is cleared.
// Its upper left corner is at its place.
class SlotProduct : public Screen, public TimerDelegate {
public:
    using Finished = std::function<void(const DB::TFactoryData&)>;
    static SlotProduct* create(const DB::TFactoryData* factory, Finished finished) {
        return engine::create<SlotProduct>(factory, std::move(finished));
    }
    using Screen::init;
    bool init(const DB::TFactoryData* factory, Finished finished);
    void onExit() override;
    void onTimer(int timerId, int secondsLeft) override;

protected:
    void fill() override;

private:
    void addTimer();
    void removeTimer();
    void setTimer(int secondsLeft);

    const DB::TFactoryData* factory_ = nullptr;  // the table's
    Finished finished_;
};
