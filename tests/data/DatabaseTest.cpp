/*
 * Tests how the two database files are copied from the shipped ones, keyed, opened, shared and
 * replaced, also when files are spoiled, storage is full or the process is killed. A Databases
 * object at the start of each test provides the files, shipped and written. Databases::copy()
 * brings the shipped ones to their place, and OpenDatabases then opens them for as long as it
 * lives. Two values tell what state a file is in: 300 zones mean that the content is readable, and
 * the coins mark which user file is in place. Work that gets killed or limited runs in a Process
 * of its own.
 */
#include "data/Database.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/resource.h>

#include <atomic>
#include <random>

#include "data/Databases.h"
#include "support/Process.h"

using DB::Database;
using DB::OpenDatabases;
using DB::Query;

namespace {

// Reads the game's table through the user's connection, so 300 shows that both files are open and
// readable. -1 means that no row came.
int zones(sqlite3* user) {
    Query count(user, "SELECT count(*) FROM game.tb_zone");
    return count.next() ? count.integer(0) : -1;
}

// The tests write a number here and look for it later: if it is still there, so is the file it was
// written to. -1 means that the row is missing.
int coins(sqlite3* user) {
    Query row(user, "SELECT IntVar FROM tb_score WHERE ItemCategory = '3992'");
    return row.next() ? row.integer(0) : -1;
}

// Opens and closes for itself, so nothing stays open between two calls.
void setCoins(int amount) {
    const OpenDatabases open;
    EXPECT_TRUE(
        Query(open.user(), "UPDATE tb_score SET IntVar = ? WHERE ItemCategory = '3992'", {amount})
            .run());
}

}  // namespace

TEST(Database, IsOpenAsLongAsSomeoneUsesIt) {
    const Databases databases;
    ASSERT_TRUE(Databases::copy());
    Database& gate = *Database::getInstance();
    // Both calls give the same connection and only raise the count. The first close must leave it
    // usable, the second one really closes it.
    sqlite3* first = gate.openUserDB();
    EXPECT_EQ(gate.openUserDB(), first);
    EXPECT_EQ(gate.getReferenceCount(), 2);
    EXPECT_EQ(zones(first), 300);
    gate.closeUserDB();
    EXPECT_EQ(zones(first), 300);
    gate.closeUserDB();
    EXPECT_EQ(gate.getReferenceCount(), 0);

    // SQLite would by default create a missing file, and the player would go on with an empty
    // account. The failed opening mustn't be counted either, or the next one would take the
    // databases for open.
    std::rename(databases.written("userdata.db").c_str(), databases.written("away").c_str());
    EXPECT_THROW(gate.openUserDB(), std::runtime_error);
    EXPECT_FALSE(engine::files::exists(databases.written("userdata.db"))) << "made a new one";
    EXPECT_EQ(gate.getReferenceCount(), 0);
    std::rename(databases.written("away").c_str(), databases.written("userdata.db").c_str());
    EXPECT_EQ(zones(OpenDatabases().user()), 300);
}

TEST(Database, IsSharedByManyThreads) {
    const Databases databases;
    ASSERT_TRUE(Databases::copy());
    setCoins(0);
    // 8 threads with 200 rounds make 1,600 additions. One lost between threads would be missing in
    // the sum at the end.
    constexpr int kThreads = 8, kRounds = 200;
    std::atomic<int> failures = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < kThreads; ++i)
        threads.emplace_back([&failures, i] {
            for (int round = 0; round < kRounds; ++round) {
                const OpenDatabases open;
                if ((round + i) % 3 == 0) open.game();  // in either order
                failures += !Query(open.user(),
                                   "UPDATE tb_score SET IntVar = IntVar + 1 "
                                   "WHERE ItemCategory = '3992'")
                                 .run();
                // This thread holds the databases open at this point, so the count can't be 0
                // whatever the others do.
                failures += Database::getInstance()->getReferenceCount() < 1;
            }
        });
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(failures, 0);
    EXPECT_EQ(Database::getInstance()->getReferenceCount(), 0);
    EXPECT_EQ(coins(OpenDatabases().user()), kThreads * kRounds);
}

