/*
 * Moves one crow along a straight line, follows whether it is before, inside or behind the ring,
 * and plays its end. The owner calls `spawn`, then `fly` for each frame; `collision` stops the
 * flight and plays an animation, after which `reset` hides the crow and makes it ready again. A
 * flight that runs out of time ends in the same `reset`.
 */
#include "modes/RubyMobObject.h"

#include "app/AudioManager.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "modes/ModeFigures.h"

namespace {

constexpr engine::Size kBody{50, 50};
constexpr engine::Vec2 kMiddle{25, 25};

void playSound(const char* pattern) {
    AudioManager::getInstance()->playSe(engine::format(pattern, engine::random::integer(1, 3)));
}

}  // namespace

bool RubyMobObject::init(const std::string& skin) {
    if (!Node::init()) return false;
    setSize(kBody);
    setAnchor({0.5f, 0.5f});
    figure_ = mode_figures::add(this, "res/local/spine/dungeon/ruby/crow/", kMiddle);
    burst_ = mode_figures::add(this, "res/local/spine/dungeon/ruby/effect/", kMiddle);
    if (burst_) burst_->setVisible(false);
    if (figure_) {
        figure_->setSkin(skin);
        figure_->setEventListener([](int, const engine::SkeletonEvent& event) {
            AudioManager* const audio = AudioManager::getInstance();
            if (event.name == "rubydrop") audio->playSe("SE.Mode.Common.Drop.Ruby");
            if (event.name == "rubydrop2") audio->playSe("SE.Mode.Common.Drop.Ruby2");
        });
    }
    setVisible(false);
    return true;
}

void RubyMobObject::spawn(engine::Vec2 from, engine::Vec2 to, float seconds) {
    state_ = Flying;
    ring_ = Before;
    from_ = from;
    to_ = to;
    seconds_ = seconds;
    elapsed_ = 0;
    setPosition(from);
    setVisible(true);
    if (figure_) {
        const float side = from.x > to.x ? 1 : -1;  // it looks where it flies
        figure_->setScaleX(side);
        // The bone is mirrored along with the whole figure, so the two cancel out (-1 * -1 = 1)
        // and what hangs on it keeps its direction.
        if (engine::SkeletonBone* count = figure_->bone("Count")) count->setScaleX(side);
    }
    mode_figures::loop(figure_, "run");
    AudioManager::getInstance()->playSe("SE.Char.Mob.Dungeon.Ruby.Crow.Spawn01");
}

bool RubyMobObject::fly(float dt, const engine::Rect& ring) {
    elapsed_ += dt;
    if (elapsed_ >= seconds_) {
        reset();
        return false;
    }
    setPosition(from_ + (to_ - from_) * (elapsed_ / seconds_));
    // The ring is passed in steps: frames that touch it no, yes, no give false, false, true, and
    // later ones false again. A crow that skips the ring between two frames stays `Before` and is
    // not reported as escaped.
    const bool touches = ring.intersects(boundingBox());
    if (ring_ == Before && touches) ring_ = Inside;
    if (ring_ != Inside || touches) return false;
    ring_ = Behind;
    return true;
}

void RubyMobObject::collision(bool deadly) {
    // From here `isFlying` and `isCollision` are false, so the same crow can't be hit twice while
    // its animation plays.
    state_ = Hit;
    playSound(deadly ? "SE.Char.Mob.Dungeon.Ruby.Crow.Death%02d"
                     : "SE.Char.Mob.Dungeon.Ruby.Crow.Hit%02d");
    if (burst_) {
        burst_->setVisible(true);
        mode_figures::play(burst_, "animation", [this] { burst_->setVisible(false); });
    }
    mode_figures::play(figure_, deadly ? "death" : "hit", [this] { reset(); });
}

void RubyMobObject::reset() {
    setVisible(false);
    if (burst_) burst_->setVisible(false);
    if (figure_) figure_->clearTracks();
    state_ = Ready;
}
