#include "screens/away/OfflineRewardChecker.h"

#include "app/TimeManager.h"
#include "net/HttpSession.h"
#include "net/ServerManager.h"
#include "screens/away/OfflineController.h"
#include "screens/videos/AdRewardController.h"
#include "tables/ShopData.h"

bool OfflineRewardChecker::init() {
    if (!GameComponent::init()) return false;
    OfflineController::getInstance()->initalize();  // what began in an earlier battle has gone
    loadOfflineTime();
    return true;
}

// The server told them with the login.
void OfflineRewardChecker::loadOfflineTime() {
    const auto& session = *GameServer::HttpSession::getInstance();
    const TimeManager& time = *TimeManager::getInstance();
    if (session.getLoginTime().empty() || session.getLogoffTime().empty()) return;
    OfflineController::getInstance()->setTime(time.getTimeStamp(session.getLoginTime()),
                                              time.getTimeStamp(session.getLogoffTime()));
}

void OfflineRewardChecker::showReward() {
    if (shown_) return;
    shown_ = true;
    const bool wasAway = OfflineController::getInstance()->getOffTime() > 0;
    DB::ShopData::get()->showLate();
    // A video that doubled the last pay comes before there is another one.
    AdRewardController::getInstance()->payOwed([self = engine::Weak<OfflineRewardChecker>(this),
                                                wasAway] {
        if (!self || !self->owner()) return;
        OfflineController::getInstance()->showReward([self, wasAway] {
            if (!self) return;
            // Who comes back from a side battle has lost no bought time.
            if (wasAway)
                self->userFunctionList();
            else
                self->shown_ = false;
        });
    });
}

void OfflineRewardChecker::userFunctionList() {
    ServerManager::getInstance()->sendServer(
        GameServer::Request::GetUserFunctionList,
        [self = engine::Weak<OfflineRewardChecker>(this)](int) {
            if (self) self->shown_ = false;
            events::post(events::buffAllLoad);
        });
}
