/*
 * Runs DB::Query and DB::load against a small table in memory, then DB::inBackground against real
 * files. The first group covers bound values, the filling of records and the difference between no
 * more rows and a failure. The last test follows a background read from the call to the answer in
 * a later frame, with and without the user's database.
 */
#include "data/Query.h"

#include <gtest/gtest.h>

#include "data/Databases.h"
#include "support/Frames.h"

using DB::Query;

namespace {

// Each test gets its own fixture and with it a new database, which lives only as long as the
// connection.
class QueryTest : public testing::Test {
protected:
    QueryTest() {
        sqlite3_open(":memory:", &db_);
        // The columns have no types, so SQLite keeps each value in the kind it was bound as. Power
        // is a text because its 20 digits don't fit 64 bits.
        Query(db_, "CREATE TABLE hero(Id, Name, Power, Luck)").run();
        Query(db_, "INSERT INTO hero VALUES(?, ?, ?, ?)",
              {7, std::string("Robert'); DROP TABLE hero;--"), std::string("12345678901234567890"),
               0.5})
            .run();
        // An Id beyond 32 bits, with NULL in the other columns.
        Query(db_, "INSERT INTO hero(Id) VALUES(5000000000)").run();
    }
    ~QueryTest() override { sqlite3_close(db_); }
    sqlite3* db_ = nullptr;
};

// The defaults differ from zero and "" where that shows that a NULL leaves a member as it was.
struct Hero {
    int64_t Id = 0;
    std::string Name = "nameless";
    BigInteger Power;
    float Luck = 1;
};

}  // namespace

TEST_F(QueryTest, ValuesNeverBecomeSQL) {
    const std::string strange = "Robert'); DROP TABLE hero;--";
    Query row(db_, "SELECT Id FROM hero WHERE Name = ?", {strange});
    ASSERT_TRUE(row.next());
    EXPECT_EQ(row.integer("Id"), 7);
    // next() is false at the end of the rows and after an error alike. Only failed() tells them
    // apart.
    EXPECT_FALSE(row.next());
    EXPECT_FALSE(row.failed());
}

TEST_F(QueryTest, FillsRecords) {
    const DB::Columns<Hero> columns{
        {"Id", &Hero::Id}, {"Name", &Hero::Name}, {"Power", &Hero::Power}, {"Luck", &Hero::Luck}};
    const std::vector<Hero> heroes = DB::load(db_, "SELECT * FROM hero ORDER BY Id", columns);
    ASSERT_EQ(heroes.size(), 2u);
    EXPECT_EQ(heroes[0].Power, BigInteger("12345678901234567890"));
    EXPECT_EQ(heroes[0].Luck, 0.5f);
    EXPECT_EQ(heroes[1].Id, 5000000000);
    EXPECT_EQ(heroes[1].Name, "nameless") << "NULL";
    EXPECT_EQ(heroes[1].Power, BigInteger::ZERO);
}

TEST_F(QueryTest, AFailureGivesNoRows) {
    Query wrong(db_, "SELECT * FROM nothing");
    EXPECT_FALSE(wrong.next());
    EXPECT_TRUE(wrong.failed());
    // This one prepares well and fails while running: for Id 7 the argument is
    // -9223372036854775807 - 1, the smallest 64-bit integer, whose absolute value overflows.
    Query halfway(db_, "SELECT abs(-9223372036854775807 - Id / 7) FROM hero");
    EXPECT_FALSE(halfway.run());
}

TEST(InBackground, AnswersAlsoWhenNothingCanBeRead) {
    const Databases databases;
    ASSERT_TRUE(Databases::copy());
    std::vector<int> answers;
    const auto ask = [&] {
        DB::inBackground<int>(
            [](const DB::OpenDatabases& open) {
                Query count(open.user(), "SELECT count(*) FROM game.tb_zone");
                return count.next() ? count.integer(0) : -1;
            },
            [&](int count) { answers.push_back(count); });
    };
    ask();
    EXPECT_TRUE(answers.empty()) << "never inside the call";
    EXPECT_TRUE(frames::until([&] { return answers.size() == 1; }));
    // Without the user's file the reading function isn't run. The answer is then an int's zero,
    // not the -1 of a failed query, and it still comes.
    std::remove(databases.written("userdata.db").c_str());
    ask();
    EXPECT_TRUE(frames::until([&] { return answers.size() == 2; }));
    EXPECT_EQ(answers, (std::vector<int>{300, 0}));
    EXPECT_EQ(DB::Database::getInstance()->getReferenceCount(), 0);
}
