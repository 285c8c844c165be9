#pragma once

#include "data/Database.h"
#include "engine/files/Files.h"
#include "items/ItemFactory.h"
#include "tables/Register.h"

// The content set as the build packed it, for a player whose files lie in this folder: the tables
// can be filled after that. False when it could not be copied there.
inline bool openGameContent(const std::string& content, const std::string& player) {
    engine::files::setAssetRoot(content);
    engine::files::setWritableDirectory(player);
    registerTables();
    registerItemMakers();
    return DB::copyShippedDatabase("gamedata.db") && DB::copyShippedDatabase("userdata.db");
}
