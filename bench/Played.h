#pragma once

#include <cstdio>
#include <ctime>

#include "host/Device.h"

// What the measurements share that watch a play.

// How long this thread has been busy, in milliseconds.
inline double busyTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Plays it without a window; what is printed shows at once.
inline int run(const char* play) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    host::Options options;
    options.headless = true;
    options.play = play;
    return host::Device(options).run();
}
