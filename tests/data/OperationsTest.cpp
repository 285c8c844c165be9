// Every operation that the game's parts ask of a table by name, in the form they ask for it. A name
// in another form is another operation: a slip on either side shows here, not on a player's screen.
#include <gtest/gtest.h>

#include <sstream>

#include "data/DataHelper.h"
#include "tables/Register.h"

using DB::UnitData;
using Form = UnitData::Form;
using Type = UnitData::Type;

namespace {

// One row of the list below: a table, one form of asking, and the names asked for in that form. A
// name may stand in several rows of one table, as "ItemData" does for ArtifactData, once as Getter
// and once as Callback. These are separate operations, and each needs its own row. The rows are
// filled by position and taken apart by position in the test, so the order of the fields matters
// to both.
struct Operations {
    // Each table named in a row has to be among those that registerTables() registers, as the test
    // uses what DB::table() returns without checking it. The rows of one table stand together for
    // the reader only: the test treats each row by itself, so their order has no effect.
    Type table;
    // The form belongs to the key, not just to the message. "DungeonData" is listed for its table
    // as Getter and as MapCallback, and if the table offered it in one of them only, the row of
    // the other would fail. When a caller changes from one form to another, its name has to move
    // to the row of the new form.
    Form form;
    // Names separated by blanks. Where a list runs over several literals, the compiler joins them
    // without adding anything, so each piece but the last has to end in a blank. Without the one
    // after "DoUserDailyGift ", the test would look for a single operation
    // "DoUserDailyGiftChangeUserDailyGift" and not for the two that are meant. An empty list would
    // pass without checking anything.
    const char* names;
};

// clang-format off
const Operations kOperations[] = {
    {Type::AdvertiseData, Form::List, "GetAdvertiseList"},
    {Type::AdvertiseData, Form::Setter, "AddViewCount"},
    {Type::AdvertiseData, Form::Json, "SyncGetAdvertiseDataList SyncGetUserAdvertiseRewardData"},
    {Type::ArtifactData, Form::Getter, "ItemData"},
    {Type::ArtifactData, Form::Callback,
     "ItemData AddItems BuildUpItem UpgradeItem itemBuildChange"},
    {Type::ArtifactData, Form::List, "ArtifactItemList"},
    {Type::ArtifactData, Form::ListCallback,
     "ArtifactItemList ArtifactStatList ViewArtifactStatList"},
    {Type::ArtifactData, Form::Json, "SyncUserData"},
    {Type::BossModeData, Form::Callback, "BeginBossPlay EndBossPlay ClearBossBattle"},
    {Type::BossModeData, Form::List, "RewardItemDataList"},
    {Type::BossModeData, Form::MapList, "EventBossList"},
    {Type::BossModeData, Form::MapCallback, "EventBattle ZoneData"},
    {Type::BossModeData, Form::MapListCallback,
     "EventBattleList EventBattleFullList EventMonsterList"},
    {Type::BossModeData, Form::Json, "SyncBossBattleList SyncRewardData"},
    {Type::BuffData, Form::Getter, "BuffData"},
    {Type::BuffData, Form::List, "BuffList"},
    {Type::BuffData, Form::Json, "SyncUserData SyncSystemData"},
    {Type::CalenderData, Form::Getter, "GetCalenderData"},
    {Type::CalenderData, Form::List, "GetCalenderDataList"},
    {Type::DailyGiftData, Form::Callback,
     "GetUserDailyGiftInfo GetAllDailyGiftInfo GetPartDailyGiftInfo DoUserDailyGift "
     "ChangeUserDailyGift"},
    {Type::DailyGiftData, Form::Json, "SyncUserDailyGiftInfo"},
    {Type::DailyDungeonData, Form::List,
     "RewardItemDataList DataList LevelDataList ExpectedRewardItems"},
    {Type::DailyDungeonData, Form::Getter, "DungeonData"},
    {Type::DailyDungeonData, Form::Callback, "BeginPlay EndPlay"},
    {Type::DailyDungeonData, Form::Predicate, "CheckAvailable"},
    {Type::DailyDungeonData, Form::MapListCallback, "SpawnMonsters"},
    {Type::DailyDungeonData, Form::Json, "SyncDailyDungeon SyncRewardData"},
    {Type::DropItemData, Form::ListCallback, "RewardItemList"},
    {Type::DropItemData, Form::Callback, "MakeRewardItems ClearRewardItems"},
    {Type::DungeonData, Form::Callback, "BeginEventPlay EndEventPlay"},
    {Type::DungeonData, Form::List, "DungeonDataList DungeonLevelDataList"},
    {Type::DungeonData, Form::Setter, "ResetEnterCount"},
    {Type::DungeonData, Form::MapCallback, "DropCoin DungeonData"},
    {Type::DungeonData, Form::Getter, "DungeonData"},
    {Type::DungeonData, Form::Json, "SyncPlayData SyncDungeonLevelList SyncRewardData"},
    {Type::EventBuffData, Form::Getter, "GetEventBuffData"},
    {Type::JourneyData, Form::Getter, "UserData"},
    {Type::JourneyData, Form::List, "InfoData LevelData"},
    {Type::JourneyData, Form::Creator, "UserPlayData"},
    {Type::JourneyData, Form::Setter, "EndPlay IcmpEndPlay"},
    {Type::JourneyData, Form::Json, "UserPlayData UserData UserPlayDataList"},
    {Type::GameContentData, Form::Getter, "GetGameContentData GetGameContentDataByID"},
    {Type::GameContentData, Form::List, "GetGameContentDataList"},
    {Type::GameContentData, Form::Setter, "SyncContentState"},
    {Type::StageModeData, Form::Predicate, "ClearPlaySection"},
    {Type::StageModeData, Form::ListCallback, "RequestPlayData BeginStagePlay StagePlayDataList"},
    {Type::StageModeData, Form::Callback, "EndStagePlay StageModeData"},
    {Type::StageModeData, Form::MapCallback,
     "NormalMobStageData EliteMobStageData BossMobStageData LastStageData"},
    {Type::StageModeData, Form::MapListCallback, "StageMobList"},
    {Type::StageModeData, Form::Json, "SyncStageRewardList SyncUserZoneList"},
    {Type::ItemSkinData, Form::Getter, "GetHeroEquipSkinData GetSkinData"},
    {Type::ItemSkinData, Form::List, "GetHeroSkinList"},
    {Type::ItemSkinData, Form::Setter, "AddItem"},
    {Type::ItemSkinData, Form::Json, "SyncUserHeroSkinList"},
    {Type::MonsterData, Form::Getter, "RandomMonsterData ZoneBossData"},
    {Type::MonsterData, Form::MapGetter, "BossData"},
    {Type::HeroData, Form::Getter, "HeroData ActiveHeroMaxLevel HeroLevelupData FormationData"},
    {Type::HeroData, Form::List, "HeroList ActiveHeroList"},
    {Type::HeroData, Form::Setter, "AddHero DirectLevelup FormationData"},
    {Type::HeroData, Form::Callback,
     "LevelUpHeroByCoin BuildUpHero BuildDown SetActiveHero ChangeUserHeroSkillSlotNum "
     "ChangeUserHeroSkinNum ChangeUserHeroStatesAll"},
    {Type::HeroData, Form::ListSetter, "SetHeroesPosition"},
    {Type::HeroData, Form::Json, "SyncUserHero FormationList"},
    {Type::PassiveItemData, Form::List, "PassiveAllItemList PassiveItemList"},
    {Type::PassiveItemData, Form::Getter, "GetItemData"},
    {Type::PassiveItemData, Form::Callback, "BuildUpPassive"},
    {Type::PassiveItemData, Form::Json, "SyncUserData"},
    {Type::QuestData, Form::ListCallback, "DailyQuestList AchievementList"},
    {Type::QuestData, Form::Callback,
     "DailyQuestData AchievementData RewardDailyQuest LevelupAchievement ResetDailyQuest "
     "ResetAchievement"},
    {Type::QuestData, Form::Setter,
     "WorkDailyQuest WorkAchievement WorkGameCenterAchievement QuickRewardDailyQuest"},
    {Type::QuestData, Form::Json,
     "SyncUserAchieveList SyncQuestAtNow SyncUserAchieveLevelList SyncQuestReward "
     "SyncAchievementReward"},
    {Type::RankingData, Form::List,
     "GetRewardList RankingContents UserRankEvent RankEventDataList GetContentList "
     "GetRankingGroupList"},
    {Type::RankingData, Form::Getter, "RankingGroup"},
    {Type::RankingData, Form::ListCallback,
     "GetAllRewardList GetAllUserRatingList ResetCacheList"},
    {Type::RankingData, Form::Callback, "UserRankEventJoin UserRankReward"},
    {Type::RankingData, Form::Json,
     "UserRankEventList RankEventDataList SyncUserRankEventJoin RankEvents SyncRewardList"},
    {Type::ResFactoryData, Form::Getter, "ResourceFactoryData"},
    {Type::ResFactoryData, Form::List, "ResourceFactoryList"},
    {Type::ResFactoryData, Form::ListCallback, "ResourceFactoryList"},
    {Type::ResFactoryData, Form::Setter, "RewardFactoryItem"},
    {Type::ResFactoryData, Form::Callback,
     "CollectTheProduct ResetStorage ResetAllStorage RemainingTime"},
    {Type::ResFactoryData, Form::Json, "SyncUserFactoryList"},
    {Type::ResourceItemData, Form::Getter, "ItemData"},
    {Type::RewardItemData, Form::Callback,
     "DoUserOffReward DoUserOffRewardAdvertise AddRewardItem RemoveRewardItem RemoveRewardItems"},
    {Type::RewardItemData, Form::List, "RewardAction"},
    {Type::RewardItemData, Form::Setter, "RewardAction"},
    {Type::RewardItemData, Form::Getter, "RewardAction"},
    {Type::RewardItemData, Form::MapListCallback, "RewardItemList"},
    {Type::RewardItemData, Form::Json, "RewardAction SyncOfflineReward"},
    {Type::ScoreData, Form::Getter, "GetScoreData"},
    {Type::ScoreData, Form::Setter, "SetScoreData"},
    {Type::ScoreData, Form::Callback, "SetScoreData"},
    {Type::SceneCartoonData, Form::Getter, "GetCartoonData"},
    {Type::SceneCartoonData, Form::List, "GetCartoonList"},
    {Type::SceneCartoonData, Form::Predicate, "CheckOpenCartoon"},
    {Type::SkillData, Form::Getter, "GetSkillData GetHeroSkillBySlotNum"},
    {Type::SkillData, Form::List, "GetHeroSkillList GetHeroSkillSlotList GetAllHeroSkillList"},
    {Type::StatData, Form::List, "StatList GetStatInfoDataList"},
    {Type::StatData, Form::Getter, "StatFactorData GetStatInfoData StatData"},
    {Type::ShopData, Form::ListCallback, "NormalItemList BuyShopBox"},
    {Type::ShopData, Form::Callback, "BuyShopItem"},
    {Type::ShopData, Form::List,
     "GetShopBoxList GetDropBoxItems GetPackageItemList GetShopSpecialList GetShopDailyList "
     "GetUserShopBoxList"},
    {Type::ShopData, Form::Getter,
     "GetAllShopBoxData GetUserShopBoxData GetShopBoxData GetShopSpecialData GetDailyData"},
    {Type::ShopData, Form::Json,
     "SyncShopNormalList SyncShopBoxList SyncUserShopBoxList SyncDoUserBuyReward "
     "SyncShopSpecialList SyncUserShopSpecialList SyncDailyItems SyncUserDailyRecord"},
    {Type::TutorialData, Form::Getter, "TutorialData"},
    {Type::TutorialData, Form::List, "LoadStageTutorialList"},
    {Type::TutorialData, Form::Callback,
     "CompleteTutorial AllCompleteTutorial DoUserTutorial DoUserTutorialSkip UpdateUserHero"},
    {Type::TutorialData, Form::Json, "SyncUserTutorial SyncUserHero"},
    {Type::FunctionItemData, Form::Getter, "ItemData"},
    {Type::FunctionItemData, Form::Callback, "ChangeUserFunctionState"},
    {Type::FunctionItemData, Form::Json, "SyncUserData"},
    {Type::NormalItemData, Form::MapGetter, "ItemData"},
    {Type::NoticeInfoData, Form::Callback, "EmergencyNoticeData"},
    {Type::NoticeInfoData, Form::Json, "SyncEmergencyNoticeData"},
    {Type::UserServiceData, Form::Getter, "GetUserInfo GetUserNickname GetOffRewardData"},
    {Type::UserServiceData, Form::Callback, "ChangeUserLanguage ChangeUserNickname DoUserRequest"},
    {Type::UserServiceData, Form::Json,
     "SyncUserInfoData SyncUserNickname SyncOffRewardDefaultData SyncUserOffTime"},
    {Type::UserMessageData, Form::ListCallback, "MessageList NoticeList"},
    {Type::UserMessageData, Form::Callback,
     "ReadUserMessage ReceiveUserMessage DeleteUserMessage DeleteUserMessageAll "
     "DeleteUserMessageList"},
    {Type::UserMessageData, Form::Json,
     "SyncUserMessageList SyncUserMessageContents SyncUserMessageItemList"},
    {Type::WeaponData, Form::List, "HeroWeaponList"},
    {Type::WeaponData, Form::ListCallback, "HeroWeaponList ViewWeaponStatList WeaponStatList"},
    {Type::WeaponData, Form::Setter, "AddItems"},
    {Type::WeaponData, Form::Callback, "AddItems BuildupItem UpgradeItem ItemData"},
    {Type::WeaponData, Form::Getter, "ItemData"},
    {Type::WeaponData, Form::Json, "SyncUserWeaponList"},
    {Type::ZoneData, Form::Getter, "ZoneData"},
};
// clang-format on

}  // namespace

