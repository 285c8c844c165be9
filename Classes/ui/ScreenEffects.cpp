/*
 * Two effects that are set up when their component is added and then wait for a trigger. The flare
 * listens for events and changes the colour and opacity of one stretched sprite on the HUD screen.
 * The touch effect lays an area over the running scene and restarts one spark animation at each
 * touch that begins there. Both keep their nodes and reuse them, and do nothing when these could
 * not be made.
 */
#include "ui/ScreenEffects.h"

#include <climits>

#include "app/GameController.h"
#include "app/SpineManager.h"
#include "data/ValueHelper.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

// --- ScreenFlareEffect ---

void ScreenFlareEffect::onAdd() {
    Component::onAdd();
    setup();
    addEventListener();
    // Before reset, which lights the flare with white_.
    setDefalutColorData();
    reset();
}

void ScreenFlareEffect::setup() {
    SceneHudManager* screen = SceneHudManager::getInstance();
    if (screen->getHud("flare.effect")) return;
    flare_ = engine::Sprite::createWithFrame("res/local/effect/screen_flare_fx.png");
    const engine::Size full = screen->getPlayGameHudSize(), picture = flare_->size();
    // Width and height are stretched separately: a picture of 640 by 360 on a screen of 1280 by
    // 720 gets 2 and 2. An empty picture is left unscaled to avoid dividing by zero.
    if (picture.width > 0 && picture.height > 0)
        flare_->setScale(full.width / picture.width, full.height / picture.height);
    flare_->setPosition({full.width / 2, full.height / 2});
    flare_->setBlend(engine::Canvas::Blend::Additive);
    flare_->setOpacity(0);
    screen->addHud(flare_, SceneHudManager::StageGround, 0);
}

void ScreenFlareEffect::addEventListener() {
    using events::kAfterNodes;
    // Kept because the handlers hold a bare this: onRemove has to take them off before the
    // component goes.
    listeners_ = {
        events::hear(events::screenFx, kAfterNodes,
                     [this](const engine::ValueMap* c) { setEffectAction(c); }),
        events::hear(events::screenFxColor, kAfterNodes,
                     [this](const engine::ValueMap* c) { setEffectColor(c); }),
        events::hear(events::screenFxReset, kAfterNodes, [this] { reset(); }),
    };
}

void ScreenFlareEffect::setDefalutColorData() {
    white_ = {{"color.r", 255}, {"color.g", 255}, {"color.b", 255}};
}

// Needs flare_, which its callers check. A missing key counts as 255, so a colour without
// "opacity" is fully opaque.
void ScreenFlareEffect::light(const engine::ValueMap* color) {
    const auto part = [&](const char* key) {
        return static_cast<uint8_t>(ValueHelper::tryGetInt(color ? *color : white_, key, 255));
    };
    // Otherwise the fade of an earlier flash would go on and dim the new colour.
    flare_->stopAllActions();
    flare_->setColor({part("color.r"), part("color.g"), part("color.b")});
    flare_->setOpacity(part("opacity"));
}

void ScreenFlareEffect::setEffectAction(const engine::ValueMap* color) {
    if (!flare_) return;
    light(color);
    // Fades from the opacity that light has just set, within an eighth of a second.
    flare_->runAction(engine::actions::fadeOut(0.125f));
}

void ScreenFlareEffect::setEffectColor(const engine::ValueMap* color) {
    if (flare_) light(color);
}

void ScreenFlareEffect::reset() {
    if (!flare_) return;
    light(nullptr);
    // After light, which makes the flare opaque again.
    flare_->setOpacity(0);
}

void ScreenFlareEffect::onRemove() {
    for (const auto& listener : listeners_) engine::Events::instance().remove(listener);
    listeners_.clear();
    Component::onRemove();
}

// --- ScreenTouchEffect ---

void ScreenTouchEffect::onAdd() {
    Component::onAdd();
    setup();
}

void ScreenTouchEffect::setup() {
    createTouchArea();
    setTouchEvent();
}

void ScreenTouchEffect::createTouchArea() {
    engine::Scene* scene = engine::Director::instance().runningScene();
    if (!scene) return;
    area_ = engine::Button::create();
    area_->setSliced(true);
    area_->setSize(scene->size());
    area_->setPosition(middleOf(scene));
    area_->setTakesTouches(true);
    // Lying above everything, the area would otherwise keep touches from the buttons below.
    area_->setSwallowsTouches(false);
    scene->addChild(area_, INT_MAX);

    spark_ = SpineManager::getInstance()->getAnimation("res/local/spine/screen_touch/");
    // Without the animation the area still exists, but show returns at once.
    if (!spark_) return;
    spark_->setPosition(middleOf(scene));
    spark_->setVisible(false);  // until the first touch
    scene->addChild(spark_, INT_MAX);
}

void ScreenTouchEffect::setTouchEvent() {
    if (!area_) return;
    // The scene holds the area too, so it can outlive the effect; the weak reference then makes a
    // touch do nothing.
    area_->setTouchHandler([effect = engine::Weak<ScreenTouchEffect>(this)](
                               engine::Widget* sender, engine::TouchPhase phase) {
        if (effect && phase == engine::TouchPhase::Began)
            effect->show(sender->touchBeganPosition());
    });
}

// Returns the skeleton to its setup pose and empties track 0, so that nothing of the last spark is
// left over.
void ScreenTouchEffect::quiet() {
    if (!spark_) return;
    spark_->poseToSetup();
    spark_->clearTrack(0);
}

void ScreenTouchEffect::show(engine::Vec2 position) {
    if (!spark_) return;
    // A touch during a running spark breaks it off and starts a new one at the new place.
    quiet();
    spark_->setVisible(true);
    spark_->setPosition(position);
    spark_->setAnimation(0, "screen_touch", false);
}

void ScreenTouchEffect::onRemove() {
    // While the game is closing, the spark is not touched any more.
    if (GameController::getInstance()->isClosing()) return;
    quiet();
    if (spark_) spark_->setVisible(false);
    Component::onRemove();
}
