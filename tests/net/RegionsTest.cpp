// Which server is asked, and what becomes of a call that got no answer.
#include "Online.h"
#include "app/GameController.h"
#include "engine/scene/Node.h"
#include "net/RegionSelector.h"
#include "support/RawServer.h"

namespace {

std::string answerAfter(const char* seconds, const char* status) {
    return std::string("HTTP/1.1 ") + status + " \r\nX-Reply-After: " + seconds +
           "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
}

TEST(Regions, TheFirstGoodAnswerWins) {
    engine::clock::startStepped(0);
    constexpr char kGood[] = "200", kBad[] = "500";
    const struct {
        const char *after[2], *status[2];
        int before, chosen;
    } cases[] = {
        {{"0.5", "0.2"}, {kGood, kGood}, 0, 1}, {{"0.2", "0.5"}, {kGood, kGood}, 1, 0},
        {{"0.5", "0.2"}, {kGood, kBad}, 1, 0},  {{"25", "3"}, {kGood, kGood}, 0, 1},
        {{"0.5", "0.2"}, {kBad, kBad}, 1, 1},
    };
    for (const auto& each : cases) {
        std::vector<std::unique_ptr<RawServer>> servers;
        for (const int region : {0, 1}) {
            servers.push_back(std::make_unique<RawServer>([&each, region](const std::string&) {
                return answerAfter(each.after[region], each.status[region]);
            }));
            GameServer::setBaseAddress(region, servers.back()->url(""));
        }
        GameController::getInstance()->setRegionIndex(each.before);
        const engine::Ref<engine::Node> scene = engine::Node::create();
        scene->addComponent(component::RegionSelector::create());
        frames::until([] { return engine::HttpClient::instance().pending() == 0; });
        EXPECT_EQ(GameController::getInstance()->getRegionIndex(), each.chosen);
    }
}

using Calls = Online;

TEST_F(Calls, AreTriedAgainOnlyAfterTheyFailed) {
    logIn();
    server_->steer("set Ruby 100");
    const engine::Ref<GameServer::HttpData> request =
        GameServer::HttpFactory::create(Request::DoUserRequest);
    std::vector<int> codes;
    request->setResponseCallback([&](int code) { codes.push_back(code); });
    const auto wait = [] {
        frames::until([] { return engine::HttpClient::instance().pending() == 0; });
        frames::run(0.1);
    };

    server_->steer("down");
    request->requestData({{"requestActionID", 1}});
    request->retry();
    wait();
    EXPECT_EQ(codes, std::vector{-1});

    // The work is done, and its answer lost.
    server_->steer("up");
    server_->steer("drop-reply 15");
    request->retry();
    wait();
    EXPECT_EQ(codes, (std::vector{-1, -1}));

    // The other region, and a session that was renewed meanwhile.
    GameServer::setBaseAddress(1, "http://127.0.0.1:1");
    GameController::getInstance()->setRegionIndex(1);
    const std::string before = session().getAuthSession();
    GameController::getInstance()->setRegionIndex(0);
    ASSERT_EQ(call(Request::GetUserSession), 0);
    ASSERT_NE(session().getAuthSession(), before);
    GameController::getInstance()->setRegionIndex(1);
    // However often the player's device tries while the server takes its time.
    server_->steer("slow 3");
    for (int second = 0; second < 2; ++second) {
        request->retry();
        frames::run(1);
    }
    wait();
    EXPECT_EQ(codes, (std::vector{-1, -1, 0}));
    EXPECT_EQ(server_->count(15), 2);
    EXPECT_EQ(server_->player("Ruby"), "50");
}

}  // namespace
