/*
 * Drops a figure from above the screen, lets it stand until it is hit, and hides it for the next
 * use. The state goes round from Ready through Spawning and Idle to Dead and back. spawn() and
 * collision() each accept one state and ignore calls in the others; the ends of movement and
 * animations bring about the rest.
 */
#include "modes/CoinMobObject.h"

#include "app/AudioManager.h"
#include "battle/PositionManager.h"
#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "modes/ModeFigures.h"
#include "tables/DungeonData.h"

namespace actions = engine::actions;

namespace {

constexpr float kAbove = 100;   // of the screen's upper edge
constexpr float kFalls = 2000;  // points a second

}  // namespace

bool CoinMobObject::init(const DB::TEventDungeonLevelData& level) {
    if (!Node::init()) return false;
    figure_ = mode_figures::add(this, "res/local/spine/dungeon/coin/fever/", {});
    if (figure_) {
        figure_->setSkin(level.MobSkin);
        figure_->setEventListener([](int, const engine::SkeletonEvent& event) {
            // The animation itself tells when a coin falls, which keeps sound and picture
            // together.
            if (event.name == "coindrop")
                AudioManager::getInstance()->playSe("SE.Mode.Common.Drop.Coin");
        });
    }
    spawnSound_ = level.Audio + ".Spawn01";
    deathSound_ = level.Audio + ".Death01";
    setVisible(false);
    return true;
}

void CoinMobObject::spawn(engine::Vec2 target) {
    if (state_ != Ready) return;
    state_ = Spawning;
    const engine::Vec2 above{target.x, VisibleRect::top().y + kAbove};
    setPosition(above);
    setZ(PositionManager::getInstance()->getZOrder(above));
    setVisible(true);
    mode_figures::play(figure_, "idle");
    // The speed is fixed, so the time follows from the height: from 1380 down to 400 are 980
    // points, or 0.49 seconds. The easing pulls back a little before the fall.
    runAction(actions::sequence(
        {actions::easeBackIn(actions::moveTo((above.y - target.y) / kFalls, target)),
         actions::call([this] { land(); })}));
}

void CoinMobObject::land() {
    setZ(PositionManager::getInstance()->getZOrder(position()));  // lower ones stand in front
    AudioManager::getInstance()->playSe(spawnSound_);
    mode_figures::play(figure_, "spawn", [this] { idle(); });
}

void CoinMobObject::idle() {
    // Set after the landing animation, so a hit during fall or landing has no effect.
    state_ = Idle;
    mode_figures::loop(figure_, "idle");
}

void CoinMobObject::collision() {
    if (state_ != Idle) return;
    // Changed before the animation starts, so that a second tap can't play the death again.
    state_ = Dead;
    AudioManager::getInstance()->playSe(deathSound_);
    mode_figures::play(figure_, "death", [this] { reset(); });
}

void CoinMobObject::reset() {
    setVisible(false);
    state_ = Ready;
}
