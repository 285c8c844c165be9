#pragma once

#include <functional>
#include <vector>

#include "engine/base/Value.h"

// What table operations call back with. The operation's own description tells what a pointer points
// to.
using VoidPointHandler = std::function<void(void*)>;
using VoidPointVectorHandler = std::function<void(std::vector<void*>&)>;
using ValueMapHandler = std::function<void(const engine::ValueMap&)>;
using ValueMapVectorHaldler = std::function<void(std::vector<engine::ValueMap>&)>;
