/*
 * Pays for a hero's growth in the table at once and lets his fighter catch up later, through one
 * delayed action on the owner node. Both ways of spending begin with turnTo, which settles what
 * still waits for another hero, so a single hero_ is enough to tell whose update is due. The
 * update itself compares fighter and table, so a run that finds nothing new ends without an event.
 */
#include "hud/HeroUpgradeComponent.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "battle/GameObjectCache.h"
#include "engine/actions/Action.h"
#include "engine/scene/Node.h"
#include "quests/QuestManager.h"
#include "tables/HeroData.h"

namespace actions = engine::actions;

namespace UI::Hero {

namespace {
constexpr int kUpdateTag = 1970303860;
constexpr float kUpdateDelay = 0.6f;
}  // namespace

// While the game closes, the fighter is left as he is; at other times the waiting update is done
// now.
void HeroUpgradeComponent::onRemove() {
    if (!GameController::getInstance()->isClosing()) resetData();
}

void HeroUpgradeComponent::turnTo(int heroId) {
    if (heroId != hero_) resetData();
    hero_ = heroId;
}

bool HeroUpgradeComponent::levelUp(int heroId, int levels, const BigInteger& cost) {
    turnTo(heroId);
    GameController* const game = GameController::getInstance();
    const DB::THeroData* const hero = DB::HeroData::get()->hero(heroId);
    if (!hero || hero->Lv >= DB::HeroData::kHighestLevel) return false;
    if (game->getPropertyToBigInt(property::kCoin) < cost) return false;
    game->subProperty(property::kCoin, cost);
    DB::HeroData::get()->levelUpByCoin(heroId, levels);
    QuestManager::getInstance()->work(quest_goal::kHeroLevels, levels);
    delayUpdateStat(Change::Level);
    return true;
}

bool HeroUpgradeComponent::buildUp(int heroId, int count) {
    turnTo(heroId);
    if (GameController::getInstance()->getPropertyToInt(property::kBuildStone) < count)
        return false;
    DB::HeroData::get()->buildUp(heroId, count);
    delayUpdateStat(Change::Build);
    return true;
}

// A burst of taps makes one update, after the last of them.
void HeroUpgradeComponent::delayUpdateStat(Change change) {
    // Stopping the older action starts the wait again: taps at 0, 0.3 and 0.5 s give one update at
    // 1.1 s.
    owner()->stopActionByTag(kUpdateTag);
    engine::Action* const update =
        actions::sequence({actions::delay(kUpdateDelay),
                           actions::call([this, change] { updateStat(hero_, change); })});
    update->setTag(kUpdateTag);
    owner()->runAction(update);
}

void HeroUpgradeComponent::resetData() {
    if (hero_ == 0) return;
    if (owner()) owner()->stopActionByTag(kUpdateTag);
    // hero_ is already 0 when updateStat posts its event, so a listener that leads back here finds
    // nothing waiting.
    updateStat(std::exchange(hero_, 0), Change::Level);
}

void HeroUpgradeComponent::updateStat(int heroId, Change change) {
    const DB::THeroData* const hero = DB::HeroData::get()->hero(heroId);
    GameObject* const fighter = GameObjectCache::getInstance()->getCacheObjectFromID(heroId);
    if (!hero || isNobody(fighter)) return;
    if (fighter->getLevel() == hero->Lv && fighter->getBuild() == hero->BuildUp) return;
    // Level and build-up are both copied, whichever change asked; the change decides only which
    // event goes out.
    fighter->setLevel(hero->Lv);
    fighter->setBuild(hero->BuildUp);
    events::post(change == Change::Level ? events::heroLevelUp : events::heroBuildUp, fighter);
}

}  // namespace UI::Hero
