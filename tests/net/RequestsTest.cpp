// Every call as the server sees it.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <optional>
#include <random>

#include "app/AuthController.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "app/ServerAddress.h"
#include "data/DataHelper.h"
#include "data/Records.h"
#include "engine/app/TaskPool.h"
#include "engine/files/Settings.h"
#include "engine/net/HttpClient.h"
#include "engine/platform/JavaBridge.h"
#include "net/HttpSession.h"
#include "net/Requests.h"
#include "net/ServerManager.h"
#include "platform/Accounts.h"
#include "platform/JavaClasses.h"
#include "server/GameServer.h"
#include "support/Folder.h"
#include "support/Frames.h"
#include "support/GameContent.h"
#include "support/RawServer.h"
#include "tables/HeroData.h"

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

const engine::ValueMap kParameters{{"Id", 11},
                                   {"Buildup", 2},
                                   {"Lv", 3},
                                   {"Active", 0},
                                   {"PositionId", 4},
                                   {"SkillSlotNum", 5},
                                   {"HeroID", 6},
                                   {"SkinNum", 7},
                                   {"nickname", "a b&c"},
                                   {"coupon", "x/y"},
                                   {"page", 0},
                                   {"requestActionID", 8},
                                   {"indexes", "1,2"},
                                   {"tutorialNum", 9},
                                   {"rewardCoin", "123456789012345678901234567890"},
                                   {"FunctionType", 1},
                                   {"FunctionState", 0},
                                   {"part.id", 2},
                                   {"rank_event_id", 12},
                                   {"group_id", 13},
                                   {"BoxID", 14},
                                   {"AdvertiseBuy", 1},
                                   {"ItemCategory", 3993},
                                   {"play.type", 15},
                                   {"ContentID", 16},
                                   {"reward_action_id", 17},
                                   {"journey_level_id", 18},
                                   {"hero_id", 19},
                                   {"play_id", 20},
                                   {"coin", "100"},
                                   {"id", "person"},
                                   {"name", "Ada \"A\""},
                                   {"email", ""},
                                   {"gender", ""},
                                   {"birthday", ""},
                                   {"location", ""}};

