#include "ui/UISimpleLoading.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "net/ServerManager.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

constexpr int kSpinnerDelayTag = 456654, kTimeOutTag = 123321;
constexpr float kSpinnerDelay = 1.25f, kTimeOut = 60.0f;

}  // namespace

void UISimpleLoading::onEnter() {
    Layer::onEnter();
    setup();
    addEventListener();
}

void UISimpleLoading::onExit() {
    if (!GameController::getInstance()->isClosing()) Layer::onExit();
}

void UISimpleLoading::createIndicator() {
    if (blocker_) return;  // it has been in the scene before
    const engine::Size window = engine::Director::instance().windowSize();
    const auto cover = [&](engine::Color3 color) {
        auto* panel = engine::Panel::create();
        anchorInMiddle(panel);
        panel->setSize(window);
        panel->setPosition({window.width * 0.5f, window.height * 0.5f});
        panel->setBackgroundColor(color);
        panel->setTakesTouches(true);
        panel->setSwallowsTouches(true);
        panel->setVisible(false);
        addChild(panel);
        return panel;
    };
    blocker_ = cover({255, 255, 255});
    blocker_->setOpacity(0);
    dimmer_ = cover({0, 0, 0});
    dimmer_->setBackgroundOpacity(102);

    spinner_ = SpineManager::getInstance()->getAnimation("res/local/spine/loading/");
    if (!spinner_) return;
    spinner_->setPosition({window.width * 0.5f, window.height * 0.5f});
    dimmer_->addChild(spinner_, 0, "spinner");
}

void UISimpleLoading::addEventListener() {
    events::hear(events::showIndicator, this, [this] { showTransparentIndicator(); });
    events::hear(events::closeIndicator, this, [this] { closeIndicator(); });
    events::hear(events::allCloseIndicator, this, [this] { allCloseIndicator(); });
    events::hear(events::showIndicatorLoading, this, [this] { showLoading(); });
    events::hear(events::showIndicatorReward, this, [this] { showRewardLoding(); });
}

void UISimpleLoading::showTransparentIndicator() {
    ++counter_;
    if (actionByTag(kTimeOutTag) || actionByTag(kSpinnerDelayTag)) return;
    blocker_->setVisible(true);
    startIndicatorTimer();
}

void UISimpleLoading::startIndicatorTimer() {
    stopActionByTag(kSpinnerDelayTag);
    engine::Action* timer = actions::sequence({actions::delay(kSpinnerDelay), actions::call([this] {
                                                   if (counter_ < 1) return;
                                                   showLoading();
                                                   --counter_;  // it has been counted already
                                                   blocker_->setVisible(false);
                                               })});
    timer->setTag(kSpinnerDelayTag);
    runAction(timer);
}

void UISimpleLoading::showSpinner(const char* animation) {
    if (!isSpinning()) waitedBefore_ = counter_;
    ++counter_;
    dimmer_->setVisible(true);
    startTimeOutTimer();
    if (spinnerPlays_) return;
    spinnerPlays_ = true;
    if (!spinner_) return;
    spinner_->setAnimation(0, animation, true);
}

void UISimpleLoading::startTimeOutTimer() {
    stopActionByTag(kTimeOutTag);
    engine::Action* timer = actions::sequence({actions::delay(kTimeOut), actions::call([this] {
                                                   // While the player is asked to try again,
                                                   // nothing has been given up.
                                                   if (ServerManager::getInstance()->isHeld())
                                                       return startTimeOutTimer();
                                                   if (counter_ > 0) resetIndicator();
                                               })});
    timer->setTag(kTimeOutTag);
    runAction(timer);
}

void UISimpleLoading::closeIndicator() {
    if (--counter_ <= 0) return resetIndicator();
    // A popup has read its pictures meanwhile; for the others it is still too early.
    if (counter_ == waitedBefore_ && actionByTag(kSpinnerDelayTag)) hideSpinner();
}

void UISimpleLoading::hideSpinner() {
    spinnerPlays_ = false;
    if (dimmer_) dimmer_->setVisible(false);
    if (spinner_) spinner_->clearTracks();  // hidden, it must not go on turning
    stopActionByTag(kTimeOutTag);
}

void UISimpleLoading::resetIndicator() {
    counter_ = 0;
    hideSpinner();
    if (blocker_) blocker_->setVisible(false);
    stopAllActions();
}
