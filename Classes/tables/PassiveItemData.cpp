#include "tables/PassiveItemData.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "net/ServerManager.h"
#include "stats/StatController.h"

namespace DB {

PassiveItemData::PassiveItemData() {
    list("PassiveAllItemList", [this]() -> const std::vector<void*>& { return items_.pointers(); });
    listByMap("PassiveItemList",
              [this](const engine::ValueMap& wanted) -> const std::vector<void*>& {
                  const int types = need(wanted, "Type");
                  list_.clear();
                  for (TPassiveItemData& passive : items_)
                      if (passive.PassiveType & types) list_.push_back(&passive);
                  return list_;
              });
    getByMap<TPassiveItemData>(
        "GetItemData", [this](const engine::ValueMap& wanted) { return item(need(wanted, "Id")); });
    callbackByMap("BuildUpPassive",
                  [this](engine::ValueMap wanted, Done done) { buildUp(wanted, done); });
    sync("SyncUserData", [this](const JsonValue& reply) {
        for (const JsonValue& entry : reply.items())
            if (TPassiveItemData* passive = item(entry["PassiveID"].integer()))
                setBuild(*passive, entry["BuildUp"].integer());
        return 0;
    });
}

bool PassiveItemData::init(TSqliteConnection* connections) {
    static const Columns<Upgrade> kUpgrades{{"PassiveId", &Upgrade::PassiveId},
                                            {"BuildUp", &Upgrade::BuildUp},
                                            {"Quantity", &Upgrade::Quantity}};
    upgrades_.read(connections->game, "SELECT * FROM tb_item_passive_upgrade", kUpgrades);
    static const Columns<TPassiveItemData> kColumns{
        {"Id", &TPassiveItemData::Id},
        {"StatGroupGrouping", &TPassiveItemData::StatGroupGrouping},
        {"Maximum", &TPassiveItemData::Maximum},
        {"PassiveType", &TPassiveItemData::PassiveType},
        {"PassiveName", &TPassiveItemData::PassiveName},
        {"Icon", &TPassiveItemData::Icon},
        {"BuildUp", &TPassiveItemData::BuildUp},
        {"Quantity", &TPassiveItemData::Quantity}};
    const bool isFirst = items_.read(
        connections->game,
        "SELECT a.*, b.BuildUp, b.CostItemId, b.ItemCategory, b.Quantity FROM tb_item_passive a "
        "JOIN tb_item_passive_upgrade b ON a.Id=b.PassiveId WHERE b.BuildUp=0",
        kColumns);
    StatController& stats = *StatController::getInstance();
    for (TPassiveItemData& passive : items_) {
        if (isFirst) {
            stats.addStatContainer(passive.Id)->setName("passive");
            stats.addStatData(passive.Id, passive.StatGroupGrouping);
        }
        setBuild(passive, 0);
    }
    return true;
}

// With what the next step costs. At the top the last price stays.
void PassiveItemData::setBuild(TPassiveItemData& passive, int build) {
    passive.BuildUp = static_cast<int16_t>(build);
    for (const Upgrade& upgrade : upgrades_)
        if (upgrade.PassiveId == passive.Id && upgrade.BuildUp == build)
            passive.Quantity = upgrade.Quantity;
    StatController::getInstance()->updateContainerBuild(passive.Id, build);
}

// Counts at once when it can be paid; the caller reads from the record whether it did. What the
// server refuses is taken back.
void PassiveItemData::buildUp(const engine::ValueMap& wanted, const Done& done) {
    TPassiveItemData* passive = item(need(wanted, "Id"));
    const int levels = need(wanted, "Buildup");
    GameController& game = *GameController::getInstance();
    int paid = 0;
    const bool rises = passive && passive->BuildUp < passive->Maximum &&
                       game.getPropertyToInt(property::kRuby) >= passive->Quantity;
    if (rises) {
        paid = passive->Quantity;
        game.subProperty(property::kRuby, paid);
        setBuild(*passive, passive->BuildUp + levels);
        StatController::getInstance()->updateAllHeroStat();
    }
    engine::ValueMap answer = wanted;
    done(&answer);
    events::post(events::showIndicator);
    ServerManager::getInstance()->sendServer(
        GameServer::Request::BuildUpUserPassive,
        [this, passive, levels, paid, rises](int code) {
            if (rises && code > 9) {
                GameController::getInstance()->addProperty(property::kRuby, paid, 0);
                setBuild(*passive, passive->BuildUp - levels);
                StatController::getInstance()->updateAllHeroStat();
            }
            events::post(events::closeIndicator);
        },
        nullptr, wanted);
}

}  // namespace DB
