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
    int Times = 1;       // 2 = a video has doubled the coins

    BigInteger coins() const { return BigInteger(RewardCoin) * RewardRate / 100; }  // once
    BigInteger keys() const { return BigInteger(RewardKey) * RewardRate / 100; }
};

// Goods for what the player has done, or for his time away.
class RewardItemData : public UnitData {
public:
    RewardItemData();
    static RewardItemData* get() { return typed<RewardItemData>(Type::RewardItemData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const std::vector<TRewardActionData*>& actions() const { return actions_.list(); }
    TRewardActionData* action(int id) const { return actions_.find(&TRewardActionData::ID, id); }
    void reward(int actionId);
    // What the server gives for the time away; null when it refused. `coins` is what they were
    // worth by our count. A video doubles them, and brings rubies. All of it is the player's as
    // soon as the server answers, so that a kill loses nothing; who shows it grants nothing.
    void claimOffline(const std::string& coins,
                      std::function<void(const TOfflineRewardData*)> done);
    void doubleOffline(std::function<void()> done);
    const TOfflineRewardData& offline() const { return offline_; }
    void recallOffline(
        const std::string& coins);  // of an earlier run, for the video that doubles it

    // The goods that wait to be shown, in the player's own file. A row is {"Id", "ItemId",
    // "ItemType"}; `done` of a new one gets its id, or 0.
    static void queueItem(const std::string& itemId, const std::string& itemType,
                          std::function<void(int64_t row)> done);
    static void unqueueItems(std::vector<int> rows, std::function<void()> done);
    static void loadQueue(int afterRow, int limit, ValueMapVectorHaldler done);

private:
    Rows<TRewardActionData> actions_;
    TOfflineRewardData offline_;
};

}  // namespace DB
