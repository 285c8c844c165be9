/*
 * Checks that the content set holds the texts, sounds and pictures that are asked for by the rows
 * of gamedata.db, by quoted ids in the game's sources and by the paths in resource.plist. Small
 * helpers read a file whole and reduce it to a map of texts or a set of ids, and the tests look up
 * in these what is asked for. Lookups of text ids use the English files; the first test holds the
 * other languages to the same ids, so the later ones lean on its result.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <rapidjson/document.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "content/Database.h"

namespace {

using testing::IsEmpty;
using Texts = std::map<std::string, std::string>;

const char* const kLanguages[] = {"en", "ko", "th", "vn", "id"};
const char* const kFiles[] = {"direct", "db",  "descript", "server_code", "shopgroup",
                              "terms",  "tip", "tutorial", "tale_1",      "tale_2"};

std::string read(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    // A file that can't be opened yields an empty string without an error here. texts() then
    // reports it, as empty input is no JSON object.
    return {std::istreambuf_iterator<char>(file), {}};
}

Texts texts(const std::string& language, const std::string& name) {
    rapidjson::Document json;
    json.Parse(read(std::string(CONTENT_DIR) + "/data/" + language + "_" + name + ".json").c_str());
    EXPECT_TRUE(json.IsObject()) << language << " " << name;
    Texts found;
    // Without an object there is nothing to walk, so the caller gets an empty map after the failed
    // expectation and goes on. Of two members with the same name the later one stays.
    if (json.IsObject())
        for (const auto& member : json.GetObject())
            found[member.name.GetString()] = member.value.GetString();
    return found;
}

// What a text wants to be filled with, in order: "%d of %s" gives "ds".
std::string conversions(const std::string& text) {
    std::string found;
    for (size_t i = 0; i + 1 < text.size(); ++i) {
        if (text[i] != '%') continue;
        // Skips flags, width, precision and the length "l" to reach the letter: "%5.1f" gives "f"
        // and "%ld" gives "d". A space counts as a flag, so a plain percent sign has to be
        // doubled; "5% more" would give "m".
        const size_t end = text.find_first_not_of("0123456789.-+ l", i + 1);
        // A doubled sign prints a percent and takes no argument. "g" counts as "f" because both
        // take a double.
        if (end != std::string::npos && text[end] != '%')
            found += text[end] == 'g' ? 'f' : text[end];
        // Goes on behind the character just looked at, so the second sign of "%%" doesn't begin a
        // conversion of its own.
        i = end == std::string::npos ? text.size() : end;
    }
    return found;
}

// All texts in quotes in the game's sources that begin like this.
std::set<std::string> askedInSources(const std::string& beginning) {
    std::set<std::string> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(CLASSES_DIR)) {
        if (!entry.is_regular_file()) continue;
        const std::string source = read(entry.path());
        for (size_t at = 0; (at = source.find('"' + beginning, at)) != std::string::npos;) {
            // Steps past the opening quote first: the text starts there, the next quote ends it,
            // and the next search can't find the same place again.
            const size_t end = source.find('"', ++at);
            found.insert(source.substr(at, end - at));
        }
    }
    return found;
}

// Takes the name of each key element at whatever depth of the list, so keys that only give
// structure are in the set as well.
std::set<std::string> soundIds() {
    const std::string list = read(std::string(CONTENT_DIR) + "/sound/sound.plist");
    std::set<std::string> found;
    for (size_t at = 0; (at = list.find("<key>", at)) != std::string::npos;) {
        at += 5;
        found.insert(list.substr(at, list.find('<', at) - at));
    }
    return found;
}

}  // namespace

// The same number of ids, with each English id present, means equal sets of ids. English is among
// the languages too and is compared with itself.
TEST(Texts, SayTheSameInEveryLanguage) {
    for (const char* name : kFiles) {
        const Texts english = texts("en", name);
        EXPECT_THAT(english, testing::Not(IsEmpty())) << name;
        for (const char* language : kLanguages) {
            const Texts translated = texts(language, name);
            EXPECT_EQ(translated.size(), english.size()) << language << " " << name;
            for (const auto& [id, text] : english) {
                const auto other = translated.find(id);
                // Has to stop the test, because the lines below read through the iterator.
                ASSERT_NE(other, translated.end()) << language << " lacks " << id;
                EXPECT_EQ(text.empty(), other->second.empty()) << language << " " << id;
                // Order counts here: where English gives "ds", a translation giving "sd" would
                // read its arguments as the wrong types.
                if (std::string(name) == "direct") {
                    EXPECT_EQ(conversions(other->second), conversions(text))
                        << language << " " << id;
                }
            }
        }
    }
}

// The formats get these from the code; what a text doesn't ask for, the player doesn't see.
TEST(Texts, AskForWhatTheCodeGives) {
    // The key is what conversions() has to return, the value lists the ids without their "data_":
    // "0083" under "dd" means that data_0083 takes two whole numbers. Ids under the empty key must
    // ask for nothing.
    const std::map<std::string, std::string> given = {
        {"d",
         "0001 0001_02 0004_03 0006_06 0007_05 0008_06 0009_04 0010_04 0011_05 0013_04 0016_03 "
         "0021 0021_01 0021_02 0022 0022_01 "
         "0022_02 0022_03 0022_05 0024 0028_02 0031 0031_01 0034 0044 0045_03 0049 0058_01 0059_02 "
         "0059_03 0059_04 0060_02 0060_03 0060_04 0060_07 0060_08 "
         "0062 0064 0069 0070 0070_01 0073 0073_01 0073_02 0073_03 0073_04 0073_05 0074 0076 0081 "
         "0081_01"},
        {"dd", "0044_01 0045_02 0083"},
        {"s",
         "0006 0006_01 0006_02 0008 0008_01 0008_02 0011_01 0011_02 0022_04 0022_06 0027 0027_01 "
         "0027_02 0028_03 0028_05 0028_06 0029 0032 "
         "0033 0060_05 0067"},
        {"f",
         "0004_01 0006_04 0006_08 0007 0007_01 0007_02 0007_03 0008_04 0009_01 0009_05 0010_01 "
         "0010_02 0011_03 0012_01 0012_02 0012_04 "
         "0013_01 0013_02 0014_01 0015 0015_01 0044_02"},
        {"", "0016_04 0081_04 0081_05"},
    };
    const Texts direct = texts("en", "direct");
    for (const auto& [wanted, ids] : given) {
        std::istringstream list(ids);
        for (std::string id; list >> id;) {
            // Guards at() below, which throws for an unknown id.
            ASSERT_TRUE(direct.count("data_" + id)) << id;
            EXPECT_EQ(conversions(direct.at("data_" + id)), wanted) << id;
        }
    }
}

TEST(Texts, AnswerTheRowsOfTheTables) {
    const Database db("gamedata.db");
    // Maps a text file to the query whose first column holds the ids it must have. UNION drops
    // repeats, so an id shared by many rows is looked up once.
    const std::map<std::string, std::string> asked = {
        {"db",
         "SELECT HeroName FROM tb_hero UNION SELECT SkillName FROM tb_active_skill UNION SELECT "
         "BuffName FROM tb_buff UNION SELECT StatName FROM "
         "tb_stat_type UNION SELECT ZoneName FROM tb_zone_setting UNION SELECT ZoneName FROM "
         "tb_zone UNION SELECT BossName FROM tb_boss UNION "
         "SELECT Mob FROM tb_mob UNION SELECT Name FROM vw_item UNION SELECT PassiveName FROM "
         "tb_item_passive UNION SELECT BoxName FROM "
         "tb_shop_box UNION SELECT PackageName FROM tb_shop_special UNION SELECT GroupName FROM "
         "tb_shop_daily UNION SELECT ContentName FROM tb_game_content UNION SELECT Description "
         "FROM tb_quest_daily UNION SELECT Description FROM "
         "tb_quest_achieve UNION SELECT Name FROM tb_journey_info"},
        {"descript",
         "SELECT DetailsText FROM tb_stat_type UNION SELECT DetailsText FROM tb_buff UNION SELECT "
         "TitleText FROM tb_event_buff UNION SELECT "
         "DetailsText FROM tb_event_buff UNION SELECT DetailsText FROM tb_hero_active_skill UNION "
         "SELECT DamText FROM tb_hero_active_skill UNION "
         "SELECT CoolText FROM tb_hero_active_skill UNION SELECT BuffText FROM "
         "tb_hero_active_skill UNION SELECT DamNextText FROM "
         "tb_hero_active_skill UNION SELECT CoolNextText FROM tb_hero_active_skill UNION SELECT "
         "BuffNextText FROM tb_hero_active_skill UNION "
         "SELECT DetailsText FROM tb_boss_battle_level UNION SELECT DetailsText FROM tb_shop_skin "
         "UNION SELECT DetailsText FROM tb_shop_box UNION "
         "SELECT Id FROM tb_shop_normal UNION SELECT Id FROM tb_shop_daily UNION SELECT "
         "DetailsText FROM tb_game_content UNION SELECT "
         "Description FROM tb_scene_cartoon"},
    };
    for (const auto& [name, query] : asked) {
        const Texts present = texts("en", name);
        // A NULL arrives as an empty string and is looked up like an id, so it fails unless the
        // file has an empty one.
        for (const auto& row : db.rows(query))
            EXPECT_TRUE(present.count(row[0])) << name << " lacks " << row[0];
    }
    const Texts captions = texts("en", "tutorial");
    for (const auto& row : db.rows("SELECT Description FROM tb_tutorial")) {
        // One row can name several ids: "a,b" is looked up as "a" and "b", while an empty
        // description asks for nothing.
        std::istringstream list(row[0]);
        for (std::string id; std::getline(list, id, ',');) EXPECT_TRUE(captions.count(id)) << id;
    }
}

TEST(Texts, AnswerTheSources) {
    const Texts direct = texts("en", "direct");
    // An id with a percent sign is a format to be completed while the game runs, so it can't be
    // looked up as it stands.
    for (const char* beginning : {"ui_0", "data_0"})
        for (const auto& id : askedInSources(beginning))
            EXPECT_TRUE(direct.count(id) || id.find('%') != std::string::npos) << id;
}

TEST(Texts, CountTheTipsWithoutGaps) {
    const Texts tips = texts("en", "tip");
    // With n tips the numbers 1 to n must all exist, so a gap shows: tips 1, 2 and 4 make n 3, and
    // tip_0003 is missing.
    for (size_t i = 1; i <= tips.size(); ++i) {
        char id[16];
        snprintf(id, sizeof(id), "tip_%04zu", i);
        EXPECT_TRUE(tips.count(id)) << id;
    }
}

TEST(Sounds, AnswerTheRowsAndTheSources) {
    const auto known = soundIds();
    const Database db("gamedata.db");
    // The endings are joined on in SQL to get whole ids. Levels without audio are left out, as
    // they would ask for a bare ".Spawn01".
    for (const auto& row : db.rows("SELECT BGM FROM tb_zone_setting UNION SELECT BGM FROM "
                                   "tb_dungeon_info UNION SELECT AttackSound FROM tb_hero "
                                   "UNION SELECT Audio||'.Attack' FROM tb_active_skill UNION "
                                   "SELECT Audio||'.Attack01' FROM tb_boss UNION SELECT "
                                   "Audio||'.Death01' FROM tb_boss UNION SELECT Audio||'.Show' "
                                   "FROM tb_shop_box UNION SELECT Audio||'.Open' FROM "
                                   "tb_shop_box UNION SELECT Audio||'.Spawn01' FROM "
                                   "tb_dungeon_level WHERE Audio<>'' UNION SELECT "
                                   "Audio||'.Death01' FROM tb_dungeon_level WHERE Audio<>''"))
        EXPECT_TRUE(known.count(row[0])) << row[0];
    // The sources may name a whole id or the beginning of several.
    for (const char* beginning : {"SE.", "BGM."}) {
        for (const auto& asked : askedInSources(beginning)) {
            const std::string id = asked.substr(0, asked.find('%'));
            // Ids with a common beginning stand together in the sorted set, so the first one not
            // below it decides: "SE.Hit%02d" would be cut to "SE.Hit" and could find "SE.Hit01".
            const auto first = known.lower_bound(id);
            EXPECT_TRUE(first != known.end() && first->compare(0, id.size(), id) == 0) << asked;
        }
    }
}

TEST(Pictures, LieWhereTheEarlyLoadLooks) {
    const std::string list = read(std::string(CONTENT_DIR) + "/cache_resource/resource.plist");
    int found = 0;
    for (size_t at = 0; (at = list.find("<string>", at)) != std::string::npos; ++found) {
        at += 8;
        const std::string path = list.substr(at, list.find('<', at) - at);
        EXPECT_TRUE(std::filesystem::exists(std::string(CONTENT_DIR) + "/" + path)) << path;
    }
    // A list that is empty or can't be read skips the loop, and without this the test would pass.
    EXPECT_GT(found, 0);
}
