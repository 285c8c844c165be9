/*
 * Reads the passives with their prices and raises them for rubies. A raise counts before the
 * server has agreed: buildUp takes the rubies, sets the new level and has the heroes' stats worked
 * out again, then sends the request and undoes all this if it is refused. init, the sync handler
 * and buildUp set levels through setBuild, which keeps level, price and stat container in step.
 * The container goes by the passive's Id and is added by init before setBuild first needs it.
 */
#include "tables/PassiveItemData.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "net/ServerManager.h"
#include "stats/StatController.h"

namespace DB {

PassiveItemData::PassiveItemData() {
    list("PassiveAllItemList", [this] { return items(); });
    listByMap("PassiveItemList",
              [this](const engine::ValueMap& wanted) { return ofTypes(need(wanted, "Type")); });
    getByMap<TPassiveItemData>(
        "GetItemData", [this](const engine::ValueMap& wanted) { return item(need(wanted, "Id")); });
    // The caller reads from the record whether it was built.
    callbackByMap("BuildUpPassive", [this](engine::ValueMap wanted, Done done) {
        // done is called as soon as the request is on its way, without waiting for the server, so
        // the level read then can still be taken back.
        buildUp(need(wanted, "Id"), need(wanted, "Buildup"));
        done(&wanted);
    });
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
    // The prices come first because setBuild, called below for each passive, searches them.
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
    // The condition on BuildUp leaves the starting row of each passive; without it the join would
    // give one row per level.
    const bool isFirst = items_.read(
        connections->game,
        "SELECT a.*, b.BuildUp, b.CostItemId, b.ItemCategory, b.Quantity FROM tb_item_passive a "
        "JOIN tb_item_passive_upgrade b ON a.Id=b.PassiveId WHERE b.BuildUp=0",
        kColumns);
    StatController& stats = *StatController::getInstance();
    for (TPassiveItemData& passive : items_) {
        // Containers and their stats are added on the first read alone, or a repeated init would
        // add them again. The level goes back to 0 each time, until the server's list sets it.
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

std::vector<TPassiveItemData*> PassiveItemData::ofTypes(int types) const {
    // A copy, so that erasing leaves items_ whole. The types are a bit mask: 5 keeps types 1 and 4
    // and drops 2 and 8, and 0 keeps none.
    std::vector<TPassiveItemData*> passives = items();
    std::erase_if(passives,
                  [types](const auto* passive) { return !(passive->PassiveType & types); });
    return passives;
}

bool PassiveItemData::buildUp(int id, int levels, std::function<void()> answered) {
    TPassiveItemData* passive = item(id);
    GameController& game = *GameController::getInstance();
    int paid = 0;
    const bool rises = passive && passive->BuildUp < passive->Maximum &&
                       game.getPropertyToInt(property::kRuby) >= passive->Quantity;
    if (rises) {
        // The price is noted before setBuild replaces Quantity with that of the next level, as a
        // refund needs the old one.
        paid = passive->Quantity;
        game.subProperty(property::kRuby, paid);
        setBuild(*passive, passive->BuildUp + levels);
        StatController::getInstance()->updateAllHeroStat();
    }
    events::post(events::showIndicator);
    ServerManager::getInstance()->sendServer(
        GameServer::Request::BuildUpUserPassive,
        [this, passive, levels, paid, rises, answered = std::move(answered)](int code) {
            const auto finish = [answered](bool changed) {
                if (changed) StatController::getInstance()->updateAllHeroStat();
                events::post(events::closeIndicator);
                if (answered) answered();
            };
            const bool isAnswered = ServerManager::isAnswered(code);
            // What was not applied must not be undone, and an answer with a code up to 9 lets the
            // raise stand.
            if (!rises || (isAnswered && code <= 9)) return finish(false);
            // Steps back from the present level rather than to a remembered one, so another raise
            // made meanwhile is kept: after 3 to 4 to 5, refusing one step leaves 4.
            setBuild(*passive, passive->BuildUp - levels);
            if (isAnswered) {
                GameController::getInstance()->addProperty(property::kRuby, paid, 0);
                return finish(true);
            }
            // Only the server knows whether it was raised, and paid.
            ServerManager& server = *ServerManager::getInstance();
            // Without an answer the rubies are not given back here; the user's data and passives
            // are asked for again, and finish waits for the second request.
            server.sendServer(GameServer::Request::GetUserInfoData);
            server.sendServer(GameServer::Request::GetUserItemPassiveByUser,
                              [finish](int) { finish(true); });
        },
        nullptr, {{"Id", id}, {"Buildup", levels}});
    return rises;
}

}  // namespace DB