// Files that something else spoiled after they were copied.
TEST(Database, OpensNothingButItsOwnFiles) {
    const Databases databases;
    ASSERT_TRUE(Databases::copy());
    Database& gate = *Database::getInstance();
    // One file is spoiled at a time while the other stays good. Opening the user's database must
    // fail for either, since the game's is opened along with it.
    for (const char* name : {"gamedata.db", "userdata.db"}) {
        const std::string path = databases.written(name), good = Databases::bytes(path);
        std::string otherKey = databases.written("other");
        Databases::writeWithOtherKey(name, otherKey);
        const std::pair<const char*, std::string> cases[] = {
            {"empty", ""},
            {"no database", std::string(5000, 'x')},
            {"with another key", Databases::bytes(otherKey)},
        };
        for (const auto& [what, bytes] : cases) {
            std::remove(path.c_str());
            Databases::write(path, bytes);
            EXPECT_THROW(gate.openUserDB(), std::runtime_error) << name << " is " << what;
            EXPECT_EQ(gate.getReferenceCount(), 0);
            // A failed opening must not write to the file, be it to repair it or to put a key on
            // it.
            EXPECT_TRUE(Databases::bytes(path) == bytes) << "left as it was";
        }
        std::remove(path.c_str());
        Databases::write(path, good);
        EXPECT_EQ(zones(OpenDatabases().user()), 300) << "the next try opens a good one";
    }
}

TEST(Database, PutsTheKeyOnPlainFiles) {
    // First the shipped files are plain, and copying puts the key on them. Then plain files lie
    // where the written ones belong, and opening does it.
    const Databases databases;
    for (const char* name : {"gamedata.db", "userdata.db"})
        Databases::writePlain(name, databases.shipped(name));
    ASSERT_TRUE(Databases::copy());
    EXPECT_FALSE(Databases::isPlain(databases.written("gamedata.db")));
    EXPECT_FALSE(Databases::isPlain(databases.written("userdata.db")));
    EXPECT_EQ(zones(OpenDatabases().user()), 300);

    // Also on those that came another way, and only once.
    for (const char* name : {"gamedata.db", "userdata.db"})
        Databases::writePlain(name, databases.written(name));
    EXPECT_EQ(zones(OpenDatabases().user()), 300);
    const std::string keyed = Databases::bytes(databases.written("gamedata.db"));
    // Plain SQLite files begin with these words, keyed ones don't. The bytes stay the same after
    // another opening, which shows that the key isn't put on twice.
    EXPECT_FALSE(keyed.starts_with("SQLite format 3"));
    EXPECT_EQ(zones(OpenDatabases().user()), 300);
    EXPECT_TRUE(Databases::bytes(databases.written("gamedata.db")) == keyed);
}

