#pragma once

#include <string>

#include "engine/ui/Widgets.h"

// How a number tells that it has grown.

// Goes grey at once and back to white in half a second.
void flashGrown(engine::Node* number);

// The number flashes, and the difference rises from it, waits a moment and fades.
void showGrowth(engine::Text* number, engine::Text* difference, const std::string& text,
                float height = 30);
