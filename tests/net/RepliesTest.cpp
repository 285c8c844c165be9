// What becomes of the server's answers.
#include "Online.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "data/DataHelper.h"
#include "data/Records.h"
#include "engine/base/Log.h"
#include "support/RawServer.h"

namespace {

using DB::UnitData;
using Request = GameServer::Request;

std::string taken;  // by the tables: " 17 SyncUserHero"

// Stands in for every table, and tells what reaches it.
class Listener : public UnitData {
public:
    explicit Listener(int type) : type_(type) {}
    bool init(DB::TSqliteConnection*) override { return true; }
    void clear() override {}
    void reset() override {}
    void* getData(std::string_view, void*) override { return nullptr; }
    const std::vector<void*>& getList(std::string_view, void*) override {
        static const std::vector<void*> none;
        return none;
    }
    int setData(std::string_view name, void*) override { return hear(name, {}); }
    int setData(std::string_view name, const JsonValue& value) override {
        return hear(name, value);
    }
    int syncData(std::string_view name, const JsonValue& value) override {
        return hear(name, value);
    }

private:
    int hear(std::string_view name, const JsonValue& value) {
        if (type_ == static_cast<int>(Type::ScoreData)) return 0;
        taken += " " + std::to_string(type_) + " " + std::string(name);
        // Every part of it can be read.
        for (const JsonValue& item : value.items())
            for (const auto& [key, member] : item.members())
                read_ += key.size() + member.text().size() + member.size();
        return 0;
    }
    int type_;
    std::size_t read_ = 0;
};

class Replies : public Online {
protected:
    struct Step {
        Request::Type kind;
        std::string tables = "";  // who takes the reply
        engine::ValueMap parameters = {};
        std::shared_ptr<void> data = nullptr;
        int code = 0;
    };

    void SetUp() override {
        for (int type = 0; type < 38; ++type)
            DB::DataFactory::registerMaker(static_cast<UnitData::Type>(type),
                                           [type] { return new Listener(type); });
        Online::SetUp();
    }
    void player(const std::string& change) { ASSERT_TRUE(server_->steer("sql " + change)); }

