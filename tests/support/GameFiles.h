#pragma once

#include <string>

#include "engine/files/Files.h"

// The game's pictures, texts and sounds as the build packed them. What it writes goes to this
// folder.
inline void openGameFiles(const std::string& player = "") {
    engine::files::setAssetRoot(CONTENT_DIR);
    engine::files::setSearchPaths({"config", "data", "shader", "res", "sound"});
    engine::files::setWritableDirectory(player);
}