// Kind; B = names the player by the web token, F = a form, J = JSON; what the server is asked;
// body.
constexpr struct {
    int kind;
    const char *marks, *line, *body;
} kCalls[] = {
    // clang-format off
{1, "", "GET /UserService.asmx/ConnectionCheck", R"()"},
{2, "", "GET /Resource.asmx/GetServerTime?targetCode=2", R"()"},
{3, "", "GET /Resource.asmx/GetAppVersionDataByPlatformLatest?platformInfoID=2", R"()"},
{4, "F", "POST /UserService.asmx/CreateUserInfo", R"(userKey=key&platformInfoID=2&deviceID=device-1&languageID=0)"},
{6, "", "GET /UserService.asmx/LoginUser?userKey=key&userID=7", R"()"},
{8, "", "GET /UserService.asmx/GetUserSession?platformInfoID=2&deviceID=device-1", R"()"},
{9, "", "GET /UserService.asmx/GetUserAuthListByUser?userKey=key&userID=7", R"()"},
{10, "", "GET /UserService.asmx/GetUserZoneListByUser?userKey=key&userID=7", R"()"},
{11, "", "GET /UserService.asmx/ChangeUserNickname?userKey=key&userID=7&nickname=a%20b%26c", R"()"},
{12, "", "GET /UserService.asmx/GetUserNicknameData?userKey=key&userID=7", R"()"},
{13, "", "GET /Resource.asmx/GetOffRewardList?userKey=key&userID=7", R"()"},
{14, "", "GET /UserService.asmx/GetUserOffTime?userKey=key&userID=7", R"()"},
{15, "", "GET /UserService.asmx/DoUserRequest?userKey=key&userID=7&requestActionID=8", R"()"},
{16, "", "GET /Resource.asmx/GetDungeonLevelList?userKey=key&userID=7", R"()"},
{17, "", "GET /UserService.asmx/GetUserDungeonListByUser?userKey=key&userID=7", R"()"},
{18, "", "GET /UserService.asmx/GetUserSystemBuff?userKey=key&userID=7", R"()"},
{19, "", "GET /UserService.asmx/GetUserMessageListByUser?userKey=key&userID=7&pageNum=0", R"()"},
{20, "", "GET /UserService.asmx/ReadUserMessage?userKey=key&userID=7&messageID=5000000001", R"()"},
{21, "", "GET /UserService.asmx/ReceiveUserMessage?userKey=key&userID=7&messageID=5000000001", R"()"},
{22, "", "GET /UserService.asmx/DeleteUserMessage?userKey=key&userID=7&messageID=5000000001", R"()"},
{23, "", "GET /UserService.asmx/DeleteUserMessageSelect?userKey=key&userID=7&messageID=0&messageIDList=1,2", R"()"},
{24, "", "GET /UserService.asmx/DeleteUserMessageAll?userKey=key&userID=7", R"()"},
{25, "", "GET /Resource.asmx/GetNoticeInfoListAtNowByUser?userID=7", R"()"},
{26, "", "GET /UserService.asmx/GetUserInfoData?userKey=key&userID=7", R"()"},
{27, "", "GET /UserService.asmx/GetUserHeroListByUser?userKey=key&userID=7", R"()"},
{28, "", "GET /UserService.asmx/BuildUpUserHero?userKey=key&userID=7&heroID=11&upCount=2", R"()"},
{29, "", "GET /UserService.asmx/BuildDownUserHero?userKey=key&userID=7&heroID=11", R"()"},
{30, "", "GET /UserService.asmx/LevelUpUserHero?userKey=key&userID=7&heroID=11&upCount=3", R"()"},
{31, "", "GET /UserService.asmx/LevelUpUserHeroByCoin?userKey=key&userID=7&heroID=11&upCount=3&rentCoin=0", R"()"},
{32, "", "GET /UserService.asmx/ChangeStateUserHero?userKey=key&userID=7&heroID=11&activeState=1&positionID=4", R"()"},
{33, "F", "POST /UserService.asmx/ChangeStateUserHeroAll", R"(userKey=key&userID=7&userHeroStatesList=[{"ID":0,"UserID":7,"HeroID":10100001,"ActiveState":1,"PositionID":1},{"ID":0,"UserID":7,"HeroID":10100002,"ActiveState":1,"PositionID":2},{"ID":0,"UserID":7,"HeroID":10100003,"ActiveState":1,"PositionID":3},{"ID":0,"UserID":7,"HeroID":10100004,"ActiveState":1,"PositionID":0},{"ID":0,"UserID":7,"HeroID":10100005,"ActiveState":1,"PositionID":0},{"ID":0,"UserID":7,"HeroID":10100006,"ActiveState":1,"PositionID":0}])"},
{34, "F", "POST /UserService.asmx/ChangeUserHeroSkillSlotNum", R"(userKey=key&userID=7&heroID=11&skillSlotNum=5)"},
{35, "F", "POST /UserService.asmx/ChangeUserHeroSkinNum", R"(userKey=key&userID=7&heroID=6&skinNum=7)"},
{36, "", "GET /UserService.asmx/ChangeLanguageUserInfo?userKey=key&userID=7&languageID=0", R"()"},
{37, "", "GET /UserService.asmx/GetUserDailyGiftInfo?userKey=key&userID=7", R"()"},
{38, "", "GET /UserService.asmx/ChangeUserDailyGift?userKey=key&userID=7&partID=2", R"()"},
{39, "", "GET /UserService.asmx/DoUserDailyGift?userKey=key&userID=7", R"()"},
{40, "", "GET /UserService.asmx/GetUserWeaponListByUser?userKey=key&userID=7", R"()"},
{41, "", "GET /UserService.asmx/BuildUpUserWeapon?userKey=key&userID=7&weaponID=11&buildUpCount=2", R"()"},
{42, "", "GET /UserService.asmx/UpgradeUserWeapon?userKey=key&userID=7&weaponID=11", R"()"},
{43, "", "GET /UserService.asmx/GetUserArtifactListByUser?userKey=key&userID=7", R"()"},
{44, "", "GET /UserService.asmx/BuildUpUserArtifact?userKey=key&userID=7&artifactID=11&buildUpCount=2", R"()"},
{45, "", "GET /UserService.asmx/UpgradeUserArtifact?userKey=key&userID=7&artifactID=11", R"()"},
{46, "", "GET /UserService.asmx/InsertUserAuth?userKey=key&userID=7&authServiceID=99&authID=GUEST%3Adevice-1&authToken=GUEST%3Adevice-1&nickname=&profileURL=none", R"()"},
{47, "", "GET /UserService.asmx/InsertUserAuth?userKey=key&userID=7&authServiceID=99&authID=GUEST%3Adevice-1&authToken=GUEST%3Adevice-1&nickname=&profileURL=none", R"()"},
{49, "", "GET /UserService.asmx/SwapUserInfoBykey?userKey=key&userID=7&keyID=", R"()"},
{50, "", "GET /UserService.asmx/SwapUserInfoByAuth?userKey=key&userID=7&authServiceID=99&authID=GUEST%3Adevice-1", R"()"},
{51, "", "GET /UserService.asmx/SuspendUserInfo?userKey=key&userID=7", R"()"},
{52, "", "GET /UserService.asmx/DoUseCouponByUser?userKey=key&userID=7&couponCode=x%2Fy", R"()"},
{53, "", "GET /UserService.asmx/DoUserTutorial?userKey=key&userID=7&tutorialNum=9", R"()"},
{54, "", "GET /UserService.asmx/DoUserTutorialSkip?userKey=key&userID=7", R"()"},
{55, "", "GET /UserService.asmx/GetUserTutorialListByUser?userKey=key&userID=7", R"()"},
{56, "", "GET /PlayService.asmx/BeginUserPlay?userKey=key&userID=7&playType=3&playTarget=21100101&beginValue=2&endValue=2", R"()"},
{57, "", "GET /PlayService.asmx/EndUserPlay?userKey=key&userID=7&userPlayID=&playResult=&endValue=&playData=", R"()"},
{58, "F", "POST /PlayService.asmx/EndUserPlaySimple", R"(userKey=key&userID=7&userPlayID=5000000002&playResult=1&endValue=3&playData={"StageCount":2,"NormalMob":0,"EliteMob":0,"BossMob":0,"Key":0,"Coin":"0","MaxDamage":"0","PlayTime":41})"},
{59, "", "GET /PlayService.asmx/GetUserPlayZoneData?userKey=key&userID=7&targetID=5000000003", R"()"},
{60, "", "GET /PlayService.asmx/GetUserPlayZoneDataByPlay?userKey=key&userID=7&userPlayID=5000000002", R"()"},
{61, "", "GET /UserService.asmx/GetUserBossListByUser?userKey=key&userID=7", R"()"},
{62, "", "GET /UserService.asmx/GetUserFunctionListByUser?userKey=key&userID=7", R"()"},
{63, "", "GET /UserService.asmx/ChangeUserFunctionState?userKey=key&userID=7&functionType=1&functionState=0", R"()"},
{64, "F", "POST /UserService.asmx/DoUserOffReward", R"(userKey=key&userID=7&logoff=2025-03-07T09:00:00&rewardCoin=123456789012345678901234567890)"},
{65, "", "GET /UserService.asmx/DoUserOffRewardAdvertise?userKey=key&userID=7", R"()"},
{66, "", "GET /Resource.asmx/GetNoticeInfoListAtNowByUserEmergency?userKey=key&userID=7", R"()"},
{67, "", "GET /UserService.asmx/GetUserAchieveListByUser?userKey=key&userID=7", R"()"},
{68, "", "GET /UserService.asmx/DoUserQuestDaily?userKey=key&userID=7&questDailyID=33100001", R"()"},
{69, "", "GET /UserService.asmx/GetUserQuestDailyListAtNow?userKey=key&userID=7", R"()"},
{70, "", "GET /UserService.asmx/GetUserAchieveLevelListByUser?userKey=key&userID=7", R"()"},
{71, "", "GET /UserService.asmx/DoUserAchieveLevelToAchieve?userKey=key&userID=7&achieveID=33200001&difficulty=1", R"()"},
{72, "", "GET /Resource.asmx/GetShopNormalList", R"()"},
{73, "", "GET /Resource.asmx/GetShopBoxList", R"()"},
{74, "", "GET /UserService.asmx/GetUserShopBoxListByUser?userKey=key&userID=7", R"()"},
{75, "", "GET /UserService.asmx/SelectUserShopBox?userKey=key&userID=7&boxID=14&advertiseBuy=1", R"()"},
{76, "", "GET /UserService.asmx/DoUserBuy?userKey=key&userID=7&buyType=1&shopID=31400205", R"()"},
{78, "F", "POST /UserService.asmx/RecordUserAdvertise", R"(userKey=key&userID=7&advertiseID=15)"},
{79, "", "GET /UserService.asmx/GetShopSpecialListByUser?userKey=key&userID=7", R"()"},
{80, "", "GET /UserService.asmx/GetUserSpecialListByUser?userKey=key&userID=7", R"()"},
{81, "", "GET /Resource.asmx/GetShopDailyListByUser?userKey=key&userID=7", R"()"},
{82, "", "GET /UserService.asmx/GetUserShopDailyListByUser?userKey=key&userID=7", R"()"},
{83, "", "GET /UserService.asmx/GetUserFactoryListByUser?userKey=key&userID=7", R"()"},
{84, "", "GET /UserService.asmx/CollectUserFactoryByCategory?userKey=key&userID=7&itemCategory=3993", R"()"},
{85, "", "GET /UserService.asmx/GetUserHeroSkinListByUser?userKey=key&userID=7", R"()"},
{86, "", "GET /Resource.asmx/GetAdvertiseRewardList", R"()"},
{87, "", "GET /UserService.asmx/GetUserAdvertiseRewardByUser?userKey=key&userID=7", R"()"},
{88, "", "GET /UserService.asmx/GetUserItemPassiveByUser?userKey=key&userID=7", R"()"},
{89, "", "GET /UserService.asmx/BuildUpUserPassive?userKey=key&userID=7&passiveID=11", R"()"},
{90, "", "GET /UserService.asmx/DoUserTermsAgreed?userKey=key&userID=7", R"()"},
{91, "", "GET /v1/api/webtoken?userKey=key&userID=7", R"()"},
{92, "B", "GET /v1/api/events/buff", R"()"},
{93, "B", "GET /v1/api/users/dungeon/daily", R"()"},
{94, "BF", "POST /v1/api/users/beginplay", R"(playType=4&playTarget=21100101&beginValue=1&endValue=1)"},
{95, "BF", "POST /v1/api/users/endplay", R"(userPlayID=5000000002&playResult=1&endValue=1&playData={"StageCount":1,"NormalMob":0,"EliteMob":0,"BossMob":0,"Key":0,"Coin":"0","MaxDamage":"0","PlayTime":41})"},
{96, "B", "GET /v1/api/users/facebook/graph/person", R"()"},
{97, "BJ", "POST /v1/api/users/facebook/graph/person", R"({"Name":"Ada \"A\"","Email":"","Gender":"","Birthday":"","Location":""})"},
{98, "B", "GET /v1/api/users/formations/16", R"()"},
{99, "B", "GET /v1/api/users/formations", R"()"},
{100, "BJ", "POST /v1/api/users/formations/10000001", R"([{"HeroID":10100001,"ActiveState":2,"PositionID":1,"SkillSlotNum":0},{"HeroID":10100002,"ActiveState":1,"PositionID":0,"SkillSlotNum":3}])"},
{101, "B", "GET /v1/api/users/rewards/actions/17", R"()"},
{102, "B", "GET /v1/api/users/rewards/actions", R"()"},
{103, "B", "POST /v1/api/users/rewards/actions/17", R"()"},
{104, "B", "GET /v1/api/users/journeys", R"()"},
{105, "B", "POST /v1/api/users/journeys/18/heroes/19", R"()"},
{106, "B", "PUT /v1/api/users/journeys/20/coin/100", R"()"},
{107, "B", "PUT /v1/api/users/journeys/icmp/20/coin/100", R"()"},
{108, "", "GET /v2/api/Resource/RankEvents/", R"()"},
{109, "", "GET /v2/api/Resource/RankRewards/", R"()"},
{110, "", "GET /v2/api/Resource/RankEventDatas/12/13", R"()"},
{111, "", "GET /v2/api/User/RankEvents/7", R"()"},
{112, "", "POST /v2/api/User/RankReward", R"()"},
{113, "", "POST /v2/api/User/RankEvents/join/7/12", R"()"},
    // clang-format on
};

