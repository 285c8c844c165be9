// What the key on the two local databases costs, beside the same files without one: to open the
// player's state, attach the content to it and ask a first question. Then what a question and a
// saved score cost while the game runs, and fresh copies at every start.
#include <benchmark/benchmark.h>
#include <sqlcipher/sqlite3.h>

#include "BuildSettings.h"
#include "data/Database.h"
#include "data/Query.h"
#include "engine/files/Files.h"
#include "support/Folder.h"

namespace {

constexpr char kQuestion[] = "SELECT Zone FROM game.tb_zone WHERE Id = 50110007";

// A player's folder with both databases, and their copies without a key.
struct Files {
    Files() {
        engine::files::setAssetRoot(CONTENT_DIR);
        engine::files::setWritableDirectory(folder.path() + "/");
        for (const char* name : {"gamedata.db", "userdata.db"}) {
            DB::copyShippedDatabase(name);
            sqlite3* db = nullptr;
            sqlite3_open((folder / name).c_str(), &db);
            const std::string key = std::string("x'") + build_settings::kDatabaseKey + "'";
            sqlite3_key(db, key.data(), static_cast<int>(key.size()));
            DB::Query(db, "ATTACH ? AS plain KEY ''", {folder / ("plain-" + std::string(name))})
                .run();
            DB::Query(db, "SELECT sqlcipher_export('plain')").run();
            sqlite3_close(db);
        }
    }
    Folder folder;
};
const Files& files() {
    static const Files all;
    return all;
}

void ask(benchmark::State& state) {
    const DB::OpenDatabases open;
    DB::Query row(open.user(), kQuestion);
    if (!row.next()) state.SkipWithError("no answer");
}

void OpenAndAskWithKey(benchmark::State& state) {
    files();
    for (auto _ : state) {
        state.PauseTiming();
        DB::Database::getInstance()->whileClosed([] {});
        state.ResumeTiming();
        ask(state);
    }
}
BENCHMARK(OpenAndAskWithKey);

void OpenAndAskWithoutKey(benchmark::State& state) {
    const std::string game = files().folder / "plain-gamedata.db",
                      user = files().folder / "plain-userdata.db";
    for (auto _ : state) {
        sqlite3* db = nullptr;
        sqlite3_open_v2(user.c_str(), &db, SQLITE_OPEN_READWRITE, nullptr);
        DB::Query(db, "ATTACH ? AS game", {game}).run();
        if (DB::Query row(db, kQuestion); !row.next()) state.SkipWithError("no answer");
        state.PauseTiming();
        sqlite3_close(db);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenAndAskWithoutKey);

void AskAgain(benchmark::State& state) {
    files();
    for (auto _ : state) ask(state);
}
BENCHMARK(AskAgain);

void SaveScore(benchmark::State& state) {
    files();
    int64_t coins = 0;
    for (auto _ : state) {
        const DB::OpenDatabases open;
        DB::Query(open.user(), "UPDATE tb_score SET IntVar = ? WHERE ItemCategory = '3992'",
                  {++coins})
            .run();
    }
}
BENCHMARK(SaveScore);

void CopyShippedDatabases(benchmark::State& state) {
    files();
    for (auto _ : state)
        if (!DB::copyShippedDatabase("gamedata.db") || !DB::copyShippedDatabase("userdata.db"))
            state.SkipWithError("not copied");
}
BENCHMARK(CopyShippedDatabases)->Unit(benchmark::kMillisecond);

}  // namespace
