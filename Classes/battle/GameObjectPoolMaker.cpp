/*
 * Stocks a new stage with its battle objects. When added, it empties the old pools, then makes the
 * heroes from their table, the common objects and drops, and last whatever the registered fillers
 * bring. Monsters wait for the pooling event.
 */
#include "battle/GameObjectPoolMaker.h"

#include "battle/GameObjectCache.h"
#include "battle/ItemObject.h"
#include "tables/HeroData.h"

namespace {

struct Pool {
    const char* name;
    int size;
};
constexpr Pool kCommon[] = {{"TapSkillObject", 15}, {"ScoreObject", 30}, {"SystemObject", 1}};
constexpr Pool kDrops[] = {{"CoinObject", 20}, {"DungeonKeyObject", 3}};
constexpr Pool kMonsters[] = {
    {"NormalMobObject", 12},   {"EliteMobObject", 6},      {"BossObject", 1},
    {"BossModeMobObject", 6},  {"BossModeBossObject", 1},  // the master's battle
    {"DailyModeMobObject", 6}, {"DailyModeBossObject", 1},
};

void fill(const Pool& pool) {
    // For an unknown name the factory gives the null object, which make would put into the pool
    // like any other.
    if (!GameObjectFactory::knows(pool.name)) return;
    for (int i = 0; i < pool.size; ++i) GameObjectCache::getInstance()->make(pool.name);
}

std::vector<std::function<void()>>& fillers() {
    static std::vector<std::function<void()>> all;
    return all;
}

}  // namespace

void GameObjectPoolMaker::addFiller(std::function<void()> fill) {
    fillers().push_back(std::move(fill));
}

void GameObjectPoolMaker::onAdd() {
    GameComponent::onAdd();
    // Has to come before the filling, or look-ups could still give objects of the stage before.
    GameObjectCache::getInstance()->reset();
    ItemObjectCache::getInstance()->initalize();
    hear(events::objectPooling, [this] { makeObjectPooling(); });
    makeHeroes();
    makeCommonObjects();
}

void GameObjectPoolMaker::makeHeroes() {
    GameObjectCache* const pools = GameObjectCache::getInstance();
    for (const DB::THeroData* row : DB::HeroData::get()->heroes()) {
        GameObject* hero = pools->getCacheObjectFromID(row->Id);
        // After the reset in onAdd nobody is found, so each hero is made; a later call finds them
        // by ID and only loads them again.
        if (isNobody(hero)) hero = pools->make("HeroObject");
        if (!hero) continue;
        hero->setID(row->Id);
        hero->load();
    }
}

void GameObjectPoolMaker::makeCommonObjects() {
    for (const Pool& pool : kCommon) fill(pool);
    for (const Pool& pool : kDrops)
        for (int i = 0; i < pool.size; ++i) ItemObjectCache::getInstance()->make(pool.name);
    for (const auto& fill : fillers()) fill();
}

void GameObjectPoolMaker::makeObjectPooling() {
    // Adds without counting what is there: a second event before the next reset would bring
    // NormalMobObject from 12 to 24.
    for (const Pool& pool : kMonsters) fill(pool);
}
