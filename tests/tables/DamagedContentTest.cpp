// Content that was packed badly: a part of all its values is missing or of a foreign kind.
#include <sqlite3.h>

#include "BuildSettings.h"
#include "Content.h"
#include "data/Query.h"
#include "stats/StatController.h"
#include "tables/ArtifactData.h"
#include "tables/DailyDungeonData.h"
#include "tables/HeroData.h"
#include "tables/MonsterData.h"
#include "tables/SkillData.h"
#include "tables/WeaponData.h"

using DB::UnitData;
using engine::ValueMap;

namespace {

class DamagedContent : public Content, public testing::WithParamInterface<int> {
protected:
    // Every seventh value goes, each time others.
    void changeContent(const std::string& file) override {
        sqlite3* db = nullptr;
        ASSERT_EQ(sqlite3_open(file.c_str(), &db), SQLITE_OK);
        const std::string key =
            std::string("PRAGMA key = \"x'") + build_settings::kDatabaseKey + "'\"";
        sqlite3_exec(db, key.c_str(), nullptr, nullptr, nullptr);
        std::vector<std::string> changes;
        for (DB::Query tables(db,
                              "SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT "
                              "LIKE 'tb_stage%'");
             tables.next();) {
            const DB::Query columns(db, "SELECT * FROM " + tables.text(0));
            for (int i = 0; i < columns.columns(); ++i) {
                const std::string column = std::string("\"") + columns.columnName(i) + "\"";
                const std::string seed =
                    std::to_string(static_cast<int>(changes.size()) * 3 + GetParam());
                changes.push_back("UPDATE OR IGNORE " + tables.text(0) + " SET " + column +
                                  " = CASE (rowid + " + seed +
                                  ") % 21 WHEN 0 THEN NULL WHEN 7 THEN 'x' WHEN 14 THEN -1 ELSE " +
                                  column + " END");
            }
        }
        ASSERT_GT(changes.size(), 100u);
        sqlite3_exec(db, "BEGIN", nullptr, nullptr, nullptr);
        for (const std::string& change : changes) DB::Query(db, change).run();
        sqlite3_exec(db, "COMMIT", nullptr, nullptr, nullptr);
        sqlite3_close(db);
    }
};

}  // namespace

TEST_P(DamagedContent, IsPlayedAsFarAsItGoes) {
    DB::HeroData& heroes = *DB::HeroData::get();
    for (const DB::THeroData* hero : heroes.heroes()) {
        heroes.setLevel(hero->Id, 30);
        heroes.addHero(hero->Id, 2, 1);
        StatController::getInstance()->getCombatPower(hero->Id);
        DB::SkillData::get()->heroSkill(hero->Id, 10, 0);
    }
    for (DB::ItemTable* table : {static_cast<DB::ItemTable*>(DB::WeaponData::get()),
                                 static_cast<DB::ItemTable*>(DB::ArtifactData::get())})
        for (const DB::TItemData* item : table->items()) {
            table->addCopies(item->Id, 1);
            table->refreshed(item->Id);
        }
    for (int race = -1; race < 8; ++race) {
        ValueMap wanted{{"Race", race}};
        DB::table(UnitData::Type::MonsterData)->getData("RandomMonsterData", &wanted);
    }
    DB::table(UnitData::Type::DailyDungeonData)
        ->syncData("SyncDailyDungeon", json(R"({"EnterCount":1})").root());
    DB::table(UnitData::Type::StageModeData)
        ->syncData("SyncUserZoneList", json(R"([{"ZoneID":50110001,"PlayStage":3}])").root());
    DB::table(UnitData::Type::GameContentData)
        ->setData("SyncContentState", static_cast<void*>(nullptr));
    ASSERT_TRUE(DB::DataHelper::getInstance()->initialize(nullptr));
}

INSTANTIATE_TEST_SUITE_P(InThreeWays, DamagedContent, testing::Values(0, 1, 2));
