/*
 * Checks that the picture names in the database, the layouts and the source code lead to pictures
 * in the content folder. The helpers don't parse files, they scan each line for what stands
 * between two marks and gather it in sets, so repeated names are asked for once. known() collects
 * the other side, frame names from plists and paths of single files, on its first call and shares
 * that set afterwards. Three tests hand their names to expectKnown, which takes plain names as
 * well as patterns with a number; figures are looked up on the disk instead.
 */
#include <fnmatch.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "content/Database.h"

namespace {

namespace fs = std::filesystem;
using Names = std::set<std::string>;

// The text has to be longer than its end, so a bare ".png" is no match. This also keeps the
// subtraction from wrapping around on a shorter text.
bool endsWith(const std::string& text, const std::string& end) {
    return text.size() > end.size() && text.compare(text.size() - end.size(), end.size(), end) == 0;
}

// Replaces the first `from`, if there is one.
std::string with(std::string text, const std::string& from, const std::string& to) {
    // A text without `from` comes back unchanged, by which expectKnown tells plain names from
    // patterns.
    const size_t at = text.find(from);
    return at == std::string::npos ? text : text.replace(at, from.size(), to);
}

// What stands between two marks, line by line, comments left out.
Names between(const fs::path& path, const std::string& open, const std::string& close) {
    // A file that can't be opened yields no lines and so an empty set.
    std::ifstream file(path);
    Names names;
    for (std::string line; std::getline(file, line);) {
        // Without a comment find() gives npos, the greatest size_t, and min() keeps the whole
        // line. A "//" inside quotes cuts the line, too.
        line.resize(std::min(line.size(), line.find("//")));
        // The search goes on behind the closing mark. Otherwise, with quotes for both marks, a
        // closing one would open the next piece: f("a", "b") gives a and b, not the comma between
        // them. A piece must end on the line where it begins.
        for (size_t at = 0; (at = line.find(open, at)) != std::string::npos;) {
            const size_t end = line.find(close, at += open.size());
            if (end == std::string::npos) break;
            names.insert(line.substr(at, end - at));
            at = end + close.size();
        }
    }
    return names;
}

// Names of pictures in quotes; what only ends a name (".png") is none.
Names named(const fs::path& folder) {
    Names names;
    // find_first_of is 0 for texts that begin with a dot, a slash or a percent sign, such as
    // "/a.png" or "%s.png". It can't be npos here, since ".png" has a dot.
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file())
            for (const std::string& text : between(entry.path(), "\"", "\""))
                if (endsWith(text, ".png") && text.find_first_of("./%") > 0) names.insert(text);
    return names;
}

// What the game can show: the frames of all sheets, and the pictures that are files of their own.
const Names& known() {
    // A local static is made once, so the walk over the whole folder isn't repeated for each name.
    static const Names names = [] {
        Names all;
        const fs::path root = CONTENT_DIR;
        // Keys that are no frames get in as well, but without ".png" at their end they don't match
        // what expectKnown asks for. Single files are kept with their path from the root,
        // beginning with "res/".
        for (const auto& entry : fs::recursive_directory_iterator(root / "res"))
            if (entry.path().extension() == ".plist")
                all.merge(between(entry.path(), "<key>", "</key>"));
            else if (entry.path().extension() == ".png")
                all.insert(entry.path().lexically_relative(root));
        return all;
    }();
    return names;
}

// Names may lack their folder, which the code then adds.
bool isKnown(const std::string& name) {
    if (known().count(name)) return true;
    // A name with a folder must match in full, while a bare "a.png" also finds "res/x/a.png".
    if (name.find('/') != std::string::npos) return false;
    for (const std::string& picture : known())
        if (fs::path(picture).filename() == name) return true;
    return false;
}

// "icon_%02d.png" stands for a row of pictures without gaps, "icon_%s.png" for some.
void expectKnown(const std::string& name, int atLeast, const std::string& asker) {
    // If the name holds neither form, nothing is replaced below. "icon_%02d.png" turns into
    // "icon_[0-9]*.png": one digit, then anything.
    const std::string number = name.find("%02d") != std::string::npos ? "%02d" : "%d";
    const std::string any = with(with(name, number, "[0-9]*"), "%s", "*");
    if (any == name) {
        EXPECT_TRUE(isKnown(name)) << asker << " names " << name;
        return;
    }
    // fnmatch compares the whole text, so pictures in folders need this second form. With flags 0
    // a * runs across slashes.
    const std::string anywhere = "*/" + any;
    int count = 0;
    for (const std::string& picture : known())
        if (fnmatch(any.c_str(), picture.c_str(), 0) == 0 ||
            fnmatch(anywhere.c_str(), picture.c_str(), 0) == 0)
            ++count;
    EXPECT_GE(count, atLeast) << asker << " names " << name;
    if (name.find(number) == std::string::npos || name.find("%s") != std::string::npos) return;
    // Fills in the number as printf would: 7 becomes "07" for %02d and "7" for %d.
    const auto at = [&](int i) {
        const std::string digits = std::to_string(i);
        return with(name, number, number == "%d" || i > 9 ? digits : "0" + digits);
    };
    // A row may begin at 0 or at 1. From there as many numbers are asked for as there were
    // matches, which uncovers gaps: 1, 2 and 4 are three matches, so 3 is asked for and missed.
    const int first = isKnown(at(0)) ? 0 : 1;
    for (int i = first; i < first + count; ++i)
        EXPECT_TRUE(isKnown(at(i))) << asker << " names " << name << ", and lacks " << at(i);
}

}  // namespace

