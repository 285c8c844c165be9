#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>

#include "data/Singleton.h"
#include "data/UnitData.h"

namespace DB {

// The one gate to the two local databases, both encrypted page by page with one key: "gamedata.db",
// the game's content, only read; and "userdata.db", the player's state, to which the content is
// always attached as "game". Each file is open at most once and shared by all who asked for it; the
// connection stays for the next user. Any thread. SQL runs outside the lock: SQLite serialises what
// several threads do on one connection.
class Database : public Singleton<Database> {
public:
    // Throws std::runtime_error when the file is missing, damaged, foreign or has another key. Each
    // successful open needs its close.
    sqlite3* openGameDB();
    sqlite3* openUserDB();
    void closeGameDB();
    void closeUserDB();
    int getReferenceCount() const;
    bool isFileExist() const;
    // Waits until nobody has a database open, and calls `work` while nobody can open one. False,
    // without a call, when that takes unreasonably long.
    bool whileClosed(const std::function<void()>& work);

private:
    friend Singleton;
    Database() = default;
    ~Database();
    struct Shared {
        sqlite3* connection = nullptr;
        int users = 0;
        uint64_t file = 0, content = 0;  // which files it was opened from
    };
    sqlite3* open(Shared& shared, bool isUser);
    void close(Shared& shared);
    static void drop(Shared& shared);
    int users() const { return game_.users + user_.users; }

    mutable std::mutex lock_;
    std::condition_variable changed_;  // the last user went, or a file was replaced
    int waiting_ = 0;                  // for the databases to be closed
    Shared game_, user_;
};

// The databases for one piece of work: each opens when it is first asked for, and stays open as
// long as this lives.
class OpenDatabases {
public:
    OpenDatabases() = default;
    ~OpenDatabases();
    OpenDatabases(const OpenDatabases&) = delete;
    OpenDatabases& operator=(const OpenDatabases&) = delete;
    sqlite3* game() const;
    sqlite3* user() const;
    TSqliteConnection connections() const { return {game(), user()}; }

private:
    mutable sqlite3* game_ = nullptr;
    mutable sqlite3* user_ = nullptr;
};

// Copies a database that ships with the game beside the player's data, in one step, and puts the
// key on a plain one. Whoever works on the old copy finishes first; content that is the same as the
// copy stays as it is. False, with a log line and the old copy untouched, when the shipped file is
// no good, or when there is no room for content (`isFull`). Without room for the player's file the
// old one goes on.
bool copyShippedDatabase(const std::string& name, bool* isFull = nullptr);

}  // namespace DB
