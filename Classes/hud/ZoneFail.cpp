/*
 * Plays the two ways in which a lost fight is shown. ZoneFail answers showZoneFail: it pauses the
 * game, fades in, lets the meteor fall, kills the heroes at the hit and posts zoneRestart when the
 * animation is over. struck_ ties these steps together, so that each pause is followed by one
 * resume. StageModeFail is a panel for one use: it darkens, plays the defeat, calls its owner back
 * and removes itself.
 */
#include "hud/ZoneFail.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "battle/GameObjectCache.h"
#include "battle/PositionManager.h"
#include "engine/actions/Action.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

bool ZoneFail::init() {
    return Screen::init() && load("res/dev/csb/mode/stage/layer_zone_fail.csb");
}

void ZoneFail::fill() {
    auto* root = part<engine::Widget>("root");
    root->setTakesTouches(true);
    root->setSwallowsTouches(true);
    root->setOpacity(0);
    root->setVisible(false);
    meteor_ = SpineManager::getInstance()->getAnimation("res/local/spine/meteor/");
    if (meteor_) {
        meteor_->setVisible(false);
        meteor_->setPosition(PositionManager::getInstance()->getBattleGroundCenter());
        // The hit comes from within the animation, at its "damage" event, and the restart only
        // from its end.
        meteor_->setEventListener([this](int, const engine::SkeletonEvent& event) {
            if (event.name == "damage") strike();
        });
        meteor_->setCompleteListener([this](int, const std::string&) { end(); });
        root->addChild(meteor_, 0, "spine.radoz.meteor");
    }
    events::hear(events::showZoneFail, this, [this] { show(); });
}

void ZoneFail::onExit() {
    // Leaving while the meteor is still on its way would keep the game paused. Setting struck_
    // also makes a later strike() do nothing.
    if (!std::exchange(struck_, true)) GameController::getInstance()->resume();
    Screen::onExit();
}

void ZoneFail::show() {
    // struck_ is true at rest. The first call turns it false and goes on; another one before the
    // hit finds false and stops, so the game isn't paused twice.
    if (!std::exchange(struck_, false)) return;  // one falls already
    GameController::getInstance()->pause();
    part("root")->runAction(
        actions::sequence({actions::show(), actions::fadeIn(0.3f), actions::call([] {
                               events::post(events::screenFxColor,
                                            {{"color.r", 255}, {"color.g", 30}, {"color.b", 30}});
                           }),
                           actions::delay(0.7f), actions::call([this] { fall(); })}));
}

void ZoneFail::fall() {
    // Without the skeleton or its animation no event would ever come, so the hit and the restart
    // follow at once.
    if (!meteor_ || !meteor_->setAnimation(0, "attack", false)) return end();
    meteor_->setVisible(true);
    AudioManager::getInstance()->playSe("SE.Mode.Stage.MeteorShower");
}

// Reached from the "damage" event and again from end(); only the first call after a show() acts.
void ZoneFail::strike() {
    if (std::exchange(struck_, true)) return;
    events::post(events::stageShake,
                 {{"Duration", 0.4f}, {"strangth.x", 20.0f}, {"strangth.y", 40.0f}});
    GameController::getInstance()->resume();
    for (GameObject* hero : GameObjectCache::getInstance()->getObjectList("HeroObject")) {
        // Objects that are free or already dead are left alone, so nobody enters "death" twice.
        if (hero->isFree() || hero->has(object_flag::kDead)) continue;
        hero->setHP(0);
        hero->state("death");
    }
}

void ZoneFail::end() {
    strike();  // a meteor that never hit would leave the game paused
    events::post(events::screenFxReset);
    if (meteor_) meteor_->setVisible(false);
    part("root")->setVisible(false);
    part("root")->setOpacity(0);
    // Comes last, when the screen is hidden and the heroes are dealt with; the countdown's display
    // also resets on this event.
    events::post(events::zoneRestart);
}

bool StageModeFail::init(std::function<void()> done) {
    if (!Panel::init()) return false;
    done_ = std::move(done);
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    setSize(size);
    setBackgroundColor({0, 0, 0});
    // The panel's own black is full; how dark the ground gets is set by the fade below, to 153 of
    // 255, or 60 percent.
    setBackgroundOpacity(255);
    setTakesTouches(true);
    setSwallowsTouches(true);
    setOpacity(0);

    auto* defeat =
        SpineManager::getInstance()->getAnimation("res/local/spine/event_mode_result/defeat_02/");
    if (defeat) {
        defeat->setPosition(size.width * 0.5f, size.height * 0.55f);
        defeat->setScale(1.4f);
        defeat->setVisible(false);
        defeat->setCompleteListener([this](int, const std::string&) { linger(); });
        addChild(defeat, 0, "spine_defeat");
    }
    auto* caption = makeLabel(directText("ui_0105_01"), 40, OUTLINE_GRAY_COLOR);
    caption->setAlignment(engine::AlignX::Center);
    caption->setAnchor({0.5f, 0});
    caption->setPosition(size.width * 0.5f, size.height * 0.3f);
    addChild(caption);

    AudioManager::getInstance()->playSe("SE.Mode.Common.Result.Defeat");
    // The defeat starts only after the fade. If it is absent or can't play, linger() is called
    // directly, since no complete event would call it.
    runAction(actions::sequence({actions::fadeTo(0.3f, 153), actions::call([this, defeat] {
                                     if (!defeat || !defeat->setAnimation(0, "spawn", false))
                                         return linger();
                                     defeat->setVisible(true);
                                 })}));
    return true;
}

// Holds the picture for half a second and fades it in 0.3. done_ is emptied before the call, so it
// is called once at most, and an empty one is skipped; the panel is removed only afterwards.
void StageModeFail::linger() {
    runAction(
        actions::sequence({actions::delay(0.5f), actions::fadeOut(0.3f), actions::call([this] {
                               if (const auto done = std::exchange(done_, nullptr)) done();
                           }),
                           actions::removeSelf()}));
}
