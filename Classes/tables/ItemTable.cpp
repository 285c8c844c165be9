/*
 * Keeps one kind of item: its content, the player's copies, grade and build-up, and the stats that
 * follow from them. A `Manner` supplies the queries, request numbers and names in which the kinds
 * differ. Build-ups and upgrades share one path: `ask` sends the request, copies the reply into
 * the item, refreshes the derived costs and then updates the stats; when no answer comes,
 * `catchUp` asks for the server's lists instead. `items_` has to be sorted by id, since `item`
 * searches it by halves.
 */
#include "tables/ItemTable.h"

#include <algorithm>

#include "app/GameController.h"
#include "app/Links.h"
#include "engine/base/Numbers.h"
#include "net/ServerManager.h"
#include "stats/StatController.h"
#include "stats/StatData.h"

namespace DB {

ItemTable::ItemTable(const Manner& manner) : manner_(manner) {
    getByMap<TItemData>("ItemData", [this](const engine::ValueMap& wanted) {
        return refreshed(need(wanted, "Id"));
    });
    callbackByMap("AddItems", [this](engine::ValueMap items, Done done) {
        if (addCopies(need(items, "Id"), need(items, "Quantity"))) done(nullptr);
    });
    callbackByMap(manner.buildUpOperation, [this](engine::ValueMap wanted, Done done) {
        buildUp(need(wanted, "Id"), need(wanted, "Buildup"), codeTo(done));
    });
    callbackByMap("UpgradeItem", [this](engine::ValueMap wanted, Done done) {
        upgrade(need(wanted, "Id"), codeTo(done));
    });
}

void ItemTable::loadItems(TSqliteConnection* connections, const char* sql,
                          const Columns<TItemData>& columns) {
    // Read once, while `grades_` is empty, and before the items, whose stat groups are looked up
    // below.
    if (grades_.empty()) {
        static const Columns<Grade> kGrades{
            {"Grade", &Grade::Grade}, {"Quantity", &Grade::Quantity}, {"Maximum", &Grade::Maximum}};
        Query grades(connections->game, "SELECT * FROM tb_item_buildup");
        kGrades.forEach(grades,
                        [this](const Grade& grade) { grades_.emplace(grade.Grade, grade); });
        static const Columns<Upgrade> kUpgrades{{"WeaponNum", &Upgrade::WeaponNum},
                                                {"Grade", &Upgrade::Grade},
                                                {"Quantity", &Upgrade::Quantity}};
        upgrades_ = load(connections->game, manner_.upgradeSql, kUpgrades);
        static const Columns<StatGroup> kGroups{
            {"ItemId", &StatGroup::ItemId},
            {"Grade", &StatGroup::Grade},
            {"StatGroupGrouping", &StatGroup::StatGroupGrouping}};
        statGroups_ = load(connections->game, manner_.statSql, kGroups);
    }

    // Another player may have logged in: items begin anew, in their places in memory. Of two rows
    // with one id the first holds.
    std::map<int, TItemData> fresh;
    for (TItemData& row : load(connections->game, sql, columns)) {
        // Set before `statGroup` is asked, as it matches on the grade. The maximum of 100 holds
        // until `refresh` takes that of the grade.
        row.BuildUp = row.Grade = row.BuildUpCost = 1;
        row.BuildUpMaximum = 100;
        StatController& stats = *StatController::getInstance();
        stats.addStatContainer(row.Id, row.Hero)->setName(manner_.source);
        stats.renewStatData(row.Id, statGroup(row));
        fresh.emplace(row.Id, std::move(row));
    }
    for (auto& [id, row] : fresh) {
        // A known item is overwritten where it lies, so pointers to it stay good.
        if (TItemData* known = item(id))
            *known = std::move(row);
        else
            items_.push_back(rows_.add(std::move(row)));
    }
    std::sort(items_.begin(), items_.end(),
              [](const TItemData* a, const TItemData* b) { return a->Id < b->Id; });
}

TItemData* ItemTable::item(int id) const {
    const auto at =
        std::lower_bound(items_.begin(), items_.end(), id,
                         [](const TItemData* item, int wanted) { return item->Id < wanted; });
    // The search stops at the first id not below the wanted one: among 10, 20 and 30, asking for
    // 25 stops at 30, which doesn't match, so the result is null.
    return at != items_.end() && (*at)->Id == id ? *at : nullptr;
}

// 0 when the item has no row for its present grade; the result changes with the grade, so ask
// again after an upgrade.
int ItemTable::statGroup(const TItemData& item) const {
    for (const StatGroup& group : statGroups_)
        if (group.ItemId == item.Id && group.Grade == item.Grade) return group.StatGroupGrouping;
    return 0;
}

// Prices go by `WeaponNum`, so items that share it share the price. `grade` is the one being left;
// without a row the price is 0.
int ItemTable::upgradeCost(const TItemData& item, int grade) const {
    for (const Upgrade& upgrade : upgrades_)
        if (upgrade.WeaponNum == item.WeaponNum && upgrade.Grade == grade) return upgrade.Quantity;
    return 0;
}

// Costs and maximum are derived from `Grade`, so call this after changing it. A grade without a
// row gives 0 for both build-up values.
void ItemTable::refresh(TItemData& item) const {
    const auto grade = grades_.find(item.Grade);
    const bool known = grade != grades_.end();
    item.BuildUpCost = engine::held<int16_t>(known ? grade->second.Quantity : 0);
    item.BuildUpMaximum = engine::held<int16_t>(known ? grade->second.Maximum : 0);
    item.UpgradeCost = engine::held<int16_t>(upgradeCost(item, item.Grade));
}

TItemData* ItemTable::refreshed(int id) {
    TItemData* item = this->item(id);
    if (item) refresh(*item);
    return item;
}

void ItemTable::notice(int kind, int id, int count) {
    if (const auto& raise = Links::get().setNotice) raise(kind, id, count);
}

// Items that the list lacks keep their values. The grade is set before `refresh` and `statGroup`,
// which both read it.
int ItemTable::syncItems(const JsonValue& list) {
    for (const JsonValue& entry : list.items()) {
        TItemData* item = this->item(entry[manner_.id].integer());
        if (!item) continue;
        item->Quantity = engine::held<int16_t>(entry["Quantity"].integer());
        item->Grade = engine::held<int16_t>(entry["Grade"].integer());
        item->BuildUp = engine::held<int16_t>(entry["BuildUp"].integer());
        refresh(*item);
        StatController::getInstance()->updateContainerStatData(item->Id, statGroup(*item),
                                                               item->BuildUp);
    }
    return 0;
}

bool ItemTable::addCopies(int id, int quantity) {
    TItemData* item = this->item(id);
    if (!item) return false;
    // Read before the sum, because only the step from none to some starts the stats: going from 0
    // to 3 applies them, from 3 to 5 only changes the count.
    const bool isFirst = item->Quantity == 0;
    // Summed in 64 bits, so that a large quantity can't overflow before it is narrowed.
    item->Quantity = engine::held<int16_t>(int64_t{item->Quantity} + quantity);
    if (isFirst && item->Quantity > 0) {
        StatController::getInstance()->updateContainerBuild(id, 1);
        applyStats(*item);
    }
    announce(*item, quantity);
    return true;
}

// The reply fills a record of its own, so that one answer can never be taken for another's.
void ItemTable::ask(int request, const engine::ValueMap& parameters, Answer done,
                    std::function<void(TItemData&)> apply) {
    auto reply = std::make_shared<TItemData>();
    ServerManager::getInstance()->sendServer(
        static_cast<GameServer::Request::Type>(request),
        [this, id = need(parameters, "Id"), reply, done = std::move(done),
         apply = std::move(apply)](int code) {
            if (!ServerManager::isAnswered(code)) return catchUp(id, code, done);
            // A refusal leaves the item untouched. On 0 the order matters: `apply` reads the new
            // grade and build-up, and `applyStats` follows once the stat container is up to date.
            if (TItemData* item = code == 0 ? this->item(reply->Id) : nullptr) {
                item->Grade = reply->Grade;
                item->BuildUp = reply->BuildUp;
                item->Quantity = reply->Quantity;
                refresh(*item);
                apply(*item);
                applyStats(*item);
            }
            if (done) done(code);
        },
        reply, parameters);
}

// Nobody knows whether it took place, and was paid; the server's lists do.
void ItemTable::catchUp(int id, int code, Answer done) {
    const TItemData* item = this->item(id);
    // A copy, because the list changes the record itself; comparing the two shows what happened.
    // With build-up 4 before and 5 after, `done` gets 0; with no change it gets the first code.
    // `apply` isn't run, so an upgrade's price isn't taken here.
    const TItemData before = item ? *item : TItemData();
    ServerManager& server = *ServerManager::getInstance();
    server.sendServer(GameServer::Request::GetUserInfoData);
    server.sendServer(static_cast<GameServer::Request::Type>(manner_.listRequest),
                      [this, item, before, code, done = std::move(done)](int) {
                          const bool tookPlace = item && (item->Grade != before.Grade ||
                                                          item->BuildUp != before.BuildUp);
                          if (tookPlace) applyStats(*item);
                          if (done) done(tookPlace ? 0 : code);
                      });
}

void ItemTable::buildUp(int id, int steps, Answer done) {
    ask(manner_.buildUpRequest, {{"Id", id}, {"Buildup", steps}}, std::move(done),
        [](TItemData& item) {
            StatController::getInstance()->updateContainerBuild(item.Id, item.BuildUp);
        });
}

void ItemTable::upgrade(int id, Answer done) {
    // By then the item holds the new grade, and its `UpgradeCost` is that of the next step. After
    // going from 2 to 3 the price is looked up for 2.
    ask(manner_.upgradeRequest, {{"Id", id}}, std::move(done), [this](TItemData& item) {
        // The price is that of the grade just left.
        GameController::getInstance()->subPlainCash(upgradeCost(item, std::max(1, item.Grade - 1)));
        StatController::getInstance()->updateContainerStatData(item.Id, statGroup(item),
                                                               item.BuildUp);
    });
}

std::vector<TStatData*> ItemTable::statRows(const std::vector<TItemData*>& items, bool withOwner,
                                            bool withBuild) {
    std::vector<TStatData*> rows;
    for (const TItemData* item : items) {
        const int owner = withOwner ? item->Id : 0;
        const int16_t build = withBuild ? item->BuildUp : int16_t{0};
        for (const TStatData* stat : StatData::get()->group(statGroup(*item))) {
            // Rows are cached by stat, owner and build, and the returned pointers lead into that
            // cache. Without owner and build, two items of one stat group share a row, which then
            // appears twice in the list; with builds, 4 and 5 make two rows. A cached row keeps
            // the values copied when it was first made.
            const auto [row, isNew] = statRows_.try_emplace({stat, owner, build}, *stat);
            if (isNew && withOwner) row->second.ItemId = owner;
            if (isNew && withBuild) row->second.ItemBuild = build;
            rows.push_back(&row->second);
        }
    }
    return rows;
}

}  // namespace DB
