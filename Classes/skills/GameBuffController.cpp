/*
 * Creates the buffs that skills cast, remembers the heroes' ones in one list and ends them by
 * caster. The same list answers at which level a hero carries a buff, so that shared stat sources
 * can be set for him before he collects. System buffs are turned on but not put in the list.
 */
#include "skills/GameBuffController.h"

#include <algorithm>

#include "battle/GameObjectCache.h"
#include "stats/StatController.h"
#include "tables/BuffData.h"

void GameBuffController::turnOn(const GameObject& caster, int buffId, int build) {
    if (build == 0) return;
    const int casterId = caster.getID();
    const DB::TBuffData* row = DB::BuffData::get()->buff(buffId);
    // A system buff leaves the caster's running ones alone; an id without a row ends them, and
    // nothing follows.
    if (!row || row->Type != Buff::System) turnOff(casterId);
    if (!row) return;

    GameObjectCache& pools = *GameObjectCache::getInstance();
    GameObject* const own = pools.getCacheObjectFromID(casterId);
    if (row->Type == Buff::System) {
        if (!isNobody(own)) SystemBuff::create(row)->turnOn(own, build);
        return;
    }
    constexpr int kCasterOnly = 1;
    if (row->Targets == kCasterOnly) {
        add(row, casterId, own, build);
        return;
    }
    for (GameObject* hero : pools.getObjectList("HeroObject"))
        if (hero->getActiveType() == active_type::kAlive) add(row, casterId, hero, build);
}

void GameBuffController::add(const DB::TBuffData* row, int casterId, GameObject* owner, int build) {
    if (isNobody(owner)) return;
    HeroBuff* const buff = HeroBuff::create(row);
    buff->setFromID(casterId);
    buffs_.push_back(buff);
    buff->turnOn(owner, build);
}

template <class Wanted>
void GameBuffController::turnOffIf(Wanted wanted) {
    const auto ending = std::stable_partition(buffs_.begin(), buffs_.end(),
                                              [&](const auto& buff) { return !wanted(*buff); });
    // These references keep the buffs alive after they leave the list. The list is shortened
    // before the first `turnOff`, so a lookup made meanwhile no longer finds those that are
    // ending.
    const std::vector<engine::Ref<Buff>> over(ending, buffs_.end());
    buffs_.erase(ending, buffs_.end());
    for (const auto& buff : over) buff->turnOff();
}

void GameBuffController::turnOff(int casterId) {
    turnOffIf([casterId](const Buff& buff) { return buff.getFromID() == casterId; });
}

void GameBuffController::turnOffAllHero() {
    turnOffIf([](const Buff&) { return true; });
}

void GameBuffController::readyStats(int heroId) const {
    if (buffs_.empty()) return;
    const GameObject* const hero = GameObjectCache::getInstance()->getCacheObjectFromID(heroId);
    // Two casts of one buff set the same value twice, as `levelOf` looks at the whole list: levels
    // 3 and 5 on this hero give 5 both times.
    for (const auto& buff : buffs_)
        StatController::getInstance()->updateContainerBuild(buff->getBuffID(),
                                                            levelOf(buff->getBuffID(), hero));
}

int GameBuffController::levelOf(int buffId, const GameObject* owner) const {
    int level = 0;
    for (const auto& buff : buffs_)
        if (buff->isOn() && buff->getBuffID() == buffId && buff->getGameObject() == owner)
            level = std::max(level, buff->getLevel());
    return level;
}
