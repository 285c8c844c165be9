#include "server/Calls.h"

namespace server {

// Coins and dungeon keys are the game's to count: it reports what was gained, whatever it came
// from. All else that a player has, the server gives and takes. What he pays before the report of
// what he earned is here, he owes (table "due"); keys that he was given count before their report.
const char* const kNewPlayer = R"sql(
CREATE TABLE player(
  PID INTEGER, KeyID TEXT, DeviceID TEXT, Session TEXT DEFAULT '', Token TEXT DEFAULT '', LanguageID INTEGER,
  State INTEGER DEFAULT 0, TermsAgreed INTEGER DEFAULT 0, Nickname TEXT DEFAULT '', NicknameAt INTEGER DEFAULT 0,
  CreatedAt INTEGER, LoginCount INTEGER DEFAULT 0, Seen INTEGER, Logoff INTEGER, Login INTEGER,
  Coin TEXT DEFAULT '0', Ruby INTEGER DEFAULT 0, DungeonKey INTEGER DEFAULT 0, Stone INTEGER DEFAULT 0,
  TutorialNum INTEGER DEFAULT 0, OffClaimed INTEGER DEFAULT 0, OffCoin TEXT DEFAULT '0',
  PartID INTEGER DEFAULT 1, DailyCount INTEGER DEFAULT 0, GiftDay INTEGER DEFAULT 0, Exp INTEGER DEFAULT 0);
CREATE TABLE auth(Service INTEGER, AuthID TEXT PRIMARY KEY, State INTEGER DEFAULT 1);
CREATE TABLE hero(ID INTEGER PRIMARY KEY, HeroID INTEGER UNIQUE, Lv INTEGER DEFAULT 1, BuildUp INTEGER DEFAULT 0,
  ActiveState INTEGER DEFAULT 0, PositionID INTEGER DEFAULT 0, SkillSlotNum INTEGER DEFAULT 0, SkinNum INTEGER DEFAULT 1);
CREATE TABLE weapon(Id INTEGER PRIMARY KEY, Grade INTEGER DEFAULT 1, BuildUp INTEGER DEFAULT 1, Quantity INTEGER DEFAULT 0);
CREATE TABLE artifact(Id INTEGER PRIMARY KEY, Grade INTEGER DEFAULT 1, BuildUp INTEGER DEFAULT 1, Quantity INTEGER DEFAULT 0);
CREATE TABLE skin(Id INTEGER PRIMARY KEY);
CREATE TABLE passive(Id INTEGER PRIMARY KEY, BuildUp INTEGER DEFAULT 0);
CREATE TABLE zone(Id INTEGER PRIMARY KEY, PlayStage INTEGER DEFAULT 1, MaxStage INTEGER DEFAULT 1, Clear INTEGER DEFAULT 0,
  ProductTime INTEGER DEFAULT 0);
CREATE TABLE play(ID INTEGER PRIMARY KEY AUTOINCREMENT, Type INTEGER, Target INTEGER, First INTEGER, Last INTEGER, Over INTEGER DEFAULT 0);
CREATE TABLE play_stage(Play INTEGER, Stage INTEGER, MobType INTEGER, KeyCount INTEGER);
CREATE TABLE play_reward(Play INTEGER, ItemCategory INTEGER, ItemID INTEGER, Quantity INTEGER);
CREATE TABLE boss(Id INTEGER PRIMARY KEY, BestTime INTEGER);
CREATE TABLE entered(Kind INTEGER, Id INTEGER, Day INTEGER, Times INTEGER DEFAULT 0, Level INTEGER DEFAULT 0, PRIMARY KEY(Kind, Id));
CREATE TABLE goal(Type INTEGER PRIMARY KEY, Quantity INTEGER DEFAULT 0, Daily INTEGER DEFAULT 0, Day INTEGER);
CREATE TABLE paid(QuestID INTEGER PRIMARY KEY, Day INTEGER);
CREATE TABLE achieved(Id INTEGER PRIMARY KEY, Difficulty INTEGER DEFAULT 0);
CREATE TABLE letter(ID INTEGER PRIMARY KEY, Subject TEXT, Body TEXT, State INTEGER DEFAULT 0, Received INTEGER DEFAULT 0, CreatedAt INTEGER);
CREATE TABLE letter_item(ID INTEGER PRIMARY KEY, Letter INTEGER, ItemID INTEGER, ItemCategory INTEGER, Quantity INTEGER);
CREATE TABLE coupon_used(Code TEXT PRIMARY KEY);
CREATE TABLE bought(Kind INTEGER, Id INTEGER, Times INTEGER DEFAULT 0, Total INTEGER DEFAULT 0, Periods INTEGER DEFAULT 0,
  At INTEGER DEFAULT 0, VideoAt INTEGER DEFAULT 0, PRIMARY KEY(Kind, Id));
CREATE TABLE buff(Type INTEGER PRIMARY KEY, LimitTime INTEGER DEFAULT 0, State INTEGER DEFAULT 0); -- while on: when it ends
CREATE TABLE video(Type INTEGER PRIMARY KEY, Times INTEGER DEFAULT 0, At INTEGER DEFAULT 0);
CREATE TABLE action(Id INTEGER PRIMARY KEY, Times INTEGER DEFAULT 0);
CREATE TABLE formation(ContentID INTEGER PRIMARY KEY, Heroes TEXT);
CREATE TABLE journey(ID INTEGER PRIMARY KEY, Level INTEGER, HeroID INTEGER, StartTime INTEGER, Over INTEGER DEFAULT 0);
CREATE TABLE rank_event(Id INTEGER PRIMARY KEY);
CREATE TABLE reply(ID TEXT PRIMARY KEY, Body TEXT);

INSERT INTO player(PID, KeyID, Nickname, DeviceID, LanguageID, CreatedAt, Seen, Logoff, Login)
  SELECT :pid, printf('%08X', (:pid * 2654435761) & 4294967295), 'Wanderer_' || (:pid % 1000), :deviceID, :languageID, now(), now(), now(), now();
INSERT INTO hero(HeroID) SELECT Id FROM game.tb_hero ORDER BY Id;
UPDATE hero SET ActiveState = 2, PositionID = 1 WHERE HeroID = (SELECT min(Id) FROM game.tb_hero);
INSERT INTO weapon(Id, Quantity) SELECT DefaultWeaponItemID, 1 FROM hero JOIN game.tb_hero h ON h.Id = HeroID WHERE ActiveState > 0;
INSERT INTO skin SELECT DefaultSkinItemID FROM hero JOIN game.tb_hero h ON h.Id = HeroID WHERE ActiveState > 0;
INSERT INTO zone(Id) SELECT min(Id) FROM game.tb_zone;
INSERT INTO letter(Subject, Body, CreatedAt) VALUES('welcome', '', now());
INSERT INTO letter_item(Letter, ItemID, ItemCategory, Quantity) SELECT 1, ItemID, ItemCategory, Quantity FROM catalogue.welcome_gift;
)sql";

// The clock may have been ahead until the last call. Nothing rests until then, bought time lasts no
// longer for it, and what can be had so often a day, a week or a month doesn't count anew.
const char* const kHoldAtNow = R"sql(
UPDATE buff SET LimitTime = LimitTime - (SELECT max(0, Seen - now()) FROM player) WHERE State = 1;
UPDATE player SET GiftDay = min(GiftDay, today());
UPDATE zone SET ProductTime = min(ProductTime, now());
UPDATE video SET At = min(At, now());
UPDATE bought SET At = min(At, now()), VideoAt = min(VideoAt, now());
UPDATE entered SET Day = min(Day, today());
UPDATE goal SET Day = min(Day, today());
UPDATE paid SET Day = min(Day, today());
)sql";

// Breaks of less than a minute are none. What was away for five minutes and not paid yet stays due,
// so that a start which ended on its way costs nothing.
const char* const kComeBack = R"sql(
UPDATE player SET Login = now(), Seen = now(), Logoff = now()
  - CASE WHEN Login - Logoff >= 300 THEN Login - Logoff ELSE 0 END
  - CASE WHEN now() - Seen >= 60 THEN now() - Seen ELSE 0 END;
)sql";

