/*
 * Fills the object factory with makers by name and points the shared links at functions that look
 * a fighting hero up by id. Nothing about the hero is kept between calls: each link finds him
 * anew, so it follows whatever stage is current, and does nothing or gives null when he isn't
 * there.
 */
#include "battle/Register.h"

#include "app/Links.h"
#include "battle/GameObjectCache.h"
#include "battle/HeroObject.h"
#include "battle/MobObject.h"
#include "battle/ScoreObject.h"
#include "tables/HeroData.h"

namespace {

// The tables also change before there is a battle, and then on another thread.
HeroObject* fighterOf(int heroId) {
    // Asked first, so that the cache is left alone while no battle stands.
    if (!Stage::current()) return nullptr;
    return dynamic_cast<HeroObject*>(GameObjectCache::getInstance()->getCacheObjectFromID(heroId));
}

}  // namespace

void registerBattle() {
    GameObjectFactory::add<HeroObject>("HeroObject");
    GameObjectFactory::add<ScoreObject>("ScoreObject");
    // Hands out the shared instance, while the monsters' makers below create an object at each
    // call.
    GameObjectFactory::add("DamageObject", [] { return DamageObject::getInstance(); });
    // The maker keeps the pointer `kind` by value, so it stays good after the loop.
    for (const MobKind* kind : {&kNormalMob, &kEliteMob, &kStageBoss})
        GameObjectFactory::add(kind->name, [kind] { return MobObject::create(*kind); });

    Links& links = Links::get();
    links.heroObject = [](int id) -> GameObject* { return fighterOf(id); };
    links.heroStatsChanged = [](int id, bool healed) {
        if (HeroObject* hero = fighterOf(id)) healed ? hero->syncStat() : hero->quickSyncStat();
    };
    links.heroHasGrown = [](int id) {
        if (HeroObject* hero = fighterOf(id)) hero->syncRest();
    };
    links.heroLevelChanged = [](int id) {
        HeroObject* const hero = fighterOf(id);
        const DB::THeroData* const row = DB::HeroData::get()->hero(id);
        if (!hero || !row) return;
        hero->setLevel(row->Lv);
        hero->setBuild(row->BuildUp);
    };
    links.heroPlaceChanged = [](int id) {
        HeroObject* const hero = fighterOf(id);
        const DB::THeroData* const row = DB::HeroData::get()->hero(id);
        if (hero && row) hero->setAggroPoint(row->AggroPoint);
    };
}
