#include "tables/Register.h"

#include "data/DataHelper.h"
#include "data/ScoreData.h"
#include "stats/StatData.h"
#include "tables/AdvertiseData.h"
#include "tables/ArtifactData.h"
#include "tables/BossModeData.h"
#include "tables/BuffData.h"
#include "tables/CalenderData.h"
#include "tables/DailyDungeonData.h"
#include "tables/DailyGiftData.h"
#include "tables/DropItemData.h"
#include "tables/DungeonData.h"
#include "tables/FunctionItemData.h"
#include "tables/GameContentData.h"
#include "tables/HeroData.h"
#include "tables/ItemSkinData.h"
#include "tables/JourneyData.h"
#include "tables/MonsterData.h"
#include "tables/NormalItemData.h"
#include "tables/NoticeInfoData.h"
#include "tables/PassiveItemData.h"
#include "tables/QuestData.h"
#include "tables/RankingData.h"
#include "tables/ResFactoryData.h"
#include "tables/ResourceItemData.h"
#include "tables/RewardItemData.h"
#include "tables/SceneCartoonData.h"
#include "tables/ShopData.h"
#include "tables/SkillData.h"
#include "tables/StageModeData.h"
#include "tables/TutorialData.h"
#include "tables/UserMessageData.h"
#include "tables/UserServiceData.h"
#include "tables/WeaponData.h"
#include "tables/ZoneData.h"

void registerTables() {
    using DB::DataFactory;
    using Type = DB::UnitData::Type;
#define TABLE(name) DataFactory::registerTable<DB::name>(Type::name)
    TABLE(AdvertiseData);
    TABLE(ArtifactData);
    TABLE(BossModeData);
    TABLE(BuffData);
    TABLE(CalenderData);
    TABLE(DailyGiftData);
    TABLE(DailyDungeonData);
    TABLE(DropItemData);
    TABLE(DungeonData);
    TABLE(EventBuffData);
    TABLE(JourneyData);
    TABLE(GameContentData);
    TABLE(StageModeData);
    TABLE(ItemSkinData);
    TABLE(MonsterData);
    TABLE(HeroData);
    TABLE(PassiveItemData);
    TABLE(QuestData);
    TABLE(RankingData);
    TABLE(ResFactoryData);
    TABLE(ResourceItemData);
    TABLE(RewardItemData);
    TABLE(ScoreData);
    TABLE(SceneCartoonData);
    TABLE(SkillData);
    TABLE(StatData);
    TABLE(ShopData);
    TABLE(TutorialData);
    TABLE(FunctionItemData);
    TABLE(NormalItemData);
    TABLE(NoticeInfoData);
    TABLE(UserServiceData);
    TABLE(UserMessageData);
    TABLE(WeaponData);
    TABLE(ZoneData);
#undef TABLE
}
