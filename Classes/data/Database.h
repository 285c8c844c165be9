#pragma once

#include <mutex>
#include <string>

#include "data/UnitData.h"

namespace DB {

// The one gate to the two local databases, both encrypted page by page with one key: "gamedata.db",
// the game's content, only read; and "userdata.db", the player's state, to which the content is
// always attached as "game". Each file is open at most once and shared by all who asked for it; the
// last close closes it. Any thread. SQL runs outside the lock: SQLite serialises what several
// threads do on one connection.
class Database {
public:
    static Database* getInstance();

    // Throws std::runtime_error when the file is missing, damaged, foreign or has another key. Each
    // successful open needs its close.
    sqlite3* openGameDB();
    sqlite3* openUserDB();
    void closeGameDB();
    void closeUserDB();
    int getReferenceCount() const;
    bool isFileExist() const;

private:
    Database();
    struct Shared {
        sqlite3* connection = nullptr;
        int users = 0;
    };
    sqlite3* open(Shared& shared, bool isUser);
    void close(Shared& shared);

    mutable std::mutex lock_;
    Shared game_, user_;
};

// Both databases, open as long as this lives.
class OpenDatabases {
public:
    OpenDatabases();
    ~OpenDatabases();
    OpenDatabases(const OpenDatabases&) = delete;
    OpenDatabases& operator=(const OpenDatabases&) = delete;
    TSqliteConnection connections() const { return {game_, user_}; }
    sqlite3* game() const { return game_; }
    sqlite3* user() const { return user_; }

private:
    sqlite3* game_;
    sqlite3* user_;
};

// Copies a database that ships with the game beside the player's data, in one step, and puts the
// key on a plain one. False, with a log line and the old copy untouched, when the shipped file is
// no good.
bool copyShippedDatabase(const std::string& name);

}  // namespace DB
