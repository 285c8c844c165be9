#include "platform/MediationController.h"

#include <utility>

#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "engine/app/Scheduler.h"
#include "engine/platform/JavaBridge.h"
#include "platform/JavaClasses.h"
#include "platform/LogManager.h"

namespace java = engine::java;

namespace External::Ad {

namespace {

constexpr double kPatience = 10;  // seconds until a video that was asked for should have begun

}  // namespace

bool MediationController::isReady(const std::string& placement) const {
    return java::callBool(java_class::videos(), "isReady", {placement});
}

void MediationController::load(const std::string& placement) {
    java::callVoid(java_class::videos(), "load", {placement});
}

void MediationController::show(const std::string& placement, DB::TAdvertiseData* context) {
    context_ = context;
    state_ = State::Asked;
    LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::AdView));
    java::callVoid(java_class::videos(), "show", {placement});
    engine::Scheduler::instance().postAfter(kPatience, [this, number = ++shown_] {
        if (number == shown_ && state_ == State::Asked) giveUp();
    });
}

void MediationController::onStart() {
    state_ = State::Playing;
    if (!std::exchange(holds_, true)) GameController::getInstance()->pause();
}

void MediationController::onReward() {
    state_ = State::Over;
    events::post(events::onRewardAd, context_);
}

void MediationController::onClose() {
    if (std::exchange(holds_, false)) GameController::getInstance()->resume();
    giveUp();
}

// It may also tell of a video that could not be loaded, while another one plays.
void MediationController::onError() {
    if (state_ == State::Asked) giveUp();
}

void MediationController::giveUp() {
    const State was = std::exchange(state_, State::Over);
    if (was == State::Over) return;
    const auto& say = Links::get().showMessage;
    if (was == State::Asked && say) say(directText("ui_0059_05"));
    events::post(events::adUnpaid, context_);
}

}  // namespace External::Ad
