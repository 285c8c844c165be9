/*
 * Gives a test real files to work on. The constructor fills a temporary tree and points
 * engine::files at it. After that copy() moves the shipped databases to where the game writes, and
 * shipped() and written() name the files on either side. The static writers make variants of a
 * packed database by opening it with its key and exporting it under another.
 */
#pragma once

#include <sqlcipher/sqlite3.h>

#include <fstream>
#include <iterator>
#include <string>

#include "BuildSettings.h"
#include "data/Database.h"
#include "data/Query.h"
#include "engine/files/Files.h"
#include "support/Folder.h"

// A game and its player in a folder of their own: "assets/data/" holds what ships, "player/" what
// the game writes. It ships with the content set's databases, or with whatever a test puts there.
class Databases {
public:
    Databases() {
        for (const char* name : {"gamedata.db", "userdata.db"})
            folder_.put(std::string("assets/data/") + name, bytes(packed(name)));
        // A file stream creates no directories, so "player/" has to exist before anything is
        // written there.
        std::filesystem::create_directories(folder_ / "player");
        engine::files::setAssetRoot(folder_ / "assets");
        engine::files::setSearchPaths({});
        engine::files::setWritableDirectory(folder_ / "player/");
    }

    std::string shipped(const std::string& name) const { return folder_ / ("assets/data/" + name); }
    std::string written(const std::string& name) const { return folder_ / ("player/" + name); }

    // A file that can't be opened gives an empty string, so isPlain() is false for it too.
    static std::string bytes(const std::string& path) {
        std::ifstream file(path, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    static void write(const std::string& path, const std::string& bytes) {
        std::ofstream(path, std::ios::binary) << bytes;
    }
    // The packed database without its key, and with one that isn't ours.
    static void writePlain(const std::string& name, const std::string& to) {
        writeKeyed(name, to, "");
    }
    // 64 hex digits inside x'...' are a raw 256-bit key, which SQLCipher takes as it is, without
    // deriving one from a passphrase.
    static void writeWithOtherKey(const std::string& name, const std::string& to) {
        writeKeyed(name, to, "x'" + std::string(64, '5') + "'");
    }
    static bool isPlain(const std::string& path) {
        return bytes(path).starts_with("SQLite format 3");
    }
    // Needs a living Databases, whose constructor has set the directories. If the first copy
    // fails, the second isn't tried.
    static bool copy() {
        return DB::copyShippedDatabase("gamedata.db") && DB::copyShippedDatabase("userdata.db");
    }

private:
    static void writeKeyed(const std::string& name, const std::string& to,
                           const std::string& newKey) {
        // The export creates its tables anew, so a file left at the target would collide with
        // them.
        std::remove(to.c_str());
        sqlite3* db = nullptr;
        sqlite3_open(packed(name).c_str(), &db);
        const std::string key = std::string("x'") + build_settings::kDatabaseKey + "'";
        // The key has to be set before the first statement reads the file.
        sqlite3_key(db, key.data(), static_cast<int>(key.size()));
        DB::Query(db, "ATTACH ? AS target KEY ?", {to, newKey}).run();
        DB::Query(db, "SELECT sqlcipher_export('target')").run();
        sqlite3_close(db);
    }
    static std::string packed(const std::string& name) {
        return std::string(CONTENT_DIR) + "/data/" + name;
    }
    Folder folder_;
};