class Requests : public testing::Test {
protected:
    void SetUp() override {
        engine::clock::startStepped(1'741'341'600);
        ASSERT_TRUE(openGameContent(BUILD_DIR "/content", folder_.path()));
        ASSERT_TRUE(DB::DataHelper::getInstance()->initialize(nullptr));
        GameServer::registerRequests();
        registerAccounts();
        engine::java::provide(java_class::deviceInfo(), "getUUID", "()Ljava/lang/String;",
                              [](const auto&) { return std::string("device-1"); });
        AuthController::getInstance()->setAuthType(99);
        server_.emplace(server::GameServer::Options{folder_ / "players",
                                                    BUILD_DIR "/content/data/gamedata.db",
                                                    BUILD_DIR "/server/serverdata.db",
                                                    0,
                                                    {}});
        use(server_->address());
    }
    void TearDown() override { engine::HttpClient::instance().shutDown(); }

    static void use(const std::string& address) {
        for (const int region : {0, 1}) GameServer::setBaseAddress(region, address);
    }
    // The code that the caller gets; nothing when it is never called back.
    static std::optional<int> send(int kind) {
        auto code = std::make_shared<std::optional<int>>();
        ServerManager::getInstance()->sendServer(
            static_cast<Request::Type>(kind), [code](int given) { *code = given; }, dataOf(kind),
            kParameters, true);
        frames::until([&] {
            return *code ||
                   engine::HttpClient::instance().pending() + engine::tasks::pending() == 0;
        });
        return *code;
    }

    Folder folder_;
    std::optional<server::GameServer> server_;
};

}  // namespace

