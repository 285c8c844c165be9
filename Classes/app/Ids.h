#pragma once

// Numbers that mean the same thing to several parts of the game.

// Currencies; also the categories under which goods are granted.
namespace property {
inline constexpr int kCoin = 3992;
inline constexpr int kRuby = 3993;
inline constexpr int kDungeonKey = 3994;
inline constexpr int kBuildStone = 3995;
inline constexpr int kAdvertisement = 3996;  // an icon only
}  // namespace property

// Categories of goods that are no currency.
namespace item_category {
inline constexpr int kFunctionItem = 3012;
inline constexpr int kWeapon = 3021;
inline constexpr int kArtifact = 3031;
inline constexpr int kHeroSkin = 3051;
inline constexpr int kFactory = 5021;
}  // namespace item_category

// Rows of the score table beside the currencies.
namespace score_row {
inline constexpr int kStage = 2011;
inline constexpr int kZone = 5011;
inline constexpr int kLastStage = 8855;
}  // namespace score_row

// Where rubies came from, for the analytics; 0 = no report.
namespace ruby_source {
inline constexpr int kSkin = 12000;
inline constexpr int kInstantTreasure = 30000;
inline constexpr int kRubyDungeon = 32000;
inline constexpr int kItem = 60000;
inline constexpr int kOfflineReward = 80000;
}  // namespace ruby_source

// What a play is, for the play-mode framework and for the server.
enum class PlayModeType { None = 0, Stage = 1, Event = 2, Boss = 3, Daily = 4 };
// Who drives it.
enum class GamePlayMode { Normal = 0, Tutorial = 1 };

// The scene to hand over to.
enum class SceneType { Login = 0, DataInit = 1, Maintenance = 2, Prologue = 3, Stage = 4 };

// Why the maintenance scene shows.
namespace connection {
inline constexpr int kOpen = 0;
inline constexpr int kNewerVersion = 1;
inline constexpr int kMaintenance = 2;
inline constexpr int kServerOff = 3;  // event state 222
inline constexpr int kDoorTimeout = 4;
inline constexpr int kBlocked = 5;        // result 10003
inline constexpr int kTakenOver = 10002;  // the session runs elsewhere
}  // namespace connection

// Bits of the game's flag word.
namespace game_flag {
inline constexpr int kPlaying = 0x2;
inline constexpr int kClosing = 0x10;
}  // namespace game_flag

// The side dungeons.
enum class Dungeon { Boss, Treasure, Daily };
enum class TreasureKind { None = 0, Coin = 1, Ruby = 2, Stone = 3 };
enum class MenuCategory {
    Close = -2,
    None = -1,
    Heroes = 0,
    Party = 1,
    Dungeon = 2,
    Production = 3,
    Option = 4
};
constexpr int contentIdOf(Dungeon dungeon) {
    return 31000 + 1000 * static_cast<int>(dungeon);
}

// One-second countdowns share one space of numbers; equal ids share one countdown.
namespace countdown {
inline constexpr int kBanner = 3170;
inline constexpr int kDailyPopup = 3300;
inline constexpr int kPackagePopup = 3711;   // + BuyGroup
inline constexpr int kNormalGroup = 31400;   // + GroupType
inline constexpr int kSpecialGroup = 31410;  // + GroupType
inline constexpr int kDailyGroups = 33001;
inline constexpr int kPackageGroup = 37110;  // + BuyGroup
inline constexpr int kQuests = 20191007;
inline constexpr int kNickname = 20191011;
inline constexpr int kRankings = 88888888;
inline constexpr int kWarp = 1466004080;
}  // namespace countdown
// Rows of content tables count down under their own ids; this keeps the tables apart.
enum class CountdownKind { Fixed = 0, Box, Advertisement, DailyDungeon, Factory };

// Menus and their parts: as content that can be locked, and as red dots that can be raised.
namespace content_id {
inline constexpr int kHeroMenu = 10000;
inline constexpr int kSkillTab = 11000;   // + hero id for that hero's dot
inline constexpr int kSkinTab = 12000;    // + hero id
inline constexpr int kWeaponTab = 13000;  // + hero id
inline constexpr int kPartyMenu = 20000;
inline constexpr int kFormationTab = 21000;
inline constexpr int kPassiveTab = 22000;
inline constexpr int kArtifactTab = 23000;
inline constexpr int kDungeonMenu = 30000;
inline constexpr int kBossDungeon = 31000;
inline constexpr int kTreasureDungeon = 32000;
inline constexpr int kDailyDungeon = 33000;
inline constexpr int kProductionMenu = 40000;
inline constexpr int kQuestButton = 50000;
inline constexpr int kDailyQuests = 51000;
inline constexpr int kAchievements = 52000;
inline constexpr int kShopButton = 60000;
inline constexpr int kInboxButton = 70000;
inline constexpr int kCartoonNotice = 100000;
inline constexpr int kOptionMenu = 110000;
inline constexpr int kBottomMenu = 120000;
inline constexpr int kReviewNotice = 130000;
}  // namespace content_id

// What quests count.
namespace quest_goal {
inline constexpr int kNormalKills = 1;
inline constexpr int kEliteKills = 2;
inline constexpr int kBosses = 3;
inline constexpr int kHeroLevels = 4;
inline constexpr int kZones = 7;
inline constexpr int kCoins = 8;
inline constexpr int kKeys = 9;
inline constexpr int kVideos = 11;
inline constexpr int kBossBattles = 12;
inline constexpr int kWeaponUpgrades = 13;
}  // namespace quest_goal
enum class QuestKind { Daily = 1, Achievement = 2 };

enum class AdRewardType { ShopItem = 1, Offline = 2, ShopBox = 3 };
// When an offer or a count starts anew, by the server's clock (UTC).
enum class ResetType { Never = 0, Day = 1, Week = 2, Month = 3 };
enum class FunctionBuff { SpeedUp = 1, AutoTap = 2, AutoSkill = 3 };
enum class AnalyticsKind { Level = 1, AdView = 2, Tutorial = 3, Credits = 4, ViewContent = 5 };

// Until this scenario step is done, stages begin at 1 and no offline or attendance reward opens.
inline constexpr int kTutorialEndStep = 40410601;
inline constexpr int kFirstZoneId = 50110001;
