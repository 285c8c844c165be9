#pragma once

#include "app/Ledger.h"
#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

struct TResourceItemData {
    int Id = 0;
    int16_t ItemCategory = 0;
    std::string Name, Icon, InboxIcon;
};

// Every item there is, by id.
class ResourceItemData : public UnitData {
public:
    ResourceItemData();
    static ResourceItemData* get() { return typed<ResourceItemData>(Type::ResourceItemData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    TResourceItemData* item(int id) const;
    // A server's list of goods with their names and icons.
    std::vector<TRewardItemData> rewards(const JsonValue& list) const;
    // The same as what a claim brings.
    static std::vector<Ledger::Goods> goods(const std::vector<TRewardItemData>& rewards);

private:
    Rows<TResourceItemData> rows_;
    std::unordered_map<int, TResourceItemData*> byId_;
};

}  // namespace DB
