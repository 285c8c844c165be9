// The game server of the desk keeps its rules, whoever asks.
#include "server/GameServer.h"

#include <gtest/gtest.h>

#include "data/JsonReader.h"
#include "engine/files/Files.h"
#include "engine/net/HttpClient.h"
#include "support/Folder.h"
#include "support/Frames.h"

namespace {

class Server : public testing::Test {
protected:
    struct Player {
        std::string device, key, id, token;
        std::string session() const { return "userKey=" + key + "&userID=" + id; }
    };

    void SetUp() override {
        engine::clock::startStepped(1'741'341'600);
        start();
    }
    void TearDown() override { engine::HttpClient::instance().shutDown(); }
    void start() {
        server_.reset();
        server_.emplace(server::GameServer::Options{
            folder_ / "players", BUILD_DIR "/content/data/gamedata.db",
            BUILD_DIR "/server/serverdata.db", 0, [] { return engine::clock::epochSeconds(); }});
        ASSERT_NE(server_->port(), 0);
    }

    JsonDocument ask(const std::string& path, const std::string& requestId = "") {
        std::optional<std::string> body;
        auto* request = engine::HttpRequest::create();
        request->url = server_->address() + "/" + path;
        if (!requestId.empty()) request->headers.push_back("X-Request-Id: " + requestId);
        request->completion = [&](const engine::HttpResponse& response) { body = response.body; };
        engine::HttpClient::instance().send(request);
        frames::until([&] { return body.has_value(); });
        return JsonDocument(body.value_or(""));
    }
    int code(const std::string& path, const std::string& requestId = "") {
        return ask(path, requestId)["ResultCode"].integer(-99);
    }

    // The road that the game walks, until the login belongs to the account.
    Player logIn(const std::string& device, int service, const std::string& login) {
        Player player{device, "", "", ""};
        for (int step = 0; step < 12; ++step) {
            const JsonDocument session =
                ask("UserService.asmx/GetUserSession?platformInfoID=2&deviceID=" + device);
            if (session["ResultCode"].integer() == 3) {
                ask("UserService.asmx/CreateUserInfo?platformInfoID=2&languageID=0&deviceID=" +
                    device);
                continue;
            }
            player.id = std::to_string(session["ResponseObject"][0].integer64());
            player.key = session["ResponseObject"][1].text();
            const JsonDocument logins =
                ask("UserService.asmx/GetUserAuthListByUser?" + player.session());
            for (const JsonValue& each : logins["ResponseList"].items())
                if (each["AuthID"].text() == login) return player;
            const std::string account =
                player.session() + "&authServiceID=" + std::to_string(service) + "&authID=" + login;
            if (logins["ResponseList"].size() > 0) {
                const JsonDocument state =
                    ask("UserService.asmx/SuspendUserInfo?" + player.session());
                if (state["ResponseList"][0]["UserInfo"]["UserState"].integer() == 0) continue;
            }
            if (code("UserService.asmx/InsertUserAuth?" + account) == 8)
                for (int time = 0; time < 2; ++time)  // as after a lost answer
                    ask("UserService.asmx/SwapUserInfoByAuth?" + account);
        }
        ADD_FAILURE() << "the road has no end for " << login;
        return player;
    }

    Folder folder_;
    std::optional<server::GameServer> server_;
};

}  // namespace

TEST_F(Server, RefusesWhatBreaksTheRules) {
    const Player player = logIn("phone", 99, "GUEST:phone");
    const std::string user = "UserService.asmx/", play = "PlayService.asmx/";
    const std::string me = "?" + player.session();
    const struct {
        std::string call;
        int code;
    } cases[] = {
        {user + "GetUserInfoData" + me, 0},
        {user + "GetUserInfoData?userKey=wrong&userID=" + player.id, 10002},
        {user + "GetUserInfoData?userKey=&userID=" + player.id, 10002},
        {user + "GetUserInfoData?userKey=" + player.key + "&userID=4711", 10002},
        {"v1/api/users/dungeon/daily", 10002},
        {user + "BuildUpUserHero" + me + "&heroID=10100001&upCount=1", 2006},   // no stones
        {user + "BuildUpUserHero" + me + "&heroID=10100001&upCount=-5", 2002},  // nor fewer
        {user + "BuildUpUserHero" + me + "&heroID=10100002&upCount=1", 2002},   // not met yet
        {user + "LevelUpUserHeroByCoin" + me + "&heroID=1&upCount=1&rentCoin=0", 2002},
        {user + "BuildUpUserWeapon" + me + "&weaponID=30210101&buildUpCount=1", 2006},
        {user + "UpgradeUserWeapon" + me + "&weaponID=30210101", 2007},
        {user + "DoUserBuy" + me + "&buyType=1&shopID=31400205", 2006},
        {user + "DoUserBuy" + me + "&buyType=1&shopID=1", 2002},
        {user + "DoUserBuy" + me + "&buyType=9&shopID=31400205", 2002},
        {user + "SelectUserShopBox" + me + "&boxID=31600002&advertiseBuy=0", 2006},
        {user + "SelectUserShopBox" + me + "&boxID=31600002&advertiseBuy=1", 2006},
        {user + "BuildUpUserPassive" + me + "&passiveID=32701001", 2006},
        {user + "DoUserQuestDaily" + me + "&questDailyID=33100001", 2006},
        {user + "DoUserAchieveLevelToAchieve" + me + "&achieveID=33200001&difficulty=2", 2002},
        {user + "DoUserAchieveLevelToAchieve" + me + "&achieveID=33200001&difficulty=1", 2006},
        {user + "ReceiveUserMessage" + me + "&messageID=77", 2002},
        {user + "DoUseCouponByUser" + me + "&couponCode=FREE", 2002},
        {user + "DoUseCouponByUser" + me + "&couponCode=HEDGEROW", 0},
        {user + "DoUseCouponByUser" + me + "&couponCode=HEDGEROW", 2008},
        {user + "CollectUserFactoryByCategory" + me + "&itemCategory=3995", 2006},
        {play + "BeginUserPlay" + me + "&playType=3&playTarget=21100101&beginValue=1&endValue=1",
         2006},
        {play + "BeginUserPlay" + me + "&playType=1&playTarget=50110002&beginValue=1&endValue=10",
         2002},
        {"UserService.asmx/NoSuchCall" + me, 5001},
        {"../../etc/passwd", 5001},
        {user + "ChangeUserNickname" + me + "&nickname=" + "%27%3B%20DROP%20TABLE%20hero%3B--",
         2002},
        {user + "GetUserHeroListByUser" + me, 0},
    };
    for (const auto& each : cases) EXPECT_EQ(code(each.call), each.code) << each.call;
    EXPECT_EQ(server_->player("(SELECT count(*) FROM hero)"), "6");
}

TEST_F(Server, PaysForTheTimeAwayOnce) {
    Player player = logIn("phone", 99, "GUEST:phone");
    const auto pass = [](int seconds) { engine::clock::advance(seconds); };
    const auto call = [&](const char* name, const std::string& more = "") {
        return ask(std::string("UserService.asmx/") + name + "?" + player.session() + more);
    };
    const auto away = [&] { return server_->player("Login - Logoff"); };
    const auto claim = [&](const char* coins) {
        const std::string left =
            server_->player("strftime('%Y-%m-%dT%H:%M:%S',Logoff,'unixepoch')");
        const JsonDocument paid =
            call("DoUserOffReward", "&rewardCoin=" + std::string(coins) + "&logoff=" + left);
        return std::to_string(paid["ResultCode"].integer()) + " " +
               std::to_string(paid["ResponseObject"]["OffTime"].integer());
    };
    pass(7200);
    // The start is cut short, and comes again.
    player = logIn("phone", 99, "GUEST:phone");
    pass(100);
    player = logIn("phone", 99, "GUEST:phone");
    EXPECT_EQ(away(), "7300");
    EXPECT_EQ(claim("500"), "0 121");
    EXPECT_EQ(claim("500"), "2008 0");
    EXPECT_EQ(server_->player("Coin"), "500");
    // Two hours of play, then a quick start.
    for (int minute = 0; minute < 120; ++minute) {
        pass(60);
        call("GetUserInfoData");
    }
    pass(5);
    player = logIn("phone", 99, "GUEST:phone");
    EXPECT_EQ(away(), "0");
    // To another app and back.
    pass(600);
    call("GetUserOffTime");
    EXPECT_EQ(claim("40"), "0 10");
}

// The player's morning is the server's night before.
TEST_F(Server, OpensTheDailyDungeonsOfAllItsPlayersDays) {
    const Player player = logIn("phone", 99, "GUEST:phone");
    const auto begin = [&](int weekday) {
        return code("v1/api/users/beginplay?" + player.session() +
                    "&playType=4&beginValue=1&endValue=1&playTarget=" +
                    std::to_string(40220001 + 100 * weekday));
    };
    for (int weekday = 0; weekday < 7; ++weekday)  // today is Friday
        EXPECT_EQ(begin(weekday), weekday >= 4 && weekday <= 6 ? 0 : 2002) << weekday;
}

TEST_F(Server, HoldsAThousandOfEachKindOfGoods) {
    const Player player = logIn("phone", 99, "GUEST:phone");
    server_->steer(
        "sql INSERT OR REPLACE INTO zone(Id, Clear, ProductTime) SELECT Id, 1, 0 FROM "
        "game.tb_zone WHERE ItemCategory = 5021");
    const std::string collect =
        "UserService.asmx/CollectUserFactoryByCategory?" + player.session() + "&itemCategory=3993";
    EXPECT_EQ(code(collect), 0);
    EXPECT_EQ(server_->player("Ruby"), "1000");
    EXPECT_EQ(code(collect), 2006);
}

TEST_F(Server, EndsTheLessonsWithAnHourOfDoubleSpeed) {
    const Player player = logIn("phone", 99, "GUEST:phone");
    for (int times = 0; times < 2; ++times)
        EXPECT_EQ(
            code("UserService.asmx/DoUserTutorial?" + player.session() + "&tutorialNum=40420904"),
            0);
    EXPECT_EQ(server_->player("(SELECT Type || ' ' || State || ' ' || (LimitTime - now()) FROM "
                              "buff)"),
              "1 1 3600");
}

TEST_F(Server, WritesInThePlayersLanguage) {
    const Player player = logIn("phone", 99, "GUEST:phone");
    server_->steer("letters 45");
    const auto page = [&](int number) {
        return ask("UserService.asmx/GetUserMessageListByUser?" + player.session() +
                   "&pageNum=" + std::to_string(number));
    };
    EXPECT_EQ(page(1)["ResponseList"].size(), 20u);
    EXPECT_EQ(page(1)["ResponseList"][0]["M_Subject"].text(), "Gift of the day");
    const std::size_t last = page(3)["ResponseList"].size();
    for (const auto& [language, subject] :
         {std::pair{1, "울타리에 오신 걸 환영해요"}, std::pair{8, "Selamat datang di balik pagar"},
          std::pair{2, "Welcome to the hedge"}}) {
        server_->steer("set LanguageID " + std::to_string(language));
        EXPECT_EQ(page(3)["ResponseList"][last - 1]["M_Subject"].text(), subject);
    }
}

TEST_F(Server, DoesTheSameRequestOnce) {
    const Player player = logIn("phone", 99, "GUEST:phone");
    server_->steer("set Ruby 700");
    const std::string buy =
        "UserService.asmx/DoUserBuy?" + player.session() + "&buyType=1&shopID=31400205";
    EXPECT_EQ(code(buy, "one"), 0);
    EXPECT_EQ(code(buy, "one"), 0);
    EXPECT_EQ(server_->player("Ruby"), "400");
    EXPECT_EQ(code(buy, "two"), 0);
    EXPECT_EQ(server_->player("Ruby"), "100");
    EXPECT_EQ(server_->player("Stone"), "60");
    // Also after the server was started anew.
    start();
    logIn("phone", 99, "GUEST:phone");
    EXPECT_EQ(server_->player("Ruby || ' ' || Stone"), "100 60");
}

TEST_F(Server, ToldToRefuseItDoesNothing) {
    const std::string user = "UserService.asmx/", device = "?platformInfoID=2&deviceID=new";
    ASSERT_TRUE(server_->steer("code 2006"));
    EXPECT_EQ(code(user + "CreateUserInfo" + device), 2006);
    ASSERT_TRUE(server_->steer("heal"));
    EXPECT_EQ(code(user + "GetUserSession" + device), 3);  // nobody plays there yet
    const Player player = logIn("phone", 2, "ada");
    ASSERT_TRUE(server_->steer("code 2006"));
    for (const char* call : {"GetUserSession?deviceID=phone&", "SuspendUserInfo?",
                             "InsertUserAuth?authServiceID=2&authID=bob&"})
        EXPECT_EQ(code(user + call + player.session()), 2006) << call;
    ASSERT_TRUE(server_->steer("heal"));
    EXPECT_EQ(code(user + "GetUserInfoData?" + player.session()), 0);
    EXPECT_EQ(server_->player("DeviceID || (SELECT count(*) FROM auth)"), "phone1");
}

TEST_F(Server, HearsNoPageAndLendsItsToolsOnlyOnceTheyAreOpen) {
    const Player player = logIn("phone", 99, "GUEST:phone");
    const auto status = [&](const std::string& header, engine::HttpRequest::Method method) {
        std::optional<int> status;
        auto* request = engine::HttpRequest::create();
        request->method = method;
        request->url = server_->address() + "/api/account/" + player.id;
        request->headers.push_back(header);
        request->completion = [&](const engine::HttpResponse& response) {
            status = response.status;
        };
        engine::HttpClient::instance().send(request);
        frames::until([&] { return status.has_value(); });
        return status.value_or(0);
    };
    using Method = engine::HttpRequest::Method;
    const std::string device = "DeviceID";
    status("Host: localhost", Method::Delete);
    EXPECT_EQ(server_->player(device), "phone");
    server_->steer("trust");
    for (const char* header :
         {"Host: hedge.example", "Host: 127.0.0.1.hedge.example", "Sec-Fetch-Site: cross-site"})
        EXPECT_EQ(status(header, Method::Delete), 403) << header;
    EXPECT_EQ(server_->player(device), "phone");
    EXPECT_EQ(status("Host: localhost:80", Method::Delete), 200);
    EXPECT_EQ(server_->player(device), "");
}

TEST_F(Server, LeavesOutOnlyAPlayerWhoseFileIsDamaged) {
    const std::string first = logIn("phone", 99, "GUEST:phone").id;
    const std::string second = logIn("other", 99, "GUEST:other").id;
    const std::string file = folder_ / ("players/" + first + ".db");
    server_.reset();
    const std::string whole = engine::files::readText(file);
    std::string torn = whole;
    torn.replace(3 * 4096, 20 * 4096, 20 * 4096, '\0');  // who he is can still be read
    for (const std::string& damaged : {torn, std::string(), std::string(9999, '?')}) {
        folder_.put("players/" + first + ".db", damaged);
        start();
        EXPECT_EQ(logIn("other", 99, "GUEST:other").id, second);
        EXPECT_NE(logIn("phone", 99, "GUEST:phone").id, first);
        server_.reset();
        for (const auto& each : std::filesystem::directory_iterator(folder_ / "players"))
            if (each.path().stem() != second) std::filesystem::remove(each.path());
    }
    // What can't be opened may be whole.
    std::filesystem::create_directory(file);
    EXPECT_THROW(start(), std::runtime_error);
}

TEST_F(Server, AnAccountFollowsItsLogin) {
    const Player guest = logIn("old", 99, "GUEST:old");
    server_->steer("set Nickname Ada");
    // A guest who signs in to a service keeps everything ...
    EXPECT_EQ(logIn("old", 2, "ada").id, guest.id);
    // ... and finds it on another device, where the first one's session ends.
    const Player elsewhere = logIn("new", 2, "ada");
    EXPECT_EQ(elsewhere.id, guest.id);
    EXPECT_EQ(server_->player("Nickname"), "Ada");
    EXPECT_EQ(code("UserService.asmx/GetUserInfoData?" + guest.session()), 10002);
    // Somebody else on the old device is somebody else.
    EXPECT_NE(logIn("old", 2, "bob").id, guest.id);
    EXPECT_EQ(logIn("old", 99, "GUEST:old").id, guest.id);
}
