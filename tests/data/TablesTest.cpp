// The tables over the two databases, from one start of the game to the next.
#include <gmock/gmock.h>

#include <future>
#include <thread>

#include "data/DataHelper.h"
#include "data/Databases.h"
#include "data/ScoreData.h"
#include "data/Tables.h"
#include "support/Frames.h"
#include "support/Process.h"
#include "tables/Register.h"

using DB::UnitData;
using engine::ValueMap;
using Type = UnitData::Type;

namespace {

// Too long for any built-in number: it survives only if it is kept as text all the way.
const std::string kFortyDigits = "1234567890123456789012345678901234567890";

struct Progress : DB::DataHelperLoadListener {
    void onDataHelperProgress(int percent) override { seen.push_back(percent); }
    std::vector<int> seen;
};

// The listener lives on this stack frame, so the progress counts only what is reported before
// initialize() returns.
std::vector<int> load() {
    Progress progress;
    DB::DataHelper::getInstance()->initialize(&progress);
    return progress.seen;
}

// Points to the row that the table itself holds, not to a copy, or is null if there is no such
// category.
const DB::TScoreData* score(const char* category) {
    ValueMap wanted{{"ItemCategory", category}};
    return static_cast<DB::TScoreData*>(
        DB::table(Type::ScoreData)->getData("GetScoreData", &wanted));
}

// Writes and answers come through tasks, so the file and the callbacks can be judged only after
// this.
void waitForTasks() {
    EXPECT_TRUE(frames::until([] { return engine::tasks::pending() == 0; }));
}

}  // namespace

TEST(Tables, KeepAScoreFromOneStartToTheNext) {
    const Databases databases;
    for (const char* name : {"gamedata.db", "userdata.db"})
        Databases::writePlain(name, databases.shipped(name));

    // Each start is a process of its own, so the second has nothing in memory from the first. It
    // doesn't copy the databases either: what it finds comes from the files the first one left.
    Process first([] {
        ASSERT_TRUE(Databases::copy());
        registerTables();
        // 35 reports in steps of 100 / 36, cut to whole numbers: the fifth, 13.9, shows as 13. The
        // ninth and the eighteenth stay just below 25 and 50, so a change in how the fraction is
        // computed shows here.
        EXPECT_THAT(load(), testing::ElementsAre(2, 5, 8, 11, 13, 16, 19, 22, 24, 27, 30, 33, 36,
                                                 38, 41, 44, 47, 49, 52, 55, 58, 61, 63, 66, 69, 72,
                                                 75, 77, 80, 83, 86, 88, 91, 94, 97));
        waitForTasks();  // a table may have asked on
        EXPECT_EQ(DB::Database::getInstance()->getReferenceCount(), 0);
        ValueMap coins{{"ItemCategory", "3992"}, {"StrVar", kFortyDigits}, {"RealVar", 1.5}};
        EXPECT_EQ(DB::table(Type::ScoreData)->setData("SetScoreData", &coins), 0);
        EXPECT_EQ(score("3992")->StrVar, kFortyDigits) << "counts at once";
        // The score counts in memory at once but is written later. Without this wait the process
        // could end before the write.
        waitForTasks();
    });
    EXPECT_TRUE(first.wait());

    Process second([] {
        registerTables();
        load();
        ASSERT_TRUE(score("3992"));
        EXPECT_EQ(score("3992")->StrVar, kFortyDigits);
        EXPECT_EQ(score("3992")->RealVar, 1.5);
        // IntVar wasn't among the values set, so it keeps its 0.
        EXPECT_EQ(score("3992")->IntVar, 0);
    });
    EXPECT_TRUE(second.wait());
}

TEST(Tables, StopLoadingAtTheFirstThatFails) {
    struct Broken : UnitData {
        bool init(DB::TSqliteConnection*) override { return false; }
        void clear() override {}
        void reset() override {}
    };
    const Databases databases;
    ASSERT_TRUE(Databases::copy());
    registerTables();
    // Has to follow registerTables(), which would otherwise put the real table back in this place.
    // Loading then ends after ten reports instead of 35, and the connection has to be released all
    // the same.
    DB::DataFactory::registerTable<Broken>(Type::BossModeData);
    EXPECT_THAT(load(), testing::ElementsAre(2, 5, 8, 11, 13, 16, 19, 22, 24, 27));
    EXPECT_EQ(DB::Database::getInstance()->getReferenceCount(), 0);
}

TEST(Tables, TellWhenTheDatabasesAreNotThere) {
    const Databases databases;
    registerTables();
    EXPECT_THROW(load(), std::runtime_error);
    // One of the two databases isn't enough. After both exceptions no reference to the connection
    // may be left.
    ASSERT_TRUE(DB::copyShippedDatabase("gamedata.db"));
    EXPECT_THROW(load(), std::runtime_error);
    EXPECT_EQ(DB::Database::getInstance()->getReferenceCount(), 0);
}

