#pragma once

#include <string>

namespace host {

// Opens a piece of the kit that screens are built from, filled as a screen would fill it:
// "message", "goods", "question", "toast", "tooltip", "tips", "tabs", "buttons", "tray", "field",
// or "wait" as during a long call. False for an unknown name.
bool showPiece(const std::string& name);

}  // namespace host
