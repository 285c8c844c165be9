/*
 * Checks a table of named operations: handlers are registered under a name with one form of
 * argument, and a call must reach its handler in that same form. A small table built around one
 * apple with id 7 serves the tests of argument passing, null arguments, wrong forms, remembered
 * requests and time parsing. The last two tests turn to the helper that hands out tables by kind
 * and to its joining and splitting of texts.
 */
#include "data/UnitData.h"

#include <gtest/gtest.h>

#include "data/DataHelper.h"
#include "support/Frames.h"

using DB::UnitData;
using engine::Value;
using engine::ValueMap;

namespace {

struct Apple {
    int id = 0;
    int weight = 0;
};

// Registers one operation for each way of passing arguments.
class AppleData : public UnitData {
public:
    AppleData() {
        getByMap<Apple>("Apple", [this](const ValueMap& wanted) { return of(wanted.at("Id")); });
        // Were this second registration to replace the first, looking up id 7 under this name
        // would give null and the first test would fail.
        getByMap<Apple>("Apple", [](const ValueMap&) -> Apple* { return nullptr; });  // too late
        getByValue<Apple>("ByValue", [this](int id) { return of(id); });
        getById<Apple>("ById", [this](int id) { return of(id); });
        getNumber("Count", [] { return -2; });
        // The return type is spelled out because a lambda otherwise returns by value, here a copy
        // of the vector.
        listByMap("Apples", [this](const ValueMap&) -> const std::vector<void*>& { return all_; });
        setByRecord<Apple>("Weigh", [this](Apple& apple) { return apple_.weight = apple.weight; });
        sync("SyncApple",
             [this](const JsonValue& json) { return apple_.weight = json["weight"].integer(); });
        // An empty map gives id 0 instead of a failing lookup. The apple lives on the stack, so
        // its pointer is good only while done runs.
        callbackByMap("Eat", [](ValueMap wanted, Done done) {
            Apple eaten{wanted.empty() ? 0 : wanted.at("Id").asInt(), 0};
            done(&eaten);
        });
    }
    bool init(DB::TSqliteConnection*) override { return true; }
    void clear() override {}
    void reset() override {}

private:
    // Compares as integers, so the text "7" finds the apple as well as the number 7 does. The
    // result points into this table and dies with it.
    Apple* of(const Value& id) { return id.asInt() == apple_.id ? &apple_ : nullptr; }
    Apple apple_{7, 100};
    std::vector<void*> all_{&apple_};
};

int idOf(void* apple) {
    return apple ? static_cast<Apple*>(apple)->id : 0;
}

}  // namespace

TEST(UnitData, PassesArgumentsInTheFormOfTheOperation) {
    AppleData apples;
    ValueMap asText{{"Id", "7"}}, unknown{{"Id", 8}};
    Value seven(7);
    EXPECT_EQ(idOf(apples.getData("Apple", &asText)), 7);
    EXPECT_EQ(apples.getData("Apple", &unknown), nullptr);
    EXPECT_EQ(idOf(apples.getData("ByValue", &seven)), 7);
    // This form carries the number in the pointer itself, while ByValue above takes the address of
    // a Value.
    EXPECT_EQ(idOf(apples.getData("ById", reinterpret_cast<void*>(intptr_t{7}))), 7);
    EXPECT_EQ(reinterpret_cast<intptr_t>(apples.getData("Count", nullptr)), -2);

    Apple heavy{7, 250};
    EXPECT_EQ(apples.setData("Weigh", &heavy), 250);
    const JsonDocument json(R"({"weight": 90})");
    EXPECT_EQ(apples.syncData("SyncApple", json.root()), 90);
    EXPECT_EQ(apples.setData("SyncApple", json.root()), 90) << "the same handler serves both";

    int eaten = 0;
    apples.callbackData("Eat", &asText, [&](void* apple) { eaten = idOf(apple); });
    EXPECT_EQ(eaten, 7);
}

TEST(UnitData, TakesNoArgumentForAnEmptyOne) {
    AppleData apples;
    EXPECT_EQ(apples.getData("Apple", nullptr), nullptr);
    EXPECT_EQ(apples.getData("ByValue", nullptr), nullptr);
    // The handler ignores its map and would list one apple, so an empty list shows that its answer
    // is not used for a null argument.
    EXPECT_TRUE(apples.getList("Apples", nullptr).empty());
    EXPECT_EQ(apples.setData("Weigh", nullptr), -1);
    // The handler calls done whatever it was given, so an empty callback must be tolerated along
    // with the null argument.
    apples.callbackData("Eat", nullptr, VoidPointHandler());
}

