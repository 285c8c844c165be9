#pragma once

#include <optional>

#include "data/Rows.h"

namespace DB {

// What a zone gives: once, when it is cleared; or, as a factory, again and again.
struct TFactoryData {
    int Id = 0;  // the zone's
    std::string Name;
    int RewardItemId = 0, RewardCategory = 0;
    int16_t ItemCategory = 0;  // item_category::kFactory marks a factory
    std::string Icon;
    int Zone = 0, ZoneSettingId = 0;
    int16_t StorageLimit = 0, Quantity = 0, StoredQuantity = 0;
    int ProductionTime = 0;   // seconds for one load; 0 = no factory
    int64_t ProductTime = 0;  // when the load under way began
};

//   DB::ResFactoryData::get()->reload([this] { showLoads(DB::ResFactoryData::get()->factories());
//   });
class ResFactoryData : public UnitData {
public:
    ResFactoryData();
    static ResFactoryData* get() { return typed<ResFactoryData>(Type::ResFactoryData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    TFactoryData* factory(int zoneId) const { return rows_.find(&TFactoryData::Id, zoneId); }
    const std::vector<TFactoryData*>& factories() const { return rows_.list(); }
    void reload(std::function<void()> done);
    void rewardZone(int zoneId);  // its gift for the clear
    // Of all factories that make this; the goods are granted here.
    void collect(int category, int quantity, std::function<void(int code)> done);

    // How much of a thing can be collected: counting puts on the shelves what was made meanwhile.
    int countStored(int category);
    // What is made of it in so many seconds, by the factories whose zones lie behind the player.
    struct Output {
        int factories = 0, quantity = 0;
    };
    Output outputOf(int category, int seconds) const;
    static bool isWorking(const TFactoryData& factory);
    // Of the load under way, by the server's clock; nothing for a factory that makes none.
    static std::optional<int> secondsLeft(const TFactoryData& factory);

private:
    Rows<TFactoryData> rows_;
};

}  // namespace DB
