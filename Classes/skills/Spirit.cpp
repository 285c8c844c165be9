/*
 * Draws a small fire that idles until events::stageTouch comes, then plays its attack, lets off a
 * flame and sounds. The figures and the listener are set up on the first entry into the scene.
 * Nothing here picks or strikes a target; the event alone drives the show.
 */
#include "skills/Spirit.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/base/Random.h"
#include "ui/Tips.h"

namespace {

constexpr engine::Size kSize{100, 100};
constexpr engine::Vec2 kHand{100, 100};  // where the flames leave
constexpr float kThrowAngle = 325;

float around(float reach) {
    // A random 0.75 with a reach of 15 gives 7.5; results lie between -reach and reach.
    return (2 * static_cast<float>(engine::random::real()) - 1) * reach;
}

}  // namespace

bool Spirit::init() {
    if (!Node::init()) return false;
    setSize(kSize);
    return true;
}

void Spirit::onEnter() {
    Node::onEnter();
    // The node may enter again; without this the figures and the listener would double.
    if (body_) return;
    createSpirit();
    createAttackEffect();
    events::hear(events::stageTouch, this, [this] { playAnimation(); });
    addTipViewContainer();
}

void Spirit::createSpirit() {
    body_ = SpineManager::getInstance()->addAnimation(this, "res/local/spine/wisp/wisp_fire/",
                                                      "idle", true);
    if (!body_) return;
    body_->setName("spirit.motion");
    body_->setPosition(kSize.width / 2, kSize.height / 2);
    body_->setCompleteListener([this](int, const std::string& animation) {
        // The looping idle completes too, at the end of each round; another animation has to lead
        // back to idle and to normal speed.
        if (animation == "idle") return;
        body_->setAnimation(0, "idle", true);
        body_->setTimeScale(1);
    });
}

void Spirit::createAttackEffect() {
    flame_ = SpineManager::getInstance()->getAnimation("res/local/spine/wisp/wisp_fire_launch/");
    if (!flame_) return;
    flame_->setPosition(kHand);
    flame_->setRotation(kThrowAngle);
    flame_->setVisible(false);
    addChild(flame_, 0, "effect.motion");
}

void Spirit::playAnimation() {
    if (body_) {
        body_->setAnimation(0, "attack", false);
        body_->setTimeScale(2);
    }
    if (flame_) {
        const auto flames = flame_->animations();
        flame_->setVisible(true);
        // Counted from kHand each time, so the scatter of many throws does not add up.
        flame_->setPosition(kHand + engine::Vec2{around(15), around(15)});
        flame_->setRotation(kThrowAngle + around(5));
        const int drawn = engine::random::pick(static_cast<int>(flames.size()));
        if (!flames.empty())
            flame_->setAnimation(0, flames[static_cast<std::size_t>(drawn)], false);
    }
    AudioManager::getInstance()->playSe("SE.Char.Wisp.Fire01");
}

void Spirit::addTipViewContainer() {
    // Decided once, at entry; a spirit that enters off the road stays without tips.
    if (!GameController::getInstance()->isOnRoad()) return;
    auto* const tips = UI::TipViewer::create();
    tips->setPosition(100, 0);
    addChild(tips);
}
