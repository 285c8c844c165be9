#include <gtest/gtest.h>

#include "content/Database.h"

// The tables point at each other by id, and their readers take a missing row for zeros. So each
// chain is asked for its loose ends here, each rule for the rows that break it.
namespace {

struct Rule {
    const char* name;
    const char* brokenBy;  // a query that finds the culprits
};

void PrintTo(const Rule& rule, std::ostream* out) {
    *out << rule.name;
}

// Rows of a table whose id finds nothing in another one.
#define LOOSE(table, id, target, key) \
    "SELECT '" table "', " id " FROM " table " WHERE " id " NOT IN (SELECT " key " FROM " target ")"

const Rule kRules[] = {
    {"StatGroupsExist",
     "SELECT * FROM (SELECT 'hero', StatGroupGrouping g FROM tb_hero UNION SELECT 'weapon', "
     "StatGroupGrouping FROM tb_item_weapon_stat "
     "UNION SELECT 'artifact', StatGroupGrouping FROM tb_item_artifact_stat UNION SELECT "
     "'passive', StatGroupGrouping FROM tb_item_passive "
     "UNION SELECT 'buff', StatGroupGrouping FROM tb_buff) WHERE g NOT IN (SELECT GroupingId FROM "
     "tb_stat_group)"},
    {"StatsExist", LOOSE("tb_stat_group", "StatId", "tb_stat", "Id")},
    {"WeaponsAndArtifactsRaiseWhatHeroesHave",
     "SELECT GroupingId, StatType FROM tb_stat_group JOIN tb_stat s ON s.Id=StatId WHERE "
     "GroupingId BETWEEN 2000 AND 3999 AND StatType>8"},
    {"StatKindsExist", LOOSE("tb_stat", "StatType", "tb_stat_type", "Id")},
    {"AContainerHoldsAKindOnce",
     "SELECT GroupingId, StatType FROM tb_stat_group JOIN tb_stat s ON s.Id=StatId GROUP BY "
     "GroupingId, StatType HAVING count(*)>1"},
    {"BaseValuesAreRegistered",
     "SELECT StatType FROM (SELECT 1 StatType UNION SELECT 2 UNION SELECT 4) WHERE StatType NOT IN "
     "(SELECT StatType FROM tb_stat WHERE "
     "BasicValue>0)"},
    {"TheBaseIntervalIsAboveTheSpeedCap",
     "SELECT * FROM tb_stat WHERE StatType=4 AND BasicValue>0 AND BasicValue<=20000"},
    {"EveryBattleLevelHasAFactor",
     "SELECT 1 WHERE (SELECT count(DISTINCT BattleLv) FROM tb_stat_factor WHERE BattleLv BETWEEN 1 "
     "AND 18000)<18000"},

    {"HeroesWearASkin",
     "SELECT Id FROM tb_hero h WHERE NOT EXISTS (SELECT 1 FROM tb_item_skin s WHERE s.HeroID=h.Id "
     "AND s.SkinNum=h.SkinNum)"},
    {"HeroesBringTheirWeapon",
     "SELECT Id FROM tb_hero h WHERE NOT EXISTS (SELECT 1 FROM tb_item_weapon w WHERE "
     "w.Id=DefaultWeaponItemID AND w.Hero=h.Id)"},
    {"HeroesBringTheirSkin",
     "SELECT Id FROM tb_hero h WHERE NOT EXISTS (SELECT 1 FROM tb_item_skin s WHERE "
     "s.Id=DefaultSkinItemID AND s.HeroID=h.Id)"},
    {"HeroesHaveAFirstSkill",
     "SELECT Id FROM tb_hero h WHERE NOT EXISTS (SELECT 1 FROM tb_hero_active_skill s WHERE "
     "s.Hero=h.Id AND SlotNum=0 AND RequireBuildUp=0)"},
    {"HeroesAttack", "SELECT Id FROM tb_hero WHERE BasicSkill NOT IN (1,2)"},
    {"LevelsHaveAPrice",
     "SELECT 1 WHERE (SELECT count(DISTINCT Lv) FROM tb_hero_level WHERE Lv BETWEEN 1 AND "
     "7000)<7000"},
    {"SkillsExist", LOOSE("tb_hero_active_skill", "ActiveSkillID", "tb_active_skill", "Id")},
    {"SkillBuffsExist", LOOSE("tb_hero_active_skill", "BuffId", "tb_buff", "Id")},
    {"SkillsHitAKnownRange",
     "SELECT Id FROM tb_hero_active_skill WHERE RangeType NOT BETWEEN 13 AND 16"},

    {"WeaponsHaveAllGrades",
     "SELECT w.Id, g.Grade FROM tb_item_weapon w, tb_item_buildup g WHERE NOT EXISTS (SELECT 1 "
     "FROM tb_item_weapon_stat s WHERE "
     "s.WeaponId=w.Id AND s.Grade=g.Grade) OR NOT EXISTS (SELECT 1 FROM tb_item_weapon_upgrade u "
     "WHERE u.WeaponNum=w.WeaponNum AND "
     "u.Grade=g.Grade)"},
    {"ArtifactsHaveAllGrades",
     "SELECT a.Id, g.Grade FROM tb_item_artifact a, tb_item_buildup g WHERE NOT EXISTS (SELECT 1 "
     "FROM tb_item_artifact_stat s WHERE "
     "s.ArtifactId=a.Id AND s.Grade=g.Grade) OR g.Grade NOT IN (SELECT Grade FROM "
     "tb_item_artifact_upgrade)"},
    {"GradesAreFive",
     "SELECT 1 WHERE (SELECT group_concat(Grade) FROM tb_item_buildup)<>'1,2,3,4,5'"},
    {"SkinsHaveAnOffer", LOOSE("tb_item_skin", "Id", "tb_shop_skin", "ShopItemId")},
    {"BlessingsGrowWithoutGaps",
     "SELECT p.Id FROM tb_item_passive p LEFT JOIN tb_item_passive_upgrade u ON u.PassiveId=p.Id "
     "GROUP BY p.Id "
     "HAVING count(DISTINCT u.BuildUp)<>p.Maximum+1 OR min(u.BuildUp)<>0 OR "
     "max(u.BuildUp)<>p.Maximum"},
    {"TheCoinBlessingRaisesCoins",
     "SELECT 1 WHERE NOT EXISTS (SELECT 1 FROM tb_item_passive p JOIN tb_stat_group g ON "
     "g.GroupingId=p.StatGroupGrouping JOIN tb_stat s ON "
     "s.Id=g.StatId WHERE p.Id=32709001 AND s.StatType=11)"},

    {"ZonesAreComplete",
     "SELECT 1 WHERE (SELECT count(DISTINCT Zone) FROM tb_zone WHERE Zone BETWEEN 1 AND 300)<300"},
    {"ZonesHaveAPlace", LOOSE("tb_zone", "ZoneSettingId", "tb_zone_setting", "Id")},
    {"PlacesHaveAMaster", LOOSE("tb_zone_setting", "BossId", "tb_boss", "Id")},
    {"PlacesHaveFolk", LOOSE("tb_zone_setting", "Race", "tb_mob", "Race")},
    {"ZoneRewardsExist", LOOSE("tb_zone", "RewardItemId", "vw_item", "Id")},
    {"WorkshopsMakeCurrencies",
     "SELECT z.Id FROM tb_zone z JOIN vw_item i ON i.Id=RewardItemId WHERE CASE z.ItemCategory "
     "WHEN 5021 THEN ProductionTime<=0 OR "
     "i.ItemCategory NOT BETWEEN 3993 AND 3995 ELSE ProductionTime<>0 OR "
     "i.ItemCategory<>z.ItemCategory END"},
    {"ZonesHaveAHundredStages",
     "SELECT z.Id FROM tb_zone z LEFT JOIN tb_stage s ON s.ZoneId=z.Id AND s.Stage BETWEEN 1 AND "
     "100 GROUP BY z.Id HAVING count(DISTINCT "
     "s.Stage)<>100"},
    {"StagesHaveTheirMonsters",
     "SELECT Id FROM tb_stage WHERE NorStageLevelId NOT IN (SELECT Id FROM tb_stage_level) OR "
     "EliteStageLevelId NOT IN (SELECT Id FROM "
     "tb_stage_level) OR (Stage=100 AND BossStageLevelId NOT IN (SELECT Id FROM tb_stage_level))"},
    {"StagesFitTheGround",
     "SELECT Id FROM tb_stage WHERE NorQuantity+EliteQuantity NOT BETWEEN 1 AND 6"},
    {"MonstersHaveHealth",
     "SELECT Id FROM tb_stage_level WHERE MobHP GLOB '*[^0-9]*' OR MobAD GLOB '*[^0-9]*' OR "
     "CoinDrop GLOB '*[^0-9]*' OR MobHP IN ('','0') OR "
     "MobAD IN ('','0') OR MobDDR>=10000"},

    {"TheTutorialCanPayForItsLevel",
     "SELECT 1 WHERE (SELECT sum(NorQuantity*CAST(CoinDrop AS INTEGER)) FROM tb_stage JOIN "
     "tb_stage_level l ON l.Id=NorStageLevelId WHERE "
     "ZoneId=50110001 AND Stage<3)<(SELECT CAST(Cost AS INTEGER) FROM tb_hero_level WHERE Lv=1)"},

    {"LairsAreForBossBattles",
     "SELECT Id FROM tb_boss_battle_level WHERE ZoneSettingId NOT IN (SELECT Id FROM "
     "tb_zone_setting WHERE AppearType=2)"},
    {"BossesHaveAFirstRank",
     "SELECT Id FROM tb_zone_setting WHERE AppearType=2 AND Id NOT IN (SELECT ZoneSettingId FROM "
     "tb_boss_battle_level WHERE Rank=1)"},
    {"EachWeekdayHasADungeon",
     "SELECT 1 WHERE (SELECT count(DISTINCT DayType) FROM tb_dungeon_daily_info WHERE DayType "
     "BETWEEN 0 AND 6)<7"},
    {"DailyLevelsHaveADungeon",
     LOOSE("tb_dungeon_daily_level", "DungeonID", "tb_dungeon_daily_info", "Id")},
    {"DailyLevelsHaveAPlace",
     LOOSE("tb_dungeon_daily_level", "ZoneSettingID", "tb_zone_setting", "Id")},
    {"EachDayGivesStonesAndOneArtifact",
     "SELECT l.ID FROM tb_dungeon_daily_level l LEFT JOIN vw_daily_dungeon_reward_items r ON "
     "r.ID=l.ID GROUP BY l.ID HAVING count(DISTINCT CASE ItemCategory WHEN 3031 THEN DropItemId "
     "END)<>1 OR coalesce(max(CASE ItemCategory WHEN 3995 THEN Rate END), 0)<10000"},
    {"DropCodesExist",
     "SELECT DropCode FROM (SELECT DropCode FROM tb_boss_battle_level UNION SELECT DropCode FROM "
     "tb_dungeon_daily_level UNION SELECT DropCode "
     "FROM tb_journey_level) WHERE DropCode NOT IN (SELECT Code FROM tb_drop)"},
    {"DropGroupsExist", LOOSE("tb_drop", "DropGroupGrouping", "tb_drop_group", "Grouping")},
    {"DropItemsExist", LOOSE("tb_drop_group", "DropItemId", "vw_item", "Id")},
    {"TreasureLevelsHaveADungeon", LOOSE("tb_dungeon_level", "DungeonID", "tb_dungeon_info", "Id")},
    {"TreasureHasFourSteps",
     "SELECT d.Id FROM tb_dungeon_info d LEFT JOIN tb_dungeon_level l ON l.DungeonID=d.Id GROUP BY "
     "d.Id HAVING "
     "group_concat(l.Difficulty)<>'1,2,3,4'"},
    {"TheStoneBreaksInFiveTimesFive",
     "SELECT l.Id FROM tb_dungeon_level l JOIN tb_dungeon_info d ON d.Id=DungeonID WHERE "
     "DungeonType=3 AND "
     "(QuantityLimit*1000/QuantityOnce<125 OR QuantityLimit*1000/QuantityOnce%25<>0)"},
    {"JourneysExist", LOOSE("tb_journey_level", "JourneyID", "tb_journey_info", "Id")},

    {"PricesAreShownAsTheyStand",
     "SELECT Id, PurchaseName FROM (SELECT Id, PurchaseName FROM tb_shop_normal UNION ALL SELECT "
     "Id, PurchaseName FROM tb_shop_special) WHERE PurchaseName='' OR PurchaseName GLOB "
     "'*[a-z_]*'"},
    {"ShopItemsExist", LOOSE("tb_shop_normal", "ShopItemId", "vw_item", "Id")},
    {"PackagesHaveContents",
     LOOSE("tb_shop_special", "PackageGrouping", "tb_package_group", "GroupingId")},
    {"PackageItemsExist",
     "SELECT p.Id FROM tb_package_group p LEFT JOIN vw_item i ON i.Id=PackageItemId WHERE "
     "i.ItemCategory IS NULL OR "
     "i.ItemCategory<>p.ItemCategory"},
    {"SwitchesComeOneByOne",
     "SELECT Item FROM (SELECT PackageItemId Item, Quantity FROM tb_package_group UNION ALL SELECT "
     "ItemID, Quantity FROM tb_daily_gift UNION "
     "ALL SELECT DropItemId, Quantity FROM tb_drop_group UNION ALL SELECT RewardItemId, Quantity "
     "FROM tb_zone UNION ALL SELECT ShopItemId, "
     "Quantity FROM tb_shop_normal) JOIN tb_item_function f ON f.Id=Item WHERE Quantity<>1"},
    {"PackageIdsAreTheirOwn", "SELECT Id FROM tb_package_group GROUP BY Id HAVING count(*)>1"},
    {"VideosPayWhatExists",
     "SELECT Id FROM tb_advertise_reward WHERE CASE RewardType WHEN 1 THEN ItemId NOT IN (SELECT "
     "Id FROM tb_shop_normal) WHEN 3 THEN ItemId "
     "NOT IN (SELECT Id FROM tb_shop_box) ELSE ItemId<>31400301 END"},
    {"GiftsExist",
     "SELECT g.ID FROM tb_daily_gift g LEFT JOIN vw_item i ON i.Id=ItemID WHERE i.ItemCategory IS "
     "NULL OR i.ItemCategory<>g.ItemCategory OR "
     "PartID NOT IN (SELECT ID FROM tb_daily_part)"},
    {"EveryDayHasAGift",
     "SELECT p.ID FROM tb_daily_part p LEFT JOIN tb_daily_gift g ON g.PartID=p.ID GROUP BY p.ID "
     "HAVING count(DISTINCT DayCount)<>DailyMax OR "
     "DailyMax%7<>0"},

    {"AchievementsHaveTheirLevels",
     "SELECT a.Id FROM tb_quest_achieve a LEFT JOIN tb_quest_achieve_level l ON l.AchieveId=a.Id "
     "AND Difficulty BETWEEN 1 AND MaxDifficulty "
     "GROUP BY a.Id HAVING count(DISTINCT Difficulty)<>MaxDifficulty"},
    {"AchievementsAskForMoreEachTime",
     "SELECT a.Id FROM tb_quest_achieve_level a JOIN tb_quest_achieve_level b ON "
     "b.AchieveId=a.AchieveId AND b.Difficulty=a.Difficulty+1 WHERE "
     "b.GoalQuantity<=a.GoalQuantity"},
    {"AchievementsCanBeReached",
     "SELECT l.Id FROM tb_quest_achieve_level l JOIN tb_quest_achieve a ON a.Id=AchieveId WHERE "
     "GoalQuantity>CASE GoalType WHEN 7 THEN (SELECT count(*) FROM tb_zone) WHEN 13 THEN (SELECT "
     "count(*) FROM tb_item_weapon_stat WHERE Grade>1) ELSE GoalQuantity END"},
    {"SomebodyReportsTheGoals",
     "SELECT Id FROM (SELECT Id, GoalType FROM tb_quest_daily UNION SELECT Id, GoalType FROM "
     "tb_quest_achieve) WHERE GoalType NOT IN "
     "(1,2,3,4,7,8,9,10,11,12,13)"},
    {"WhatIsClosedOpensSomewhere",
     LOOSE("tb_game_content_initalize", "ContentId", "tb_game_content", "ContentId")},
    {"AStageOpensASinglePart",
     "SELECT Zone, Stage FROM tb_game_content WHERE Zone>0 GROUP BY Zone, Stage HAVING "
     "count(*)>1"},
    {"TheCalendarIsRight",
     "SELECT Id FROM tb_calender WHERE Days<>CAST(strftime('%d', printf('%d-%02d-01', Year+1900, "
     "Month+1), '+1 month', '-1 day') AS INTEGER)"},
    {"TheCalendarIsLongEnough",
     "SELECT 1 WHERE (SELECT count(DISTINCT Year*12+Month) FROM tb_calender WHERE Year BETWEEN 119 "
     "AND 139 AND Month BETWEEN 0 AND 11)<252"},

    // Fields of one byte or two in the tables' records.
    {"BytesFit",
     "SELECT 'dungeon', Id FROM tb_dungeon_info WHERE EnterLimit>127 UNION SELECT 'daily', Id FROM "
     "tb_dungeon_daily_info WHERE EnterLimit>127 "
     "UNION SELECT 'build-up', Grade FROM tb_item_buildup WHERE Maximum>127 OR Quantity>127"},
    {"ShortsFit",
     "SELECT 'zone', Id FROM tb_zone WHERE Quantity>32767 UNION SELECT 'treasure', Id FROM "
     "tb_dungeon_level WHERE QuantityLimit>32767 OR "
     "QuantityOnce>32767 UNION SELECT 'achievement', Id FROM tb_quest_achieve_level WHERE "
     "RewardQuantity>32767 UNION SELECT 'action', ID FROM "
     "tb_reward_action WHERE Quantity>32767"},

    // Three key spaces are shared: stat containers with battle objects, countdowns, and
    // descriptions by number.
    {"ContainersDontMeet",
     "SELECT Id FROM (SELECT Id FROM tb_hero UNION ALL SELECT Id FROM tb_item_weapon UNION ALL "
     "SELECT Id FROM tb_item_artifact UNION ALL SELECT "
     "Id FROM tb_buff UNION ALL SELECT Id FROM tb_item_passive UNION ALL SELECT Id FROM tb_mob "
     "UNION ALL SELECT Id FROM tb_boss) GROUP BY Id "
     "HAVING count(*)>1 OR Id IN (1,65535)"},
    {"CountdownsDontMeet",
     "SELECT Id FROM (SELECT Id FROM tb_advertise_reward UNION ALL SELECT Id FROM "
     "tb_dungeon_daily_info UNION ALL SELECT Id FROM tb_zone UNION "
     "ALL SELECT Id FROM tb_shop_box) GROUP BY Id HAVING count(*)>1"},
    {"DescriptionsDontMeet",
     "SELECT Id FROM (SELECT Id FROM tb_shop_normal UNION ALL SELECT Id FROM tb_shop_daily) GROUP "
     "BY Id HAVING count(*)>1"},
};

class ContentChains : public testing::TestWithParam<Rule> {};

}  // namespace

