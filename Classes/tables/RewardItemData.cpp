#include "tables/RewardItemData.h"

#include "data/Records.h"
#include "engine/base/Random.h"
#include "net/ServerManager.h"

using GameServer::Request;

namespace DB {

// --- actions and time away ---

RewardItemData::RewardItemData() {
    getByValue<TRewardActionData>(
        "RewardAction", [this](int id) { return actions_.find(&TRewardActionData::ID, id); });
    list("RewardAction", [this]() -> const std::vector<void*>& { return actions_.pointers(); });
    setByMap("RewardAction", [this](const engine::ValueMap& action) {
        reward(action);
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
        claimOffline(claim, [done](TOfflineRewardData* reward) { done(reward); });
    });
    callbackByMap("DoUserOffRewardAdvertise", [](engine::ValueMap claim, Done done) {
        ServerManager::getInstance()->sendServer(
            Request::DoUserOffRewardAdvertise, [done](int) { done(nullptr); }, nullptr, claim);
    });
    sync("SyncOfflineReward", [this](const JsonValue& reply) {
        if (reply.isObject())
            offline_ = {reply["RewardKey"].integer(), reply["RewardCoin"].text(),
                        reply["OffTime"].integer(), reply["RemainTime"].integer(),
                        reply["RewardRate"].integer()};
        return 0;
    });

    // The queue of goods that wait to be shown, in the player's own database.
    callbackByMap("AddRewardItem", [](engine::ValueMap item, Done done) {
        inBackground<int64_t>(
            [id = item.at("ItemId").asString(),
             type = item.at("ItemType").asString()](const OpenDatabases& open) -> int64_t {
                if (!Query(open.user(), "INSERT INTO tb_reward_item(ItemId, ItemType) VALUES(?, ?)",
                           {id, type})
                         .run())
                    return 0;
                // The connection's own last id may be that of another thread's row.
                Query last(open.user(), "SELECT max(Id) FROM tb_reward_item");
                return last.next() ? last.integer64(0) : 0;
            },
            [done](int64_t row) { done(packed(row)); });
    });
    const auto remove = [](std::vector<int> ids, Done done) {
        inBackground<bool>(
            [ids = std::move(ids)](const OpenDatabases& open) {
                for (const int id : ids)
                    Query(open.user(), "DELETE FROM tb_reward_item WHERE Id=?", {id}).run();
                return true;
            },
            [done](bool) { done(nullptr); });
    };
    callbackByMap("RemoveRewardItem",
                  [remove](engine::ValueMap item, Done done) { remove({need(item, "Id")}, done); });
    callbackByMap("RemoveRewardItems", [remove](engine::ValueMap items, Done done) {
        std::vector<int> ids;
        for (const engine::Value& id : items.at("list").asVector()) ids.push_back(id.asInt());
        remove(std::move(ids), done);
    });
    mapListCallback("RewardItemList", [](engine::ValueMap page, ValueMapVectorHaldler done) {
        using Items = std::vector<engine::ValueMap>;
        inBackground<Items>(
            [after = need(page, "Id"), limit = need(page, "Limit")](const OpenDatabases& open) {
                Items items;
                for (Query rows(open.user(),
                                "SELECT * FROM tb_reward_item WHERE Id>? ORDER BY Id LIMIT ?",
                                {after, limit});
                     rows.next();)
                    items.push_back({{"Id", rows.integer("Id")},
                                     {"ItemId", rows.text("ItemId")},
                                     {"ItemType", rows.text("ItemType")}});
                return items;
            },
            [done](Items items) { done(items); });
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

void RewardItemData::reward(const engine::ValueMap& parameters) {
    TRewardActionData* action =
        actions_.find(&TRewardActionData::ID, need(parameters, "reward_action_id"));
    if (!action || action->RewardLimit <= action->RewardCount) return;
    ++action->RewardCount;
    ServerManager::getInstance()->claim(
        Request::SetRewardAction,
        {{action->ItemCategory, action->RewardItemID, action->Quantity}}, {}, nullptr, parameters);
}

void RewardItemData::claimOffline(const engine::ValueMap& claim,
                                  std::function<void(TOfflineRewardData*)> done) {
    ServerManager::getInstance()->sendServer(
        Request::DoUserOffReward,
        [this, done = std::move(done)](int code) {
            if (done) done(code == 0 ? &offline_ : nullptr);
        },
        nullptr, claim);
}

// --- drops ---

DropItemData::DropItemData() {
    callbackListByMap("RewardItemList", [](engine::ValueMap, ListDone done) {
        using Rewards = std::vector<TRewardItemData*>;
        inBackground<Rewards>(
            [](const OpenDatabases& open) {
                Rewards rewards;
                for (Query rows(open.user(),
                                "SELECT a.ItemId, a.Quantity, b.Icon, b.Name FROM tb_reward_item a "
                                "JOIN game.vw_item b ON a.ItemID=b.Id");
                     rows.next();)
                    rewards.push_back(new TRewardItemData{0, rows.integer(0), rows.integer(1),
                                                          rows.text("Name"), rows.text("Icon")});
                return rewards;
            },
            // They belong to whoever asked.
            [done](Rewards rewards) {
                std::vector<void*> records(rewards.begin(), rewards.end());
                done(records);
            });
    });
    callbackByMap("ClearRewardItems", [](engine::ValueMap, Done done) {
        inBackground<int>(
            [](const OpenDatabases& open) {
                Query clear(open.user(), "DELETE FROM tb_reward_item");
                return clear.run() ? 0 : clear.code();
            },
            [done](int code) { done(packed(code)); });
    });
    callbackByMap("MakeRewardItems", [](engine::ValueMap drop, Done done) {
        inBackground<bool>(
            [code = std::to_string(need(drop, "Code"))](const OpenDatabases& open) {
                if (!Query(open.user(), "DELETE FROM tb_reward_item").run()) return false;
                for (Query drops(open.user(), "SELECT Id FROM game.tb_drop WHERE Code=?", {code});
                     drops.next();) {
                    // One draw for each entry; among what it reaches, chance decides.
                    const int draw = engine::random::integer(1, 10000);
                    Query(
                        open.user(),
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
            [done](bool) { done(nullptr); });
    });
}

}  // namespace DB