TEST(ScoreData, ReadsEachFieldOfItsOwnKindOnly) {
    const Databases databases;
    ASSERT_TRUE(Databases::copy());
    registerTables();
    load();
    UnitData& scores = *DB::table(Type::ScoreData);
    // RealVar is given as an int and is therefore ignored, while Flag is expected as an int and
    // takes the 1.
    ValueMap stage{{"ItemCategory", "2011"}, {"IntVar", 12}, {"RealVar", 3}, {"Flag", 1}};
    scores.setData("SetScoreData", &stage);
    EXPECT_EQ(score("2011")->IntVar, 12);
    EXPECT_EQ(score("2011")->RealVar, 0) << "an int is no double";
    EXPECT_EQ(score("2011")->StrVar, "0");
    EXPECT_TRUE(score("2011")->Flag);

    int answers = 0;
    const auto count = [&](void*) { ++answers; };
    // The first has its category as a number instead of a text, the second names a category
    // without a row. Neither may change anything or call back.
    ValueMap number{{"ItemCategory", 2011}, {"IntVar", 99}}, unknown{{"ItemCategory", "9999"}};
    scores.callbackData("SetScoreData", &number, count);
    scores.callbackData("SetScoreData", &unknown, count);
    waitForTasks();
    EXPECT_EQ(answers, 0) << "what can't be written has no answer";
    EXPECT_EQ(score("2011")->IntVar, 12);
    EXPECT_EQ(score("9999"), nullptr);
    scores.callbackData("SetScoreData", &stage, count);
    // The answer comes after the write, never inside the call.
    EXPECT_EQ(answers, 0);
    waitForTasks();
    EXPECT_EQ(answers, 1);

    // While the game closes, changes stay in memory.
    DB::ScoreData::setClosingTest([] { return true; });
    stage["IntVar"] = 13;
    scores.setData("SetScoreData", &stage);
    waitForTasks();
    EXPECT_EQ(score("2011")->IntVar, 13);
    // A connection of its own shows what is in the file: still 12, while the table in memory says
    // 13.
    const DB::OpenDatabases open;
    DB::Query written(open.user(), "SELECT IntVar FROM tb_score WHERE ItemCategory = '2011'");
    ASSERT_TRUE(written.next());
    EXPECT_EQ(written.integer(0), 12);
    // The closing test is shared by the whole process and would keep later tests from writing.
    DB::ScoreData::setClosingTest(nullptr);
}

// A full storage refuses a change: it is not forgotten.
TEST(ScoreData, WritesLaterWhatCouldNotBeWritten) {
    const Databases databases;
    ASSERT_TRUE(Databases::copy());
    registerTables();
    load();
    // Reads the file through a new connection each time, since the table in memory would show the
    // new score even if its write had failed.
    const auto written = [](const char* category) {
        const DB::OpenDatabases open;
        DB::Query row(open.user(), "SELECT StrVar FROM tb_score WHERE ItemCategory = ?",
                      {category});
        return row.next() ? row.text(0) : "";
    };
    // The temporary OpenDatabases lives to the end of the full expression, so the connection is
    // open while the statement runs.
    const auto run = [](const char* sql) { DB::Query(DB::OpenDatabases().user(), sql).run(); };
    // Makes each insert into the score table fail, as a full storage would. "main" is the user's
    // own database, next to the attached "game".
    run("CREATE TRIGGER main.full BEFORE INSERT ON tb_score BEGIN SELECT RAISE(ABORT, ''); END");
    tables::setScore(3992, 0, "5300");
    waitForTasks();
    EXPECT_EQ(written("3992"), "0");
    run("DROP TRIGGER main.full");
    // The next change takes the refused one along: 3992 is written now although only 3994 was set.
    tables::setScore(3994, 0, "7");
    waitForTasks();
    EXPECT_EQ(written("3992"), "5300");
    EXPECT_EQ(written("3994"), "7");
    // The app is put away while a write is under way: the loop stands still.
    tables::setScore(3992, 0, "5400");
    tables::setScore(3992, 0, "5500");
    tables::saveScores();
    // Looks at the file without running any frames, for at least a second if need be. The last
    // score, 5500, has to arrive without help from the loop.
    for (int i = 0; i < 1000 && written("3992") != "5500"; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(written("3992"), "5500");
    waitForTasks();
}

// After a maintenance the tables load again in the same process, maybe before the last gain is
// written.
TEST(ScoreData, LosesNothingWhenItLoadsAgain) {
    const Databases databases;
    ASSERT_TRUE(Databases::copy());
    registerTables();
    load();
    const DB::TScoreData* const coins = score("3992");
    std::promise<void> mayWrite;
    // Holds up the queue until the promise is kept, so that the gain is still unwritten when the
    // tables load again. share() makes the future copyable, and with it the lambda.
    engine::tasks::enqueue(engine::tasks::Queue::General,
                           [isFree = mayWrite.get_future().share()] { isFree.wait(); });
    ValueMap gain{{"ItemCategory", "3992"}, {"StrVar", "500"}};
    DB::table(Type::ScoreData)->setData("SetScoreData", &gain);
    load();
    // Loading again updates the row in place, and the 500 from memory wins over the older value in
    // the file.
    EXPECT_EQ(score("3992"), coins) << "who holds the row may keep it";
    EXPECT_EQ(score("3992")->StrVar, "500");
    // Has to come before the wait: the blocked task would otherwise stay pending forever.
    mayWrite.set_value();
    waitForTasks();
}
