#pragma once

#include <functional>

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// A lasting bonus for the whole party, raised with rubies.
struct TPassiveItemData {
    int Id = 0, StatGroupGrouping = 0;
    int16_t Maximum = 0;      // highest build level
    int16_t PassiveType = 0;  // one bit of 1, 2, 4, 8
    std::string PassiveName, Icon;
    int16_t BuildUp = 0;
    int Quantity = 0;  // rubies for the next level
};

// The blessings of the party.
class PassiveItemData : public UnitData {
public:
    PassiveItemData();
    static PassiveItemData* get() { return typed<PassiveItemData>(Type::PassiveItemData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const std::vector<TPassiveItemData*>& items() const { return items_.list(); }
    std::vector<TPassiveItemData*> ofTypes(int types) const;  // bits of `PassiveType`
    TPassiveItemData* item(int id) const { return items_.find(&TPassiveItemData::Id, id); }
    // Counts at once when it can be paid: true. What the server refuses is taken back; by the time
    // of `answered` that has happened.
    bool buildUp(int id, int levels, std::function<void()> answered = nullptr);

private:
    struct Upgrade {
        int PassiveId = 0;
        int16_t BuildUp = 0;
        int Quantity = 0;
    };
    void setBuild(TPassiveItemData& passive, int build);

    Rows<TPassiveItemData> items_;
    Rows<Upgrade> upgrades_;
};

}  // namespace DB
