// Calls to the game server on this machine, beside what the same transfer takes with the HTTP
// library alone, one open connection; and the reading of a large answer.
#include <benchmark/benchmark.h>
#include <curl/curl.h>
#include <rapidjson/document.h>

#include "app/AuthController.h"
#include "app/ServerAddress.h"
#include "data/DataHelper.h"
#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
#include "engine/net/HttpClient.h"
#include "net/HttpData.h"
#include "net/HttpSession.h"
#include "net/Requests.h"
#include "platform/Accounts.h"
#include "server/GameServer.h"
#include "support/Folder.h"
#include "support/GameContent.h"

namespace {

using GameServer::Request;

void frame() {
    engine::clock::advance(0.001);
    engine::Scheduler::instance().advance(0.001f);
}

int call(int kind) {
    bool isHere = false;
    int code = 0;
    GameServer::HttpData* request =
        GameServer::HttpFactory::create(static_cast<Request::Type>(kind));
    request->setResponseCallback([&](int given) {
        code = given;
        isHere = true;
    });
    request->requestData();
    while (!isHere) frame();
    engine::pool::drain();
    return code;
}

// A player who is logged in, with all tables loaded.
server::GameServer& online() {
    static server::GameServer* const server = [] {
        engine::clock::startStepped(1'741'341'600);
        static const Folder folder;
        if (!openGameContent(CONTENT_DIR, folder.path()) ||
            !DB::DataHelper::getInstance()->initialize(nullptr))
            std::abort();
        GameServer::registerRequests();
        registerAccounts();
        AuthController::getInstance()->setAuthType(99);
        auto* made = new server::GameServer(
            {folder / "players", CONTENT_DIR "/data/gamedata.db",
             BUILD_DIR "/server/serverdata.db", 0, engine::clock::epochSeconds});
        for (const int region : {0, 1}) GameServer::setBaseAddress(region, made->address());
        for (const int kind : {8, 4, 8, 46, 6, 91}) call(kind);
        return made;
    }();
    return *server;
}

// What the start asks, one after another.
constexpr int kChain[] = {26, 12, 13, 16, 55, 10, 27, 43, 40, 85, 61, 17, 67, 69, 70,
                          83, 72, 73, 74, 79, 80, 81, 82, 37, 86, 87, 88, 62, 93};

void ChainOfTheStart(benchmark::State& state) {
    online();
    for (auto _ : state)
        for (const int kind : kChain) call(kind);
    state.counters["calls"] = std::size(kChain);
}
BENCHMARK(ChainOfTheStart)->Unit(benchmark::kMicrosecond);

// The same questions, with nothing done about the answers.
void ChainOfTheStart_LibraryAlone(benchmark::State& state) {
    const server::GameServer& server = online();
    std::vector<std::string> urls;
    for (const int kind : kChain) {
        call(kind);
        urls.push_back(server.address() + server.seen().back().target);
    }
    CURL* handle = curl_easy_init();
    const std::string token =
        "Authorization: Bearer " + GameServer::HttpSession::getInstance()->getWebToken();
    curl_slist* headers = curl_slist_append(nullptr, token.c_str());
    std::string body;
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &body);
    curl_easy_setopt(
        handle, CURLOPT_WRITEFUNCTION,
        +[](char* bytes, std::size_t, std::size_t count, std::string* to) {
            to->append(bytes, count);
            return count;
        });
    for (auto _ : state)
        for (const std::string& url : urls) {
            body.clear();
            curl_easy_setopt(handle, CURLOPT_URL, url.c_str());
            if (curl_easy_perform(handle) != CURLE_OK) state.SkipWithError("no answer");
        }
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
}
BENCHMARK(ChainOfTheStart_LibraryAlone)->Unit(benchmark::kMicrosecond);

std::string largeReply() {
    std::string text = R"({"ResultCode":0,"ResultReference":null,"ResponseList":[)";
    while (text.size() < 1'000'000)
        text += R"({"ID":17,"HeroID":10100001,"Lv":120,"BuildUp":4,"Name":"The knight"},)";
    text.back() = ']';
    return text + "}";
}

void ReadOneMegabyte(benchmark::State& state) {
    const std::string reply = largeReply();
    for (auto _ : state) {
        state.PauseTiming();
        std::string arrived = reply;
        state.ResumeTiming();
        const JsonDocument document(std::move(arrived));
        benchmark::DoNotOptimize(document["ResponseList"].size());
    }
}
BENCHMARK(ReadOneMegabyte)->Unit(benchmark::kMicrosecond);

void ReadOneMegabyte_LibraryAlone(benchmark::State& state) {
    const std::string reply = largeReply();
    for (auto _ : state) {
        rapidjson::Document document;
        document.Parse(reply.c_str());
        benchmark::DoNotOptimize(document["ResponseList"].Size());
    }
}
BENCHMARK(ReadOneMegabyte_LibraryAlone)->Unit(benchmark::kMicrosecond);

}  // namespace
