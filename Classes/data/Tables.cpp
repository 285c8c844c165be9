/*
 * Wraps by-name table calls in typed functions. Readers go through `get` or `list`, which pick the
 * table, pass the operation's name and cast the untyped result back; writers build a value map and
 * hand over its address. The names, keys and record types here have to match what the tables
 * registered, since the compiler can't check them.
 */
#include "data/Tables.h"

#include "data/DataHelper.h"

using DB::table;
using engine::ValueMap;
using Type = DB::UnitData::Type;

namespace tables {

namespace {

// The map is taken by value so that its address can go out as a plain `void*`; it lives until the
// call returns. The cast is unchecked, so `Record` must be the type behind `name`.
template <class Record>
const Record* get(Type type, const char* name, ValueMap wanted) {
    return static_cast<const Record*>(table(type)->getData(name, &wanted));
}

template <class Record>
std::vector<const Record*> list(Type type, const char* name) {
    // Copies the pointers, because a list lent by name holds only until the next ask. The records
    // still belong to the table.
    std::vector<const Record*> records;
    for (const void* record : table(type)->getList(name, nullptr))
        records.push_back(static_cast<const Record*>(record));
    return records;
}

}  // namespace

const DB::TScoreData* score(int category) {
    return get<DB::TScoreData>(Type::ScoreData, "GetScoreData",
                               {{"ItemCategory", std::to_string(category)}});
}

void setScore(int category, int number, const std::string& text) {
    // The category goes as text but the number as an integer, the same form that `score` uses for
    // its key.
    ValueMap row{{"ItemCategory", std::to_string(category)},
                 {"IntVar", number},
                 {"RealVar", 0.0},
                 {"StrVar", text},
                 {"Flag", 0}};
    table(Type::ScoreData)->setData("SetScoreData", &row);
}

void saveScores() {
    // This is no named operation, so the table is cast to its own class; the object under this
    // type must really be a `ScoreData`.
    static_cast<DB::ScoreData*>(table(Type::ScoreData))->saveScoreData();
}

const DB::TZoneData* zone(int number) {
    return get<DB::TZoneData>(Type::ZoneData, "ZoneData", {{"Zone", number}});
}

// March 2025 is asked for as 125 and 2.
const DB::TCalenderData* month(int yearsSince1900, int fromZero) {
    return get<DB::TCalenderData>(Type::CalenderData, "GetCalenderData",
                                  {{"Year", yearsSince1900}, {"Month", fromZero}});
}

std::vector<const DB::TGameContentData*> contents() {
    return list<DB::TGameContentData>(Type::GameContentData, "GetGameContentDataList");
}
std::vector<const DB::THeroData*> heroes() {
    return list<DB::THeroData>(Type::HeroData, "HeroList");
}

void saveFunctionState(int type, int limitTime, int state) {
    ValueMap change{{"FunctionType", type}, {"LimitTime", limitTime}, {"FunctionState", state}};
    // An empty handler means that no answer is wanted.
    table(Type::FunctionItemData)
        ->callbackData("ChangeUserFunctionState", &change, VoidPointHandler());
}
void saveLanguage() {
    table(Type::UserServiceData)->callbackData("ChangeUserLanguage", nullptr, VoidPointHandler());
}

}  // namespace tables
