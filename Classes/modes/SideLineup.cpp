#include "modes/SideLineup.h"

#include <algorithm>

#include "app/Events.h"
#include "battle/GameObjectCache.h"
#include "battle/HeroObject.h"
#include "engine/actions/Action.h"
#include "modes/SideMonsters.h"
#include "play/Lineup.h"
#include "skills/Tap.h"
#include "tables/SideBattleData.h"

// --- party ---

void SideParty::come(const SideBattleKind& kind) {
    events::post(events::heroesSpawn);  // what protected them on the road ends
    heroes_.clear();
    kind.placeParty([this](int id, int slot) {
        HeroObject* const hero = lineup::standHero(id, slot);
        if (!hero) return;
        hero->setActiveType(active_type::kAlive);
        hero->spawn("spawn");
        heroes_.push_back(hero);
    });
    TapItemManager::getInstance()->loadTapAD();
}

void SideParty::begin() {
    for (HeroObject* hero : heroes_) hero->enableSkipDamage(false);
}

bool SideParty::isStanding() const {
    return std::any_of(heroes_.begin(), heroes_.end(),
                       [](const HeroObject* hero) { return hero->getHP() > BigInteger::ZERO; });
}

// --- wave ---

bool SideWave::gather(const SideBattleKind& kind, const DB::TSideBattleData& battle) {
    GameObject* const master = lineup::take(kind.master.name);
    if (!master) return false;
    master->setID(battle.BossId);
    if (!kind.master.row(static_cast<MobObject&>(*master))) return false;
    lineup::arm(*master,
                {battle.BossHP, battle.BossAD, battle.BossAS, battle.BossDDR,
                 static_cast<ElementType>(battle.BossAT), static_cast<ElementType>(battle.BossDT)});
    lineup::standInMiddle(*master);
    monsters_ = {master};

    for (int slot = 1; slot <= battle.EliteQuantity; ++slot) {
        GameObject* const helper = lineup::take(kind.helper.name);
        if (!helper) break;
        helper->setRace(battle.Race);
        lineup::arm(*helper, {battle.EliteHP, battle.EliteAD, battle.EliteAS, battle.EliteDDR,
                              static_cast<ElementType>(battle.EliteAT),
                              static_cast<ElementType>(battle.EliteDT)});
        lineup::stand(*helper, slot);
        monsters_.push_back(helper);
    }
    return true;
}

void SideWave::come() {
    const std::vector<GameObject*> monsters = monsters_;  // one without a figure falls at once
    for (GameObject* monster : monsters) monster->spawn();
}

void SideWave::forget(GameObject* fallen) {
    std::erase(monsters_, fallen);
}

bool SideWave::isBeaten() const {
    return std::none_of(monsters_.begin(), monsters_.end(), [](const GameObject* monster) {
        return monster->getHP() > BigInteger::ZERO;
    });
}

void SideWave::end(Outcome) {
    constexpr float kFades = 0.3f;
    for (GameObject* monster : monsters_) {
        monster->clear(object_flag::kTargetable);
        if (!monster->isFree()) monster->runAction(engine::actions::fadeOut(kFades));
    }
}

void SideWave::leave() {
    for (GameObject* monster : std::exchange(monsters_, {})) monster->reset();
}