// What is written into "goods" is granted; what is written into "work" counts for quests.
const char* const kPlayerConnection = R"sql(
CREATE TABLE IF NOT EXISTS due(Coin TEXT, Rest TEXT, DungeonKey INTEGER);
INSERT INTO due SELECT '0', '0', 0 WHERE NOT EXISTS(SELECT 1 FROM due);
CREATE TEMP TABLE drawn(Grouping INTEGER, Roll INTEGER);
CREATE TEMP TABLE won(ItemCategory INTEGER, ItemID INTEGER, Quantity INTEGER);
CREATE TEMP TABLE sent(HeroID INTEGER, ActiveState INTEGER, PositionID INTEGER, SkillSlotNum INTEGER);
CREATE TEMP VIEW goods AS SELECT 0 AS ItemCategory, 0 AS ItemID, 0 AS Quantity;
CREATE TEMP TRIGGER grant_goods INSTEAD OF INSERT ON goods BEGIN
  UPDATE player SET Ruby = min(Ruby + NEW.Quantity, 2147483647) WHERE NEW.ItemCategory = 3993;
  UPDATE player SET Stone = min(Stone + NEW.Quantity, 2147483647) WHERE NEW.ItemCategory = 3995;
  UPDATE due SET DungeonKey = DungeonKey + NEW.Quantity WHERE NEW.ItemCategory = 3994;
  INSERT OR IGNORE INTO weapon(Id) SELECT NEW.ItemID WHERE NEW.ItemCategory = 3021;
  UPDATE weapon SET Quantity = min(Quantity + NEW.Quantity, 32767) WHERE Id = NEW.ItemID AND NEW.ItemCategory = 3021;
  INSERT OR IGNORE INTO artifact(Id) SELECT NEW.ItemID WHERE NEW.ItemCategory = 3031;
  UPDATE artifact SET Quantity = min(Quantity + NEW.Quantity, 32767) WHERE Id = NEW.ItemID AND NEW.ItemCategory = 3031;
  -- A look that the player has already pays its price.
  UPDATE player SET Ruby = Ruby + ifnull((SELECT Price FROM tb_shop_skin WHERE ShopItemId = NEW.ItemID), 0)
    WHERE NEW.ItemCategory = 3051 AND NEW.ItemID IN (SELECT Id FROM skin);
  INSERT OR IGNORE INTO skin SELECT NEW.ItemID WHERE NEW.ItemCategory = 3051;
  INSERT OR IGNORE INTO buff(Type) SELECT FunctionType FROM tb_item_function WHERE Id = NEW.ItemID;
  UPDATE buff SET State = 1, LimitTime = CASE State WHEN 1 THEN max(LimitTime, now()) ELSE LimitTime + now() END
    + (SELECT DurationTime FROM tb_item_function WHERE Id = NEW.ItemID)
    WHERE Type = (SELECT FunctionType FROM tb_item_function WHERE Id = NEW.ItemID);
END;
CREATE TEMP VIEW work AS SELECT 0 AS Type, 0 AS Quantity;
CREATE TEMP TRIGGER count_work INSTEAD OF INSERT ON work BEGIN
  INSERT OR IGNORE INTO goal(Type, Day) VALUES(NEW.Type, today());
  UPDATE goal SET Quantity = Quantity + NEW.Quantity, Daily = CASE Day WHEN today() THEN Daily ELSE 0 END + NEW.Quantity, Day = today()
    WHERE Type = NEW.Type;
END;
)sql";

