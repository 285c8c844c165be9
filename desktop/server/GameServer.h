#pragma once

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

namespace server {

// A game server for a desk. It knows the content set, remembers every player, refuses what breaks
// the rules, and can be told to misbehave. Reached from this machine only.
class GameServer {
public:
    struct Options {
        std::string players;             // folder of the players' files
        std::string content, catalogue;  // gamedata.db, serverdata.db
        int port = 0;                    // 0 = any that is free
        std::function<int64_t()> now;    // seconds since 1970; empty = the machine's clock
    };
    explicit GameServer(Options options);
    ~GameServer();

    int port() const;  // 0 when it could not start
    std::string address() const;

    // --- for plays and tests; any thread ---

    // "down", "up", "status 500 [KIND]", "code 2006 [KIND]" (refuses), "trouble KIND" (does the
    // work, and answers 5000), "event 111", "version 9.9.9", "maintenance", "slow SECONDS",
    // "drop-reply KIND" (does the work, and loses the answer), "rubbish SEED" (spoils each
    // reply), "set COLUMN VALUE" (of the player), "sql STATEMENT", "heal" (takes all of this back),
    // "trust" (from now on: the player may have been given what he hasn't earned, by our own
    // tools). False for what it does not know.
    bool steer(const std::string& order);
    // Of the player who was here last: a column of his own, or any expression on his tables.
    std::string player(const std::string& expression);

    struct Seen {
        int kind = 0;  // 0 = none of the game's calls
        std::string method, target, body;
        std::vector<std::pair<std::string, std::string>> headers;
    };
    std::vector<Seen> seen() const;
    int count(int kind) const;

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace server
