#include "platform/MediationController.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "engine/platform/JavaBridge.h"
#include "platform/JavaClasses.h"
#include "platform/LogManager.h"

namespace java = engine::java;

namespace External::Ad {

bool MediationController::isReady(const std::string& placement) const {
    return java::callBool(java_class::videos(), "isReady", {placement});
}

void MediationController::load(const std::string& placement) {
    java::callVoid(java_class::videos(), "load", {placement});
}

void MediationController::show(const std::string& placement, DB::TAdvertiseData* context) {
    context_ = context;
    LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::AdView));
    java::callVoid(java_class::videos(), "show", {placement});
}

void MediationController::onStart() {
    GameController::getInstance()->pause();
}

void MediationController::onReward() {
    events::post(events::onRewardAd, context_);
}

void MediationController::onClose() {
    GameController::getInstance()->resume();
}

}  // namespace External::Ad
