/*
 * Grants goods for counted actions and for time away, and keeps a queue of goods to be shown in
 * the player's own database. The constructor binds all of this to named requests and server
 * replies. What the time away brought arrives through SyncOfflineReward, which stores it in
 * offline_ and credits it at once; the claim callbacks afterwards report offline_ and credit
 * nothing themselves. The queue functions do their database work in the first function given to
 * inBackground, whose result goes to the second.
 */
#include "tables/RewardItemData.h"

#include "app/GameController.h"
#include "app/Ids.h"
#include "net/ServerManager.h"
#include "tables/AdvertiseData.h"

using GameServer::Request;

namespace DB {

// --- actions and time away ---

RewardItemData::RewardItemData() {
    getByValue<TRewardActionData>("RewardAction", [this](int id) { return action(id); });
    list("RewardAction", [this] { return actions(); });
    setByMap("RewardAction", [this](const engine::ValueMap& action) {
        reward(need(action, "reward_action_id"));
        return 0;
    });
    // The server's counts replace the zeros that init sets. An action the list does not mention
    // keeps the count it has.
    sync("RewardAction", [this](const JsonValue& list) {
        for (const JsonValue& entry : list.items())
            for (TRewardActionData& action : actions_)
                if (action.ID == entry["RewardID"].integer())
                    action.RewardCount = static_cast<int16_t>(entry["RewardCount"].integer());
        return 0;
    });
    callbackByMap("DoUserOffReward", [this](engine::ValueMap claim, Done done) {
        // The caller gets the address of offline_ itself, so a later reply changes what it sees.
        // The cast is there because done takes a pointer to non-const.
        claimOffline(claim.at("rewardCoin").asString(), [done](const TOfflineRewardData* reward) {
            done(const_cast<TOfflineRewardData*>(reward));
        });
    });
    callbackByMap("DoUserOffRewardAdvertise",
                  [this](engine::ValueMap, Done done) { doubleOffline(wordTo(done)); });
    sync("SyncOfflineReward", [this](const JsonValue& reply) {
        // A reply of another shape leaves the earlier offline_ in place and credits nothing.
        if (!reply.isObject()) return 0;
        // Times is not among the values, so it goes back to its default of 1 and an earlier
        // doubling does not carry over.
        offline_ = {reply["RewardKey"].integer(), reply["RewardCoin"].text(),
                    reply["OffTime"].integer(), reply["RemainTime"].integer(),
                    reply["RewardRate"].integer()};
        GameController& player = *GameController::getInstance();
        // Both amounts are scaled by RewardRate as a percentage: 1500 coins at a rate of 200 are
        // credited as 1500 * 200 / 100 = 3000.
        player.addPlainCoin(offline_.coins());
        player.addProperty(property::kDungeonKey, offline_.keys(), 0);
        return 0;
    });

    callbackByMap("AddRewardItem", [](engine::ValueMap item, Done done) {
        queueItem(item.at("ItemId").asString(), item.at("ItemType").asString(),
                  [done](int64_t row) { done(packed(row)); });
    });
    callbackByMap("RemoveRewardItem", [](engine::ValueMap item, Done done) {
        unqueueItems({need(item, "Id")}, wordTo(done));
    });
    callbackByMap("RemoveRewardItems", [](engine::ValueMap items, Done done) {
        std::vector<int> rows;
        for (const engine::Value& id : items.at("list").asVector()) rows.push_back(id.asInt());
        unqueueItems(std::move(rows), wordTo(done));
    });
    mapListCallback("RewardItemList", [](engine::ValueMap page, ValueMapVectorHaldler done) {
        loadQueue(need(page, "Id"), need(page, "Limit"), done);
    });
}

bool RewardItemData::init(TSqliteConnection* connections) {
    using Action = TRewardActionData;
    static const Columns<Action> kColumns{{"ID", &Action::ID},
                                          {"RewardLimit", &Action::RewardLimit},
                                          {"Quantity", &Action::Quantity},
                                          {"RewardItemID", &Action::RewardItemID},
                                          {"ItemCategory", &Action::ItemCategory}};
    actions_.read(connections->game, "SELECT * FROM tb_reward_action", kColumns);
    // RewardCount is not among the columns read, so it starts at 0 here until the RewardAction
    // reply sets it.
    for (Action& action : actions_) action.RewardCount = 0;
    return true;
}

void RewardItemData::reward(int actionId) {
    TRewardActionData* action = this->action(actionId);
    // With a limit of 3, a count of 2 passes and becomes 3, and the next call stops here. A limit
    // of 0 grants nothing.
    if (!action || action->RewardLimit <= action->RewardCount) return;
    // Counted before the request goes out, so that a second call made before the answer already
    // meets the new count.
    ++action->RewardCount;
    ServerManager::getInstance()->claim(
        Request::SetRewardAction, {{action->ItemCategory, action->RewardItemID, action->Quantity}},
        {}, nullptr, {{"reward_action_id", actionId}});
}

void RewardItemData::claimOffline(const std::string& coins,
                                  std::function<void(const TOfflineRewardData*)> done) {
    ServerManager::getInstance()->sendServer(Request::DoUserOffReward,
                                             [this, done = std::move(done)](int code) {
                                                 // Only code 0 hands out the record; any other code
                                                 // gives null.
                                                 if (done) done(code == 0 ? &offline_ : nullptr);
                                             },
                                             nullptr, {{"rewardCoin", coins}});
}

void RewardItemData::doubleOffline(std::function<void()> done) {
    int64_t rubies = 0;
    // Adds up the rubies of the videos meant for time away: two of them with 5 and 10 give 15.
    for (const TAdvertiseData* video : AdvertiseData::get()->videos())
        if (AdRewardType(video->RewardType) == AdRewardType::Offline) rubies += video->Quantity;
    // coins() leaves Times out, so the amount sent is the single one even if Times is already 2.
    ServerManager::getInstance()->sendServer(
        Request::DoUserOffRewardAdvertise,
        [this, done = std::move(done)](int code) {
            // Without an answer it comes later.
            if (code <= 9) offline_.Times = 2;
            if (done) done();
        },
        nullptr, {{"coins", offline_.coins().to_string()}, {"rubies", std::to_string(rubies)}});
}

void RewardItemData::recallOffline(const std::string& coins) {
    offline_ = {};
    offline_.RewardCoin = coins;
    // At 100 percent coins() returns the given amount unchanged, 500 * 100 / 100 = 500. The
    // default rate of 0 would make it nothing.
    offline_.RewardRate = 100;
}

// --- what waits to be shown ---

void RewardItemData::queueItem(const std::string& itemId, const std::string& itemType,
                               std::function<void(int64_t)> done) {
    inBackground<int64_t>(
        [itemId, itemType](const OpenDatabases& open) -> int64_t {
            if (!Query(open.user(), "INSERT INTO tb_reward_item(ItemId, ItemType) VALUES(?, ?)",
                       {itemId, itemType})
                     .run())
                return 0;
            // The connection's own last id may be that of another thread's row.
            Query last(open.user(), "SELECT max(Id) FROM tb_reward_item");
            return last.next() ? last.integer64(0) : 0;
        },
        [done = std::move(done)](int64_t row) {
            if (done) done(row);
        });
}

void RewardItemData::unqueueItems(std::vector<int> rows, std::function<void()> done) {
    inBackground<bool>(
        [rows = std::move(rows)](const OpenDatabases& open) {
            // An id that is no longer in the table deletes nothing, and an empty list goes
            // straight on to done.
            for (const int row : rows)
                Query(open.user(), "DELETE FROM tb_reward_item WHERE Id=?", {row}).run();
            return true;
        },
        [done = std::move(done)](bool) {
            if (done) done();
        });
}

void RewardItemData::loadQueue(int afterRow, int limit, ValueMapVectorHaldler done) {
    using Items = std::vector<engine::ValueMap>;
    inBackground<Items>(
        [afterRow, limit](const OpenDatabases& open) {
            Items items;
            // Pages go by the last id seen, not by an offset, so rows deleted between two calls do
            // not shift the next page. With rows 3, 5 and 9, afterRow 3 and limit 1 give row 5;
            // passing 5 then gives row 9.
            for (Query rows(open.user(),
                            "SELECT * FROM tb_reward_item WHERE Id>? ORDER BY Id LIMIT ?",
                            {afterRow, limit});
                 rows.next();)
                items.push_back({{"Id", rows.integer("Id")},
                                 {"ItemId", rows.text("ItemId")},
                                 {"ItemType", rows.text("ItemType")}});
            return items;
        },
        [done = std::move(done)](Items items) { done(items); });
}

}  // namespace DB
