// Every call as the server sees it.
#include <gtest/gtest.h>

#include "app/GameController.h"
#include "data/Records.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/net/HttpClient.h"
#include "net/HttpSession.h"
#include "net/Requests.h"
#include "net/ServerAddress.h"
#include "net/ServerManager.h"
#include "app/AuthController.h"
#include "engine/platform/JavaBridge.h"
#include "platform/JavaClasses.h"
#include "play/PlayDataManager.h"
#include "server/GameServer.h"
#include "support/Folder.h"
#include "support/Frames.h"
#include "tables/Register.h"

using GameServer::Request;

namespace {

// The longest ones, with what fills them.
std::shared_ptr<void> dataOf(int kind) {
    if (kind >= 20 && kind <= 22) {
        auto letter = std::make_shared<DB::TUserMessageData>();
        letter->ID = 5'000'000'001;
        return letter;
    }
    if (kind == 68) {
        auto quest = std::make_shared<DB::TQuestDailyData>();
        quest->Id = 33100001;
        return quest;
    }
    if (kind == 71) {
        auto achievement = std::make_shared<DB::TQuestAchievementData>();
        achievement->Id = 33200001;
        return achievement;
    }
    if (kind == 76) {
        auto item = std::make_shared<DB::TShopItemData>();
        item->Id = 31400205;
        item->BuyType = 1;
        return item;
    }
    if (kind == 100)
        return std::make_shared<DB::TFormationData>(
            DB::TFormationData{10000001, {{10100001, 2, 1, 0}, {10100002, 1, 0, 3}}});
    if (kind != 94 && kind != 95 && (kind < 56 || kind > 60)) return nullptr;
    auto play = std::make_shared<DB::TUserPlayData>();
    play->UserPlayID = 5'000'000'002;
    play->PlayDataID = 5'000'000'003;
    play->PlayTarget = 21100101;
    play->PlayType = kind == 94 || kind == 95 ? 4 : 3;
    play->BeginValue = 2;
    play->EndValue = 9;
    play->PlayTime = 41;
    play->PlayResult = 1;
    play->EndCount = 3;
    play->StageCount = 2;
    return play;
}

const engine::ValueMap kParameters{
    {"Id", 11}, {"Buildup", 2}, {"Lv", 3}, {"Active", 0}, {"PositionId", 4}, {"SkillSlotNum", 5},
    {"HeroID", 6}, {"SkinNum", 7}, {"nickname", "a b&c"}, {"coupon", "x/y"}, {"page", 0},
    {"requestActionID", 8}, {"indexes", "1,2"}, {"tutorialNum", 9}, {"rewardCoin", "123456789012345678901234567890"},
    {"FunctionType", 1}, {"FunctionState", 0}, {"part.id", 2}, {"rank_event_id", 12}, {"group_id", 13},
    {"BoxID", 14}, {"AdvertiseBuy", 1}, {"ItemCategory", 3993}, {"play.type", 15}, {"ContentID", 16},
    {"reward_action_id", 17}, {"journey_level_id", 18}, {"hero_id", 19}, {"play_id", 20}, {"coin", "100"},
    {"id", "person"}, {"name", "Ada \"A\""}, {"email", ""}, {"gender", ""}, {"birthday", ""}, {"location", ""}};

}  // namespace

TEST(Requests, Dump) {
    setvbuf(stdout, nullptr, _IONBF, 0);
    const Folder folder;
    engine::clock::startStepped(1'741'341'600);
    engine::files::setAssetRoot(BUILD_DIR "/content");
    engine::files::setWritableDirectory(folder.path());
    registerTables();
    GameServer::registerRequests();
    engine::java::provide(java_class::deviceInfo(), "getUUID", "()Ljava/lang/String;",
                          [](const auto&) { return std::string("device-1"); });
    server::GameServer server({folder / "players", BUILD_DIR "/content/data/gamedata.db",
                               BUILD_DIR "/server/serverdata.db", 0, {}});
    for (const int region : {0, 1}) GameServer::setBaseAddress(region, server.address());
    server.steer("code 0");
    auto& session = *GameServer::HttpSession::getInstance();
    session.setAuthSession("key");
    session.setUserPID(7);
    session.setWebToken("token");
    session.setLogoffTime("2025-03-07T09:00:00");
    AuthController::getInstance()->setAuthType(99);
    for (int kind = 1; kind <= 113; ++kind) {
        bool isDone = false;
        const std::size_t before = server.seen().size();
        ServerManager::getInstance()->sendServer(static_cast<Request::Type>(kind),
                                                 [&](int) { isDone = true; }, dataOf(kind),
                                                 kParameters);
        frames::until([&] { return isDone || engine::HttpClient::instance().pending() == 0; });
        for (std::size_t i = before; i < server.seen().size(); ++i) {
            const auto seen = server.seen()[i];
            std::printf("{%d, \"%s %s\"", kind, seen.method.c_str(), seen.target.c_str());
            std::printf(", R\"(%s)\"},\n", seen.body.c_str());
        }
    }
}
