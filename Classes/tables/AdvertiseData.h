#pragma once

#include "data/Rows.h"

namespace DB {

// What a rewarded video gives, and when the next one may be seen.
struct TAdvertiseData {
    int64_t Id = 0, ItemId = 0;
    int ItemCategory = 0;
    int64_t Quantity = 0;
    int64_t LimitTime = 0;  // seconds between two views
    int8_t RewardType = 0;  // AdRewardType
    std::string Icon;
    int8_t ResetPeriod = 1, ViewCount = 0;
    int64_t UpdateTime = 0;  // of the last view; 0 = ready
};

class AdvertiseData : public UnitData {
public:
    AdvertiseData();
    static AdvertiseData* get() { return typed<AdvertiseData>(Type::AdvertiseData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    const std::vector<TAdvertiseData*>& videos() const { return rows_.list(); }
    int addViewCount(int id);

private:
    int sync(const JsonValue& reply);
    Rows<TAdvertiseData> rows_;
};

}  // namespace DB
