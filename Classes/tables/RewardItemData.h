#pragma once

#include "data/Rows.h"

namespace DB {

// Goods for something the player has done, a limited number of times.
struct TRewardActionData {
    int ID = 0;
    int16_t RewardLimit = 0, RewardCount = 0, Quantity = 0;
    int RewardItemID = 0, ItemCategory = 0;
};

// What the time away was worth.
struct TOfflineRewardData {
    int RewardKey = 0;
    std::string RewardCoin;
    int OffTime = 0;  // minutes
    int RemainTime = 0;
    int RewardRate = 0;  // percent
};

class RewardItemData : public UnitData {
public:
    RewardItemData();
    static RewardItemData* get() { return typed<RewardItemData>(Type::RewardItemData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    void reward(const engine::ValueMap& action);  // {"reward_action_id"}
    // Null when the server refused.
    void claimOffline(const engine::ValueMap& claim, std::function<void(TOfflineRewardData*)> done);

private:
    Rows<TRewardActionData> actions_;
    TOfflineRewardData offline_;
};

// Turns drop codes into goods, and keeps what was won until it is shown.
class DropItemData : public UnitData {
public:
    DropItemData();
    static DropItemData* get() { return typed<DropItemData>(Type::DropItemData); }
    bool init(TSqliteConnection*) override { return true; }
    void clear() override {}
    void reset() override {}
};

}  // namespace DB
