// Packs one database of the content set: runs SQL scripts into a new file that is encrypted with
// the build's key from its first page on. The game copies the file at every start, so it ships
// keyed.
//
//     pack_database OUTPUT [DATABASE.db] SCRIPT...
//
// Scripts may read a database packed before, which is attached as "game".
// The output appears whole or not at all; a mistake in a script is told with its file and line.

#include <sqlite3.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "BuildSettings.h"

namespace {

bool run(sqlite3* db, const std::string& sql) {
    if (sqlite3_exec(db, sql.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK) return true;
    std::fprintf(stderr, "pack_database: %s\n", sqlite3_errmsg(db));
    return false;
}

bool runScript(sqlite3* db, const char* path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) {
        std::fprintf(stderr, "%s: can't be read\n", path);
        return false;
    }
    const std::string script{std::istreambuf_iterator<char>(file), {}};
    const char* next = script.c_str();
    while (*next) {
        const char* begin = next;
        sqlite3_stmt* statement = nullptr;
        int code = sqlite3_prepare_v2(db, begin, -1, &statement, &next);
        while (code == SQLITE_OK && statement && sqlite3_step(statement) == SQLITE_ROW) {
        }
        if (code == SQLITE_OK) code = sqlite3_finalize(statement);
        if (code != SQLITE_OK) {
            while (*begin == '\n' || *begin == ' ') ++begin;
            const auto line = 1 + std::count(script.c_str(), begin, '\n');
            std::fprintf(stderr, "%s:%ld: %s\n", path, static_cast<long>(line), sqlite3_errmsg(db));
            return false;
        }
    }
    return true;
}

bool isDatabase(const std::string& path) {
    return path.size() > 3 && path.substr(path.size() - 3) == ".db";
}

bool pack(sqlite3* db, int scripts, char** script) {
    // A raw key: as a passphrase it would cost a slow derivation at every open.
    if (!run(db, std::string("PRAGMA key=\"x'") + build_settings::kDatabaseKey + "'\""))
        return false;
    if (!run(db, "PRAGMA journal_mode=OFF; PRAGMA synchronous=OFF")) return false;
    const bool attached = isDatabase(script[0]);
    if (attached) {
        char* attach = sqlite3_mprintf("ATTACH %Q AS game KEY \"x'%s'\"", script[0],
                                       build_settings::kDatabaseKey);
        const bool good = run(db, attach);
        sqlite3_free(attach);
        if (!good) return false;
        ++script;
        --scripts;
    }
    if (!run(db, "BEGIN")) return false;
    for (int i = 0; i < scripts; ++i) {
        if (!runScript(db, script[i])) return false;
    }
    return run(db, attached ? "COMMIT; DETACH game; VACUUM" : "COMMIT; VACUUM");
}

}  // namespace

int main(int argc, char** argv) {
    if (argc < 3) {
        std::fprintf(stderr, "usage: pack_database OUTPUT SCRIPT...\n");
        return 2;
    }
    const std::filesystem::path output = argv[1];
    const std::filesystem::path unfinished = output.string() + ".new";
    std::error_code ignored;
    std::filesystem::create_directories(output.parent_path(), ignored);
    std::filesystem::remove(unfinished, ignored);

    sqlite3* db = nullptr;
    bool good = sqlite3_open(unfinished.c_str(), &db) == SQLITE_OK;
    good = good && pack(db, argc - 2, argv + 2);
    good = sqlite3_close(db) == SQLITE_OK && good;
    if (!good) {
        std::filesystem::remove(unfinished, ignored);
        return 1;
    }
    std::filesystem::rename(unfinished, output);
    return 0;
}
