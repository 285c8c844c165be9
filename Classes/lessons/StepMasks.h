#pragma once

#include "engine/base/Geometry.h"

// What a step of a lesson points at: the part of the screen that stays light while its caption is
// read. Places are told from the middle of a screen of 720 by 1280.
struct StepMask {
    int step = 0;
    engine::Size size;
    engine::Vec2 offset;
    int hudState = 0;  // of "hud.state": brings the part back before it is shown; 0 = it is there
};

// Null for a step that has a caption alone.
const StepMask* maskOf(int step);