TEST(Pictures, ThatRowsNameExist) {
    const Database db("gamedata.db");
    // A pattern in a table needs at least as many pictures as the highest grade; for a plain name
    // this number has no effect.
    const int grades = static_cast<int>(db.number("SELECT MAX(Grade) FROM tb_item_weapon_upgrade"));
    for (const auto& table : db.rows("SELECT name FROM sqlite_master WHERE type='table'")) {
        Names names;
        for (const auto& row : db.rows("SELECT * FROM " + table[0]))
            for (const std::string& text : row)
                if (endsWith(text, ".png")) names.insert(text);
        for (const std::string& name : names) expectKnown(name, grades, table[0]);
    }
}

// Popups that show one thing don't load its whole sheet: goods lie beside it as single files, too.
TEST(Pictures, OfGoodsLieSinglyToo) {
    const Database db("gamedata.db");
    for (const auto& row : db.rows("SELECT DISTINCT InboxIcon FROM vw_item")) {
        // The 5 is the length of "item/". "res/dev/ui/item/a.png" is looked for as
        // "res/local/sprite/item/a.png", and icons outside that folder are passed over.
        const std::string beginning = "res/dev/ui/";
        if (row[0].compare(0, beginning.size() + 5, beginning + "item/") != 0) continue;
        EXPECT_TRUE(known().count("res/local/sprite/" + row[0].substr(beginning.size()))) << row[0];
    }
}

TEST(Pictures, ThatLayoutsNameExist) {
    for (const std::string& name : named(LAYOUTS_DIR)) expectKnown(name, 1, "a layout");
}

// Else a popup shows them only when another one has been open before.
TEST(Pictures, OfLayoutsComeWithTheirSheets) {
    const fs::path root = CONTENT_DIR;
    for (const auto& entry : fs::recursive_directory_iterator(LAYOUTS_DIR)) {
        if (entry.path().extension() != ".json") continue;
        // Both sets are filled before they are compared, because a layout may name a sheet after
        // the pictures in it. A picture that exists as a file needs no sheet.
        Names pictures, loaded;
        for (const std::string& text : between(entry.path(), "\"", "\"")) {
            if (endsWith(text, ".png") && !fs::exists(root / text)) pictures.insert(text);
            if (endsWith(text, ".plist")) loaded.merge(between(root / text, "<key>", "</key>"));
        }
        for (const std::string& name : pictures)
            EXPECT_TRUE(loaded.count(name)) << entry.path().filename() << " shows " << name;
    }
}

TEST(Pictures, ThatTheCodeNamesExist) {
    for (const std::string& name : named(CLASSES_DIR)) expectKnown(name, 1, "the code");
    // The styles of buttons name theirs without folder and ending.
    for (const std::string& name :
         between(fs::path(CLASSES_DIR) / "app/AtlasManager.cpp", "\"", "\""))
        if (name.compare(0, 4, "img_") == 0 || name.compare(0, 5, "icon_") == 0)
            expectKnown(name + ".png", 1, "a button's style");
}

// A figure is a folder that must hold skeleton.skel. Names with a % can't be looked up as they
// stand, so they pass.
TEST(Figures, ThatRowsAndTheCodeNameExist) {
    const std::string beginning = "res/local/spine/";
    Names names;
    const auto take = [&](const std::string& text) {
        if (text.size() > beginning.size() && text.compare(0, beginning.size(), beginning) == 0)
            names.insert(text);
    };
    const Database db("gamedata.db");
    for (const auto& table : db.rows("SELECT name FROM sqlite_master WHERE type='table'"))
        for (const auto& row : db.rows("SELECT * FROM " + table[0]))
            for (const std::string& text : row) take(text);
    for (const auto& entry : fs::recursive_directory_iterator(CLASSES_DIR))
        if (entry.is_regular_file())
            for (const std::string& text : between(entry.path(), "\"", "\"")) take(text);
    // With no names at all the loop below would pass without checking anything.
    EXPECT_FALSE(names.empty());
    for (const std::string& name : names)
        EXPECT_TRUE(name.find('%') != std::string::npos ||
                    fs::exists(fs::path(CONTENT_DIR) / name / "skeleton.skel"))
            << name;
}
