#pragma once

#include "engine/app/Clock.h"

// How long a request took, and which candidate it belonged to.
struct HttpAccessTime {
    int index = 0;
    double start = engine::clock::monotonicSeconds();
    float elapsed() const { return static_cast<float>(engine::clock::monotonicSeconds() - start); }
};
