#include "tables/ResFactoryData.h"

#include <algorithm>

#include "app/Ids.h"
#include "app/PlayDataManager.h"
#include "app/TimeManager.h"
#include "data/Goods.h"
#include "engine/base/Numbers.h"
#include "net/ServerManager.h"

using GameServer::Request;

namespace DB {

namespace {

bool makes(const TFactoryData& factory, int category) {
    return factory.ItemCategory == item_category::kFactory && factory.RewardCategory == category;
}

}  // namespace

ResFactoryData::ResFactoryData() {
    getByMap<TFactoryData>("ResourceFactoryData", [this](const engine::ValueMap& wanted) {
        return factory(need(wanted, "ZoneId"));
    });
    list("ResourceFactoryList", [this] { return factories(); });
    callbackListByMap("ResourceFactoryList", [this](engine::ValueMap, ListDone done) {
        reload([this, done = listTo<TFactoryData>(done)] { done(factories()); });
    });
    setByMap("RewardFactoryItem", [this](const engine::ValueMap& wanted) {
        rewardZone(need(wanted, "ZoneId"));
        return 0;
    });
    callbackByMap("CollectTheProduct", [this](engine::ValueMap product, Done done) {
        collect(need(product, "ItemCategory"), need(product, "Quantity"),
                codeTo(done, "ReturnCode"));
    });
    const auto empty = [](std::string itemId, Done done) {
        inBackground<bool>(
            [itemId = std::move(itemId)](const OpenDatabases& open) {
                return itemId.empty()
                           ? Query(open.user(), "UPDATE tb_storage SET Quantity=0").run()
                           : Query(open.user(), "UPDATE tb_storage SET Quantity=0 WHERE ItemId=?",
                                   {itemId})
                                 .run();
            },
            [done](bool) { done(nullptr); });
    };
    callbackByMap("ResetStorage", [empty](engine::ValueMap wanted, Done done) {
        empty(wanted.at("ItemId").asString(), done);
    });
    callbackByMap("ResetAllStorage", [empty](engine::ValueMap, Done done) { empty("", done); });
    callbackByMap("RemainingTime", [](engine::ValueMap, Done done) {
        engine::tasks::enqueue(
            engine::tasks::Queue::General, [] {}, [done](bool) { done(nullptr); });
    });
    sync("SyncUserFactoryList", [this](const JsonValue& list) {
        for (const JsonValue& entry : list.items()) {
            TFactoryData* factory = this->factory(entry["ZoneID"].integer());
            if (!factory) continue;
            factory->ProductTime = getTimeStamp(entry["ProductTime"].text().c_str());
            factory->StoredQuantity = engine::held<int16_t>(entry["Quantity"].integer());
        }
        return 0;
    });
}

bool ResFactoryData::init(TSqliteConnection* connections) {
    static const Columns<TFactoryData> kColumns{{"Id", &TFactoryData::Id},
                                                {"Name", &TFactoryData::Name},
                                                {"RewardItemId", &TFactoryData::RewardItemId},
                                                {"RewardCategory", &TFactoryData::RewardCategory},
                                                {"ItemCategory", &TFactoryData::ItemCategory},
                                                {"Icon", &TFactoryData::Icon},
                                                {"Zone", &TFactoryData::Zone},
                                                {"ZoneSettingId", &TFactoryData::ZoneSettingId},
                                                {"Quantity", &TFactoryData::Quantity},
                                                {"ProductionTime", &TFactoryData::ProductionTime}};
    rows_.read(
        connections->game,
        "SELECT a.Id, a.Zone, a.ProductionTime, a.Quantity, a.ZoneSettingId, a.RewardItemId, "
        "a.ItemCategory, b.Name, b.Icon, b.ItemCategory RewardCategory FROM tb_zone a LEFT "
        "JOIN vw_item b ON a.RewardItemId=b.Id ORDER BY a.Id ASC",
        kColumns);
    for (TFactoryData& factory : rows_) {
        factory.StorageLimit = factory.ItemCategory == item_category::kFactory ? 1000 : 0;
        factory.StoredQuantity = 0;
        factory.ProductTime = 0;
    }
    return true;
}

void ResFactoryData::reload(std::function<void()> done) {
    ServerManager::getInstance()->sendServer(Request::GetUserFactoryList,
                                             [done = std::move(done)](int) {
                                                 if (done) done();
                                             });
}

void ResFactoryData::rewardZone(int zoneId) {
    const TFactoryData* zone = factory(zoneId);
    if (zone && zone->ProductionTime == 0)
        goods::make(zone->ItemCategory, zone->RewardItemId, zone->Quantity);
}

// The server may hear of it much later: what is made until then stays on the shelves.
void ResFactoryData::collect(int category, int quantity, std::function<void(int)> done) {
    const TFactoryData* any = rows_.find(&TFactoryData::RewardCategory, category);
    ServerManager::getInstance()->claim(
        Request::CollectUserFactory, {{category, any ? any->RewardItemId : 0, quantity}},
        [done = std::move(done)](int code) {
            if (done) done(code);
        },
        nullptr,
        {{"ItemCategory", category},
         {"Quantity", quantity},
         {"CollectedAt", std::to_string(TimeManager::getInstance()->getTimeStamp())}});
}

int ResFactoryData::countStored(int category) {
    const int64_t now = TimeManager::getInstance()->getTimeStamp();
    int count = 0;
    for (TFactoryData* factory : rows_.list()) {
        if (!makes(*factory, category) || factory->StorageLimit == 0) continue;
        if (factory->ProductTime > 0 && factory->ProductionTime > 0) {
            const int64_t loads =
                std::max<int64_t>(0, (now - factory->ProductTime) / factory->ProductionTime);
            factory->StoredQuantity = static_cast<int16_t>(std::min<int64_t>(
                factory->StoredQuantity + loads * factory->Quantity, factory->StorageLimit));
            // The load under way goes on, here as with the server.
            factory->ProductTime += loads * factory->ProductionTime;
        }
        count = std::clamp<int>(count + factory->StoredQuantity, 0, factory->StorageLimit);
    }
    return count;
}

bool ResFactoryData::isWorking(const TFactoryData& factory) {
    return factory.ItemCategory == item_category::kFactory && factory.ProductTime > 0 &&
           factory.Zone < PlayDataManager::getInstance()->getCurrentZone();
}

ResFactoryData::Output ResFactoryData::outputOf(int category, int seconds) const {
    Output output;
    float quantity = 0;
    for (const TFactoryData* factory : factories()) {
        if (!makes(*factory, category) || !isWorking(*factory)) continue;
        ++output.factories;
        if (factory->ProductionTime > 0)
            quantity += static_cast<float>(factory->Quantity) /
                        (static_cast<float>(factory->ProductionTime) / static_cast<float>(seconds));
    }
    output.quantity = static_cast<int>(quantity);
    return output;
}

std::optional<int> ResFactoryData::secondsLeft(const TFactoryData& factory) {
    if (!isWorking(factory) || factory.ProductionTime <= 0) return std::nullopt;
    const int64_t since = TimeManager::getInstance()->getTimeStamp() - factory.ProductTime;
    return static_cast<int>(factory.ProductionTime - since % factory.ProductionTime);
}

}  // namespace DB
