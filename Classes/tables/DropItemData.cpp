/*
 * Draws the rewards of a drop code into a table of the user's database, and reads or empties that
 * table. roll replaces what is there, loadRewards joins it with the item names and icons, and
 * clearRewards deletes it. The table is the only state that the three share, so a load shows the
 * last roll until it is cleared. They work in the background and answer through callbacks.
 */
#include "tables/DropItemData.h"

#include "engine/base/Random.h"

namespace DB {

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
            // Runs on the user's connection and reaches the content through the name game. A
            // reward whose item is not in vw_item is left out.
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
            // 0 stands for success, as with the server's codes; otherwise the caller gets the
            // query's own code.
            return clear.run() ? 0 : clear.code();
        },
        [done = std::move(done)](int code) {
            if (done) done(code);
        });
}

void DropItemData::roll(int code, std::function<void()> done) {
    inBackground<bool>(
        [code = std::to_string(code)](const OpenDatabases& open) {
            // Nothing is drawn if the old rewards cannot be removed, so a new roll never mixes
            // with the last one. The caller is called back all the same, without learning which it
            // was.
            if (!Query(open.user(), "DELETE FROM tb_reward_item").run()) return false;
            for (Query drops(open.user(), "SELECT Id FROM game.tb_drop WHERE Code=?", {code});
                 drops.next();) {
                // One draw for each entry; among what it reaches, chance decides.
                const int draw = engine::random::integer(1, 10000);
                // A draw of 2500 reaches the entries with a Rate of 2500 or more, and one of those
                // is picked with equal chance. A Rate of 10000 is reached by every draw, a Rate of
                // 0 by none. If the draw is above all rates of the group, the select is empty and
                // this drop adds no row. An item unknown to vw_item is dropped only after the
                // pick, so it too leaves the drop without a reward.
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