namespace {

const string kUser = "UserService.asmx/", kPlay = "PlayService.asmx/", kResource = "Resource.asmx/";

string stamp(const string& seconds) {
    return "strftime('%Y-%m-%dT%H:%M:%S', " + seconds + ", 'unixepoch')";
}

// Names the day (1), week (2) or month (3) of a time, for what can be had so often in each of them.
string period(const string& reset, const string& seconds) {
    return "strftime(CASE " + reset +
           " WHEN 1 THEN '%Y-%j' WHEN 2 THEN '%Y-%W' WHEN 3 THEN '%Y-%m' ELSE 'ever' END, " +
           seconds + ", 'unixepoch')";
}

// Only for a player whom our own tools may have given what he hasn't earned.
const string kIfTrusted = " AND :isTrusted";

string need(int code, const string& condition) {
    return "SELECT refuse(" + std::to_string(code) + ") WHERE NOT ifnull((" + condition + "), 0);";
}

// A door that is open at any time for whom our own tools lead.
string mayEnter(int code, const string& condition) {
    return "SELECT refuse(" + std::to_string(code) + ") WHERE NOT :isTrusted AND NOT ifnull((" +
           condition + "), 0);";
}

// What is owed is paid from the coins that are here.
const string kPayDebt =
    "UPDATE due SET Rest = minus(Coin, (SELECT Coin FROM player)); UPDATE player SET Coin = "
    "minus(Coin, (SELECT Coin FROM due)); UPDATE due SET Coin = Rest;";
string gain(const string& coins) {
    return "UPDATE player SET Coin = plus(Coin, " + coins + ");" + kPayDebt;
}

// Takes a price off, or refuses.
string pay(const string& currency, const string& price) {
    return need(2006, "SELECT " + currency + " >= (" + price + ") FROM player") +
           "UPDATE player SET " + currency + " = " + currency + " - (" + price + ");";
}

// Opens a drop code into "won": one draw for each of its entries, among the goods that it reaches.
string roll(const string& code) {
    return "DELETE FROM won; DELETE FROM drawn; INSERT INTO drawn SELECT DropGroupGrouping, "
           "draw(10000) FROM game.tb_drop WHERE Code = (" +
           code +
           "); INSERT INTO won SELECT i.ItemCategory, i.Id, g.Quantity FROM drawn JOIN "
           "game.tb_drop_group g ON g.rowid = (SELECT rowid FROM game.tb_drop_group WHERE Grouping "
           "= drawn.Grouping AND Rate >= Roll ORDER BY draw(1000000) LIMIT 1) JOIN game.vw_item i "
           "ON i.Id = g.DropItemId;";
}

const string kGrantWon = "INSERT INTO goods SELECT * FROM won;";
const string kWon = "SELECT ItemID AS ShopItemID, ItemCategory, Quantity FROM won";

// --- goods ---

// Weapons and artifacts. Copies pay for a step, one always stays; the last step of a grade opens
// the next one, which costs rubies.
void addItems(std::vector<Call>& all, int firstKind, const string& table, const string& name) {
    const bool isWeapon = table == "weapon";
    const string number = "(SELECT WeaponNum FROM game.tb_item_weapon w WHERE w.Id = weapon.Id)";
    const string own = "SELECT Id AS " + name + "ID, Grade, BuildUp, Quantity" +
                       (isWeapon ? ", " + number + " AS WeaponNum" : "") + " FROM " + table;
    const string one = " WHERE Id = :" + table + "ID";
    const auto rule = [&](const string& column) {
        return "(SELECT b." + column + " FROM game.tb_item_buildup b WHERE b.Grade = " + table +
               ".Grade)";
    };
    const string isOwned = need(2002, "SELECT Quantity > 0 FROM " + table + one);
    all.push_back({firstKind, kUser + "GetUser" + name + "ListByUser", "", "", own});
    // Copies that a tool gave are lent for the step: hundreds, as the tool gives them.
    const string copies = rule("Quantity") + " * :buildUpCount";
    const string lend = "INSERT OR IGNORE INTO " + table + "(Id) SELECT :" + table + "ID WHERE 1" +
                        kIfTrusted + "; UPDATE " + table + " SET Quantity = Quantity + (" + copies +
                        " - Quantity + 100) / 100 * 100" + one + " AND Quantity <= " + copies +
                        kIfTrusted + ";";
    all.push_back({firstKind + 1, kUser + "BuildUpUser" + name,
                   lend + isOwned + need(2002, ":buildUpCount > 0") +
                       need(2007, "SELECT BuildUp + :buildUpCount <= " + rule("Maximum") +
                                      " FROM " + table + one) +
                       need(2006, "SELECT Quantity > " + rule("Quantity") +
                                      " * :buildUpCount FROM " + table + one) +
                       "UPDATE " + table + " SET Quantity = Quantity - " + rule("Quantity") +
                       " * :buildUpCount, BuildUp = BuildUp + :buildUpCount" + one + ";",
                   own + one, ""});
    const string price =
        isWeapon
            ? "SELECT u.Quantity FROM weapon JOIN game.tb_item_weapon w ON w.Id = weapon.Id JOIN "
              "game.tb_item_weapon_upgrade u ON u.WeaponNum = w.WeaponNum AND u.Grade = "
              "weapon.Grade WHERE weapon.Id = :weaponID"
            : "SELECT u.Quantity FROM artifact JOIN game.tb_item_artifact_upgrade u ON u.Grade = "
              "artifact.Grade WHERE artifact.Id = :artifactID";
    all.push_back({firstKind + 2, kUser + "UpgradeUser" + name,
                   isOwned +
                       need(2007, "SELECT Grade < 5 AND BuildUp >= " + rule("Maximum") + " FROM " +
                                      table + one) +
                       pay("Ruby", price) + "UPDATE " + table + " SET Grade = Grade + 1" + one +
                       ";" + (isWeapon ? "INSERT INTO work VALUES(13, 1);" : ""),
                   own + one, ""});
}

// A purchase: how often it can be had in its period, what it costs, and what it brings.
//   offer   ID, Price, SellCount (0 = as often as one likes), ResetType
//   goods   ItemCategory, ItemID, Quantity
string buy(int kind, const string& offer, const string& goods) {
    const string id = std::to_string(kind) + " AND Id = :shopID";
    const auto of = [&offer](const string& what) {
        return "(SELECT " + what + " FROM (" + offer + ") WHERE ID = :shopID)";
    };
    const string reset = of("ResetType");
    return need(2002, of("1")) + "INSERT OR IGNORE INTO bought(Kind, Id) VALUES(" +
           std::to_string(kind) + ", :shopID);" +
           "UPDATE bought SET Times = 0, Periods = Periods + 1 WHERE Kind = " + id +
           " AND At > 0 AND " + period(reset, "At") + " <> " + period(reset, "now()") + ";" +
           need(2007, "SELECT " + of("SellCount") + " IN (0) OR Times < " + of("SellCount") +
                          " FROM bought WHERE Kind = " + id) +
           pay("Ruby", of("Price")) +
           "UPDATE bought SET Times = Times + 1, Total = Total + 1, At = now() WHERE Kind = " + id +
           "; DELETE FROM won; INSERT INTO won " + goods + ";" + kGrantWon;
}

string package(const string& table) {
    return "SELECT p.ItemCategory, p.PackageItemId, p.Quantity FROM catalogue." + table +
           " o JOIN game.tb_package_group p ON p.GroupingId = o.PackageGrouping WHERE o.ID = "
           ":shopID";
}

// Letters in the player's language, by the kind of letter; other words as they stand.
string words(const string& column) {
    return "ifnull((SELECT nullif(t." + column +
           ", '') FROM catalogue.letter_text t JOIN player p ON t.LanguageID = CASE WHEN "
           "p.LanguageID IN (1, 6, 7, 8) THEN p.LanguageID ELSE 0 END WHERE t.Letter = "
           "letter.Subject), " +
           column + ")";
}

// A letter takes its goods along: the next one may get its number.
const string kForgetGoods = "DELETE FROM letter_item WHERE Letter NOT IN (SELECT ID FROM letter);";

// --- plays ---

const string kNewPlay =
    "INSERT INTO play(Type, Target, First, Last) VALUES(:playType, :playTarget, :beginValue, "
    ":endValue);";
const string kThisPlay =
    "SELECT ID, Target AS PlayTarget, ID AS PlayDataID FROM play ORDER BY ID DESC LIMIT 1";
const string kStagesOf =
    "SELECT Stage, MobType, KeyCount FROM play_stage WHERE Stage > 0 AND Play = ";
const string kKeepWon =
    "INSERT INTO play_reward SELECT (SELECT max(ID) FROM play), ItemCategory, ItemID, Quantity "
    "FROM won;";
const string kKeptRewards =
    "SELECT ItemCategory, ItemID, Quantity, 0 AS ItemData FROM play_reward WHERE Play = (SELECT "
    "max(ID) FROM play)";
// An end that comes again, from a game that did not hear of the first one, changes nothing more.
const string kEndPlay = need(2002, "SELECT 1 FROM play WHERE ID = :userPlayID") +
                        need(2008, "SELECT Over = 0 FROM play WHERE ID = :userPlayID") +
                        "UPDATE play SET Over = 1 WHERE ID = :userPlayID;";
const string kGrantRewards =
    "INSERT INTO goods SELECT ItemCategory, ItemID, Quantity FROM play_reward WHERE Play = "
    ":userPlayID;";
const string kTarget = "(SELECT Target FROM play WHERE ID = :userPlayID)";
const string kBossKeys =
    "SELECT Quantity * :beginValue FROM game.tb_boss_battle_level WHERE Id = :playTarget";

// One gift a day. After the last day of a part comes the next one that has begun, or, if there is
// none and the part repeats, its first day again. The game grants nothing by itself here: the gift
// comes as a letter. The day is negative until it has been written.
const string kNextPart =
    "(SELECT min(n.ID) FROM game.tb_daily_part n JOIN game.tb_daily_part p ON p.ID = PartID AND "
    "n.ID > p.ID WHERE DailyCount >= p.DailyMax AND n.PartBegin <= " +
    stamp("now()") + ")";
const string kGiftIsLeft =
    "(SELECT DailyCount < DailyMax OR Repeatable = 1 FROM game.tb_daily_part WHERE ID = PartID)";
const string kAttend =
    "UPDATE player SET PartID = " + kNextPart + ", DailyCount = 0 WHERE GiftDay < today() AND " +
    kNextPart +
    " > 0;"
    "UPDATE player SET GiftDay = -today(), DailyCount = CASE WHEN DailyCount >= (SELECT DailyMax "
    "FROM game.tb_daily_part WHERE ID = PartID) THEN 1 ELSE DailyCount + 1 END WHERE GiftDay < "
    "today() AND " +
    kGiftIsLeft +
    ";INSERT INTO letter(Subject, Body, CreatedAt) SELECT 'gift', '', now() FROM player "
    "WHERE GiftDay < 0;"
    "INSERT INTO letter_item(Letter, ItemID, ItemCategory, Quantity) SELECT (SELECT max(ID) FROM "
    "letter), g.ItemID, g.ItemCategory, g.Quantity FROM game.tb_daily_gift g JOIN player p ON "
    "p.PartID = g.PartID AND p.DailyCount = g.DayCount WHERE GiftDay < 0;"
    "UPDATE player SET GiftDay = today() WHERE GiftDay < 0;";

// The game tells only at a section's end which of its keys were found. Until then the player may
// pay with them, and owes them here.
const string kSectionKeys =
    "SELECT ifnull(sum(KeyCount), 0) + (SELECT DungeonKey FROM due) FROM play_stage WHERE Play = "
    "(SELECT max(ID) FROM play WHERE Type = 1) AND Play IN (SELECT ID FROM play WHERE Over = 0)";

// The dungeon of the server's weekday. Where the player lives it may be the day before or after:
// those dungeons are open too, but count as entries of this one.
const string kWeekday = "strftime('%w', now(), 'unixepoch')";
const string kToday =
    "(SELECT Id FROM game.tb_dungeon_daily_info WHERE DayType = " + kWeekday + " + 0)";
const string kDailyEntered =
    "SELECT ifnull((SELECT Times FROM entered WHERE Kind = 4 AND Id = " + kToday +
    " AND Day = today()), 0) AS EnterCount";

string enter(const string& kind, const string& id, const string& level) {
    return "INSERT OR IGNORE INTO entered(Kind, Id) VALUES(" + kind + ", " + id +
           "); UPDATE entered SET Times = CASE Day WHEN today() THEN Times ELSE 0 END + 1, Day = "
           "today(), Level = " +
           level + " WHERE Kind = " + kind + " AND Id = " + id + ";";
}

void addPlays(std::vector<Call>& all) {
    const string begin = kPlay + "BeginUserPlay", end = kPlay + "EndUserPlaySimple";
    // Stages: some hold a dungeon key, on the strongest of their monsters.
    all.push_back(
        {56, begin,
         // Who was sent to another zone has won those before it, and no later one.
         "INSERT OR IGNORE INTO zone(Id) SELECT Id FROM game.tb_zone WHERE Id <= :playTarget" +
             kIfTrusted +
             "; UPDATE zone SET Clear = Id < :playTarget, ProductTime = CASE Clear WHEN 1 THEN "
             "ProductTime ELSE now() END WHERE Clear <> (Id < :playTarget)" +
             kIfTrusted + ";" + need(2002, "SELECT 1 FROM zone WHERE Id = :playTarget") +
             need(2002, ":beginValue BETWEEN 1 AND 100") + kNewPlay +
             "UPDATE zone SET PlayStage = :beginValue WHERE Id = :playTarget;"
             "INSERT INTO play_stage SELECT (SELECT max(ID) FROM play), s.Stage, l.MobType, "
             "draw(10000) <= l.KeyRate * 4 FROM game.tb_stage s JOIN game.tb_stage_level l ON l.Id "
             "= CASE WHEN EliteQuantity > 0 THEN EliteStageLevelId ELSE NorStageLevelId END WHERE "
             "s.ZoneId = :playTarget AND s.Stage BETWEEN :beginValue AND :endValue ORDER BY "
             "s.Stage;",
         kThisPlay, kStagesOf + "(SELECT max(ID) FROM play)", 0, "playType=1"});
    all.push_back(
        {56, begin,
         need(2002,
              "SELECT 1 FROM game.tb_dungeon_level WHERE Id = :beginValue AND DungeonID = "
              ":playTarget") +
             mayEnter(
                 2007,
                 "SELECT ifnull((SELECT Times FROM entered WHERE Kind = 2 AND Id = :playTarget "
                 "AND Day = today()), 0) < EnterLimit FROM game.tb_dungeon_info WHERE Id = "
                 ":playTarget") +
             kNewPlay,
         kThisPlay, "", 0, "playType=2"});
    // A master's keys are taken at the end of the battle. Several battles at once pay as often.
    all.push_back(
        {56, begin,
         need(2002,
              "SELECT :beginValue > 0 FROM game.tb_boss_battle_level WHERE Id = :playTarget") +
             mayEnter(2006, "SELECT DungeonKey + (" + kSectionKeys + ") >= (" + kBossKeys +
                                ") FROM player") +
             kNewPlay +
             roll("SELECT DropCode FROM game.tb_boss_battle_level WHERE Id = :playTarget") +
             "UPDATE won SET Quantity = Quantity * :beginValue;" + kKeepWon,
         kThisPlay, kKeptRewards, 0, "playType=3"});

    const string counts =
        "INSERT INTO work SELECT 1, :NormalMob WHERE :NormalMob > 0; INSERT INTO work SELECT 2, "
        ":EliteMob WHERE :EliteMob > 0; INSERT INTO work SELECT 3, :BossMob WHERE :BossMob > 0;";
    const string gains =
        gain(":Coin") +
        "UPDATE player SET DungeonKey = min(DungeonKey + max(:Key, 0), 2147483647); UPDATE due SET "
        "DungeonKey = 0;"
        "INSERT INTO work SELECT 8, whole(:Coin) WHERE whole(:Coin) > 0; INSERT INTO work SELECT "
        "9, :Key WHERE :Key > 0;";
    const string isZoneClear = " AND :playResult = 1 AND :endValue >= 100 AND :BossMob > 0";
    all.push_back(
        {58, end,
         kEndPlay + gains + counts +
             "UPDATE zone SET PlayStage = min(:endValue + (:playResult = 1), 100), MaxStage = "
             "min(max(MaxStage, :endValue + (:playResult = 1)), 99) WHERE Id = " +
             kTarget +
             " AND :userPlayID = (SELECT max(ID) FROM play WHERE Type = 1);"
             // A cleared zone gives its gift, or begins to produce, and opens the next one.
             "INSERT INTO goods SELECT z.ItemCategory, RewardItemId, Quantity FROM zone JOIN "
             "game.tb_zone z USING (Id) WHERE Id = " +
             kTarget + " AND ProductionTime = 0 AND Clear = 0" + isZoneClear +
             "; INSERT INTO work SELECT 7, 1 FROM zone WHERE Id = " + kTarget + " AND Clear = 0" +
             isZoneClear +
             "; INSERT OR IGNORE INTO zone(Id) SELECT Id FROM game.tb_zone WHERE Id > " + kTarget +
             isZoneClear +
             " ORDER BY Id LIMIT 1; UPDATE zone SET Clear = 1, ProductTime = now() WHERE Id = " +
             kTarget + " AND Clear = 0" + isZoneClear + ";",
         "", "", 0, "playType=1"});
    all.push_back(
        {58, end,
         kEndPlay +
             // A run that ends at once has its price.
             "UPDATE player SET Ruby = max(0, Ruby - (SELECT InstantQuantity FROM "
             "game.tb_dungeon_level WHERE Id = (SELECT First FROM play WHERE ID = :userPlayID))) "
             "WHERE :playResult = 2;"
             "DELETE FROM won; INSERT INTO won SELECT ItemCategory, 0, min(:Key, QuantityMax) "
             "FROM catalogue.GetDungeonLevelList WHERE ID = (SELECT First FROM play WHERE ID = "
             ":userPlayID) AND :playResult <> 0;" +
             kGrantWon + gain("CASE :playResult WHEN 0 THEN '0' ELSE :Coin END") +
             "INSERT INTO work SELECT 8, whole(:Coin) WHERE whole(:Coin) > 0 AND :playResult <> 0;"
             "INSERT OR IGNORE INTO entered(Kind, Id) SELECT 2, " +
             kTarget +
             "; UPDATE entered SET Times = CASE Day WHEN today() THEN Times ELSE 0 END + 1, Day = "
             "today(), Level = (SELECT First FROM play WHERE ID = :userPlayID) WHERE Kind = 2 AND "
             "Id = " +
             kTarget + " AND :playResult <> 0;",
         "", "", 0, "playType=2"});
    all.push_back(
        {58, end,
         kEndPlay + kGrantRewards + counts +
             "INSERT INTO work VALUES(12, 1);"
             // Below zero until the open section brings its keys; who is trusted may have had none.
             "UPDATE player SET DungeonKey = max(DungeonKey - (SELECT Quantity * First FROM play "
             "JOIN game.tb_boss_battle_level l ON l.Id = Target WHERE play.ID = :userPlayID), "
             "CASE WHEN :isTrusted THEN 0 ELSE -1000000 END);"
             "INSERT OR IGNORE INTO boss VALUES(" +
             kTarget +
             ", :PlayTime);"
             "UPDATE boss SET BestTime = min(BestTime, :PlayTime) WHERE Id = " +
             kTarget + ";",
         "", "", 0, "playType=3"});
    all.push_back({57, kPlay + "EndUserPlay", "SELECT refuse(2002)", "", ""});

    const string sections =
        "SELECT Target AS ZoneID, First AS BeginStage, Last AS EndStage FROM play WHERE ID = ";
    all.push_back({59, kPlay + "GetUserPlayZoneData",
                   need(2002, "SELECT 1 FROM play WHERE ID = :targetID"), sections + ":targetID",
                   kStagesOf + ":targetID"});
    all.push_back({60, kPlay + "GetUserPlayZoneDataByPlay",
                   need(2002, "SELECT 1 FROM play WHERE ID = :userPlayID"),
                   sections + ":userPlayID", kStagesOf + ":userPlayID"});

    all.push_back({93, "v1/api/users/dungeon/daily", "", kDailyEntered, ""});
    all.push_back(
        {94, "v1/api/users/beginplay",
         mayEnter(2002, "SELECT (DayType - " + kWeekday +
                            " + 7) % 7 IN (0, 1, 6) FROM game.tb_dungeon_daily_level l JOIN "
                            "game.tb_dungeon_daily_info d ON d.Id = DungeonID WHERE l.ID = "
                            ":playTarget") +
             mayEnter(2007,
                      "SELECT (" + kDailyEntered +
                          ") < EnterLimit FROM game.tb_dungeon_daily_info WHERE Id = " + kToday) +
             kNewPlay +
             roll("SELECT DropCode FROM game.tb_dungeon_daily_level WHERE ID = :playTarget") +
             kKeepWon,
         kThisPlay, kKeptRewards});
    all.push_back({95, "v1/api/users/endplay",
                   kEndPlay +
                       "DELETE FROM play_reward WHERE Play = :userPlayID AND :playResult = 0;" +
                       kGrantRewards + enter("4", kToday, kTarget),
                   kDailyEntered, ""});
}

}  // namespace

