#include "tables/RewardItemData.h"

#include "data/Records.h"
#include "engine/base/Random.h"
#include "net/ServerManager.h"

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
    sync("RewardAction", [this](const JsonValue& list) {
        for (const JsonValue& entry : list.items())
            for (TRewardActionData& action : actions_)
                if (action.ID == entry["RewardID"].integer())
                    action.RewardCount = static_cast<int16_t>(entry["RewardCount"].integer());
        return 0;
    });
    callbackByMap("DoUserOffReward", [this](engine::ValueMap claim, Done done) {
        claimOffline(claim.at("rewardCoin").asString(), [done](const TOfflineRewardData* reward) {
            done(const_cast<TOfflineRewardData*>(reward));
        });
    });
    callbackByMap("DoUserOffRewardAdvertise",
                  [](engine::ValueMap, Done done) { doubleOffline(wordTo(done)); });
    sync("SyncOfflineReward", [this](const JsonValue& reply) {
        if (reply.isObject())
            offline_ = {reply["RewardKey"].integer(), reply["RewardCoin"].text(),
                        reply["OffTime"].integer(), reply["RemainTime"].integer(),
                        reply["RewardRate"].integer()};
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
    for (Action& action : actions_) action.RewardCount = 0;
    return true;
}

void RewardItemData::reward(int actionId) {
    TRewardActionData* action = this->action(actionId);
    if (!action || action->RewardLimit <= action->RewardCount) return;
    ++action->RewardCount;
    ServerManager::getInstance()->claim(
        Request::SetRewardAction, {{action->ItemCategory, action->RewardItemID, action->Quantity}},
        {}, nullptr, {{"reward_action_id", actionId}});
}

void RewardItemData::claimOffline(const std::string& coins,
                                  std::function<void(const TOfflineRewardData*)> done) {
    ServerManager::getInstance()->sendServer(Request::DoUserOffReward,
                                             [this, done = std::move(done)](int code) {
                                                 if (done) done(code == 0 ? &offline_ : nullptr);
                                             },
                                             nullptr, {{"rewardCoin", coins}});
}

void RewardItemData::doubleOffline(std::function<void()> done) {
    ServerManager::getInstance()->sendServer(Request::DoUserOffRewardAdvertise,
                                             [done = std::move(done)](int) {
                                                 if (done) done();
                                             });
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

// --- drops ---

DropItemData::DropItemData() {
    callbackListByMap("RewardItemList", [](engine::ValueMap, ListDone done) {
        loadRewards([done](const std::vector<TRewardItemData>& rewards) {
            // They belong to whoever asked by name.
            std::vector<void*> records;
            for (const TRewardItemData& reward : rewards)
                records.push_back(new TRewardItemData(reward));
            done(records);
        });
    });
    callbackByMap("ClearRewardItems", [](engine::ValueMap, Done done) {
        clearRewards([done](int code) { done(packed(code)); });
    });
    callbackByMap("MakeRewardItems",
                  [](engine::ValueMap drop, Done done) { roll(need(drop, "Code"), wordTo(done)); });
}

void DropItemData::loadRewards(std::function<void(std::vector<TRewardItemData>)> done) {
    using Rewards = std::vector<TRewardItemData>;
    inBackground<Rewards>(
        [](const OpenDatabases& open) {
            Rewards rewards;
            for (Query rows(open.user(),
                            "SELECT a.ItemId, a.Quantity, b.Icon, b.Name FROM tb_reward_item a "
                            "JOIN game.vw_item b ON a.ItemID=b.Id");
                 rows.next();)
                rewards.push_back(
                    {0, rows.integer(0), rows.integer(1), rows.text("Name"), rows.text("Icon")});
            return rewards;
        },
        [done = std::move(done)](Rewards rewards) { done(std::move(rewards)); });
}

void DropItemData::clearRewards(std::function<void(int)> done) {
    inBackground<int>(
        [](const OpenDatabases& open) {
            Query clear(open.user(), "DELETE FROM tb_reward_item");
            return clear.run() ? 0 : clear.code();
        },
        [done = std::move(done)](int code) {
            if (done) done(code);
        });
}

void DropItemData::roll(int code, std::function<void()> done) {
    inBackground<bool>(
        [code = std::to_string(code)](const OpenDatabases& open) {
            if (!Query(open.user(), "DELETE FROM tb_reward_item").run()) return false;
            for (Query drops(open.user(), "SELECT Id FROM game.tb_drop WHERE Code=?", {code});
                 drops.next();) {
                // One draw for each entry; among what it reaches, chance decides.
                const int draw = engine::random::integer(1, 10000);
                Query(open.user(),
                      "INSERT INTO tb_reward_item(ItemId, Quantity) SELECT a.DropItemId, "
                      "a.Quantity FROM (SELECT d.DropItemId, d.Quantity FROM game.tb_drop c JOIN "
                      "game.tb_drop_group d ON c.DropGroupGrouping=d.Grouping WHERE c.Id=? AND "
                      "d.Rate>=? ORDER BY random() LIMIT 1) a JOIN game.vw_item b ON "
                      "a.DropItemId=b.Id",
                      {drops.text(0), draw})
                    .run();
            }
            return true;
        },
        [done = std::move(done)](bool) {
            if (done) done();
        });
}

}  // namespace DB
