#pragma once

#include <tuple>

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// What weapons and artifacts have in common: copies, build-ups and grades, which the server decides
// on, and a source of stats for each of them.
//
//   DB::WeaponData* weapons = DB::WeaponData::get();
//   if (sword->Quantity >= sword->BuildUpCost) weapons->buildUp(sword->Id, 1, whenAnswered(...));
class ItemTable : public UnitData {
public:
    void clear() override {}
    void reset() override {}

    TItemData* item(int id) const;  // as stored
    TItemData* refreshed(int id);   // with the costs of its grade
    const std::vector<TItemData*>& items() const { return items_; }
    bool addCopies(int id, int quantity);  // false for an unknown id
    // `done` gets the server's code: 0 when it took place. By then the item and the stats of
    // whoever uses it have changed. A grade is paid here, in rubies.
    using Answer = std::function<void(int code)>;
    void buildUp(int id, int steps, Answer done);
    void upgrade(int id, Answer done);
    int statGroup(const TItemData& item) const;

protected:
    // What tells the two apart.
    struct Manner {
        const char* source;  // the name of its stat containers
        const char* id;      // in the server's lists
        const char* buildUpOperation;
        int listRequest, buildUpRequest, upgradeRequest;
        const char* upgradeSql;  // WeaponNum, Grade, Quantity
        const char* statSql;     // the item's id as ItemId, Grade, StatGroupGrouping
    };
    explicit ItemTable(const Manner& manner);

    void loadItems(TSqliteConnection* connections, const char* sql,
                   const Columns<TItemData>& columns);
    int syncItems(const JsonValue& list);
    // Copies of the stat rows of these items, marked with whose they are. They stay, so that a
    // screen can compare an item with what it was.
    std::vector<TStatData*> statRows(const std::vector<TItemData*>& items, bool withOwner,
                                     bool withBuild);
    // Whoever wears it gets his stats anew.
    virtual void applyStats(const TItemData& item) = 0;
    virtual void announce(const TItemData& item, int quantity) = 0;
    static void notice(int kind, int id, int count);  // a red dot

    std::vector<TItemData*> items_;  // by id

private:
    struct Grade {
        int8_t Grade = 0;
        int Quantity = 0, Maximum = 0;
    };
    struct Upgrade {
        int8_t WeaponNum = 0, Grade = 0;
        int16_t Quantity = 0;
    };
    struct StatGroup {
        int ItemId = 0;
        int8_t Grade = 0;
        int StatGroupGrouping = 0;
    };
    int upgradeCost(const TItemData& item, int grade) const;
    void refresh(TItemData& item) const;
    void ask(int request, const engine::ValueMap& parameters, Answer done,
             std::function<void(TItemData&)> apply);
    void catchUp(int id, int code, Answer done);

    const Manner& manner_;
    Rows<TItemData> rows_;
    std::map<int, Grade> grades_;
    std::vector<Upgrade> upgrades_;
    std::vector<StatGroup> statGroups_;
    // By stat row, owner and build level.
    std::map<std::tuple<const TStatData*, int, int>, TStatData> statRows_;
};

}  // namespace DB
