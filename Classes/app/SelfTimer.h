#pragma once

#include <functional>

// Runs a function once, on the main thread, after a delay; it cannot be called back. Nothing
// depends on the object itself: make one where you need it.
class SelfTimer {
public:
    virtual ~SelfTimer() = default;
    void setTimeout(std::function<void()> callback, int milliseconds);
    void stop() {}
};