// Checks in one direction only: what is listed must be offered. An operation that a table offers
// but no row names goes unnoticed, and so does a caller whose name was never entered here. A new
// request in the game therefore needs its name in the list, in the form the caller uses, or this
// test can't protect it.
TEST(Operations, AreOfferedInTheFormTheyAreAskedFor) {
    // Has to come first, as the tables looked up below are the registered ones. Nothing else is
    // prepared: no database is copied and nothing is loaded, so offers() has to answer from what a
    // table knows before its data is read.
    registerTables();
    // The names bind to the fields of Operations in their order. The local "table" is the type
    // from the row, while the qualified DB::table() is still the lookup function.
    for (const auto& [table, form, names] : kOperations) {
        // A new stream for each row: one that has been read to its end stays in a failed state and
        // would give no names for the next row.
        std::istringstream list(names);
        // Reading with >> skips any run of blanks, so a blank at the end of a list makes no empty
        // name. The loop ends when no word is left: "DropCoin DungeonData" gives two checks. A
        // failed check doesn't stop the test, so one run shows all the names that are missing. Its
        // message gives table and form as the numbers of their enums, to be looked up in UnitData,
        // and the name as it was asked for.
        for (std::string name; list >> name;)
            EXPECT_TRUE(DB::table(table)->offers(form, name))
                << "table " << static_cast<int>(table) << ", form " << static_cast<int>(form)
                << ": " << name;
    }
}
