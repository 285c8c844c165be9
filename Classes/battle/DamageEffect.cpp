/*
 * Plays a short flash near the middle of its parent: one of two pictures that swell, or a
 * skeleton's animation. `onEnter` builds them, `setLook` chooses, `spawn` shows the choice, and
 * `reset` follows when the action or the animation ends. The look must be set before `spawn` and
 * stay until `reset`, since both find the picture by it; a change in between would leave the first
 * one visible.
 */
#include "battle/DamageEffect.h"

#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

bool DamageEffect::init() {
    if (!GameObject::init()) return false;
    setObjectType(ObjectType::Effect);
    setClassType(class_type::kHitEffect);
    setAnchor({0.5f, 0.5f});
    setName("DamageEffect");
    setVisible(false);
    return true;
}

void DamageEffect::onEnter() {
    GameObject::onEnter();
    // Entering a scene again must not build a second set of children.
    if (flashes_[0]) return;
    constexpr const char* kPictures[] = {"res/local/effect/fx_hit_red.png",
                                         "res/local/effect/fx_hit_yellow.png"};
    for (int i = 0; i < 2; ++i) {
        flashes_[i] = engine::Sprite::createWithFrame(kPictures[i]);
        flashes_[i]->setVisible(false);
        addChild(flashes_[i]);
    }
    critical_ = SpineManager::getInstance()->getAnimation("res/local/spine/weak/");
    if (!critical_) return;
    critical_->setName("spine.effect.critical");
    critical_->setVisible(false);
    critical_->setCompleteListener([this](int, const std::string&) { reset(); });
    addChild(critical_);
}

// Null before `onEnter`, and for the critical look when its skeleton did not load; callers must
// check.
engine::Node* DamageEffect::shown() const {
    return look_ == Look::Critical ? critical_ : flashes_[static_cast<int>(look_)];
}

engine::Vec2 DamageEffect::restPosition() const {
    return parent() ? middleOf(parent()) : engine::Vec2{};
}

void DamageEffect::spawn(std::string_view) {
    engine::Node* const picture = shown();
    // Leaves before the flags are set. With nothing to play, nothing would call `reset`, and the
    // effect would stay in use.
    if (!picture) return;
    set(object_flag::kInUse | object_flag::kTargetable);
    const auto spread = [] { return static_cast<float>(engine::random::integer(-20, 20)); };
    // Up to 20 points off the middle on each axis, so that flashes in a row do not all lie on one
    // spot.
    const float x = spread(), y = spread();
    setPosition(restPosition() + engine::Vec2{x, y});
    picture->setVisible(true);
    setVisible(true);
    if (look_ == Look::Critical)
        critical_->setAnimation(0, "dmg", false);
    else
        runAction(actions::sequence({actions::scaleTo(0.125f, 1.2f), actions::scaleTo(0, 1),
                                     actions::call([this] { reset(); })}));
}

void DamageEffect::reset() {
    clearFlags();
    setVisible(false);
    setScale(1);
    setPosition(restPosition());
    if (critical_) critical_->clearTrack(0);
    if (engine::Node* picture = shown()) picture->setVisible(false);
}