TEST_F(Requests, AskTheServerInItsOwnWords) {
    server_->steer("code 0");
    auto& session = *GameServer::HttpSession::getInstance();
    std::size_t next = 0;
    for (int kind = 1; kind <= 113; ++kind) {
        session.setAuthSession("key");
        session.setUserPID(7);
        session.setWebToken("token");
        session.setLogoffTime("2025-03-07T09:00:00");
        const std::size_t before = server_->seen().size();
        send(kind);
        const auto all = server_->seen();
        for (std::size_t i = before; i < all.size(); ++i) {
            std::string marks;
            for (const auto& [name, value] : all[i].headers) {
                if (name == "Authorization") marks += value == "Bearer token" ? "B" : "?";
                if (name == "Content-Type")
                    marks += value.find("json") != std::string::npos ? "J" : "F";
            }
            std::sort(marks.begin(), marks.end());  // headers come in any order
            ASSERT_LT(next, std::size(kCalls));
            const auto& wanted = kCalls[next++];
            EXPECT_EQ(wanted.kind, kind);
            EXPECT_EQ(wanted.marks, marks) << kind;
            EXPECT_EQ(wanted.line, all[i].method + " " + all[i].target);
            EXPECT_EQ(wanted.body, all[i].body) << kind;
        }
    }
    EXPECT_EQ(next, std::size(kCalls));
}

