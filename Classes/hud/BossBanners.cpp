/*
 * Shows two announcements around the fight with a zone's master. One is a screen that pauses the
 * game in onEnter, runs a timed fade, posts stageClear and resumes the game in onExit. The other
 * is a node that stays hidden until warningTag arrives and hides itself again when its animation
 * ends. While the game is closing, both return from onExit before their usual clean-up.
 */
#include "hud/BossBanners.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "tables/MonsterData.h"
#include "ui/SceneHudManager.h"
#include "ui/SimpleNotification.h"

namespace actions = engine::actions;

bool StageBossNoti::init() {
    return Screen::init() && load("res/dev/csb/mode/stage/layer_boss_noti.csb");
}

void StageBossNoti::onEnter() {
    GameController::getInstance()->pause();
    Screen::onEnter();
}

void StageBossNoti::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    GameController::getInstance()->resume();
    Screen::onExit();
}

void StageBossNoti::fill() {
    const int zone = PlayDataManager::getInstance()->getCurrentZone();
    const DB::TMonsterData* const master = DB::MonsterData::get()->bossOf(zone);
    part<engine::Text>("lb_stage_boss_num")->setText(engine::fill(directText("data_0069"), zone));
    part<engine::Text>("lb_stage_boss_name")->setText(master ? nameText(master->BossName) : "");
    static constexpr const char* kInSecondStep[] = {"bg_1", "lb_stage_boss_num",
                                                    "lb_stage_boss_name"};
    // Goes by index with kInSecondStep: bg_1 stops at 204 of 255, the two labels become opaque.
    static constexpr uint8_t kOpacity[] = {204, 255, 255};
    part("bg_0")->setOpacity(0);
    for (const char* name : kInSecondStep) part(name)->setOpacity(0);

    part("bg_0")->runAction(actions::fadeTo(0.5f, 102));
    // The second delay starts together with the second fade, so the banner leaves 0.5 + 1.75 =
    // 2.25 s after the start and stands complete for the last 1.25 s.
    runAction(actions::sequence(
        {actions::delay(0.5f), actions::call([this] {
             AudioManager::getInstance()->playSe("SE.Mode.Stage.EnCounter");
             for (int i = 0; i < 3; ++i)
                 part(kInSecondStep[i])->runAction(actions::fadeTo(0.5f, kOpacity[i]));
         }),
         actions::delay(1.75f), actions::call([this] {
             // The removal can free the banner, so nothing after it may use a member.
             removeFromParent();
             events::post(events::stageClear);
         })}));
}

bool WarningNotification::init() {
    if (!Node::init()) return false;
    setVisible(false);
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    auto* dimmer = engine::Panel::create();
    dimmer->setSize(size);
    dimmer->setBackgroundColor({0, 0, 0});
    dimmer->setBackgroundOpacity(90);
    dimmer->setTakesTouches(false);
    addChild(dimmer);
    sign_ = SpineManager::getInstance()->getAnimation("res/local/spine/warning/");
    if (sign_) {
        sign_->setPosition(size.width * 0.5f, size.height * 0.7f);
        sign_->setCompleteListener([this](int, const std::string&) { end(); });
        addChild(sign_, 0, "spine.warning.tag");
    }
    events::hear(events::warningTag, this, [this] { show(); });
    return true;
}

void WarningNotification::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    // The toast belongs to SimpleNotification, not to this node, and would stay on the screen
    // after it.
    if (isVisible()) end();  // the master is left in the middle of it
    Node::onExit();
}

void WarningNotification::show() {
    setVisible(true);
    AudioManager::getInstance()->playSe("SE.Mode.Stage.Warning");
    // Kept because end() deletes the toast by its text; a change of language meanwhile would give
    // another string.
    shown_ = directText("ui_0106");
    SimpleNotification::getInstance()->showNotiTimeForever(shown_, 0.6f, 0, {});
    runAction(actions::sequence({actions::delay(0.1f), actions::call([this] {
                                     // If there is no sign or its animation doesn't start, no
                                     // listener will call end(), and the dimmer and the toast
                                     // would stay for good.
                                     if (!sign_ || !sign_->setAnimation(0, "animation", false))
                                         end();
                                 })}));
}

void WarningNotification::end() {
    SimpleNotification::getInstance()->deleteNoti(shown_);
    setVisible(false);
}
