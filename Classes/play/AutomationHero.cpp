#include "play/AutomationHero.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "battle/GameObjectCache.h"
#include "battle/HeroObject.h"
#include "play/Lineup.h"
#include "skills/Tap.h"
#include "tables/HeroData.h"

namespace {

void run(const AutomationHero::Done& done) {
    if (done) done();
}

GameObject* objectOf(const DB::THeroData& row) {
    return GameObjectCache::getInstance()->getCacheObjectFromID(row.Id);
}

}  // namespace

void AutomationHero::onAdd() {
    GameComponent::onAdd();
    hear(events::heroesSpawn, [this] { spawnHeroes(); });
    hear(events::heroDeath, [this](GameObject*) { onDeath(); });
    hear(events::updateHeroPosition, [this] { formationChanged_ = true; });
    hear(events::stageStart, [this] { tellAll("stop"); });
    hear(events::runHeroPlz, [this] { tellAll("run"); });
}

void AutomationHero::spawnHeroes() {
    bool isAnyoneAlive = false;
    for (const DB::THeroData* row : DB::HeroData::get()->ownedHeroes()) {
        spawnHero(*row);
        isAnyoneAlive |= row->ActiveState != DB::HeroData::kDead && row->PositionId > 0;
    }
    if (!isAnyoneAlive) resetHero();
    TapItemManager::getInstance()->loadTapAD();
}

void AutomationHero::spawnHero(const DB::THeroData& row) {
    HeroObject* const hero = lineup::standHero(row.Id, row.PositionId);
    if (!hero) return;
    hero->setActiveType(static_cast<unsigned>(row.ActiveState));
    if (row.ActiveState == DB::HeroData::kOnTheGround) hero->spawn("spawn");
    if (row.ActiveState == DB::HeroData::kDead)
        hero->spawn(GameController::getInstance()->isOnRoad() ? "tomb" : "spawn");
}

void AutomationHero::deployHeroes() {
    formationChanged_ = false;
    events::post(events::removeAllSkillButton);
    for (const DB::THeroData* row : DB::HeroData::get()->heroes()) {
        GameObject* const hero = objectOf(*row);
        if (!isNobody(hero)) hero->reset();
    }
    for (const DB::THeroData* row : DB::HeroData::get()->ownedHeroes())
        if (row->ActiveState > DB::HeroData::kOwned) spawnHero(*row);
    TapItemManager::getInstance()->loadTapAD();
}

// The formation rises where it stands; who has left it goes home.
void AutomationHero::regenHero() {
    for (const DB::THeroData* row : DB::HeroData::get()->ownedHeroes()) {
        GameObject* const hero = objectOf(*row);
        if (isNobody(hero)) continue;
        if (row->PositionId > 0) {
            if (!hero->isFree()) hero->state("regen");  // else he isn't here yet, or away
            continue;
        }
        hero->reset();
        hero->setActiveType(DB::HeroData::kOwned);
        DB::HeroData::get()->setState(row->Id, DB::HeroData::kOwned);
    }
    restartPending_ = false;
}

void AutomationHero::resetHero() {
    regenHero();
    updateHero();
    for (GameObject* object : GameObjectCache::getInstance()->getObjectList("HeroObject"))
        static_cast<HeroObject*>(object)->enableSkipDamage(false);
}

void AutomationHero::updateHero() {
    events::post(events::updateHpBar);
    for (GameObject* object : GameObjectCache::getInstance()->getObjectList("HeroObject"))
        static_cast<HeroObject*>(object)->syncStat();
    if (formationChanged_) deployHeroes();
    TapItemManager::getInstance()->loadTapAD();
}

std::vector<HeroObject*> AutomationHero::getSpawnHeroes() const {
    std::vector<HeroObject*> heroes;
    for (GameObject* object : GameObjectCache::getInstance()->getObjectList("HeroObject"))
        if (!object->isFree()) heroes.push_back(static_cast<HeroObject*>(object));
    return heroes;
}

void AutomationHero::tellAll(const char* state) const {
    for (HeroObject* hero : getSpawnHeroes()) hero->state(state);
}

bool AutomationHero::isAnyoneStanding() const {
    for (const HeroObject* hero : getSpawnHeroes())
        if (!hero->has(object_flag::kDead)) return true;
    return false;
}

void AutomationHero::onDeath() {
    GameController* const game = GameController::getInstance();
    if (game->isInLair() || !game->isPlaying()) return;
    if (isAnyoneStanding() || restartPending_) return;
    restartPending_ = true;
    events::post(events::lockTapAttack);
    events::post(events::zoneRestart);
}

void AutomationHero::clearStage(Done done) {
    updateHero();
    tellAll("run");
    run(done);
}

void AutomationHero::clearZone(Done done) {
    regenHero();
    updateHero();
    run(done);
}

void AutomationHero::restart(Done done) {
    deployHeroes();
    regenHero();
    updateHero();
    run(done);
}

void AutomationHero::restartThisStage(Done done) {
    updateHero();
    run(done);
}

void AutomationHero::gotoLastStage(Done done) {
    resetHero();
    run(done);
}
