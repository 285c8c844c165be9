#include "modes/SideMonsters.h"

#include "modes/SideBattleMode.h"
#include "tables/MonsterData.h"

namespace {

constexpr unsigned kFighting = class_type::kFighter | class_type::kMonster;

const DB::TMonsterData* ofTheLair(const MobObject& master) {
    return DB::MonsterData::get()->master(master.getID());
}

// The weak point feels the whole blow, the bar over everybody only what it took.
void feedWeakPoint(const BigInteger& blow, const BigInteger&) {
    if (SideBattleMode* run = SideBattleMode::current()) run->blow(blow);
}
void feedBar(const BigInteger&, const BigInteger& taken) {
    if (SideBattleMode* run = SideBattleMode::current()) run->blow(taken);
}

}  // namespace

const MobKind kLairMaster{.name = "BossModeBossObject",
                          .classType = kFighting | class_type::kModeBoss,
                          .scaleSetting = "boss.monster.scale",
                          .row = ofTheLair,
                          .dust = true,
                          .onBlow = feedWeakPoint,
                          .clears = MobKind::Clears::Fallen};
const MobKind kLairHelper{.name = "BossModeMobObject",
                          .classType = kFighting | class_type::kElite,
                          .scaleSetting = "elite.monster.scale",
                          .row = mobs::ofItsRace,
                          .skins = "armed_skin_"};
const MobKind kDaysMaster{.name = "DailyModeBossObject",
                          .classType = kFighting | class_type::kModeBoss,
                          .scaleSetting = "boss.monster.scale",
                          .row = ofTheLair,
                          .dust = true,
                          .bar = MobKind::Bar::None,
                          .onBlow = feedBar,
                          .clears = MobKind::Clears::Fallen};
const MobKind kDaysHelper{.name = "DailyModeMobObject",
                          .classType = kFighting | class_type::kElite,
                          .scaleSetting = "elite.monster.scale",
                          .row = mobs::ofItsRace,
                          .skins = "armed_skin_",
                          .bar = MobKind::Bar::None,
                          .onBlow = feedBar};
