/*
 * Runs the file functions against real files in a temporary folder, then the plist, configuration
 * and Base64 readers that build on text and bytes. The asset root, search paths and writable
 * directory are set through free functions, so a test sets what it needs before its first read.
 * Where a failure should be reported, a log::Capture is made first and asked afterwards. Twin
 * files and folder claims are opened anew for each step, so the checks see what lies on disk and
 * not what an object remembers.
 */
#include "engine/files/Files.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>
#include <set>

#include "engine/base/Log.h"
#include "engine/files/Configuration.h"
#include "engine/files/Plist.h"
#include "engine/files/TwinFile.h"
#include "support/Folder.h"
#include "support/Process.h"

using namespace engine;

TEST(Files, AreFoundInTheSearchPathsInOrderThenInTheRoot) {
    Folder folder;
    files::setAssetRoot(folder.path());
    files::setSearchPaths({"config", "data"});
    folder.put("config/a.txt", "from config");
    folder.put("data/a.txt", "from data");
    folder.put("data/b.txt", "from data");
    folder.put("data/data/b.txt", "deep");

    EXPECT_EQ(files::readText("a.txt"), "from config");
    EXPECT_EQ(files::readText("b.txt"), "from data");
    // Neither search path holds a config folder, so this one is found only at the last stop, the
    // root.
    EXPECT_EQ(files::readText("config/a.txt"), "from config");
    // Tried as config/data/b.txt, then data/data/b.txt, and that second one exists. The root's own
    // data/b.txt would come after both, so it loses.
    EXPECT_EQ(files::readText("data/b.txt"), "deep");
    // A full path goes round the search paths, so the nested copy does not win here.
    EXPECT_EQ(files::readText(folder / "data/b.txt"), "from data");
    // A missing file reads as empty text, so the text alone can't tell it from an empty file.
    EXPECT_EQ(files::readText("c.txt"), "");
    EXPECT_FALSE(files::exists("data"));  // a folder is no file
}

TEST(Files, AreReplacedWholeOrNotAtAll) {
    Folder folder;
    const std::string path = folder.put("save", "old");
    // The length is given because the text has a zero byte inside: 3 + 1 + 5 = 9. Without it the
    // string would end after "new".
    EXPECT_TRUE(files::write(path, std::string("new\0bytes", 9)));
    EXPECT_EQ(files::readBytes(path).size(), 9u);

    log::Capture log;
    EXPECT_FALSE(files::write(folder / "no/such/folder/save", "x"));
    EXPECT_TRUE(log.contains("no/such/folder/save"));
    // Only "save" may be left. A half-written file in the folder, or a "no" folder made on the
    // way, would raise the count.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path()), {}), 1);
}

TEST(Files, ATwinHoldsTheLastTextOrTheOneBefore) {
    Folder folder;
    const std::string path = folder / "twin";
    EXPECT_EQ(files::TwinFile(path).read(), "");
    // A long text comes first, so that nothing of its 40000 bytes may show through when the single
    // "b" follows.
    for (const std::string& text : {std::string(40000, 'a'), std::string("b"), std::string("cc")}) {
        EXPECT_TRUE(files::TwinFile(path).write(text));
        EXPECT_EQ(files::TwinFile(path).read(), text);
    }
    // A kill in the middle of the third write.
    std::fstream(path + ".1", std::ios::in | std::ios::out).seekp(49).put('x');
    // The damaged ".1" held the third text, "cc", so the reader has to fall back on the second,
    // "b", in the other half.
    files::TwinFile twin(path);
    EXPECT_EQ(twin.read(), "b");
    // Writing with one half damaged must still make the new text the latest for whoever opens the
    // twin next.
    EXPECT_TRUE(twin.write("d"));
    EXPECT_EQ(files::TwinFile(path).read(), "d");
    for (const char* ending : {".0", ".1"}) folder.put(std::string("twin") + ending, "rubbish");
    EXPECT_EQ(files::TwinFile(path).read(), "");
}