// Whatever a server answers: a code, a line in the log, and whole tables.
TEST_F(Requests, SurviveAnyAnswer) {
    // Good answers for a player of the server, by kind.
    for (const int kind : {4, 8, 46, 8, 6, 91}) ASSERT_TRUE(send(kind)) << kind;
    const auto& session = *GameServer::HttpSession::getInstance();
    std::map<int, std::string> good;
    for (const auto& call : kCalls) {
        const std::string line = call.line;
        if (line.rfind("GET ", 0) != 0) continue;
        auto* request = engine::HttpRequest::create();
        request->url = server_->address() + line.substr(4);
        const auto fill = [&](const std::string& what, const std::string& value) {
            if (const auto at = request->url.find(what); at != std::string::npos)
                request->url.replace(at, what.size(), value);
        };
        fill("userKey=key", "userKey=" + session.getAuthSession());
        fill("userID=7", "userID=" + std::to_string(session.getUserPID()));
        request->headers = {"Authorization: Bearer " + session.getWebToken()};
        request->completion = [&good, kind = call.kind](const engine::HttpResponse& response) {
            good[kind] = response.body;
        };
        engine::HttpClient::instance().send(request);
        frames::until([&] { return good.contains(call.kind); });
    }
    ASSERT_GT(good.size(), 70u);

    const char* wanted = std::getenv("FUZZ_ROUNDS");  // for a longer look
    const int rounds = wanted ? std::atoi(wanted) : 12;
    std::mt19937 chance(6);
    std::string answer;
    RawServer other([&](const std::string&) { return reply(answer); });
    use(other.url(""));
    const char* const values[] = {"null",
                                  "{}",
                                  "[]",
                                  "-1",
                                  "1e300",
                                  "\"\"",
                                  "true",
                                  "[[[[[[[[]]]]]]]]",
                                  "99999999999999999999"};
    for (const auto& [kind, body] : good)
        for (int round = 0; round < rounds; ++round) {
            answer = body;
            if (round % 3 == 0 && !answer.empty()) {
                answer.resize(chance() % answer.size());
            } else if (round % 3 == 1) {
                for (int i = 0; i < 3; ++i)
                    answer[chance() % answer.size()] = static_cast<char>(chance());
            } else if (const auto at = answer.find(':', chance() % answer.size());
                       at != std::string::npos) {
                const auto end = answer.find_first_of(",}", at);
                answer.replace(at + 1, end - at - 1, values[chance() % std::size(values)]);
            }
            send(kind);
        }
    EXPECT_EQ(DB::HeroData::get()->heroes().size(), 6u);
    for (const DB::THeroData* hero : DB::HeroData::get()->heroes())
        EXPECT_EQ(DB::HeroData::get()->hero(hero->Id), hero);
}