TEST(UnitData, ANameBelongsToItsForm) {
    AppleData apples;
    ValueMap seven{{"Id", 7}};
    EXPECT_THROW(apples.getData("Apple", seven), std::out_of_range);
    EXPECT_THROW(apples.getData("Weigh", &seven), std::out_of_range);
    // Caught by hand because the message matters too: it has to name the table's class, the
    // operation and the form that was tried.
    try {
        apples.setData("Apple", &seven);
        FAIL();
    } catch (const std::out_of_range& error) {
        const std::string text = error.what();
        for (const char* part : {"AppleData", "\"Apple\"", "setData by pointer"})
            EXPECT_NE(text.find(part), std::string::npos) << text;
    }
}

TEST(UnitData, RemembersRequestsForAMinute) {
    engine::clock::startStepped(1'700'000'000);
    AppleData apples;
    apples.setRequestCooltime("Eat");  // nobody asked yet: nothing to refresh
    // The first question answers no and starts the minute by itself, which is why the next one,
    // 59.9 seconds later, answers yes.
    EXPECT_FALSE(apples.isRecentlyRequest("Eat"));
    engine::clock::advance(59.9);
    EXPECT_TRUE(apples.isRecentlyRequest("Eat"));
    engine::clock::advance(0.2);
    EXPECT_FALSE(apples.isRecentlyRequest("Eat"));
    // At 60.1 seconds the minute is over, and asking does not start another. It takes
    // setRequestCooltime to do so.
    EXPECT_FALSE(apples.isRecentlyRequest("Eat"));
    apples.setRequestCooltime("Eat");
    EXPECT_TRUE(apples.isRecentlyRequest("Eat"));
}

TEST(UnitData, ReadsTimesOfTheServerAsUTC) {
    // The seven hours of offset must not show in the results: a time read as local would be off by
    // 25,200 seconds. Texts that can't be read, days that don't exist and null all give the
    // current time.
    engine::clock::startStepped(1'700'000'000, 7 * 3600);
    const AppleData apples;
    EXPECT_EQ(apples.getTimeStamp("2018-03-01T09:30:00"), 1519896600);
    EXPECT_EQ(apples.getTimeStamp("2018-07-01T09:30:00.123Z"), 1530437400);
    EXPECT_EQ(apples.getTimeStamp("soon"), 1'700'000'000);
    EXPECT_EQ(apples.getTimeStamp("2018-02-30T09:30:00"), 1'700'000'000);
    EXPECT_EQ(apples.getTimeStamp(nullptr), 1'700'000'000);
}

TEST(DataHelper, KindsWithoutATableHaveOneThatKnowsNothing) {
    DB::DataHelper& helper = *DB::DataHelper::getInstance();
    std::set<UnitData*> tables;
    for (int kind : {10, 14, 29, 38, -1}) {
        UnitData* table = helper.getUnitData(static_cast<UnitData::Type>(kind));
        EXPECT_EQ(helper.getUnitData(static_cast<UnitData::Type>(kind)), table);
        EXPECT_THROW(table->getData("Apple", nullptr), std::out_of_range);
        tables.insert(table);
    }
    // Five kinds, -1 among them, give five distinct tables, so no two of them share one.
    EXPECT_EQ(tables.size(), 5u);
}

TEST(DataHelper, JoinsTextsAndSplitsThem) {
    const std::string items[] = {"a", "", "b"};
    EXPECT_EQ(DB::serialize_array(items, 3), "a,,b");
    EXPECT_EQ(DB::serialize_array(items, 0), "");
    using Texts = std::vector<std::string>;
    EXPECT_EQ(DB::deserialize_array("a,,b"), (Texts{"a", "", "b"}));
    // An empty item survives in the middle but not at the end, so joining and splitting are not
    // exact opposites.
    EXPECT_EQ(DB::deserialize_array("a,b,"), (Texts{"a", "b"}));
    EXPECT_EQ(DB::deserialize_array(""), Texts());
}