// Whatever lies in its place is put aside.
TEST(Files, ATwinThatCantBeOpenedIsMadeAnew) {
    for (const char* ending : {".0", ".1"}) {
        Folder folder;
        const std::string path = folder / "twin";
        EXPECT_TRUE(files::TwinFile(path).write("a"));
        std::filesystem::remove(path + ending);
        // This makes a folder with something in it where the half should be. It can't be opened as
        // a file, and a plain remove fails on it as it isn't empty. The real half has to be
        // removed first to free the name.
        folder.put(std::string("twin") + ending + "/in/the/way", "");
        log::Capture log;
        // Three writes in a row, so that both halves get their turn whichever of them is blocked.
        for (const char* text : {"b", "c", "d"}) {
            EXPECT_TRUE(files::TwinFile(path).write(text));
            EXPECT_EQ(files::TwinFile(path).read(), text);
        }
    }
}

// By a run that was killed; the one under way goes on.
TEST(Files, LeftHalfWrittenGoWithTheNextStart) {
    Folder folder;
    const std::string own = std::to_string(getpid());
    EXPECT_TRUE(files::write(folder / "save", "whole"));
    folder.put("save." + own + "-1.part", "by this run");
    // Process numbers are used again, so bearing this run's number is not enough to be kept; the
    // part after the dash has to tell the runs apart.
    folder.put("save." + own + "-4000000000.part", "by an earlier one that had its number");
    // Lies in a subfolder, so the clearing must go down the tree. The process number is far above
    // those that Linux hands out, so no running process can have it.
    folder.put("data/save.999999999-1.part", "by one that is gone");
    folder.put("video.part", "of something else");
    // Setting the directory is what clears it, so the leftovers must lie there before this call.
    files::setWritableDirectory(folder.path());
    std::set<std::string> left;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder.path()))
        if (file.is_regular_file()) left.insert(file.path().filename());
    EXPECT_EQ(left, (std::set<std::string>{"save", "save." + own + "-1.part", "video.part"}));
}

// Claiming takes a folder down to 0700 when it is empty or holds just the claimer's own file. It
// keeps its mode when it holds a stranger's file, when it is shared by its sticky bit, or when the
// lock file shows an earlier claim.
TEST(Files, AFolderIsClosedToOthersUnlessTheyMayNeedIt) {
    namespace fs = std::filesystem;
    const struct {
        const char* holds;
        unsigned before, after;
    } cases[] = {
        {"", 0755, 0700},      {"own", 0755, 0700}, {"photo.jpg", 02775, 02775},
        {"", 01777, 01777},     // such as /tmp
        {".lock", 0750, 0750},  // claimed before; its owner has opened it again since
    };
    for (const auto& [holds, before, after] : cases) {
        Folder folder;
        if (*holds) folder.put(holds, "");
        fs::permissions(folder.path(), fs::perms(before));
        // At the second time, too, when its own files lie there.
        for (int time = 0; time < 2; ++time) {
            // Claimed in a process of its own, so that the second time is a new start and not a
            // second call within one run.
            Process start([&] { EXPECT_TRUE(files::claimDirectory(folder.path(), "own")); });
            EXPECT_TRUE(start.wait());
            EXPECT_EQ(fs::status(folder.path()).permissions(), fs::perms(after)) << holds;
            // From now on the folder holds the claimer's file as well. The one with photo.jpg must
            // stay open all the same, and so must the shared one, although it now holds nothing
            // else.
            folder.put("own", "");
        }
    }
}

