#include "battle/BasicSkill.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "battle/GameObjectCache.h"
#include "battle/Stage.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "tables/HeroData.h"
#include "tables/SkillData.h"

namespace {

GameObject* anyOf(const std::vector<GameObject*>& candidates) {
    if (candidates.empty()) return GameObjectCache::getNullObject();
    return candidates[engine::random::pick(static_cast<int>(candidates.size()))];
}

double shareOfHP(const GameObject& fighter) {
    const double full = fighter.getStat()->getHP().to_real();
    return full > 0 ? fighter.getHP().to_real() / full : 0;
}

}  // namespace

// --- targets ---

const std::vector<GameObject*>& BasicSkill::findAllTarget(IdentityType side) {
    targets_.clear();
    if (Stage* stage = Stage::current())
        for (GameObject* object : stage->getGameObjectList())
            if (object && object->getObjectType() == ObjectType::Fighter &&
                object->getIdentityType() == side && object->canBeHit())
                targets_.push_back(object);
    return targets_;
}

GameObject* BasicSkill::findRandomTarget(IdentityType side) {
    return anyOf(findAllTarget(side));
}

GameObject* BasicSkill::findNearestTarget(IdentityType side) {
    GameObject* nearest = GameObjectCache::getNullObject();
    float nearestDistance = 0;
    if (!owner_) return nearest;
    for (GameObject* candidate : findAllTarget(side)) {
        if (candidate == owner_) continue;
        const engine::Vec2 way = candidate->getSpawnLocation() - owner_->position();
        const float distance = std::hypot(way.x, way.y);
        if (!isNobody(nearest) && distance >= nearestDistance) continue;
        nearest = candidate;
        nearestDistance = distance;
    }
    return nearest;
}

GameObject* BasicSkill::findMinHPTarget(IdentityType side) {
    const auto& candidates = findAllTarget(side);
    const auto weakest = std::min_element(
        candidates.begin(), candidates.end(),
        [](GameObject* a, GameObject* b) { return shareOfHP(*a) < shareOfHP(*b); });
    return weakest == candidates.end() ? nullptr : *weakest;
}

GameObject* BasicSkill::findAggroTarget(IdentityType side) {
    findAllTarget(side);
    for (int level = 0; level <= 2; ++level) {
        chosen_.clear();
        for (GameObject* candidate : targets_)
            if (candidate->getAggroPoint() == level) chosen_.push_back(candidate);
        if (!chosen_.empty()) return anyOf(chosen_);
    }
    return anyOf(targets_);
}

const std::vector<GameObject*>& BasicSkill::findLineTarget(IdentityType side, int line) {
    findAllTarget(side);
    chosen_.clear();
    for (GameObject* candidate : targets_)
        if (candidate->getHorizontalLineNum() == line) chosen_.push_back(candidate);
    return chosen_;
}

IdentityType BasicSkill::otherSide() const {
    const bool isMonster = owner_ && owner_->getClassType() & class_type::kMonster;
    return isMonster ? IdentityType::Player : IdentityType::Monster;
}

// --- rows ---

bool BasicSkill::loadHeroSkillData() {
    const DB::THeroData* hero = owner_ ? DB::HeroData::get()->hero(owner_->getID()) : nullptr;
    DB::SkillData* const skills = DB::SkillData::get();
    const DB::THeroActiveSkill* own =
        hero ? skills->heroSkill(hero->Id, hero->BuildUp, hero->SkillSlotNum) : nullptr;
    // He has chosen another skill, whose rows are not for this one.
    if (own && id_ && own->ActiveSkillID != id_) return activeSkill_;
    activeSkill_ = own ? skills->skill(own->ActiveSkillID) : nullptr;
    targetActiveSkill_ = activeSkill_ ? own : nullptr;
    return activeSkill_;
}

void BasicSkill::reload(const DB::THeroActiveSkill* row) {
    if (!row || !owner_ || owner_->getIdentityType() != IdentityType::Player) return;
    if (row->Hero == owner_->getID()) loadHeroSkillData();
}

unsigned BasicSkill::getClassType(int rangeType) {
    switch (rangeType) {
        case 13:
            return class_type::kSkill13;
        case 14:
            return class_type::kSkill14;
        case 15:
            return class_type::kSkill15;
        case 16:
            return class_type::kSkill16;
    }
    return class_type::kObject;
}

// --- what the player notices ---

void BasicSkill::soundPlay(std::string_view suffix) const {
    if (!activeSkill_) return;
    AudioManager::getInstance()->playSe(activeSkill_->Audio + "." + std::string(suffix));
}

void BasicSkill::screenEffect() const {
    events::post(events::screenFx, {{"color.r", 255}, {"color.g", 255}, {"color.b", 0}});
}

void BasicSkill::stopOwner() const {
    if (owner_) owner_->stopAllActions();
}

// --- the factory ---

namespace {

struct Kind {
    std::string name;
    SkillFactory::Maker make;
};

std::map<int, Kind>& kinds() {
    static std::map<int, Kind> all;
    return all;
}

}  // namespace

void SkillFactory::add(int id, std::string name, Maker maker) {
    kinds()[id] = {std::move(name), std::move(maker)};
}

std::unique_ptr<BasicSkill> SkillFactory::create(int id) {
    const auto kind = kinds().find(id);
    if (kind == kinds().end()) {
        if (id != 0) engine::log::error("Nobody knows how to do skill %d", id);
        return std::make_unique<NoneSkill>();
    }
    return kind->second.make();
}

std::unique_ptr<BasicSkill> SkillFactory::create(std::string_view name) {
    for (const auto& [id, kind] : kinds())
        if (kind.name == name) return kind.make();
    return std::make_unique<NoneSkill>();
}
