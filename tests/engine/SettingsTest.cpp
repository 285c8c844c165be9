/*
 * Opens settings in a fresh folder, changes them and checks what the file holds afterwards: what a
 * flush keeps, when a write happens by itself, what a damaged file yields and how writes stand a
 * kill or a second thread. The settings are one state for the whole process, so each test opens a
 * path of its own. Opening the same path again stands for a restart, as values that were never
 * flushed are dropped.
 */
#include "engine/files/Settings.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/app/TaskPool.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "support/Folder.h"
#include "support/Frames.h"

using namespace engine;

TEST(Settings, ComeBackAfterARestart) {
    Folder folder;
    const std::string path = folder / "settings.plist";
    // Holds what a text file could spoil: markup signs, quotes, spaces at both ends, line breaks,
    // a control character and a character of three UTF-8 bytes.
    const std::string odd = " <a> & \"b\"\r\n\t\x01 \xed\x95\x9c ";
    settings::open(path);
    settings::setBool("music", false);
    settings::setInt("count", -7);
    settings::setText("name", odd);
    settings::setText("empty", "");
    settings::setInt("gone", 1);
    settings::flush();
    // The key is already in the file, so the removal alone must count as a change for the next
    // flush.
    settings::remove("gone");
    settings::flush();
    settings::setInt("count", 99);  // never flushed

    settings::open(path);
    EXPECT_FALSE(settings::getBool("music", true));
    EXPECT_EQ(settings::getInt("count"), -7);
    EXPECT_EQ(settings::getText("name"), odd);
    EXPECT_EQ(settings::getText("empty", "x"), "");
    EXPECT_FALSE(settings::has("gone"));
    EXPECT_EQ(settings::getInt("gone", 5), 5);
}

TEST(Settings, WriteNothingWithoutAChange) {
    Folder folder;
    settings::open(folder / "settings.plist");
    settings::setInt("a", 1);
    settings::flush();
    // With the file gone, any write would bring it back; setting an equal value and removing an
    // unknown key must not.
    files::remove(folder / "settings.plist");
    settings::setInt("a", 1);
    settings::remove("b");
    settings::flush();
    EXPECT_FALSE(files::exists(folder / "settings.plist"));
}

TEST(Settings, AreWrittenByThemselvesButNotAllTheTime) {
    clock::startStepped(0);
    Folder folder;
    const std::string path = folder / "settings.plist";
    settings::open(path);
    settings::setInt("stage", 1);
    ASSERT_TRUE(frames::until([&] { return files::exists(path); }));
    int writes = 0;
    for (int frame = 0; frame < 600; ++frame) {  // ten seconds
        // Taken away before each frame, so that finding it afterwards means a write in that frame.
        // The value changes each time, so something always waits, and ten seconds give about ten
        // writes.
        files::remove(path);
        settings::setInt("stage", frame);
        frames::one();
        // Without this wait a write still under way would be missed by the count.
        frames::until([] { return tasks::pending() == 0; });
        writes += files::exists(path);
    }
    EXPECT_GE(writes, 9);
    EXPECT_LE(writes, 11);
}

TEST(Settings, ADamagedFileGivesDefaults) {
    Folder folder;
    log::Capture log;
    // Cut within the closing tag: the 5 is there to read, but a broken file yields none of its
    // values, so the default 3 comes back.
    settings::open(folder.put("settings.plist", "<plist><dict><key>a</key><integer>5</inte"));
    EXPECT_EQ(settings::getInt("a", 3), 3);
    EXPECT_TRUE(log.contains("settings.plist is damaged"));
}

// Perhaps somebody can still read them.
TEST(Settings, TwoDamagedFilesStayUntilSomethingChanges) {
    Folder folder;
    log::Capture log;
    folder.put("settings.plist.copy", "<plist>");
    const std::string path = folder.put("settings.plist", "<plist>");
    settings::open(path);
    settings::flush();
    EXPECT_EQ(files::readText(path), "<plist>");
}

TEST(Settings, ADamagedFileHasACopy) {
    Folder folder;
    settings::open(folder / "settings.plist");
    settings::setInt("auth.type", 99);
    settings::flush();
    log::Capture log;
    // Only the main file is spoilt, so 99 must come from the copy, and the file is mended without
    // a flush.
    const std::string path = folder.put("settings.plist", "");
    settings::open(path);
    EXPECT_EQ(settings::getInt("auth.type"), 99);
    EXPECT_TRUE(frames::until([&] { return !files::readPlist(path).empty(); }));  // mended
}

// Two values that always change together are never found apart, whenever the kill comes.
TEST(Settings, SurviveAKillAtAnyMoment) {
    Folder folder;
    const std::string path = folder / "settings.plist";
    int last = 0;
    for (int round = 0; round < 20; ++round) {
        const pid_t player = fork();
        // The child never leaves the loop below, so it runs nothing else of the test and ends only
        // by the kill.
        if (player == 0) {
            settings::open(path);
            for (int i = settings::getInt("first") + 1;; ++i) {
                settings::setInt("first", i);
                settings::setText("padding", std::string(20000, 'x'));
                settings::setInt("second", i);
                settings::flush();
            }
        }
        // It has written something, however busy the machine is, and goes on writing.
        const auto written = [&] {
            return files::exists(path) ? files::readPlist(path)["first"].asInt() : 0;
        };
        for (int wait = 0; written() <= last && wait < 5000; ++wait)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        std::this_thread::sleep_for(std::chrono::milliseconds(round));
        kill(player, SIGKILL);
        // Reaped before the file is opened, so the child can't be writing it any more.
        waitpid(player, nullptr, 0);
        settings::open(path);
        EXPECT_EQ(settings::getInt("first"), settings::getInt("second"));
        EXPECT_GE(settings::getInt("first"), last);
        last = settings::getInt("first");
    }
    // Each round waits for a number above the last, so 20 rounds raise it by at least 1 each.
    EXPECT_GE(last, 20);
}

// After a thread's flush, the file holds what that thread wrote before it, whoever else flushes.
TEST(Settings, AFlushNeverLosesWhatCameBeforeIt) {
    Folder folder;
    const std::string path = folder / "settings.plist";
    settings::open(path);
    auto write = [&](const std::string& key) {
        for (int i = 1; i <= 50; ++i) {
            settings::setInt(key, i);
            settings::flush();
            // Reads the file and not the settings in memory; only this thread writes the key, so i
            // must have arrived there.
            EXPECT_GE(files::readPlist(path)[key].asInt(), i);
        }
    };
    std::thread other(write, "other");
    write("main");
    other.join();
}
