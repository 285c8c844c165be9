#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <string>

#include "server/GameServer.h"

// orrin-server [--port 8801] [--players FOLDER]
int main(int count, char** words) {
    namespace fs = std::filesystem;
    std::error_code ignored;
    const fs::path build = fs::read_symlink("/proc/self/exe", ignored).parent_path().parent_path();
    server::GameServer::Options options{
        "players", build / "content/data/gamedata.db", build / "server/serverdata.db", 8801, {}};
    for (int i = 1; i + 1 < count; i += 2) {
        if (std::strcmp(words[i], "--port") == 0) options.port = std::atoi(words[i + 1]);
        if (std::strcmp(words[i], "--players") == 0) options.players = words[i + 1];
    }
    sigset_t end;
    sigemptyset(&end);
    sigaddset(&end, SIGINT);
    sigaddset(&end, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &end, nullptr);  // the server's threads leave them to us

    server::GameServer server(options);
    if (server.port() == 0) {
        std::fprintf(stderr, "orrin-server: port %d is taken\n", options.port);
        return 1;
    }
    std::printf("The game server listens at %s; Ctrl+C ends it.\n", server.address().c_str());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&end, &signal);
    return 0;
}
