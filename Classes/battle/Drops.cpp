/*
 * Carries what a dying monster leaves from its death to the screen. `DropItemComponent` credits
 * the coins and posts an event; the coin spawner hears it and lets `show` take free objects from
 * the pool and spawn them on the spot. Keys have an event and a spawner of their own. The flying
 * coins are display alone: reaching the purse plays a sound and resets them, but pays nothing.
 */
#include "battle/Drops.h"

#include <cmath>

#include "app/AudioManager.h"
#include "app/GameController.h"
#include "battle/GameObject.h"
#include "battle/PositionManager.h"
#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "engine/base/Random.h"

using namespace engine::actions;

namespace {

float distance(engine::Vec2 from, engine::Vec2 to) {
    return std::hypot(to.x - from.x, to.y - from.y);
}

// Shows a drop where something died; nothing when all of its kind are in the air.
void show(const char* name, engine::Vec2 place) {
    ItemObject* const item = ItemObjectCache::getInstance()->getCacheObject(name);
    if (!item) return;
    item->setPosition(place);
    item->setZ(PositionManager::getInstance()->getZOrder(place));
    item->spawn();
}

}  // namespace

// --- coins ---

bool CoinObject::init() {
    return init("res/dev/ui/common/icon/img/icon_drop_coin.png");
}

void CoinObject::spawn() {
    start();
    bounceAction();
}

void CoinObject::pour() {
    constexpr float kSpeed = 1000;  // points a second
    const float share = static_cast<float>(engine::random::real());
    // A share of 0 gives 50 and a share of 1 the width less 50, which keeps the coins away from
    // the edges.
    const float x = 50 + share * (VisibleRect::width() - 100);
    const engine::Vec2 sky{x, VisibleRect::height() + 10};
    const engine::Vec2 ground{x, PositionManager::getInstance()->getBattleGroundCenter().y +
                                     static_cast<float>(engine::random::integer(-100, 200))};
    const float aside = eitherSide() * 30 * static_cast<float>(engine::random::real());
    start();
    setPosition(sky);
    // The depth is that of the landing point, since the start above the screen says nothing of
    // where the coin will lie.
    setZ(PositionManager::getInstance()->getZOrder(ground));
    // Time is distance over speed, so all coins fall equally fast: 800 points take 0.8 seconds.
    // Two smaller and smaller hops to the same side follow, then the flight that `spawn` reaches
    // through `onBounced`.
    runAction(
        sequence({moveTo(distance(sky, ground) / kSpeed, ground), jumpBy(0.2f, {aside, 0}, 30, 1),
                  jumpBy(0.15f, {aside, 0}, 10, 1), call([this] { moveAction(); })}));
}

void CoinObject::moveAction() {
    constexpr float kSpeed = 1250, kRest = 0.1f, kFullyShown = 1.4f;
    // Read once, when the flight is planned; a purse that moves afterwards is not followed.
    const engine::Vec2 purse = GameController::getInstance()->coinTarget;
    const float time = distance(position(), purse) / kSpeed;
    runAction(sequence({delay(kRest), easeIn(moveTo(time, purse), 2), call([this] {
                            AudioManager::getInstance()->playSe("SE.Mode.Common.Drop.Coin");
                            reset();
                        })}));
    image_->runAction(sequence({delay(kFullyShown), fadeOut(time)}));
}

void CoinSpawner::onAdd() {
    GameComponent::onAdd();
    hear(events::dropCoin, [this](GameObject* monster) {
        if (!monster || !owner()) return;
        // Copied, because the second coin comes 0.05 seconds later, when the monster may be gone
        // or in use again. Each event shows up to two coins, whatever the amount.
        const engine::Vec2 place = monster->position();
        show("CoinObject", place);
        owner()->runAction(sequence({delay(0.05f), call([place] { show("CoinObject", place); })}));
    });
}

// --- keys ---

bool DungeonKeyObject::init() {
    return init("res/dev/ui/common/icon/img/icon_key.png");
}

void DungeonKeyObject::spawn() {
    start();
    dropFadeOutAction();
    AudioManager::getInstance()->playSe("SE.Mode.Common.Drop.Key");
}

void DungeonKeyObject::reset() {
    // The base `reset` runs only after the fade, half a second later. It is called by its full
    // name, as a plain `reset` would come back here and fade again without end.
    image_->runAction(sequence({fadeOut(0.5f), call([this] { ItemObject::reset(); })}));
}

bool GemObject::init() {
    if (!init("res/dev/ui/common/icon/img/icon_key.png")) return false;
    image_->setBlend(engine::Canvas::Blend::Additive);
    return true;
}

void GemObject::spawn() {
    start();
    bounceAction();
}

void DungeonKeySpawner::onAdd() {
    GameComponent::onAdd();
    hear(events::dropDungeonKey, [](GameObject* monster) {
        if (monster) show("DungeonKeyObject", monster->position());
    });
}

// --- monsters ---

bool DropItemComponent::serialize(void* monster) {
    // The pointer is cast without a check of its type, so callers must pass a `GameObject` or
    // null.
    if (monster) dropCoin(*static_cast<GameObject*>(monster));
    return Component::serialize(monster);
}

void DropItemComponent::dropCoin(GameObject& monster) {
    // In a lair there is neither the payment nor the event, so no coins show either.
    if (GameController::getInstance()->isInLair()) return;
    // Paid apart from the show, so the player gets the coins even when no coin object is free.
    GameController::getInstance()->addProperty(property::kCoin, monster.getCoin(), 0);
    events::post(events::dropCoin, &monster);
}