const std::vector<Call>& calls() {
    static const std::vector<Call> all = [] {
        using C = Call;
        const string isHero = need(2002, "SELECT ActiveState > 0 FROM hero WHERE HeroID = :heroID");
        const string heroes =
            "SELECT ID, HeroID, BuildUp, Lv, ActiveState, PositionID, SkillSlotNum, "
            "SkinNum FROM hero";
        const string nickname =
            "SELECT Nickname, " + stamp("NicknameAt") + " AS UpdatedAt FROM player";
        const string gifts = "SELECT PID AS UserID, PartID, DailyCount FROM player";
        const string nextLevel =
            "(SELECT ifnull((SELECT Difficulty FROM achieved WHERE Id = :achieveID), 0) + 1)";
        const string actions = "SELECT Id AS RewardID, Times AS RewardCount FROM action";
        const string journey =
            "SELECT p.ID, l.JourneyID, HeroID, StartTime, ReqTime, Over AS PlayResult FROM journey "
            "p JOIN game.tb_journey_level l ON l.Id = p.Level";
        const string away = "min(OffClaimed, MaxTime * 60)";
        const string left = "CASE State WHEN 1 THEN max(0, LimitTime - now()) ELSE LimitTime END";
        const string openZones =
            "SELECT Id AS ZoneID, PlayStage, MaxStage, Clear AS ClearZone FROM zone ORDER BY Id";
        // A workshop stores at most 1000 pieces, and so do all those together that make the same.
        const string loads = "((now() - f.ProductTime) / z.ProductionTime)";
        const string workshops =
            " FROM zone f JOIN game.tb_zone z USING (Id) WHERE Clear = 1 AND z.ItemCategory = 5021";
        const string stored = "min(1000, " + loads + " * z.Quantity)";
        // When the player took it; the call may have come late.
        const string collected = "max(ProductTime, min(now(), ifnull(:collectedAt, now())))";

        std::vector<Call> rows = {
            // The road in.
            C{3, kResource + "GetAppVersionDataByPlatformLatest", "", "", "", C::kNobody | C::kAccounts},
            C{4, kUser + "CreateUserInfo", "", "", "", C::kNobody | C::kAccounts},
            C{8, kUser + "GetUserSession", "", "", "", C::kNobody | C::kAccounts},
            C{46, kUser + "InsertUserAuth", "", "", "", C::kNobody | C::kAccounts},
            C{50, kUser + "SwapUserInfoByAuth", "", "", "", C::kNobody | C::kAccounts},
            C{51, kUser + "SuspendUserInfo", "", "", "", C::kNobody | C::kAccounts},
            C{1, kUser + "ConnectionCheck", "", "", "", C::kNobody},
            C{2, kResource + "GetServerTime", "", "SELECT " + stamp("now()") + ", now() || ''",
              "SELECT now() || '' AS UnixTime", C::kNobody | C::kArray},
            C{6, kUser + "LoginUser", "UPDATE player SET LoginCount = LoginCount + 1;",
              "SELECT TermsAgreed FROM player", ""},
            C{9, kUser + "GetUserAuthListByUser", "", "",
              "SELECT AuthID, State AS AuthState FROM auth"},
            C{90, kUser + "DoUserTermsAgreed", "UPDATE player SET TermsAgreed = 1;", "", ""},
            C{91, "v1/api/webtoken", "", "SELECT Token FROM player", "", C::kValue},
            C{49, kUser + "SwapUserInfoBykey", "SELECT refuse(2002)", "", ""},

            // The player.
            C{11, kUser + "ChangeUserNickname",
              need(2002, "trim(:nickname) <> '' AND length(:nickname) <= 20") +
                  "UPDATE player SET Nickname = :nickname, NicknameAt = now();",
              nickname, ""},
            C{12, kUser + "GetUserNicknameData", "", nickname, ""},
            // The way back to the furthest stage.
            C{15, kUser + "DoUserRequest", need(2002, ":requestActionID = 1") + pay("Ruby", "50"),
              "", ""},
            C{18, kUser + "GetUserSystemBuff", "", "", ""},
            C{26, kUser + "GetUserInfoData", "",
              "SELECT Ruby, DungeonKey AS KeyCount, Stone AS StoneCount, CASE (SELECT Coin FROM "
              "due) WHEN '0' THEN CAST(Coin AS TEXT) ELSE '-' || (SELECT Coin FROM due) END AS "
              "Coin, PID, 2 AS PlatformInfoID, KeyID, DeviceID, LoginCount, " +
                  stamp("CreatedAt") + " AS CreatedAt, " + stamp("Login") +
                  " AS UserLogin FROM player",
              ""},
            C{36, kUser + "ChangeLanguageUserInfo", "UPDATE player SET LanguageID = :languageID;",
              "SELECT LanguageID FROM player", ""},
            C{52, kUser + "DoUseCouponByUser",
              need(2002, "SELECT 1 FROM catalogue.coupon WHERE Code = :couponCode") +
                  need(2008, "NOT EXISTS(SELECT 1 FROM coupon_used WHERE Code = :couponCode)") +
                  "INSERT INTO coupon_used VALUES(:couponCode);"
                  "INSERT INTO letter(Subject, Body, CreatedAt) "
                  "VALUES('coupon', :couponCode, now());"
                  "INSERT INTO letter_item(Letter, ItemID, ItemCategory, Quantity) "
                  "SELECT (SELECT max(ID) FROM letter), ItemID, ItemCategory, Quantity "
                  "FROM catalogue.coupon WHERE Code = :couponCode;",
              "", ""},
            C{92, "v1/api/events/buff", "", "",
              "SELECT BuffID, BuffBuildUp FROM game.tb_event_buff WHERE ExcuteDay = strftime('%w', "
              "now(), 'unixepoch') + 0"},
            C{96, "v1/api/users/facebook/graph/{id}", "", "", "", 0, "method=GET"},
            C{97, "v1/api/users/facebook/graph/{id}", "", "", "", 0, "method=POST"},

            // Heroes.
            C{27, kUser + "GetUserHeroListByUser", "", "", heroes},
            C{28, kUser + "BuildUpUserHero",
              isHero + need(2002, ":upCount > 0") + pay("Stone", ":upCount") +
                  "UPDATE hero SET BuildUp = BuildUp + :upCount WHERE HeroID = :heroID;",
              "", ""},
            C{29, kUser + "BuildDownUserHero",
              isHero + "UPDATE player SET Stone = Stone + (SELECT BuildUp FROM hero WHERE HeroID = "
                       ":heroID); UPDATE hero SET BuildUp = 0 WHERE HeroID = :heroID;",
              "", ""},
            C{30, kUser + "LevelUpUserHero",
              isHero + need(2002, ":upCount > 0") +
                  "UPDATE hero SET Lv = Lv + :upCount WHERE HeroID = :heroID;",
              "", ""},
            C{31, kUser + "LevelUpUserHeroByCoin",
              isHero + need(2002, ":upCount > 0") +
                  "UPDATE due SET Coin = plus(Coin, (SELECT sum_of(Cost) FROM game.tb_hero_level l "
                  "JOIN hero ON HeroID = :heroID WHERE l.Lv >= hero.Lv AND l.Lv < hero.Lv + "
                  ":upCount));" +
                  gain(":rentCoin") +
                  "UPDATE hero SET Lv = Lv + :upCount WHERE HeroID = :heroID; INSERT INTO work "
                  "VALUES(4, :upCount); INSERT INTO work SELECT 8, whole(:rentCoin) WHERE "
                  "whole(:rentCoin) > 0;",
              "", ""},
            // The tutorial brings new heroes this way.
            C{32, kUser + "ChangeStateUserHero",
              need(2002, "SELECT 1 FROM hero WHERE HeroID = :heroID") +
                  "INSERT INTO goods SELECT 3021, DefaultWeaponItemID, 1 FROM game.tb_hero h "
                  "JOIN hero ON HeroID = h.Id WHERE HeroID = :heroID AND ActiveState = 0;"
                  "INSERT OR IGNORE INTO skin SELECT DefaultSkinItemID FROM game.tb_hero "
                  "WHERE Id = :heroID;"
                  "UPDATE hero SET ActiveState = max(1, :activeState), PositionID = :positionID "
                  "WHERE HeroID = :heroID;",
              "", ""},
            // The game sends all heroes, also those whom the player has not met.
            C{33, kUser + "ChangeStateUserHeroAll",
              "UPDATE hero SET ActiveState = ifnull((SELECT s.ActiveState FROM sent s WHERE "
              "s.HeroID = hero.HeroID), ActiveState), PositionID = ifnull((SELECT s.PositionID "
              "FROM sent s WHERE s.HeroID = hero.HeroID), PositionID) WHERE ActiveState > 0;",
              "", ""},
            C{34, kUser + "ChangeUserHeroSkillSlotNum",
              isHero + "UPDATE hero SET SkillSlotNum = :skillSlotNum WHERE HeroID = :heroID;", "",
              ""},
            C{35, kUser + "ChangeUserHeroSkinNum",
              isHero +
                  need(2002,
                       "SELECT 1 FROM game.tb_item_skin s JOIN skin USING (Id) WHERE s.HeroID "
                       "= :heroID AND s.SkinNum = :skinNum") +
                  "UPDATE hero SET SkinNum = :skinNum WHERE HeroID = :heroID;",
              "", ""},
            C{85, kUser + "GetUserHeroSkinListByUser", "", "",
              "SELECT Id AS SkinItemID, HeroID, SkinNum FROM skin JOIN game.tb_item_skin USING "
              "(Id)"},
            C{99, "v1/api/users/formations", "", "",
              "SELECT ContentID, Heroes AS \"Formation*\" FROM formation"},
            C{98, "v1/api/users/formations/{content}", "", "",
              "SELECT ContentID, Heroes AS \"Formation*\" FROM formation WHERE ContentID = "
              ":content",
              0, "method=GET"},
            C{100, "v1/api/users/formations/{content}",
              need(2002, "SELECT 1 FROM game.tb_formation WHERE ID = :content") +
                  "INSERT OR REPLACE INTO formation VALUES(:content, :json);",
              "", ""},
            C{88, kUser + "GetUserItemPassiveByUser", "", "",
              "SELECT Id AS PassiveID, BuildUp FROM passive"},
            C{89, kUser + "BuildUpUserPassive",
              need(2002, "SELECT 1 FROM game.tb_item_passive WHERE Id = :passiveID") +
                  "INSERT OR IGNORE INTO passive(Id) VALUES(:passiveID);" +
                  need(2007,
                       "SELECT BuildUp < Maximum FROM passive JOIN game.tb_item_passive USING (Id) "
                       "WHERE Id = :passiveID") +
                  pay("Ruby",
                      "SELECT Quantity FROM game.tb_item_passive_upgrade u JOIN passive p ON p.Id "
                      "= u.PassiveId AND p.BuildUp = u.BuildUp WHERE p.Id = :passiveID") +
                  "UPDATE passive SET BuildUp = BuildUp + 1 WHERE Id = :passiveID;",
              "", ""},

            // How far the player is.
            C{10, kUser + "GetUserZoneListByUser", "", "", openZones},
            C{61, kUser + "GetUserBossListByUser", "", "",
              "SELECT Id AS BossBattleLevelID, BestTime FROM boss"},
            C{16, kResource + "GetDungeonLevelList", "", "",
              "SELECT * FROM catalogue.GetDungeonLevelList"},
            C{17, kUser + "GetUserDungeonListByUser", "", "",
              "SELECT Id AS DungeonID, CASE Day WHEN today() THEN Times ELSE 0 END AS EnterCount, "
              "Level % 100 AS EnterLevel FROM entered WHERE Kind = 2"},
            // The end of the lessons brings an hour of double speed, once.
            C{53, kUser + "DoUserTutorial",
              "UPDATE player SET TutorialNum = max(TutorialNum, :tutorialNum);"
              "INSERT OR IGNORE INTO bought(Kind, Id) "
              "SELECT 0, 40420904 WHERE :tutorialNum = 40420904;"
              "INSERT INTO goods SELECT 0, 30200102, 1 FROM bought WHERE Kind = 0 AND Times = 0;"
              "UPDATE bought SET Times = 1 WHERE Kind = 0;",
              "", ""},
            C{54, kUser + "DoUserTutorialSkip",
              "UPDATE player SET TutorialNum = max(TutorialNum, 40430000); UPDATE hero SET Lv = "
              "max(Lv, 10) WHERE HeroID = 10100001;",
              "SELECT HeroID, Lv FROM hero WHERE HeroID = 10100001", ""},
            C{55, kUser + "GetUserTutorialListByUser", "", "", "SELECT TutorialNum FROM player"},

            // Time away.
            C{13, kResource + "GetOffRewardList", "", "",
              "SELECT * FROM catalogue.GetOffRewardList"},
            C{14, kUser + "GetUserOffTime", kComeBack,
              "SELECT PID, KeyID, " + stamp("Logoff") + ", " + stamp("Login") + " FROM player", "",
              C::kArray},
            C{64, kUser + "DoUserOffReward",
              need(2008, "SELECT Logoff < Login FROM player") +
                  need(2002, "SELECT " + stamp("Logoff") + " = :logoff FROM player") +
                  "UPDATE player SET OffClaimed = Login - Logoff, Logoff = Login, OffCoin = "
                  ":rewardCoin;"
                  "INSERT INTO goods SELECT 3994, 0, " +
                  away + " / KeyDuration * KeyCount FROM player, catalogue.GetOffRewardList;" +
                  gain(":rewardCoin"),
              "SELECT " + away + " / 60 AS OffTime, CAST(OffCoin AS TEXT) AS RewardCoin, " + away +
                  " / KeyDuration * KeyCount AS RewardKey, max(0, MaxTime * 60 - OffClaimed) AS "
                  "RemainTime, 100 AS RewardRate FROM player, catalogue.GetOffRewardList",
              ""},
            // A video doubles it, and brings rubies of its own. The game hears how much that was:
            // when this arrives late, another time away may have been paid. What has been doubled
            // stands below zero.
            C{65, kUser + "DoUserOffRewardAdvertise",
              need(2008, "SELECT OffCoin <> '0' AND OffCoin NOT LIKE '-%' FROM player") +
                  gain("OffCoin") +
                  "UPDATE player SET OffCoin = '-' || OffCoin, Ruby = Ruby + ifnull((SELECT "
                  "Quantity FROM game.tb_advertise_reward WHERE RewardType = 2), 0);",
              "SELECT substr(OffCoin, 2) AS RewardCoin FROM player", ""},

            // Letters and notices. A letter's goods are granted when it is received.
            C{19, kUser + "GetUserMessageListByUser", "", "",
              "SELECT ID, " + words("Subject") +
                  " AS M_Subject, State AS M_State, Received AS M_Receive, " + stamp("CreatedAt") +
                  " AS CreatedAt FROM letter ORDER BY ID DESC LIMIT 20 OFFSET 20 * (:pageNum - 1)"},
            C{20, kUser + "ReadUserMessage",
              need(2002, "SELECT 1 FROM letter WHERE ID = :messageID") +
                  "UPDATE letter SET State = 1 WHERE ID = :messageID;",
              "SELECT ID, " + words("Subject") + " AS M_Subject, " + words("Body") +
                  " AS M_Body, " + stamp("CreatedAt") +
                  " AS CreatedAt FROM letter WHERE ID = :messageID",
              "SELECT ID, ItemID, ItemCategory, Quantity FROM letter_item WHERE Letter = "
              ":messageID"},
            C{21, kUser + "ReceiveUserMessage",
              need(2002, "SELECT 1 FROM letter WHERE ID = :messageID") +
                  need(2008, "SELECT Received = 0 FROM letter WHERE ID = :messageID") +
                  "INSERT INTO goods SELECT ItemCategory, ItemID, Quantity FROM letter_item "
                  "WHERE Letter = :messageID;"
                  "UPDATE letter SET State = 1, Received = 1 WHERE ID = :messageID;",
              "SELECT State AS M_State, Received AS M_Receive FROM letter WHERE ID = :messageID",
              ""},
            C{22, kUser + "DeleteUserMessage",
              "DELETE FROM letter WHERE ID = :messageID;" + kForgetGoods, "", ""},
            C{23, kUser + "DeleteUserMessageSelect",
              "DELETE FROM letter WHERE ',' || :messageIDList || ',' LIKE '%,' || ID || ',%';" +
                  kForgetGoods,
              "", ""},
            C{24, kUser + "DeleteUserMessageAll",
              "DELETE FROM letter WHERE Received = 1;" + kForgetGoods, "", ""},
            C{25, kResource + "GetNoticeInfoListAtNowByUser", "", "",
              "SELECT 1 AS ID, 'Welcome' AS NoticeTitle, 'The hedge is open.' AS NoticeText",
              C::kNobody},
            C{66, kResource + "GetNoticeInfoListAtNowByUserEmergency", "", "",
              "SELECT 1 AS ID, 1 AS NoticeNo, 0 AS LanguageID, 1 AS NoticeType, 'ui_0190' AS "
              "NoticeTitle, 'ui_0190_01' AS NoticeText, '' AS NoticeURL WHERE :isEmergency",
              C::kNobody},

            // Quests.
            C{67, kUser + "GetUserAchieveListByUser", "", "",
              "SELECT Type AS GoalType, Quantity, CASE Day WHEN today() THEN Daily ELSE 0 END AS "
              "Daily FROM goal"},
            C{68, kUser + "DoUserQuestDaily",
              need(2002, "SELECT 1 FROM game.tb_quest_daily WHERE Id = :questDailyID") +
                  need(2008,
                       "NOT EXISTS(SELECT 1 FROM paid WHERE QuestID = :questDailyID AND Day = "
                       "today())") +
                  need(2006,
                       "SELECT :isTrusted OR GoalType = 10 OR GoalQuantity <= (SELECT Daily FROM "
                       "goal WHERE Type = GoalType AND Day = today()) FROM game.tb_quest_daily "
                       "WHERE Id = :questDailyID") +
                  "INSERT OR REPLACE INTO paid VALUES(:questDailyID, today()); INSERT INTO goods "
                  "SELECT ItemCategory, RewardItemId, RewardQuantity FROM game.tb_quest_daily "
                  "WHERE Id = :questDailyID;",
              "SELECT :questDailyID AS QuestDailyID", ""},
            C{69, kUser + "GetUserQuestDailyListAtNow", "", "",
              "SELECT QuestID AS QuestDailyID FROM paid WHERE Day = today()"},
            C{70, kUser + "GetUserAchieveLevelListByUser", "", "",
              "SELECT Id AS AchieveID, ifnull(Difficulty, 0) AS ReachDifficulty FROM "
              "game.tb_quest_achieve LEFT JOIN achieved USING (Id)"},
            C{71, kUser + "DoUserAchieveLevelToAchieve",
              need(2002, ":difficulty = " + nextLevel) +
                  need(2006,
                       "SELECT :isTrusted OR GoalQuantity <= (SELECT Quantity FROM goal WHERE Type "
                       "= (SELECT GoalType FROM game.tb_quest_achieve WHERE Id = :achieveID)) FROM "
                       "game.tb_quest_achieve_level WHERE AchieveId = :achieveID AND Difficulty = "
                       ":difficulty") +
                  "INSERT INTO goods SELECT a.ItemCategory, 0, l.RewardQuantity FROM "
                  "game.tb_quest_achieve a JOIN game.tb_quest_achieve_level l ON l.AchieveId = "
                  "a.Id WHERE a.Id = :achieveID AND l.Difficulty = :difficulty; INSERT OR REPLACE "
                  "INTO achieved VALUES(:achieveID, :difficulty);",
              "SELECT Id AS AchieveID, Difficulty AS ReachDifficulty FROM achieved WHERE Id = "
              ":achieveID",
              ""},

            // The shop.
            C{72, kResource + "GetShopNormalList", "", "",
              "SELECT * FROM catalogue.GetShopNormalList", C::kNobody},
            C{73, kResource + "GetShopBoxList", "", "", "SELECT * FROM catalogue.GetShopBoxList",
              C::kNobody},
            C{74, kUser + "GetUserShopBoxListByUser", "", "",
              "SELECT rowid AS ID, Id AS ShopBoxID, Times AS BuyCount, " + stamp("At") +
                  " AS TimeUpdate, " + stamp("VideoAt") +
                  " AS AdvertiseUpdate FROM bought WHERE Kind = 6"},
            C{79, kUser + "GetShopSpecialListByUser", "", "",
              "SELECT * FROM catalogue.GetShopSpecialList"},
            C{80, kUser + "GetUserSpecialListByUser", "", "",
              "SELECT b.Id AS SpecialID, BuyGroup, Times AS BuyCount, " + stamp("At") +
                  " AS TimeUpdate FROM bought b JOIN game.tb_shop_special s USING (Id) WHERE Kind "
                  "= 3"},
            C{81, kResource + "GetShopDailyListByUser", "", "",
              "SELECT * FROM catalogue.GetShopDailyListByUser"},
            C{82, kUser + "GetUserShopDailyListByUser", "", "",
              "SELECT Id AS DailyID, Periods AS ResetCount, Times AS BuyCount, Total AS "
              "BuyTotal, " +
                  stamp("At") + " AS TimeUpdate FROM bought WHERE Kind = 5"},
            // What a video pays stands in the game's own list, without a price.
            C{76, kUser + "DoUserBuy",
              buy(1,
                  "SELECT n.Id AS ID, ifnull((SELECT l.Price FROM catalogue.GetShopNormalList l "
                  "WHERE l.ID = n.Id), n.Price) AS Price, 0 AS SellCount, 0 AS ResetType FROM "
                  "game.tb_shop_normal n",
                  "SELECT i.ItemCategory, i.Id, n.Quantity + n.Bonus FROM game.tb_shop_normal n "
                  "JOIN game.vw_item i ON i.Id = n.ShopItemId WHERE n.Id = :shopID"),
              "", kWon, 0, "buyType=1"},
            C{76, kUser + "DoUserBuy",
              buy(3, "SELECT * FROM catalogue.GetShopSpecialList", package("GetShopSpecialList")),
              "", kWon, 0, "buyType=3"},
            C{76, kUser + "DoUserBuy",
              need(2008,
                   "SELECT ShopItemId NOT IN (SELECT Id FROM skin) FROM game.tb_shop_skin WHERE Id "
                   "= :shopID") +
                  buy(4,
                      "SELECT Id AS ID, Price, 1 AS SellCount, 0 AS ResetType FROM "
                      "game.tb_shop_skin",
                      "SELECT ItemCategory, ShopItemId, 1 FROM game.tb_shop_skin WHERE Id = "
                      ":shopID"),
              "", kWon, 0, "buyType=4"},
            C{76, kUser + "DoUserBuy",
              buy(5, "SELECT * FROM catalogue.GetShopDailyListByUser",
                  package("GetShopDailyListByUser")),
              "", kWon, 0, "buyType=5"},
            // A chest: by rubies, or, if it is one of those, by a video.
            C{75, kUser + "SelectUserShopBox",
              "SELECT refuse(2002) WHERE :shopID IS NULL;" +
                  buy(6,
                      "SELECT ShopBoxID AS ID, CASE AdvertiseBuy WHEN 1 THEN 0 ELSE Price END AS "
                      "Price, BuyLimit AS SellCount, ResetType FROM catalogue.GetShopBoxList",
                      "SELECT 0, 0, 0 WHERE 0") +
                  "UPDATE bought SET VideoAt = now() WHERE Kind = 6 AND Id = :shopID AND "
                  ":advertiseBuy = 1;" +
                  roll("SELECT DropCode FROM catalogue.box_drop WHERE ShopBoxID = :shopID") +
                  // A chest never stays empty.
                  "INSERT INTO won SELECT 3995, 30100005, 5 WHERE NOT EXISTS(SELECT 1 FROM won);" +
                  kGrantWon,
              "",
              "SELECT ItemID AS ShopItemID, ItemCategory, sum(Quantity) AS Quantity FROM won GROUP "
              "BY ItemID, ItemCategory ORDER BY min(rowid)"},

            // Workshops. What is collected goes by what they make.
            C{83, kUser + "GetUserFactoryListByUser", "", "",
              "SELECT f.Id AS ZoneID, " +
                  stamp("f.ProductTime + " + loads + " * z.ProductionTime") + " AS ProductTime, " +
                  stored + " AS Quantity" + workshops},
            C{84, kUser + "CollectUserFactoryByCategory",
              "DELETE FROM won; INSERT INTO won SELECT i.ItemCategory, i.Id, min(1000, "
              "sum(min(1000, (" +
                  collected +
                  " - ProductTime) / z.ProductionTime * z.Quantity))) FROM zone f JOIN "
                  "game.tb_zone z USING (Id) JOIN game.vw_item i ON i.Id = "
                  "z.RewardItemId WHERE Clear = 1 AND z.ItemCategory = 5021 AND i.ItemCategory = "
                  ":itemCategory GROUP BY i.ItemCategory;" +
                  need(2006, "SELECT sum(Quantity) > 0 FROM won") + kGrantWon +
                  "UPDATE zone SET ProductTime = " + collected + " - (" + collected +
                  " - ProductTime) % (SELECT ProductionTime FROM game.tb_zone z WHERE z.Id = "
                  "zone.Id) WHERE Clear = 1 AND Id IN (SELECT z.Id FROM game.tb_zone z JOIN "
                  "game.vw_item i ON i.Id = z.RewardItemId WHERE z.ItemCategory = 5021 AND "
                  "i.ItemCategory = :itemCategory);",
              "", ""},

            // Videos, gifts, buffs and rewards.
            C{86, kResource + "GetAdvertiseRewardList", "", "",
              "SELECT Id AS ID, RewardType, LimitTime FROM game.tb_advertise_reward", C::kNobody},
            C{87, kUser + "GetUserAdvertiseRewardByUser", "",
              "SELECT " +
                  [] {
                      string columns;
                      const char* const names[] = {"Ruby", "Offline", "Box"};
                      for (int type = 1; type <= 3; ++type) {
                          const string of =
                              " FROM video WHERE Type = " + std::to_string(type) + ")";
                          columns += (type > 1 ? ", " : "") + ("ifnull((SELECT Times" + of) +
                                     ", 0) AS " + names[type - 1] + "RewardCount, ifnull((SELECT " +
                                     stamp("At") + of + ", '') AS " + names[type - 1] +
                                     "RewardUpdate";
                      }
                      return columns;
                  }(),
              ""},
            C{78, kUser + "RecordUserAdvertise",
              need(2002, ":advertiseID BETWEEN 1 AND 3") +
                  "INSERT OR IGNORE INTO video(Type) VALUES(:advertiseID);"
                  "UPDATE video SET Times = Times + 1, At = now() WHERE Type = :advertiseID;"
                  "INSERT INTO work VALUES(11, 1);",
              "", ""},
            // Who comes on a new day gets its gift. Who is still there at midnight asks for it;
            // that nothing more is due (1) is no error.
            C{37, kUser + "GetUserDailyGiftInfo", kAttend, gifts, ""},
            C{38, kUser + "ChangeUserDailyGift",
              need(2002,
                   "SELECT :partID > PartID AND EXISTS(SELECT 1 FROM game.tb_daily_part WHERE ID = "
                   ":partID) FROM player") +
                  "UPDATE player SET PartID = :partID, DailyCount = 0;",
              gifts, ""},
            C{39, kUser + "DoUserDailyGift",
              need(1, "SELECT GiftDay < today() AND (" + kGiftIsLeft + " OR " + kNextPart +
                          " > 0) FROM player") +
                  kAttend,
              "", ""},
            C{62, kUser + "GetUserFunctionListByUser", "", "",
              "SELECT Type AS FunctionType, " + left +
                  " AS LimitTime, State = 1 AND LimitTime > now() AS FunctionState FROM buff"},
            C{63, kUser + "ChangeUserFunctionState",
              need(2002, ":functionType BETWEEN 1 AND 3") +
                  "INSERT OR IGNORE INTO buff(Type) VALUES(:functionType); UPDATE buff SET "
                  "LimitTime = " +
                  left +
                  " + CASE :functionState WHEN 1 THEN now() ELSE 0 END, State = :functionState = 1 "
                  "WHERE Type = :functionType;",
              "", ""},
            C{102, "v1/api/users/rewards/actions", "", "", actions},
            C{101, "v1/api/users/rewards/actions/{action}", "", actions + " WHERE Id = :action", "",
              0, "method=GET"},
            C{103, "v1/api/users/rewards/actions/{action}",
              need(2002, "SELECT 1 FROM game.tb_reward_action WHERE ID = :action") +
                  "INSERT OR IGNORE INTO action(Id) VALUES(:action);" +
                  need(2007,
                       "SELECT Times < RewardLimit FROM action JOIN game.tb_reward_action r ON "
                       "r.ID = action.Id WHERE action.Id = :action") +
                  "UPDATE action SET Times = Times + 1 WHERE Id = :action; INSERT INTO goods "
                  "SELECT ItemCategory, RewardItemID, Quantity FROM game.tb_reward_action WHERE ID "
                  "= :action;",
              "", ""},

            // Journeys.
            C{104, "v1/api/users/journeys", "",
              "SELECT Exp, 0 AS IcmpCount, 3 AS IcmpCountMax FROM player", journey},
            C{105, "v1/api/users/journeys/{level}/heroes/{hero}",
              need(2002,
                   "SELECT Lv >= (SELECT HeroLv FROM game.tb_journey_level WHERE Id = :level) FROM "
                   "hero WHERE HeroID = :hero AND ActiveState > 0") +
                  need(2009,
                       "NOT EXISTS(SELECT 1 FROM journey WHERE HeroID = :hero AND Over = 0)") +
                  "INSERT INTO journey(Level, HeroID, StartTime) VALUES(:level, :hero, now());",
              journey + " ORDER BY p.ID DESC LIMIT 1", ""},
            C{106, "v1/api/users/journeys/{play}/coin/{coin}",
              need(2002, "SELECT Over = 0 FROM journey WHERE ID = :play") +
                  need(2009,
                       "SELECT now() >= StartTime + ReqTime FROM journey p JOIN "
                       "game.tb_journey_level l ON l.Id = p.Level WHERE p.ID = :play") +
                  "UPDATE journey SET Over = 1 WHERE ID = :play; UPDATE player SET Exp = Exp + "
                  "(SELECT l.TotalExp FROM journey p JOIN game.tb_journey_level l ON l.Id = "
                  "p.Level WHERE p.ID = :play);",
              journey + " WHERE p.ID = :play", ""},
            C{107, "v1/api/users/journeys/icmp/{play}/coin/{coin}",
              need(2002, "SELECT Over = 0 FROM journey WHERE ID = :play") +
                  "UPDATE journey SET Over = 1 WHERE ID = :play;",
              journey + " WHERE p.ID = :play", ""},

            // Rankings: one event a day, with the player alone in it.
            C{108, "v2/api/Resource/RankEvents/", "", "",
              "SELECT 1 AS Id, 1 AS GoalType, 1 AS Repeatable, 1 AS ResetType, 1 AS ContentsGroup, "
              "1 AS JoinType, 1 AS JoinUserType, 100 AS JoinUserLimit, 100 AS JoingUserGroupLimit, "
              "0 AS RepeatCount",
              C::kNobody},
            C{109, "v2/api/Resource/RankRewards/", "", "",
              "SELECT 1 AS id, 1 AS rankEventId, 1 AS rankRate, 31713101 AS packageGroupId",
              C::kNobody},
            C{110, "v2/api/Resource/RankEventDatas/{event}/{group}", "", "",
              "SELECT 1 AS Id, :event AS RankEventId, 1 AS UserId, 1 AS GoalType, :group AS "
              "GroupNo, 100 AS Quantity, 1 AS Ranks",
              C::kNobody},
            C{111, "v2/api/User/RankEvents/{userID}", "", "",
              "SELECT 1 AS Id, 1 AS RankEventId, 1 AS GoalType, 1 AS GroupNo, 0 AS RepeatNo, 0 AS "
              "Quantity, 1 AS UserRank",
              C::kNobody},
            C{112, "v2/api/User/RankReward", "", "", "SELECT 1 AS Id", C::kNobody},
            C{113, "v2/api/User/RankEvents/join/{userID}/{event}", "", "", "SELECT :event AS Id",
              C::kNobody},
        };
        addItems(rows, 40, "weapon", "Weapon");
        addItems(rows, 43, "artifact", "Artifact");
        addPlays(rows);
        return rows;
    }();
    return all;
}

}  // namespace server