TEST_P(ContentChains, Holds) {
    const Database db("gamedata.db");
    const auto culprits = db.rows(GetParam().brokenBy);
    std::string first;
    for (size_t i = 0; i < culprits.size() && i < 5; ++i) {
        for (const auto& column : culprits[i]) first += column + " ";
        first += "\n";
    }
    EXPECT_TRUE(culprits.empty()) << culprits.size() << " rows, the first:\n" << first;
}

INSTANTIATE_TEST_SUITE_P(, ContentChains, testing::ValuesIn(kRules),
                         [](const auto& info) { return std::string(info.param.name); });

TEST(Content, LeavesNothingNull) {
    const Database db("gamedata.db");
    for (const auto& table :
         db.rows("SELECT name FROM sqlite_master WHERE type IN ('table','view')")) {
        EXPECT_GT(db.number("SELECT count(*) FROM " + table[0]), 0) << table[0];
        for (const auto& column : db.rows("PRAGMA table_info(" + table[0] + ")"))
            EXPECT_EQ(
                db.number("SELECT count(*) FROM " + table[0] + " WHERE " + column[1] + " IS NULL"),
                0)
                << table[0] << "." << column[1];
    }
}

// These are only ever updated, so they must lie there from the start.
TEST(Content, HoldsThePlayersCounters) {
    const Database db("userdata.db");
    for (const char* category :
         {"3992", "3993", "3994", "3995", "2011", "5011", "8855", "stage", "zone"})
        EXPECT_EQ(db.number(std::string("SELECT count(*) FROM tb_score WHERE ItemCategory='") +
                            category + "'"),
                  1)
            << category;
}
