/*
 * Gives battle objects what they share: joining and leaving the stage, waiting off it, searching
 * for targets and absorbing hits with shields. enterStage puts the object into the stage's list,
 * which the target searches walk, and onExit asks the stage to clear it. The searches decide by
 * flag bits and side, so a parked object, whose flags are cleared, is found by none of them even
 * while it is still listed.
 */
#include "battle/GameObject.h"

#include <cmath>

#include "app/Constants.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "battle/Stage.h"
#include "engine/base/Random.h"

bool GameObject::init() {
    if (!Node::init()) return false;
    classType_ |= class_type::kObject;
    setCascadesOpacity(true);
    setCascadesColor(true);
    stat_.reset();
    hp_ = ad_ = BigInteger::ONE;
    return true;
}

void GameObject::onExit() {
    // While the game closes, neither the stage nor the shields nor Node's own exit are touched.
    if (GameController::getInstance()->isClosing()) return;
    if (stage_) stage_->clearGameObject(this);
    shields_.clear();
    Node::onExit();
}

void GameObject::pause() {
    Node::pause();
    for (const auto& child : children()) child->pause();
}

void GameObject::resume() {
    Node::resume();
    for (const auto& child : children()) child->resume();
}

bool GameObject::enterStage(int z) {
    stage_ = Stage::current();
    if (!stage_) return false;
    stage_->addChild(this, z);
    stage_->getGameObjectList().push_back(this);
    return true;
}

void GameObject::park() {
    clearFlags();
    stopAllActions();
    setPosition(kParking);
    setVisible(false);
    shields_.clear();
}

int GameObject::getGroundZOrder() const {
    // An object at y 200 gets a value 100 higher than one at y 300, so the lower one covers it.
    return static_cast<int>(DESIGN_SIZE.height - position().y);
}

void GameObject::setGroundZOrder() {
    setZ(getGroundZOrder());
}

GameObject* GameObject::findRandomTarget(IdentityType own) const {
    static std::vector<GameObject*> candidates;  // kept for its memory
    candidates.clear();
    if (stage_)
        for (GameObject* other : stage_->getGameObjectList())
            if (other && other != this && other->objectType_ == ObjectType::Fighter &&
                other->identity_ != own && other->canBeHit())
                candidates.push_back(other);
    // Called even without candidates; the list is checked for being empty only afterwards, before
    // the index is used.
    const int picked = engine::random::pick(static_cast<int>(candidates.size()));
    return candidates.empty() ? nullptr : candidates[picked];
}

namespace {

// Measures from one object to the others in its stage's list; wanted gets each candidate with its
// distance and can refuse it by range or by kind.
template <class Wanted>
GameObject* nearest(const GameObject& from, IdentityType own, Wanted wanted) {
    GameObject* best = nullptr;
    float bestDistance = 0;
    if (!from.getStage()) return nullptr;
    for (GameObject* other : from.getStage()->getGameObjectList()) {
        if (!other || other == &from || !other->has(object_flag::kTargetable)) continue;
        const IdentityType side = other->getIdentityType();
        if (side == IdentityType::None || side == own) continue;
        const engine::Vec2 way = other->position() - from.position();
        const float distance = std::sqrt(way.x * way.x + way.y * way.y);
        // The test of best lets the first match in: bestDistance starts at 0, so comparing
        // distances alone would refuse everybody.
        if (!wanted(*other, distance) || (best && distance >= bestDistance)) continue;
        best = other;
        bestDistance = distance;
    }
    return best;
}

}  // namespace

GameObject* GameObject::findNearestTarget(IdentityType own, int range) const {
    return nearest(*this, own, [range](const GameObject&, float distance) {
        return distance <= static_cast<float>(range);
    });
}

GameObject* GameObject::findNearestTarget(IdentityType own, ObjectType kind) const {
    return nearest(*this, own, [kind](const GameObject& other, float) {
        return other.getObjectType() == kind;
    });
}

void GameObject::shakeStage(float seconds, float strengthX, float strengthY) {
    events::post(events::stageShake,
                 {{"Duration", seconds}, {"strangth.x", strengthX}, {"strangth.y", strengthY}});
}

// With shields of 30 and 50, a hit of 40 uses up the first, and the remaining 10 leave 40 on the
// second, so 0 is returned. A hit that equals a shield leaves it in place at 0, and the next hit
// of 1 or more removes it.
BigInteger GameObject::onShield(const BigInteger& amount) {
    BigInteger left = amount;
    while (!shields_.empty()) {
        Shield& oldest = shields_.front();
        if (left - oldest.amount < BigInteger::ONE) {
            oldest.amount = oldest.amount - left;
            return 0;
        }
        left = left - oldest.amount;
        shields_.erase(shields_.begin());
    }
    return left;
}

// A renewed shield is set to the source's present attack, not added to the rest, and keeps its
// place in the order of use.
void GameObject::addShield(const GameObject& source) {
    for (Shield& shield : shields_) {
        if (shield.source != source.getID()) continue;
        shield.amount = source.getAD();
        return;
    }
    shields_.push_back({source.getID(), source.getAD()});
}
