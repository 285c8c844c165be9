#pragma once

#include "data/Rows.h"

namespace DB {

// A common monster, or the boss of a zone.
struct TMonsterData {
    int Id = 0;  // of a zone's boss: the zone setting's
    std::string BossName, Icon, Motion;
    int8_t BasicSkill = 0;
    int16_t Zone = 0;
    int8_t Race = 0, OffsetY = 0;
    std::string BossSkin;
    std::string Audio;  // what the sounds of a lair's master begin with
};

// What walks in the dungeons, from the content.
std::vector<engine::ValueMap> monstersOfRace(const OpenDatabases& open, int race);

// Who the enemies are. How strong they are in a stage, the stage's table says.
//
//   const DB::TMonsterData* wolf = DB::MonsterData::get()->random(zone->Race);
//   const DB::TMonsterData* boss = DB::MonsterData::get()->bossOf(zone->Zone);
class MonsterData : public UnitData {
public:
    MonsterData();
    static MonsterData* get() { return typed<MonsterData>(Type::MonsterData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    TMonsterData* random(int race) const;  // null when there is none of that race
    TMonsterData* bossOf(int zone) const { return zoneBosses_.find(&TMonsterData::Zone, zone); }
    // At home he wears his plain suit. Null for an unknown one.
    TMonsterData* master(int bossId) const { return masters_.find(&TMonsterData::Id, bossId); }
    // {"Id", "BossName", "Race", "Icon", "Motion", "BasicSkill", "OffsetY"}; empty for an unknown
    // one.
    const engine::ValueMap& boss(const std::string& id) const;

private:
    Rows<TMonsterData> monsters_, zoneBosses_, masters_;
    std::map<std::string, engine::ValueMap> bosses_;
};

}  // namespace DB
