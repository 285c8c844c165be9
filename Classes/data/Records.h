#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/BigInteger.h"

// Plain rows that several parts of the game hand to each other. Records that only one table and its
// screens know stand in that table's header.
namespace DB {

// A month of the server's calendar: years since 1900, months from 0.
struct TCalenderData {
    int Id = 0;
    int Year = 0;
    int Month = 0;
    int Days = 0;
};

// A piece of the game that opens at a stage.
struct TGameContentData {
    int Id = 0;
    int Zone = 0;
    int Stage = 0;
    int ContentId = 0;
    std::string Icon, ContentName, SpineMotion, DetailsText;
};

// A zone of a hundred stages with its look, its boss and what its factory makes.
struct TZoneData {
    int Id = 0;
    int Zone = 0;  // the number that players see, 1 to 300
    std::string ZoneName;
    std::string BGM;
    std::string RewardItemId;
    std::string Background;
    int Quantity = 0;
    int ProductionTime = 0;
    int BossId = 0;
    uint8_t BossAT = 0, BossDT = 0;
    uint8_t EliteOn = 0, EliteAT = 0, EliteDT = 0;
    int AppearType = 0;
    int8_t Race = 0;
};

// A hero with what the player has made of it.
struct THeroData {
    int ID = 0;  // the player's row on the server
    int Id = 0;  // the hero
    std::string HeroName;
    std::string Icon;
    std::string HeroImage;
    std::string Motion;
    std::string AttackSound;
    int StatGroupGrouping = 0;
    uint8_t HeroAT = 0, HeroDT = 0;
    int8_t ActiveState = 0;
    int16_t Lv = 1;
    int16_t BuildUp = 0;
    uint8_t SkinNum = 0;
    int SkillSlotNum = 0;
    uint8_t BasicSkill = 0;
    int8_t AggroPoint = 0;
    uint8_t Sorting = 0;
    int8_t PositionId = 0;  // 0 = not on the ground
    float PositionX = 0, PositionY = 0;
    int DefaultSkinItemID = 0;
    int DefaultWeaponItemID = 0;
    uint8_t DefaultPositionId = 0;
};

// One entry of a stat group.
struct TStatData {
    int Id = 0;
    int StatId = 0;
    int GroupingId = 0;
    int BasicValue = 0;     // the kind's basic value, or 0
    BigInteger BasicRate;   // the amount at build level 0
    int BuildupValue = 0;   // added for each build level by the rate stats
    int BuildupRate = 0;    // growth for each build level, in 1/10000 of the amount
    int16_t StatType = 0;   // stat_kind::
    int ItemId = 0;         // of copies for an item's list: whose they are
    int16_t ItemBuild = 0;  // and how far that is built up
    std::string StatKey;
};

// A weapon or an artifact with what the player has of it.
struct TItemData {
    int Id = 0;
    std::string Name;  // a text id
    std::string Icon;
    std::string ImageA, ImageB;
    int8_t WeaponNum = 0;
    int Hero = 0;  // who uses it; 0 for artifacts
    int16_t Quantity = 0;
    int16_t BuildUp = 0;
    int16_t Grade = 0;
    int16_t BuildUpCost = 0;     // copies for one step
    int16_t UpgradeCost = 0;     // rubies for the next grade
    int16_t BuildUpMaximum = 0;  // at this grade
};

// Where the heroes stand in one kind of content.
struct TFormationHeroData {
    int HeroID = 0, ActiveState = 0, PositionID = 0, SkillSlotNum = 0;
};
struct TFormationData {
    int ContentID = 0;
    std::vector<TFormationHeroData> Formation;
};

// One stage of a section: what walks there and how many keys it holds.
struct TStagePlayData {
    int16_t Stage = 0;
    int8_t MobType = 0;
    int8_t KeyCount = 0;
};

// A play that the server knows of: a section of stages, a boss battle or a run through a dungeon.
// The table that runs such plays keeps one of these and uses it again for each of them.
struct TUserPlayData {
    int64_t UserPlayID = 0;  // the server's id of the open play
    int8_t PlayType = 0;     // 1 stages, 2 treasure dungeon, 3 boss, 4 daily dungeon
    int64_t PlayTarget = 0;
    int64_t PlayDataID = 0;
    int64_t ServerTarget = 0;  // what the server says is played
    int BeginValue = 0, EndValue = 0;
    // For the report at the end.
    int16_t PlayTime = 0, PlayResult = 0, EndCount = 0, StageCount = 0;
    std::vector<TStagePlayData> Sections;
};

// Goods that a play or a roll brings.
struct TRewardItemData {
    int ItemCategory = 0, ItemID = 0, Quantity = 0;
    std::string Name, Icon;
};

// Something on sale for the game's own goods, or something that a purchase gave.
struct TShopItemData {
    int Id = 0;
    int ShopItemId = 0;
    int16_t ItemCategory = 0;
    int GroupType = 0;
    int OriginalPrice = 0, Price = 0, Bonus = 0, Quantity = 0;
    int16_t PriceCategory = 0;
    std::string Name, Icon, ProductIconRes, PurchaseIconRes, PurchaseName;
    int8_t Discount = 0, ShopType = 0;
    int8_t BuyType = 0;  // 1 normal item, 4 hero skin, 5 daily item
    int8_t RewardType = 0, ResetType = 0, Sorting = 0;
    std::string Value, DetailsText;
};

struct TQuestDailyData {
    int Id = 0;
    int RewardQuantity = 0, GoalQuantity = 0, GoalType = 0;
    int64_t Work = 0;
    int AddWork = 1;  // what the next step of work adds
    int Payment = 0;  // above 0: today's reward was taken
    int IntVar = 0;
    std::string StrVar, Description;
    int ItemCategory = 0;
    std::string Icon;
};

struct TQuestAchievementData {
    int Id = 0;
    int RewardQuantity = 0, GoalQuantity = 0, GoalType = 0;  // of the current level
    int Difficulty = 0, MaxDifficulty = 0;
    int64_t Work = 0;
    int AddWork = 0;
    std::string Description;
    int ItemCategory = 0;
    std::string Icon;

    // Its last level is reached, and nothing is left to claim.
    bool isAtItsEnd() const { return Difficulty >= MaxDifficulty; }
};

// What lies in a letter.
struct TMessageItemData {
    int64_t ID = 0, ItemID = 0;
    int16_t ItemCategory = 0;
    int Quantity = 0;
    std::string InboxIcon, Name;
};

struct TUserMessageData {
    int64_t ID = 0;
    std::string M_Subject, M_Body;
    int8_t M_State = 0;
    bool M_Receive = false;
    const std::vector<TMessageItemData*>* ItemList = nullptr;  // once it was read
    bool Selected = false;
    std::string CreatedAt;
};

// What the server has to tell everyone.
struct TNoticeData {
    int64_t ID = 0;
    std::string Title, Text;
};

}  // namespace DB