TEST(Database, NeverReplacesAGoodFileByABadOne) {
    const Databases databases;
    const std::string good = Databases::bytes(databases.shipped("userdata.db"));
    ASSERT_TRUE(Databases::copy());
    // The shipped file doesn't have this number, so 70 coins prove below that the old file is
    // still in place.
    setCoins(70);

    // Flips one bit, which changes the byte whatever it was. The three places are near the head,
    // in the middle and near the end, so a check of the first page alone wouldn't find them all.
    const auto changed = [&](std::size_t at) {
        std::string bad = good;
        bad[at] = static_cast<char>(bad[at] ^ 0x10);
        return bad;
    };
    std::string plainForeign = databases.written("foreign");
    {
        // A sound database, but without the game's tables. It is closed before its bytes are read,
        // so that they are complete.
        sqlite3* other = nullptr;
        sqlite3_open(plainForeign.c_str(), &other);
        Query(other, "CREATE TABLE notes(text)").run();
        sqlite3_close(other);
    }
    const std::string otherKey = databases.written("other");
    Databases::writeWithOtherKey("userdata.db", otherKey);
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"no database", std::string(5000, 'x')},
        {"cut", good.substr(0, good.size() / 2)},
        {"damaged at the head", changed(100)},
        {"damaged in the middle", changed(good.size() / 2)},
        {"damaged at the end", changed(good.size() - 100)},
        {"a database of something else", Databases::bytes(plainForeign)},
        {"with another key", Databases::bytes(otherKey)},
    };
    for (const auto& [what, bytes] : cases) {
        Databases::write(databases.shipped("userdata.db"), bytes);
        EXPECT_FALSE(DB::copyShippedDatabase("userdata.db")) << what;
        EXPECT_EQ(coins(OpenDatabases().user()), 70) << what;
    }
    // A missing file is refused like a bad one.
    std::remove(databases.shipped("userdata.db").c_str());
    EXPECT_FALSE(DB::copyShippedDatabase("userdata.db"));
    EXPECT_EQ(coins(OpenDatabases().user()), 70);
    std::size_t files = 0;  // beside the open database's own "-wal" and "-shm"
    for (const auto& file : std::filesystem::directory_iterator(databases.written(""))) {
        const std::string name = file.path().filename();
        // Exactly one file may be left, the database itself. A half-made copy with "userdata" in
        // its name would make it two.
        files +=
            name.find("userdata") != std::string::npos && name.find("db-") == std::string::npos;
    }
    EXPECT_EQ(files, 1u) << "something was left behind";
}

// Nobody is asked to install anew, and to lose what is on the device, for want of room.
TEST(Database, GoesOnWithTheOldFilesWhenTheStorageIsFull) {
    const Databases databases;
    // Runs the work in a process of its own, where no file can grow beyond 4,096 bytes if `isFull`
    // is set. The limit would otherwise stay for all later tests. Such a write raises SIGXFSZ,
    // which kills by default; ignored, it lets the write fail with an error, as on a full device.
    const auto start = [](bool isFull, const std::function<void()>& work) {
        return Process([&] {
                   signal(SIGXFSZ, SIG_IGN);
                   const rlimit nothing{4096, 4096};
                   if (isFull) setrlimit(RLIMIT_FSIZE, &nothing);
                   work();
               })
            .wait();
    };
    ASSERT_TRUE(start(false, [] {
        ASSERT_TRUE(Databases::copy());
        setCoins(70);
    }));
    // The shipped files haven't changed since the first start, so copy() must succeed without room
    // for another copy.
    EXPECT_TRUE(start(true, [] {
        EXPECT_TRUE(Databases::copy());
        EXPECT_EQ(coins(OpenDatabases().user()), 70);
    }));
    // New content needs its room; the player is told what is missing.
    const std::string content = Databases::bytes(databases.shipped("gamedata.db"));
    // One more page of zeros makes the shipped file differ from the one in place, so it has to be
    // copied.
    Databases::write(databases.shipped("gamedata.db"), content + std::string(4096, '\0'));
    EXPECT_TRUE(start(true, [] {
        bool isFull = false;
        EXPECT_FALSE(DB::copyShippedDatabase("gamedata.db", &isFull));
        EXPECT_TRUE(isFull);
        EXPECT_EQ(coins(OpenDatabases().user()), 70);
    }));
}

// The account is changed while the game runs: whoever writes meanwhile does it in one file or the
// other.
TEST(Database, IsReplacedBetweenTwoPiecesOfWork) {
    const Databases databases;
    ASSERT_TRUE(Databases::copy());
    std::atomic<bool> isOver = false;
    // Writing and reading back happen while the databases are held open. If a copy took the file's
    // place in between, the number read would be that of the new file.
    std::thread worker([&] {
        for (int written = 1; !isOver; ++written) {
            const OpenDatabases open;
            EXPECT_TRUE(
                Query(open.user(), "UPDATE tb_score SET IntVar = ? WHERE ItemCategory = '3992'",
                      {written})
                    .run());
            EXPECT_EQ(coins(open.user()), written);
        }
    });
    for (int i = 0; i < 20; ++i) EXPECT_TRUE(DB::copyShippedDatabase("userdata.db"));
    // Must come before join(), since the worker runs until it sees this.
    isOver = true;
    worker.join();
    EXPECT_EQ(zones(OpenDatabases().user()), 300);
}

