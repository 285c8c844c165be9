/*
 * Turns the time between leaving and returning into coins, claims them from the server and opens
 * the popup. showReward sets busy_, which holds off further payments until initalize clears it: at
 * once when nothing is due, or when the popup leaves the screen. News handed to afterwards wait in
 * a queue for that same moment.
 */
#include "screens/away/OfflineController.h"

#include <algorithm>
#include <utility>

#include "app/GameController.h"
#include "app/Ids.h"
#include "battle/CoinController.h"
#include "engine/app/Scheduler.h"
#include "net/HttpSession.h"
#include "net/ServerManager.h"
#include "screens/away/SimpleRewardOffline.h"
#include "screens/videos/AdRewardController.h"
#include "tables/RewardItemData.h"
#include "tables/TutorialData.h"
#include "tables/UserServiceData.h"

namespace {

constexpr int kLeastSeconds = 300, kLeastMinutes = 5;

bool checkTutorial() {
    const DB::TTutorialData* const lastLesson = DB::TutorialData::get()->step(kTutorialEndStep);
    return lastLesson && lastLesson->completed;
}

// The next battle finds nothing to pay. Without an answer the claim leaves again by itself.
void forgetTimeAway() {
    auto& session = *GameServer::HttpSession::getInstance();
    session.setLogoffTime(session.getLoginTime());
}

}  // namespace

// Clearing the times keeps the same absence from being paid twice. The queue is emptied before its
// calls are posted, so one that queues itself again lands in a fresh list.
void OfflineController::initalize() {
    busy_ = false;
    setTime(0, 0);
    for (auto& call : std::exchange(afterwards_, {}))
        engine::Scheduler::instance().post(std::move(call));
}

void OfflineController::afterwards(std::function<void()> call) {
    if (!busy_) return call();
    afterwards_.push_back(std::move(call));
}

void OfflineController::setTime(int64_t on, int64_t off) {
    onTime_ = on;
    offTime_ = off;
}

// MaxTime is in minutes, hence the 60. With a MaxTime of 10, an absence of 3600 seconds counts as
// 600; a return before the leaving counts as 0.
int OfflineController::getOffTime() const {
    const int64_t longest = int64_t{DB::UserServiceData::get()->offReward().MaxTime} * 60;
    return static_cast<int>(std::max<int64_t>(0, std::min(onTime_ - offTime_, longest)));
}

void OfflineController::enterForeground() {
    // On his way into the game nobody is logged in yet, and the battle asks by itself.
    if (GameController::getInstance()->getSceneType() != SceneType::Stage) return;
    // A video still owed is paid before the new absence is looked at.
    ServerManager::getInstance()->sendServer(GameServer::Request::GetUserOffTime, [this](int) {
        AdRewardController::getInstance()->payOwed([this] { showReward([] {}); });
    });
}

void OfflineController::showReward(std::function<void()> done) {
    if (busy_) return;
    busy_ = true;
    if (getOffTime() >= kLeastSeconds && checkTutorial()) return checkRewardData(std::move(done));
    // `done` runs while busy_ is still set, so whatever it passes to afterwards is queued and
    // posted by initalize.
    done();
    initalize();
}

void OfflineController::checkRewardData(std::function<void()> done) {
    const auto pay = [this, done = std::move(done),
                      seconds = getOffTime()](const BigInteger& coin) {
        // Without a coin value or with a zero rate there is nothing to pay, and the division below
        // would have no valid divisor.
        const DB::TOffRewardData& rates = DB::UserServiceData::get()->offReward();
        if (coin < 1 || rates.CoinRate <= 0) {
            done();
            return initalize();
        }
        // The division comes last, so that rounding happens once. A coin of 10, 600 seconds,
        // MobRate 2 and CoinRate 4 give 3000.
        const BigInteger coins = coin * seconds * rates.MobRate / rates.CoinRate;
        DB::RewardItemData::get()->claimOffline(coins.to_string(),
                                                [this, done](const DB::TOfflineRewardData* reward) {
                                                    forgetTimeAway();
                                                    showPopup(reward);
                                                    done();
                                                });
    };
    CoinController::getDropCoin(pay, true);
}

void OfflineController::showPopup(const DB::TOfflineRewardData* reward) {
    if (!reward || reward->OffTime < kLeastMinutes) return initalize();
    const auto* const popup = openPopup<SimpleRewardOffline>(*reward);
    // A popup that runs calls initalize from its onExit. One that never got on screen won't, so
    // busy_ is released here; otherwise no later absence would be paid.
    if (!popup || !popup->isRunning()) initalize();
}

void OfflineController::sendDoUserOffRewardAdvertise(std::function<void()> done) {
    DB::RewardItemData::get()->doubleOffline(std::move(done));
}
