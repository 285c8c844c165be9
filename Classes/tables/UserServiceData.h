#pragma once

#include "data/Rows.h"

namespace DB {

struct TUserInfoData {
    int64_t PID = 0;
    int8_t PlatformInfoID = 0;
    int LoginCount = 0;
    std::string KeyID;  // what players see as their id; never the session's key
    std::string DeviceID, Nickname, UpdatedAt, CreatedAt;
};

// What the time away is worth, as the server sets it.
struct TOffRewardData {
    int ID = 0, MobRate = 0, CoinRate = 0, KeyDuration = 0, KeyCount = 0;
    int MaxTime = 0;  // minutes that count at most
    std::string Code, RewardBegin = "0", UpdatedAt = "0", CreatedAt = "0";
};

// The player's account. The server's balances become the player's currencies here.
class UserServiceData : public UnitData {
public:
    UserServiceData();
    static UserServiceData* get() { return typed<UserServiceData>(Type::UserServiceData); }
    bool init(TSqliteConnection*) override { return true; }
    void clear() override {}
    void reset() override {}

    TUserInfoData& user() { return user_; }
    const TOffRewardData& offReward() const { return offReward_; }

    // `done` gets the server's code; a new name is the player's when it is 0.
    using Answer = std::function<void(int code)>;
    static void changeLanguage(Answer done);  // to the game's
    static void changeNickname(const std::string& name, Answer done);
    static void request(int action, Answer done);

private:
    int syncUser(const JsonValue& reply);
    int syncNickname(const JsonValue& reply);
    int syncOffReward(const JsonValue& list);
    int syncOffTime(const JsonValue& times);

    TUserInfoData user_;
    TOffRewardData offReward_;
};

}  // namespace DB