// What was written when the game is killed is still there for a start that can't copy anew.
TEST(Database, KeepsWhatWasWrittenBeforeAKill) {
    const Databases databases;
    ASSERT_TRUE(Process([] { ASSERT_TRUE(Databases::copy()); }).wait());
    // Shared memory, because a child process would change only its own copy of a normal variable.
    // It starts out as 0 and outlives the killed process, so it tells how far the game had come.
    auto* written = static_cast<std::atomic<int>*>(
        mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    std::mt19937 random(1);
    for (int i = 0; i < 15; ++i) {
        // Each kill waits for up to 199 more writes. The seed fixes these numbers, but not at
        // which step of a write the kill strikes.
        const int before = *written;
        Process game([written] {
            for (int next = *written + 1;; ++next) {
                // The database is written first and the shared number after it. A kill between the
                // two leaves the database one ahead, hence the two bounds below; the other order
                // would make a kept number look lost.
                setCoins(next);
                *written = next;
            }
        });
        while (*written < before + static_cast<int>(random() % 200)) std::this_thread::yield();
        game.kill();
        game.wait();
        const auto nextStart = [written] {
            const int kept = coins(OpenDatabases().user());
            ASSERT_GE(kept, *written);
            ASSERT_LE(kept, *written + 1);
        };
        ASSERT_TRUE(Process(nextStart).wait()) << "after kill " << i;
    }
    munmap(written, sizeof(int));
}

TEST(Database, OutlivesKillsWhileItIsCopiedAndKeyed) {
    const Databases databases;
    // With a plain shipped file, copying includes putting on the key, so kills can strike during
    // that as well.
    Databases::writePlain("userdata.db", databases.shipped("userdata.db"));
    const auto firstStart = [] {
        ASSERT_TRUE(Databases::copy());
        setCoins(1234);
    };
    ASSERT_TRUE(Process(firstStart).wait());
    // Measures one whole run, start of the process included, as a first guess at how long there is
    // work to interrupt.
    const auto began = std::chrono::steady_clock::now();
    ASSERT_TRUE(Process([] { Databases::copy(); }).wait());
    std::chrono::duration<double> whole = std::chrono::steady_clock::now() - began;

    // Each miss says that copying takes less time than thought, each hit that it may take more.
    std::mt19937 random(1);
    int killed = 0;
    for (int i = 0; killed < 20; ++i) {
        // Ends the test if the kills keep missing, instead of letting it run forever.
        ASSERT_LT(i, 400) << "it can't be killed at work: only " << killed << " kills hit";
        Process start([] { Databases::copy(); });
        // Waits for a random part of that time, from none to just under the whole, so that kills
        // strike at different steps.
        std::this_thread::sleep_for(whole * (random() % 1000 / 1000.0));
        start.kill();
        // wait() is false for a process that was killed; true means that it had finished before,
        // and the round doesn't count as a hit.
        const bool hit = !start.wait();
        killed += hit;
        whole *= hit ? 1.1 : 0.8;
        // Every second start copies anew, the others open just what the kill left behind. Both
        // must find a complete file. Nobody sets the coins again, so once a new file has come in,
        // they stay 0.
        const auto nextStart = [copiesAgain = i % 2 == 0] {
            ASSERT_TRUE(!copiesAgain || Databases::copy());
            const OpenDatabases open;
            ASSERT_EQ(zones(open.user()), 300);
            const int held = coins(open.user());
            ASSERT_TRUE(held == 1234 || held == 0) << held;  // of the old file or the new one
        };
        ASSERT_TRUE(Process(nextStart).wait()) << "after kill " << i;
    }
}
