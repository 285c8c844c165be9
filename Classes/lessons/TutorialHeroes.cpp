/*
 * Lets one hero join in a single step, without a caption. playTutorial reports him, enters him in
 * the hero table and calls end() itself; that leads to reward(), which sends the events that bring
 * him into the battle and opens his popup. His position decides the way: above 0 the party's
 * places are set, at 0 his cached object is set up directly.
 */
#include "lessons/TutorialHeroes.h"

#include "battle/GameObjectCache.h"
#include "battle/PositionManager.h"
#include "screens/rewards/RewardPopups.h"
#include "tables/HeroData.h"
#include "tables/TutorialData.h"

using DB::HeroData;

bool TutorialHeroes::init(const HeroKind& hero) {
    row_ = &hero;
    return TutorialBase::init();
}

bool TutorialHeroes::isDue() const {
    const DB::THeroData* const hero = HeroData::get()->hero(row_->id);
    // An id that the table does not know is not due either.
    return hero && hero->ActiveState == HeroData::kNotOwned;
}

void TutorialHeroes::playTutorial() {
    const int state = row_->position > 0 ? HeroData::kOnTheGround : HeroData::kOwned;
    DB::TutorialData::get()->reportJoining(row_->id, state, row_->position, row_->lesson);
    if (row_->position > 0) setHeroesPosition();
    HeroData::get()->addHero(row_->id, state, row_->position);
    if (row_->position == 0) spawnHero();
    events::post(events::ecomodeEventListener, {{"ecomode.event.number", "0116_02"}});
    end();
}

// He, and those of the heroes before him who are there, each in his own place.
void TutorialHeroes::setHeroesPosition() const {
    std::vector<DB::THeroData> party;
    for (const HeroKind* row = row_; row >= kHeroKinds; --row) {
        const DB::THeroData* const hero = HeroData::get()->hero(row->id);
        // The joining hero is still marked as not owned here, because addHero comes later, so he
        // is exempt from that check.
        if (!hero || (row != row_ && hero->ActiveState == HeroData::kNotOwned)) continue;
        DB::THeroData& place = party.emplace_back();
        place.Id = row->id;
        place.ActiveState = HeroData::kOnTheGround;
        place.PositionId = static_cast<int8_t>(row->position);
    }
    // Pointers are taken only once party is full, since growing the vector would move its
    // elements. They are good no longer than this method.
    std::vector<DB::THeroData*> places;
    for (DB::THeroData& place : party) places.push_back(&place);
    HeroData::get()->setPositions(places);
}

void TutorialHeroes::spawnHero() const {
    GameObject* const hero = GameObjectCache::getInstance()->getCacheObjectFromID(row_->id);
    // Without a cached object for him there is nothing to set up; the hero table has him all the
    // same.
    if (isNobody(hero)) return;
    const PositionManager& places = *PositionManager::getInstance();
    hero->setActiveType(HeroData::kOwned);
    hero->setPositionID(row_->position);
    hero->setHorizontalLineNum(places.getHeroHorizontalLine(row_->position));
    hero->setVerticalLineNum(places.getHeroVerticalLine(row_->position));
}

// Called from end() while the lesson still holds its pause; that is lifted when the component is
// removed afterwards.
void TutorialHeroes::reward() {
    events::post(events::updateHeroPosition);
    events::post(events::heroesSpawn);
    events::post(events::stageRestart);
    events::post(events::freeTapAttack);
    showPopupHero();
}

void TutorialHeroes::showPopupHero() const {
    openPopup<RewardPopupHero>(row_->id);
}
