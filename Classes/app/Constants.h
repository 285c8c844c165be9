#pragma once

#include "engine/base/Geometry.h"

// The look that all screens share.
inline constexpr engine::Size DESIGN_SIZE{720, 1280};
inline constexpr engine::Color4 OUTLINE_COLOR{26, 26, 26};       // of most labels
inline constexpr engine::Color4 OUTLINE_GRAY_COLOR{51, 51, 51};  // of the lighter ones
inline constexpr engine::Color4 TEXT_WHITE_COLOR{255, 255, 255};
