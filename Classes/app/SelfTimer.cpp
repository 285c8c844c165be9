/*
 * Hands the callback to the shared scheduler in seconds: 1500 becomes 1.5, and a negative delay
 * counts as 0.
 */
#include "app/SelfTimer.h"

#include <algorithm>

#include "engine/app/Scheduler.h"

void SelfTimer::setTimeout(std::function<void()> callback, int milliseconds) {
    engine::Scheduler::instance().postAfter(std::max(milliseconds, 0) / 1000.0,
                                            std::move(callback));
}