    // A player who has everything, and a good use of each call that brings something back.
    std::vector<Step> steps() {
        player(
            "UPDATE player SET Ruby = 10000, Stone = 100, DungeonKey = 50, Logoff = Login - 7200; "
            "UPDATE hero SET Lv = 50; UPDATE weapon SET Quantity = 50, BuildUp = 4; "
            "INSERT INTO artifact VALUES(30700001, 1, 4, 50); INSERT INTO goal VALUES(1, 1000000, "
            "5, 0); INSERT INTO action VALUES(1, 0); INSERT INTO bought(Kind, Id, Times) "
            "VALUES(3, 31711001, 1); UPDATE zone SET Clear = 1, ProductTime = now() - 86400");
        session().setLogoffTime(
            server_->player("strftime('%Y-%m-%dT%H:%M:%S', Logoff, 'unixepoch')"));
        quest_.Id = 33100010;
        achievement_.Id = 33200001;
        offer_.Id = 31400205;
        offer_.BuyType = 1;
        letter_->ID = 1;
        const engine::ValueMap sword = {{"Id", "30210101"}, {"Buildup", engine::Value(1u)}};
        const engine::ValueMap stone = {{"Id", 30700001}, {"Buildup", 1}};
        const engine::ValueMap journey = {{"journey_level_id", 42200101}, {"hero_id", 10100001}};
        const engine::ValueMap home = {{"play_id", 1}, {"coin", "100"}};
        return {
            {Request::GetAppVersionData, "", {}, reader_},
            {Request::LoginUser},
            {Request::GetUserAuthList, "", {}, nullptr, 1},
            {Request::WebToken},
            {Request::ChangeUserNickname, " 34 SyncUserNickname", {{"nickname", "A &=é"}}},
            {Request::GetUserNicknameData, " 34 SyncUserNickname"},
            {Request::GetUserInfoData, " 34 SyncUserInfoData"},
            {Request::ChangeLanguageUserInfo},
            {Request::EventBuff, " 3 SyncSystemData"},
            {Request::GetUserHeroList, " 17 SyncUserHero"},
            {Request::GetUserHeroSkinList, " 15 SyncUserHeroSkinList"},
            {Request::GetFormationList, " 17 FormationList"},
            {Request::GetUserWeaponList, " 36 SyncUserWeaponList"},
            {Request::BuildUpUserWeapon, "", sword, item_},
            {Request::UpgradeUserWeapon, "", sword, item_},
            {Request::GetUserArtifactList, " 1 SyncUserData"},
            {Request::BuildUpUserArtifact, "", stone, item_},
            {Request::UpgradeUserArtifact, "", stone, item_},
            {Request::GetUserItemPassiveByUser, " 18 SyncUserData"},
            {Request::BeginUserPlay, " 13 SyncStageRewardList", {}, play(1, 50110001, 1, 10)},
            {Request::GetUserPlayZoneData, "", {}, plays_[0]},
            {Request::GetUserPlayZoneDataByPlay, "", {}, plays_[0]},
            {Request::BeginUserPlay, "", {}, play(2, 1, 41100101, 41100101)},
            {Request::BeginUserPlay, " 2 SyncRewardData", {}, play(3, 21100101, 1, 1)},
            {Request::BeginUserDailyDungeon, " 6 SyncRewardData", {}, play(4, 40220501, 1, 1)},
            {Request::EndUserPlaySimple, "", {}, plays_[0]},
            {Request::EndUserPlaySimple, "", {}, plays_[1]},
            {Request::EndUserPlaySimple, "", {}, plays_[2]},
            {Request::EndUserDailyDungeon, " 6 SyncDailyDungeon", {}, plays_[3]},
            {Request::GetUserDailyDungeon, " 6 SyncDailyDungeon"},
            {Request::GetUserZoneListByUser, " 13 SyncUserZoneList 12 SyncContentState"},
            {Request::GetUserBossList, " 2 SyncBossBattleList"},
            {Request::GetDungeonLevelList, " 8 SyncDungeonLevelList"},
            {Request::GetUserDungeonList, " 8 SyncPlayData"},
            {Request::CreateJourney, " 11 UserPlayData", journey},
            {Request::GetJourney, " 11 UserData 11 UserPlayDataList"},
            {Request::IcmpEndPlayJourney, " 11 UserPlayData", home},
            {Request::GetOffRewardList, " 34 SyncOffRewardDefaultData"},
            {Request::DoUserOffReward, " 23 SyncOfflineReward", {{"rewardCoin", "123456789012"}}},
            {Request::DoUserOffRewardAdvertise},
            {Request::GetUserOffTime, " 34 SyncUserOffTime"},
            {Request::GetUserAchieveList, " 19 SyncUserAchieveList"},
            {Request::DoUserQuestDaily, " 19 SyncQuestReward", {}, share(quest_)},
            {Request::GetUserQuestDailyListAtNow, " 19 SyncQuestAtNow"},
            {Request::DoUserAchieveLevel, " 19 SyncAchievementReward", {}, share(achievement_)},
            {Request::GetUserAchieveLevelList, " 19 SyncUserAchieveLevelList"},
            {Request::DoUserTutorialSkip, " 30 SyncUserHero"},
            {Request::GetUserTutorialList, " 30 SyncUserTutorial"},
            {Request::GetUserFunctionList, " 31 SyncUserData"},
            {Request::GetUserDailyGiftInfo, " 5 SyncUserDailyGiftInfo"},
            {Request::ChangeUserDailyGift, " 5 SyncUserDailyGiftInfo", {{"part.id", 2}}},
            {Request::GetRankEvents, " 20 RankEvents"},
            {Request::GetRankRewards, " 20 SyncRewardList"},
            {Request::GetRankEventDatas,
             " 20 RankEventDataList",
             {{"rank_event_id", 7}, {"group_id", 2}}},
            {Request::GetUserRankEvents, " 20 UserRankEventList"},
            {Request::PostUserRankReward},
            {Request::PostUserRankEventsJoin, " 20 SyncUserRankEventJoin", {{"rank_event_id", 7}}},
            {Request::GetRewardActionList, " 23 RewardAction"},
            {Request::GetUserMessageList, " 35 SyncUserMessageList"},
            {Request::ReadUserMessage,
             " 35 SyncUserMessageContents 35 SyncUserMessageItemList",
             {},
             letter_},
            {Request::ReceiveUserMessage, "", {}, letter_},
            {Request::NoticeList, "", {}, notices_},
            {Request::GetEmergencyNoticeInfoList, " 33 SyncEmergencyNoticeData"},
            {Request::GetShopNormalList, " 28 SyncShopNormalList"},
            {Request::GetShopBoxList, " 28 SyncShopBoxList"},
            {Request::GetUserShopBoxList, " 28 SyncUserShopBoxList"},
            {Request::SelectUserShopBox,
             " 28 SyncDoUserBuyReward",
             {{"BoxID", 31600002}, {"AdvertiseBuy", 0}}},
            {Request::DoUserBuy, " 28 SyncDoUserBuyReward", {}, share(offer_)},
            {Request::GetShopSpecialList, " 28 SyncShopSpecialList"},
            {Request::GetUserShopSpecialList, " 28 SyncUserShopSpecialList"},
            {Request::GetShopDailyListByUser, " 28 SyncDailyItems"},
            {Request::GetUserShopDailyListByUser, " 28 SyncUserDailyRecord"},
            {Request::GetUserFactoryList, " 21 SyncUserFactoryList"},
            {Request::GetAdvertiseRewardList, " 0 SyncGetAdvertiseDataList"},
            {Request::GetUserAdvertiseRewardByUser, " 0 SyncGetUserAdvertiseRewardData"},
        };
    }

