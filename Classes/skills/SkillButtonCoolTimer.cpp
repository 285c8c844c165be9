/*
 * Shows a running rest as a shrinking shade and a number, both hung on the button rather than on
 * this node. They are built when the node first enters under a parent; setTimer then starts the
 * inherited timer, whose handlers refresh number and shade, and endTimer puts both back to idle
 * and reports the end.
 */
#include "skills/SkillButtonCoolTimer.h"

#include "app/Constants.h"
#include "app/LanguageManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"

void SkillButtonCoolTimer::onEnter() {
    ObjectTimer::onEnter();
    if (bar_ || !parent()) return;
    createTimer(*parent());
    clear();
    addListener();
}

void SkillButtonCoolTimer::createTimer(engine::Node& button) {
    const engine::Vec2 middle{button.size().width / 2, button.size().height / 2};
    bar_ = engine::ProgressNode::createWithFrame(
        "res/dev/ui/common/base/img/img_btn_skill_cooltime.png");
    bar_->setScale(0.5f);
    bar_->setMidpoint({0, 1});
    bar_->setChangeRate({0, 1});
    bar_->setRotation(180);
    bar_->setPosition(middle);
    button.addChild(bar_, 6);

    seconds_ = engine::Label::create("", LanguageManager::getInstance()->getFont(), 46);
    seconds_->setOutline(OUTLINE_GRAY_COLOR, 2);
    seconds_->setAnchor({0.5f, 0.5f});
    seconds_->setPosition(middle);
    seconds_->setVisible(showsNumber_);
    button.addChild(seconds_, 7);
}

void SkillButtonCoolTimer::setTimer(float seconds, std::function<void()> onEnd) {
    // Before onEnter has built the shade the call is dropped, onEnd included.
    if (!bar_) return;
    // Forgets the earlier callback before endTimer could call it.
    clear();
    total_ = left_ = seconds;
    onEnd_ = std::move(onEnd);
    reset();
    setDuration(seconds);
    setIntervalTime(1);
    setRepeat(false);
    setUsingGameSpeed(true);
    setIntervalEventHandler([this] { showRest(); });
    setUpdateEventHandler([this](float dt) {
        left_ -= dt;
        // With 2.5 of 10 seconds left the shade stands at 25 percent.
        bar_->setPercent(left_ / total_ * 100);
    });
    setTimerEventHandler([this] { endTimer(); });
    start();
    showRest();
    bar_->setVisible(true);
}

void SkillButtonCoolTimer::showRest() {
    seconds_->setText(engine::format("%.0f", left_));
}

void SkillButtonCoolTimer::clear() {
    onEnd_ = nullptr;
    endTimer();
}

void SkillButtonCoolTimer::endTimer() {
    stop();
    total_ = left_ = 0;
    if (!bar_) return;
    seconds_->setText("");
    bar_->setVisible(false);
    bar_->setPercent(100);
    // Taken out before the call and called last, so onEnd may start a new rest through setTimer
    // without its callback or its shade being wiped here.
    if (const auto onEnd = std::exchange(onEnd_, nullptr)) onEnd();
}

void SkillButtonCoolTimer::enableTimer(bool showsNumber) {
    showsNumber_ = showsNumber;
    if (seconds_) seconds_->setVisible(showsNumber);
}
