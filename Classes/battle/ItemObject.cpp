/*
 * Moves dropped items about the stage and keeps them in pools by name for reuse. An item joins the
 * current stage parked and out of play; a drop ends in reset(), which parks it again, while a
 * bounce ends in onBounced().
 */
#include "battle/ItemObject.h"

#include "app/GameController.h"
#include "battle/Drops.h"
#include "battle/GameObject.h"
#include "engine/actions/Action.h"
#include "engine/base/Random.h"

using namespace engine::actions;

namespace {

float share() {
    return static_cast<float>(engine::random::real());
}

}  // namespace

float ItemObject::eitherSide() {
    return engine::random::integer(0, 1) ? 1.0f : -1.0f;
}

bool ItemObject::init(const char* picture) {
    Stage* const stage = Stage::current();
    // Items can't be built without a stage to hold them.
    if (!stage || !Node::init()) return false;
    setCascadesOpacity(true);
    image_ = engine::Sprite::createWithFrame(picture);
    image_->setAnchor({0.5f, 0});
    addChild(image_);
    stage->addChild(this);
    // The qualified call runs this reset() even if a derived class has its own.
    ItemObject::reset();
    return true;
}

void ItemObject::onExit() {
    if (!GameController::getInstance()->isClosing()) Node::onExit();
}

void ItemObject::reset() {
    inPlay_ = false;
    stopAllActions();
    image_->stopAllActions();
    image_->setOpacity(255);
    setPosition(kParking);
}

void ItemObject::dropFadeOutAction() {
    // A share of 0.5 gives a jump 75 aside and 275 high.
    const float more = 50 * share();
    runAction(sequence(
        {jumpBy(1, {eitherSide() * (50 + more), 0}, 250 + more, 1), call([this] { reset(); })}));
}

void ItemObject::bounceAction() {
    // A share of 0.5 gives hops of 65, 15 and 15 to one side, 265, 30 and 10 high, in 0.85
    // seconds.
    const float width = 30 * share(), side = eitherSide();
    runAction(sequence({easeInOut(jumpBy(0.5f, {side * (width + 50), 0}, width + 250, 1), 0.65f),
                        jumpBy(0.2f, {side * width, 0}, 30, 1),
                        jumpBy(0.15f, {side * width, 0}, 10, 1), call([this] { onBounced(); })}));
}

// --- the pool ---

ItemObject* ItemObjectFactory::create(std::string_view name) {
    if (name == "CoinObject") return engine::create<CoinObject>();
    if (name == "DungeonKeyObject") return engine::create<DungeonKeyObject>();
    return nullptr;
}

ItemObject* ItemObjectCache::make(const std::string& name) {
    ItemObject* const item = ItemObjectFactory::create(name);
    // Unknown names give null and leave no pool behind.
    if (item) pools_[name].push_back(item);
    return item;
}

ItemObject* ItemObjectCache::getCacheObject(std::string_view name) const {
    const auto pool = pools_.find(name);
    if (pool == pools_.end()) return nullptr;
    // Finding an item doesn't mark it: until it is in play, the next call returns the same one.
    for (ItemObject* item : pool->second)
        if (!item->isInPlay()) return item;
    return nullptr;
}