    std::shared_ptr<DB::TUserPlayData> play(int8_t type, int64_t target, int begin, int end) {
        auto made = std::make_shared<DB::TUserPlayData>();
        made->PlayType = type;
        made->PlayTarget = target;
        made->BeginValue = begin;
        made->EndValue = end;
        made->PlayResult = made->EndCount = made->StageCount = 1;
        plays_.push_back(made);
        return made;
    }
    template <class Record>
    static std::shared_ptr<void> share(const Record& of) {
        return std::make_shared<Record>(of);
    }

    std::vector<std::shared_ptr<DB::TUserPlayData>> plays_;
    DB::TQuestDailyData quest_;
    DB::TQuestAchievementData achievement_;
    DB::TShopItemData offer_;
    std::shared_ptr<DB::TItemData> item_ = std::make_shared<DB::TItemData>();
    std::shared_ptr<DB::TUserMessageData> letter_ = std::make_shared<DB::TUserMessageData>();
    std::shared_ptr<std::vector<DB::TNoticeData>> notices_ =
        std::make_shared<std::vector<DB::TNoticeData>>();
    int versions_ = 0;
    std::shared_ptr<void> reader_ = std::make_shared<GameServer::VersionReader>(
        [this](const JsonValue& version) { versions_ += version["VersionCode"].isText(); });
};

TEST_F(Replies, ReachTheirTables) {
    logIn();
    for (const Step& step : steps()) {
        SCOPED_TRACE("kind " + std::to_string(step.kind));
        taken.clear();
        EXPECT_EQ(call(step.kind, step.parameters, step.data), step.code);
        EXPECT_EQ(taken, step.tables);
        if (step.kind == Request::UpgradeUserWeapon) {
            EXPECT_EQ(item_->Id, 30210101);
            EXPECT_EQ(item_->WeaponNum, 1);
            EXPECT_EQ(item_->Quantity, 49);
            EXPECT_EQ(item_->Grade, 2);
            EXPECT_EQ(item_->BuildUp, 5);
        }
    }
    EXPECT_EQ(versions_, 1);
    EXPECT_EQ(plays_[0]->ServerTarget, 50110001);
    EXPECT_EQ(plays_[0]->Sections.size(), 10u);  // each question has the whole answer
    EXPECT_TRUE(letter_->M_Receive);
    EXPECT_EQ(notices_->size(), 1u);
}

// Each call is asked again and again; the server gives the answer that it gave, but spoiled.
TEST_F(Replies, MayBeRubbish) {
    logIn();
    const engine::log::Capture log;
    const char* wanted = std::getenv("FUZZ_ROUNDS");  // for a longer look
    const int rounds = wanted ? std::atoi(wanted) : 15;
    const std::string key = session().getAuthSession(), token = session().getWebToken();
    for (const Step& step : steps()) {
        SCOPED_TRACE("kind " + std::to_string(step.kind));
        const engine::Ref<GameServer::HttpData> request =
            GameServer::HttpFactory::create(step.kind);
        ASSERT_EQ(call(request, step.parameters, step.data), step.code);
        for (int round = 0; round < rounds; ++round) {
            server_->steer("rubbish " + std::to_string(step.kind * 1000 + round));
            EXPECT_NE(call(request, step.parameters, step.data), kSilence);
        }
        server_->steer("heal");
        session().setAuthSession(key);
        session().setWebToken(token);
        // The good answer still gets through, and puts right what it fills.
        EXPECT_EQ(call(request, step.parameters, step.data), step.code);
    }
    // Who the player is stays between the game and its server.
    for (const std::string& secret : {key, token, std::string("device-7")})
        EXPECT_FALSE(log.contains(secret));
}

TEST_F(Replies, EndInOneCode) {
    const struct {
        std::string reply;  // a body, or a status line
        int code;
        std::string tables = "";
    } cases[] = {
        {R"({"ResultCode":0})", 0},
        {R"({"ResultCode":0,"ResponseList":[{}]})", 0},  // without a reference
        {R"({"ResultCode":7,"ResultReference":null,"ResponseList":[{}]})", 7, " 17 SyncUserHero"},
        {R"({"ResultCode":0,"ResultReference":"","ResponseList":{}})", 0},
        {R"({"ResultCode":12,"ResultReference":"","ResponseList":[{}]})", 12},
        {R"({"ResultCode":"0","ResultReference":"","ResponseList":[{}]})", -1},
        {R"({"ResultReference":"","ResponseList":[{}]})", -1},
        {R"({"ResultCode":0} x)", -1},
        {std::string("{\"ResultCode\":0}\0 x", 19), 0},
        {"[]", -1},
        {"", -1},
        {"HTTP/1.1 503 No\r\nContent-Length: 0\r\n\r\n", -1},
        {"HTTP/1.1 200 OK\r\nContent-Length: 99\r\n\r\n{", -1},
        // An announcement and a server that closes change no code.
        {R"({"ResultCode":7,"EventState":111})", 7},
        {R"({"ResultCode":2006,"EventState":111})", 2006},
        {R"({"ResultCode":0,"EventState":222})", 0},
        {R"({"ResultCode":10002,"EventState":111})", kSilence},
        {R"({"ResultCode":3008})", kSilence},
        {R"({"ResultCode":10002})", kSilence},
        {R"({"ResultCode":10003})", kSilence},
    };
    std::string next;
    RawServer server(
        [&](const std::string&) { return next.starts_with("HTTP") ? next : reply(next); });
    GameServer::setBaseAddress(0, server.url(""));
    for (const auto& each : cases) {
        taken.clear();
        next = each.reply;
        EXPECT_EQ(call(Request::GetUserHeroList), each.code) << each.reply;
        EXPECT_EQ(taken, each.tables) << each.reply;
    }
}

TEST_F(Replies, DoNotComeToWhatWasNeverSent) {
    logIn();
    const std::size_t before = server_->seen().size();
    EXPECT_EQ(call(Request::BuildUpUserWeapon, {{"Id", 1}}), -1);
    EXPECT_EQ(call(Request::DoUserBuy), -1);
    EXPECT_EQ(call(Request::ReadUserMessage), -1);
    EXPECT_EQ(call(Request::BeginUserPlay, {}, play(9, 1, 1, 1)), -1);
    EXPECT_EQ(call(Request::DoUserOffReward), -1);
    for (const int silent : {0, 5, 7, 48, 77, 9999, -5})
        EXPECT_EQ(call(static_cast<Request::Type>(silent)), kSilence) << silent;
    AuthController::getInstance()->setAuthType(0);
    EXPECT_EQ(call(Request::GetUserAuthList), -1);
    EXPECT_EQ(call(Request::InsertUserAuth), -1);
    EXPECT_EQ(server_->seen().size(), before);
}

}  // namespace
