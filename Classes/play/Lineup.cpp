#include "play/Lineup.h"

#include "battle/GameObjectCache.h"
#include "battle/HeroObject.h"
#include "battle/PositionManager.h"
#include "engine/base/Random.h"

namespace lineup {

namespace {

const PositionManager& places() {
    return *PositionManager::getInstance();
}

void put(GameObject& fighter, int slot, int horizontal, int vertical, engine::Vec2 place) {
    fighter.setPositionID(slot);
    fighter.setHorizontalLineNum(horizontal);
    fighter.setVerticalLineNum(vertical);
    fighter.setSpawnLocation(place);
}

}  // namespace

GameObject* take(std::string_view pool) {
    std::vector<GameObject*> free;
    for (GameObject* monster : GameObjectCache::getInstance()->getObjectList(pool))
        if (!monster->hasAny(object_flag::kClaimed | object_flag::kInUse | object_flag::kDead))
            free.push_back(monster);
    if (free.empty()) return nullptr;
    GameObject* const monster = free[engine::random::pick(static_cast<int>(free.size()))];
    monster->set(object_flag::kClaimed);
    return monster;
}

void arm(GameObject& monster, const Strength& strength) {
    Stat& stat = *monster.getStat();
    stat.setAD(strength.attack);
    stat.setHP(strength.health);
    stat.set(stat_kind::AS, strength.speed);
    stat.set(stat_kind::DR, strength.defence);
    monster.setAT(strength.attackElement);
    monster.setDT(strength.defenceElement);
    monster.setAD(strength.attack);
    monster.setHP(strength.health);
    monster.setCoin(0);
    monster.setDungeonKey(0);
    monster.setHolyMode(false);
}

void stand(GameObject& monster, int slot) {
    put(monster, slot, places().getMobHorizontalLine(slot), places().getMobVerticalLine(slot),
        places().getPositionByIndex(slot - 1));
}

void standInMiddle(GameObject& master) {
    put(master, 1, places().getBossHorizontalLine(), places().getBossVerticalLine(),
        places().getBossPosition());
}

HeroObject* standHero(int heroId, int slot) {
    GameObject* const hero = GameObjectCache::getInstance()->getCacheObjectFromID(heroId);
    if (slot <= 0 || isNobody(hero)) return nullptr;
    put(*hero, slot, places().getHeroHorizontalLine(slot), places().getHeroVerticalLine(slot),
        places().getHeroPositionByIndex(slot));
    hero->setPosition(hero->getSpawnLocation());
    return dynamic_cast<HeroObject*>(hero);
}

}  // namespace lineup
