#pragma once

#include <optional>

#include "data/Rows.h"

namespace DB {

// An item that makes one of the game's three timed buffs run longer.
struct TFunctionItemData {
    int Id = 0;
    std::string ItemName, Icon;
    int DurationTime = 0;     // seconds
    int8_t FunctionType = 0;  // FunctionBuff
};

class FunctionItemData : public UnitData {
public:
    FunctionItemData();
    static FunctionItemData* get() { return typed<FunctionItemData>(Type::FunctionItemData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    TFunctionItemData* item(int id) const { return items_.find(&TFunctionItemData::Id, id); }
    void makeItem(int type, int limitTime, int state);
    // Tells the server how a timed buff stands.
    void reportState(int type, int state, std::function<void()> done);
    // It stays on for the player, and stands still at the server: also after a kill, until the
    // server has heard that it goes on.
    void hold(int type, bool holds);
    // So many seconds the server has counted, and the player hasn't had: they are his when it lists
    // what is left.
    void setAhead(int type, float seconds) { ahead_[type] = seconds; }

private:
    void tell(int type, int state, std::function<void()> done);
    Rows<TFunctionItemData> items_;
    // By type:
    float ahead_[4] = {};
    int calls_[4] = {};
    std::optional<int> told_[4];  // what the server knows; nothing while a call is under way
};

}  // namespace DB
