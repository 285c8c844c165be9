#pragma once

#include <span>

// What the window "DEBUG" opens. Whether a window is open, and what was chosen in it, outlives the
// overlay.
struct OverlayWindow {
    const char* about;  // null: its button stands beside the one before
    const char* button;
    const char* title;
    void (*draw)(const char* title, bool& isOpen);
    bool isOpen = false;
};
std::span<OverlayWindow> overlayWindows();
