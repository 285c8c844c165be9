#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "engine/files/Files.h"
#include "server/GameServer.h"

namespace {

constexpr char kHelp[] = R"(Runs the game server by itself. "play --server URL" then plays with it.

  orrin-server [OPTIONS]

  --port NUMBER     where it listens; 8801 unless you say otherwise
  --players FOLDER  where it keeps the players; "players" in this folder at first
)";

bool readOptions(int count, char** words, server::GameServer::Options& options) {
    for (int i = 1; i < count; i += 2) {
        const std::string word = words[i], value = i + 1 < count ? words[i + 1] : "";
        if (word == "--port" && std::atoi(value.c_str()) > 0)
            options.port = std::atoi(value.c_str());
        else if (word == "--players" && !value.empty())
            options.players = value;
        else
            return false;
    }
    return true;
}

}  // namespace

int main(int count, char** words) {
    namespace fs = std::filesystem;
    std::error_code ignored;
    const fs::path build = fs::read_symlink("/proc/self/exe", ignored).parent_path().parent_path();
    server::GameServer::Options options{
        "players", build / "content/data/gamedata.db", build / "server/serverdata.db", 8801, {}};
    if (!readOptions(count, words, options)) {
        const std::string first = words[1];
        const bool asked = first == "--help" || first == "-h";
        std::fputs(kHelp, asked ? stdout : stderr);
        return asked ? 0 : 2;
    }
    sigset_t end;
    sigemptyset(&end);
    sigaddset(&end, SIGINT);
    sigaddset(&end, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &end, nullptr);  // the server's threads leave them to us

    try {
        server::GameServer server(options);
        if (server.port() == 0) {
            std::fprintf(stderr, "orrin-server: port %d is taken\n", options.port);
            return 1;
        }
        // Two servers with the same players would write over each other's.
        if (!engine::files::claimDirectory(options.players, "100001.db")) {
            std::fprintf(stderr, "orrin-server: another one has %s\n", options.players.c_str());
            return 1;
        }
        std::printf("The game server listens at %s; Ctrl+C ends it.\n", server.address().c_str());
        std::fflush(stdout);
        int signal = 0;
        sigwait(&end, &signal);
        return 0;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "orrin-server: it can't start: %s\n", problem.what());
        return 1;
    }
}
