/*
 * Tells who the enemies are, from three sets of rows and one map that init fills out of the game
 * database: common monsters by race, the boss of each zone, and the bosses by id, once as records
 * and once as value maps. The getters registered in the constructor pass requests by name on to
 * the same methods that callers can use directly. Nothing changes after init, so what the methods
 * return are pointers and references into these members. monstersOfRace stands apart: it queries
 * the database anew and needs no MonsterData.
 */
#include "tables/MonsterData.h"

#include "data/TorvoConvertDBData.h"

#include "engine/base/Random.h"

namespace DB {

MonsterData::MonsterData() {
    getByMap<TMonsterData>("RandomMonsterData", [this](const engine::ValueMap& wanted) {
        return random(need(wanted, "Race"));
    });
    getByMap<TMonsterData>("ZoneBossData", [this](const engine::ValueMap& wanted) {
        return bossOf(need(wanted, "Zone"));
    });
    // The return type is spelled out because a lambda would otherwise deduce a plain ValueMap and
    // hand back a reference to a temporary copy.
    mapGetter("BossData", [this](const engine::ValueMap& wanted) -> const engine::ValueMap& {
        return boss(wanted.at("Id").asString());
    });
}

bool MonsterData::init(TSqliteConnection* connections) {
    static const Columns<TMonsterData> kMonsters{{"Id", &TMonsterData::Id},
                                                 {"Race", &TMonsterData::Race},
                                                 {"Motion", &TMonsterData::Motion},
                                                 {"BasicSkill", &TMonsterData::BasicSkill},
                                                 {"OffsetY", &TMonsterData::OffsetY}};
    monsters_.read(connections->game, "SELECT * FROM tb_mob", kMonsters);

    static const Columns<TMonsterData> kBosses{{"Id", &TMonsterData::Id},
                                               {"Icon", &TMonsterData::Icon},
                                               {"BossName", &TMonsterData::BossName},
                                               {"Race", &TMonsterData::Race},
                                               {"Motion", &TMonsterData::Motion},
                                               {"BasicSkill", &TMonsterData::BasicSkill},
                                               {"Zone", &TMonsterData::Zone},
                                               {"OffsetY", &TMonsterData::OffsetY},
                                               {"BossSkin", &TMonsterData::BossSkin}};
    // The left joins keep a zone that has no setting or whose setting has no boss; its columns
    // from those tables are then NULL. Both b and c have an Id, so the one of the setting is
    // picked by name.
    zoneBosses_.read(connections->game,
                     "SELECT a.Zone, b.Id, c.BossName, b.BossSkin, c.BasicSkill, c.Race, c.Icon, "
                     "c.Motion, c.OffsetY FROM tb_zone a LEFT JOIN tb_zone_setting b ON "
                     "a.ZoneSettingId=b.Id LEFT JOIN tb_boss c ON b.BossId=c.Id",
                     kBosses);

    static const Columns<TMonsterData> kMasters{{"Id", &TMonsterData::Id},
                                                {"Icon", &TMonsterData::Icon},
                                                {"BossName", &TMonsterData::BossName},
                                                {"Race", &TMonsterData::Race},
                                                {"Motion", &TMonsterData::Motion},
                                                {"BasicSkill", &TMonsterData::BasicSkill},
                                                {"OffsetY", &TMonsterData::OffsetY},
                                                {"BossSkin", &TMonsterData::BossSkin},
                                                {"Audio", &TMonsterData::Audio}};
    // The query adds the skin as a constant column, so each of these rows gets the same one, while
    // a zone's boss takes his from the zone setting.
    masters_.read(connections->game, "SELECT *, 'skin_a' BossSkin FROM tb_boss", kMasters);

    // The map is filled once and kept over later calls of init, so references that boss() has
    // handed out stay valid. The key is the id as text, since boss() is asked with text.
    if (!bosses_.empty()) return true;
    for (Query rows(connections->game, "SELECT * FROM tb_boss"); rows.next();)
        bosses_.emplace(rows.text("Id"), engine::ValueMap{{"Id", rows.integer("Id")},
                                                          {"BossName", rows.text("BossName")},
                                                          {"Race", rows.integer("Race")},
                                                          {"Icon", rows.text("Icon")},
                                                          {"Motion", rows.text("Motion")},
                                                          {"BasicSkill", rows.text("BasicSkill")},
                                                          {"OffsetY", rows.integer("OffsetY")}});
    return true;
}

TMonsterData* MonsterData::random(int race) const {
    // Gathers all monsters of the race first, so that the pick is made among them alone. With
    // races 1, 2, 2 and a wish for 2 there are two candidates, and the index is 0 or 1.
    std::vector<TMonsterData*> candidates;
    for (TMonsterData& monster : monsters_)
        if (monster.Race == race) candidates.push_back(&monster);
    const int picked = engine::random::pick(static_cast<int>(candidates.size()));
    return candidates.empty() ? nullptr : candidates[static_cast<std::size_t>(picked)];
}

// An unknown id gives the shared empty map rather than an error, so a caller has to check for
// emptiness before reading a key.
const engine::ValueMap& MonsterData::boss(const std::string& id) const {
    const auto boss = bosses_.find(id);
    return boss == bosses_.end() ? engine::emptyValueMap : boss->second;
}

// Works with the databases it is given and touches no member. BasicSkill is a number in the table
// and leaves here as the text the converter makes of it, whereas TMonsterData keeps the number. A
// race without monsters gives an empty list.
std::vector<engine::ValueMap> monstersOfRace(const OpenDatabases& open, int race) {
    std::vector<engine::ValueMap> monsters;
    for (Query rows(open.game(), "SELECT * FROM tb_mob WHERE Race=?", {race}); rows.next();)
        monsters.push_back({{"Id", rows.integer("Id")},
                            {"Mob", rows.text("Mob")},
                            {"Race", rows.integer("Race")},
                            {"Motion", rows.text("Motion")},
                            {"OffsetY", rows.integer("OffsetY")},
                            {"Cooltime", rows.real(rows.column("Cooltime"))},
                            {"BasicSkill", TorvoConvertDBData::getInstance()->convertIntToStr(
                                               2, rows.integer("BasicSkill"))}});
    return monsters;
}

}  // namespace DB
