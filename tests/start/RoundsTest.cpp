#include <gtest/gtest.h>
#include <sys/prctl.h>

#include "BuildSettings.h"
#include "app/AudioManager.h"
#include "app/AuthController.h"
#include "app/ServerAddress.h"
#include "app/TransferScene.h"
#include "engine/app/Application.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/net/HttpClient.h"
#include "engine/platform/JavaBridge.h"
#include "engine/scene/Touches.h"
#include "net/HttpSession.h"
#include "net/ServerManager.h"
#include "screens/shop/Purchase.h"
#include "server/GameServer.h"
#include "start/Game.h"
#include "support/Folder.h"
#include "support/Memory.h"
#include "support/Process.h"

namespace {

using engine::Director;

// The whole game, without a screen. Its server runs in another process, so that what it remembers
// does not count.
class WholeGame : public testing::Test {
protected:
    void SetUp() override {
        int port[2];
        ASSERT_EQ(pipe(port), 0);
        server_ = std::make_unique<Process>([&] {
            prctl(PR_SET_PDEATHSIG, SIGKILL);  // goes with the test, however that ends
            const server::GameServer server(
                {folder_ / "players", BUILD_DIR "/content/data/gamedata.db",
                 BUILD_DIR "/server/serverdata.db", 0, [] { return kDate; }});
            const std::string address = server.address();
            EXPECT_EQ(write(port[1], address.data(), address.size()), ssize_t(address.size()));
            pause();
        });
        char address[64] = {};
        ASSERT_GT(read(port[0], address, sizeof address - 1), 0);
        for (const int region : {0, 1}) GameServer::setBaseAddress(region, address);

        engine::clock::startStepped(kDate);
        engine::files::setAssetRoot(BUILD_DIR "/content");
        engine::files::setWritableDirectory(folder_.path());
        engine::java::provide(std::string(build_settings::kJavaPackage) + "/Connectivity",
                              "isConnectedToInternet", "()Z", [](const auto&) { return true; });
        engine::device::setVersion(build_settings::kAppVersion);
        Director::instance().createView("Orrin", {720, 1280});
        engine::settings::open(folder_ / "settings.plist");
        engine::settings::setBool("init.language", true);
        game_.reset(createGame());
        turnAwayAndBack();  // before it has begun
        ASSERT_TRUE(game_->applicationDidFinishLaunching());
        AuthController::getInstance()->setAuthType(static_cast<int>(AuthType::Guest));
    }

    void TearDown() override {
        engine::HttpClient::instance().shutDown();
        Director::instance().shutDown();
        server_->kill();
    }

    // The phone may say so at any moment, also twice.
    void turnAwayAndBack() {
        game_->applicationWillEnterForeground();
        game_->applicationDidEnterBackground();
        game_->applicationDidEnterBackground();
        game_->applicationWillEnterForeground();
        game_->applicationWillEnterForeground();
        game_->applicationDidEnterBackground();
    }

    static constexpr int64_t kDate = 1'741'341'600;
    Folder folder_;
    std::unique_ptr<Process> server_;
    std::unique_ptr<engine::ApplicationDelegate> game_;
};

void frames(double seconds) {
    for (double at = 0; at < seconds; at += 1.0 / 60) {
        engine::clock::advance(1.0 / 60);
        Director::instance().frame(1.0f / 60);
    }
}

// Frames until it holds; two minutes of the game at most.
bool until(const std::function<bool()>& condition) {
    for (int i = 0; i < 7200 && !condition(); ++i) frames(1.0 / 60);
    return condition();
}

bool isOn(const char* scene) {
    const engine::Scene* running = Director::instance().runningScene();
    return running && running->name() == scene;
}

void agree() {
    int agreed = -1;
    ASSERT_TRUE(
        until([] { return !GameServer::HttpSession::getInstance()->getWebToken().empty(); }));
    ServerManager::getInstance()->sendServer(GameServer::Request::DoUserTermsAgreed,
                                             [&](int code) { agreed = code; });
    ASSERT_TRUE(until([&] { return agreed == 0; }));
}

void goToStage() {
    ASSERT_TRUE(until([] { return isOn("login"); }));
    ASSERT_TRUE(until([] { return isOn("prologue"); }));
    frames(3);
    engine::Touches::instance().keyReleased(engine::Key::Back);
    ASSERT_TRUE(until([] { return isOn("stage"); }));
    frames(3);
}

TEST_F(WholeGame, NeedsNoMoreMemoryFromRoundToRound) {
    agree();
    std::size_t before = 0;
    for (int round = 0; round < 30 && !HasFatalFailure(); ++round) {
        SCOPED_TRACE(round);
        TransferScene::handOver(SceneType::Login);
        goToStage();
        if (round == 14) before = allocatedBytes();  // by now every cache is full
    }
    EXPECT_LT(allocatedBytes(), before + 60'000);  // the allocator itself keeps a little
}

// The player leaves by the back key, or while another app is on the screen, and the phone keeps the
// process for his return. Each time he leaves in the middle of something.
TEST_F(WholeGame, LivesSeveralTimesInOneProcess) {
    agree();
    TransferScene::handOver(SceneType::Login);
    for (int life = 1; life <= 4 && !HasFatalFailure(); ++life) {
        SCOPED_TRACE(life);
        AudioManager& sounds = *AudioManager::getInstance();
        sounds.playSe("SE.UI.Button.Push");
        frames(1);
        EXPECT_EQ(sounds.playingEffects(), 0) << "nothing is heard";
        game_->applicationDidEnterBackground();
        game_->applicationWillEnterForeground();
        goToStage();
        const std::string settings = folder_ / "settings.plist";
        engine::files::remove(settings);
        engine::settings::setInt("life", life);
        EXPECT_TRUE(until([&] { return engine::files::exists(settings); })) << "nobody writes them";

        sounds.playSe("SE.UI.Button.Push");
        purchase::item(31500003, DB::ShopData::kPackage, 0, [](int) {});
        engine::settings::setInt("end", life);
        if (life % 2 == 0) game_->applicationDidEnterBackground();
        engine::HttpClient::instance().shutDown();
        Director::instance().shutDown();
        if (life % 2 == 1) turnAwayAndBack();
        ASSERT_TRUE(game_->applicationDidFinishLaunching());
        EXPECT_EQ(engine::files::readPlist(settings)["end"].asInt(), life);
    }
}

}  // namespace