TEST(Plist, ReadsEveryKindOfValue) {
    Folder folder;
    const std::string path = folder.put("all.plist", R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist SYSTEM "plist.dtd">
<plist version="1.0"><dict>
  <key>text</key><string>a &lt; b</string>
  <key>blank</key><string> </string>
  <key>int</key><integer>-12</integer>
  <key>long</key><integer>5000000000</integer>
  <key>real</key><real>0.25</real>
  <key>on</key><true/><key>off</key><false/>
  <key>list</key><array><integer>1</integer><dict><key>k</key><string>v</string></dict></array>
  <key>bytes</key><data>aGk=</data>
</dict></plist>)");
    const ValueMap values = files::readPlist(path);
    EXPECT_EQ(values.at("text"), Value("a < b"));
    // Blanks between elements mean nothing, but blanks inside a string are its value and must not
    // be trimmed.
    EXPECT_EQ(values.at("blank"), Value(" "));
    EXPECT_EQ(values.at("int"), Value(-12));
    // 5000000000 is beyond a 32-bit integer, whose largest value is 2147483647, so it is asked for
    // as a double, which holds it exactly.
    EXPECT_EQ(values.at("long").asDouble(), 5e9);
    EXPECT_EQ(values.at("real"), Value(0.25));
    EXPECT_EQ(values.at("on"), Value(true));
    EXPECT_EQ(values.at("off"), Value(false));
    EXPECT_EQ(values.at("list").asVector().at(1).asMap().at("k"), Value("v"));
    EXPECT_EQ(values.at("bytes"), Value("hi"));
}

TEST(Plist, DamageGivesAnEmptyMapAndTellsThePlace) {
    std::string deep = "<plist><dict><key>a</key>";
    // So many levels would use up the stack of a parser that calls itself without a limit. The
    // answer has to be an error, not a crash.
    for (int i = 0; i < 100'000; ++i) deep += "<array>";
    for (int i = 0; i < 100'000; ++i) deep += "</array>";
    const std::pair<std::string, const char*> cases[] = {
        {"<plist><dict>\n<key>a</key>\n<string>b</strin", "line 3"},
        {"<plist><dict>\n<key>a</key>\n<key>b</key><true/></dict></plist>", "line 2"},
        {"<plist><dict>\n\n\n<key>a</key><colour/></dict></plist>", "line 4"},
        {"<plist><dict>\n<string>b</string></dict></plist>", "line 2"},
        {"", "line 1"},
        {"just words", "line 1"},
        {deep + "</dict></plist>", "line 1"},
    };
    for (const auto& [text, place] : cases) {
        std::string problem;
        EXPECT_TRUE(plist::parse(text, problem).empty());
        EXPECT_EQ(problem.substr(0, 6), place) << text.substr(0, 80);
    }

    log::Capture log;
    Folder folder;
    files::readPlist(folder.put("broken.plist", "<plist><dict>\n<key>"));
    files::readPlist(folder / "missing.plist");
    EXPECT_EQ(log.lines().size(), 2u);
    EXPECT_TRUE(log.contains("broken.plist is damaged: line 2"));
    EXPECT_TRUE(log.contains("missing.plist is missing"));
}

TEST(Configuration, GivesTheDefaultForWhatIsMissing) {
    Folder folder;
    configuration::load(
        folder.put("c.plist", "<plist><dict><key>scale</key><real>2</real></dict></plist>"));
    EXPECT_EQ(configuration::get("scale").asFloat(), 2.0f);
    EXPECT_TRUE(configuration::get("nothing").isNull());
    EXPECT_EQ(configuration::get("nothing", Value(3)).asInt(), 3);
}

TEST(Base64, Decodes) {
    // Padding may be left out and line breaks are skipped. A character outside the alphabet spoils
    // the whole text: "TWF?" gives nothing, not the "M" that its start would yield. A lone "T"
    // carries 6 bits, too few for a byte.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},           {"TQ==", "M"},         {"TWE=", "Ma"},           {"TWFu", "Man"},
        {"TWFuTQ", "ManM"}, {"TW\nFu\r\n", "Man"}, {"+/+/", "\xfb\xff\xbf"}, {"TWF?", ""},
        {"T", ""}};
    for (const auto& [text, bytes] : cases) {
        const auto decoded = files::decodeBase64(text);
        EXPECT_EQ(std::string(decoded.begin(), decoded.end()), bytes) << text;
    }
}
