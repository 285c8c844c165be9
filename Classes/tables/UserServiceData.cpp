/*
 * Turns the server's replies about the account into local state. The sync handlers fill `user_`
 * and `offReward_`, pass balances to `GameController` and login times to the HTTP session, and the
 * getters hand out the two records. The static methods send the player's wishes and give back a
 * code. A change of nickname may need a second request, whose reply runs through the nickname
 * handler before the names are compared.
 */
#include "tables/UserServiceData.h"

#include <cstdio>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "data/Goods.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "net/HttpSession.h"
#include "net/ServerManager.h"

using GameServer::Request;

namespace DB {

UserServiceData::UserServiceData() {
    // Both getters hand out the same record, which lives as long as the table. Its fields come
    // from different replies, so the nickname can still be empty when the rest is there.
    UnitData::get<TUserInfoData>("GetUserInfo", [this] { return &user_; });
    UnitData::get<TUserInfoData>("GetUserNickname", [this] { return &user_; });
    UnitData::get<TOffRewardData>("GetOffRewardData", [this] { return &offReward_; });
    callbackByMap("ChangeUserLanguage",
                  [](engine::ValueMap, Done done) { changeLanguage(codeTo(done, "ReturnCode")); });
    callbackByMap("ChangeUserNickname", [](engine::ValueMap wanted, Done done) {
        changeNickname(wanted.at("nickname").asString(), codeTo(done, "ReturnCode"));
    });
    callbackByMap("DoUserRequest", [](engine::ValueMap wanted, Done done) {
        request(need(wanted, "requestActionID"), codeTo(done, "ReturnCode"));
    });
    sync("SyncUserInfoData", [this](const JsonValue& reply) { return syncUser(reply); });
    sync("SyncUserNickname", [this](const JsonValue& reply) { return syncNickname(reply); });
    sync("SyncOffRewardDefaultData", [this](const JsonValue& list) { return syncOffReward(list); });
    sync("SyncUserOffTime", [this](const JsonValue& times) { return syncOffTime(times); });
}

void UserServiceData::changeLanguage(Answer done) {
    ServerManager::getInstance()->sendServer(Request::ChangeLanguageUserInfo, std::move(done));
}
// The server's own trouble doesn't say whether he has the name; his name does.
void UserServiceData::changeNickname(const std::string& name, Answer done) {
    ServerManager::getInstance()->sendServer(
        Request::ChangeUserNickname,
        [name, done = std::move(done)](int code) {
            // Codes up to 9, and those that `isAnswered` accepts, are final and go straight to
            // `done`. Another one, such as 12 when `isAnswered` turns it down, leaves it open
            // whether the name was changed.
            if (code <= 9 || ServerManager::isAnswered(code)) return done(code);
            // This request's own code is ignored, as the stored name tells enough. Asked for "Rex"
            // with a first code of 12, `done` gets 0 if the stored name is now "Rex", else the 12.
            // The lambda copies `name`, `done` and `code`, since the outer answer has ended by the
            // time it runs.
            ServerManager::getInstance()->sendServer(Request::GetUserNicknameData, [=](int) {
                done(get()->user().Nickname == name ? 0 : code);
            });
        },
        nullptr, {{"nickname", name}});
}
// When the way is paid for and nobody hears of it, because the game was killed, the next one is
// free.
void UserServiceData::request(int action, Answer done) {
    // The claim is for one way stone with the action as its item id, and the same action goes to
    // the server as a parameter. `Grants::Caller` is passed as in the mailbox, where `done` does
    // the granting.
    ServerManager::getInstance()->claim(Request::DoUserRequest, {{goods::kWayStone, action, 1}},
                                        std::move(done), nullptr, {{"requestActionID", action}},
                                        ServerManager::Grants::Caller);
}

int UserServiceData::syncUser(const JsonValue& reply) {
    // Anything but an object leaves the balances and the account as they were.
    if (!reply.isObject()) return 0;
    GameController& game = *GameController::getInstance();
    game.setProperty(property::kRuby, reply["Ruby"].integer());
    game.setProperty(property::kDungeonKey, reply["KeyCount"].integer());
    // A balance sent as text is handed on as text, with all its digits; one sent as a number goes
    // through 64 bits.
    game.setProperty(property::kBuildStone, reply["StoneCount"].integer());
    // Coins outgrow every number; a reply without them changes none.
    if (const JsonValue coin = reply["Coin"]; coin.isText())
        game.setProperty(property::kCoin, coin.text());
    else if (coin.isNumber())
        game.setProperty(property::kCoin, coin.integer64());
    // Posted after all the balances are set, so that a listener doesn't read new rubies beside old
    // coins.
    events::post(events::updateAllProperty);

    // The nickname and `UpdatedAt` are not touched here; they belong to `syncNickname`.
    user_.PID = reply["PID"].integer64();
    user_.PlatformInfoID = static_cast<int8_t>(reply["PlatformInfoID"].integer());
    user_.KeyID = reply["KeyID"].text();
    user_.DeviceID = reply["DeviceID"].text();
    user_.LoginCount = reply["LoginCount"].integer();
    user_.CreatedAt = reply["CreatedAt"].text();
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    // Shortens the time to its day, with month and day padded: month 3 becomes "03". What follows
    // the seconds is ignored. Unless all six numbers are read, the text stays as it came.
    if (std::sscanf(user_.CreatedAt.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d", &year, &month, &day, &hour,
                    &minute, &second) == 6)
        user_.CreatedAt = engine::format("%d-%02d-%02d", year, month, day);
    // A reply without a login time as text keeps the one that the session has.
    if (const JsonValue login = reply["UserLogin"]; login.isText())
        GameServer::HttpSession::getInstance()->setLoginTime(login.text());
    return 0;
}

int UserServiceData::syncNickname(const JsonValue& reply) {
    user_.Nickname = reply["Nickname"].text();
    user_.UpdatedAt = reply["UpdatedAt"].text();
    // Runs for every nickname reply, so also for the one with which `changeNickname` checks its
    // result.
    engine::settings::setInt(
        setting::kChangeNicknameCooltime,
        static_cast<int>(TimeManager::getInstance()->getTimeStamp(user_.UpdatedAt)));
    return 0;
}

int UserServiceData::syncOffReward(const JsonValue& list) {
    // Each entry replaces the whole record, so the last one counts and an empty list keeps the old
    // values. The values are matched by position and must stay in the order of the fields of
    // `TOffRewardData`.
    for (const JsonValue& entry : list.items())
        offReward_ = {entry["ID"].integer(),        entry["MobRate"].integer(),
                      entry["CoinRate"].integer(),  entry["KeyDuration"].integer(),
                      entry["KeyCount"].integer(),  entry["MaxTime"].integer(),
                      entry["Code"].text(),         entry["RewardBegin"].text("0"),
                      entry["UpdatedAt"].text("0"), entry["CreatedAt"].text("0")};
    return 0;
}

// [.., .., when the player left, when the player came back]
int UserServiceData::syncOffTime(const JsonValue& times) {
    // All is checked before anything is stored: a shorter list or a time that isn't text gives -1
    // and leaves both session times alone.
    if (!times.isArray() || times.size() < 4 || !times[2].isText() || !times[3].isText()) return -1;
    GameServer::HttpSession::getInstance()->setLogoffTime(times[2].text());
    GameServer::HttpSession::getInstance()->setLoginTime(times[3].text());
    const TimeManager& time = *TimeManager::getInstance();
    // The link may be unset, and then only the session learns the times. Otherwise it gets leaving
    // first, return second.
    if (const auto& tell = Links::get().setTimeAway)
        tell(time.getTimeStamp(times[2].text()), time.getTimeStamp(times[3].text()));
    return 0;
}

}  // namespace DB
