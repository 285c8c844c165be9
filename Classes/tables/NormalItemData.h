#pragma once

#include "data/Rows.h"

namespace DB {

// Plain goods: which currency each of them is.
class NormalItemData : public UnitData {
public:
    NormalItemData();
    static NormalItemData* get() { return typed<NormalItemData>(Type::NormalItemData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    // {"Id", "Name", "Icon", "Type": text} of an `ItemCategory`; empty for an unknown one.
    const engine::ValueMap& item(const std::string& category) const;

private:
    std::map<std::string, engine::ValueMap> items_;
};

}  // namespace DB
