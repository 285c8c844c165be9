/*
 * Carries a video from the request to play it through to its reward. watch notes the kind and
 * shows the video; the reward event then leads to recordAdvertise, which stores a debt in the
 * settings, reports the view to the server and, if it is accepted, lets onReward pay by kind.
 * payOwed takes up a stored debt again and goes the same way. playType_ ties these steps together,
 * while underWay_ and afterwards_ make payOwed wait for reports still open.
 */
#include "screens/videos/AdRewardController.h"

#include <sstream>
#include <utility>

#include "app/Events.h"
#include "app/Links.h"
#include "app/SettingKeys.h"
#include "engine/files/Settings.h"
#include "net/HttpSession.h"
#include "net/ServerManager.h"
#include "platform/MediationController.h"
#include "quests/QuestManager.h"
#include "screens/away/OfflineController.h"
#include "tables/AdvertiseData.h"
#include "tables/RewardItemData.h"
#include "tables/ShopData.h"

using External::Ad::MediationController;

namespace {

// As the video service knows them, slip and all.
std::string placementOf(AdRewardType type) {
    // ShopItem and Offline share the second placement, so isReady and load give both kinds the
    // same answer.
    return type == AdRewardType::ShopBox ? "rewaredVideo" : "rewardedruby";
}

// Three fields parted by spaces: player 42, video 7 and coins that print as 1500 give "42 7 1500".
// payOwed reads them back in this order, so both must change together.
std::string debtOf(const DB::TAdvertiseData& video) {
    return std::to_string(GameServer::HttpSession::getInstance()->getUserPID()) + ' ' +
           std::to_string(video.Id) + ' ' +
           DB::RewardItemData::get()->offline().coins().to_string();
}

}  // namespace

void AdRewardController::onMade() {
    events::hearAlways(events::onRewardAd, events::kAfterNodes,
                       [this](DB::TAdvertiseData* video) { recordAdvertise(video, [] {}); });
}

bool AdRewardController::isReady(AdRewardType type) {
    return MediationController::getInstance()->isReady(placementOf(type));
}

void AdRewardController::load(AdRewardType type) {
    MediationController::getInstance()->load(placementOf(type));
}

// The reward event brings only the row, so the kind has to be kept here before the video starts.
void AdRewardController::watch(AdRewardType type, DB::TAdvertiseData* video) {
    playType_ = type;
    MediationController::getInstance()->show(placementOf(type), video);
}

void AdRewardController::payOwed(std::function<void()> done) {
    // The stored debt belongs to the report that is still open. Paying it now would report the
    // same view twice, so the caller is queued until the last answer is in.
    if (underWay_ > 0) return afterwards_.push_back(std::move(done));
    std::istringstream owed(engine::settings::getText(setting::kOwedVideo));
    int64_t player = 0, id = 0;
    std::string coins;
    owed >> player >> id >> coins;
    DB::TAdvertiseData* video = nullptr;
    // Another player's debt isn't paid, and neither is one whose row has left the table: video
    // stays null and done is called at once.
    if (player == GameServer::HttpSession::getInstance()->getUserPID())
        for (DB::TAdvertiseData* each : DB::AdvertiseData::get()->videos())
            if (each->Id == id) video = each;
    if (!video) return done();
    playType_ = AdRewardType(video->RewardType);
    // recordAdvertise writes the debt anew from the table's offline coins, so the stored amount
    // must be back in place before it runs.
    if (playType_ == AdRewardType::Offline) DB::RewardItemData::get()->recallOffline(coins);
    recordAdvertise(video, [type = playType_, done = std::move(done)] {
        // The popup that would have opened the chest has gone.
        const auto& show = Links::get().showRewards;
        const auto& won = DB::ShopData::get()->won();
        if (type == AdRewardType::ShopBox && show && !won.empty()) show(won);
        done();
    });
}

void AdRewardController::recordAdvertise(DB::TAdvertiseData* video, std::function<void()> done) {
    ++underWay_;
    // Stored and flushed before the request goes out, so that a kill during the wait leaves
    // payOwed something to find.
    if (video) engine::settings::setText(setting::kOwedVideo, debtOf(*video));
    engine::settings::flush();
    events::post(events::showIndicator);  // the next video waits until this one is counted
    ServerManager::getInstance()->sendServer(GameServer::Request::RecordUserAdvertise,
                                             [this, video, done = std::move(done)](int code) {
                                                 --underWay_;
                                                 events::post(events::closeIndicator);
                                                 if (code <= 10) {
                                                     onReward(video, done);  // written down by now
                                                 } else {
                                                     events::post(events::adUnpaid, video);
                                                     done();
                                                 }
                                                 // The debt goes after a refusal too, so a refused
                                                 // view isn't reported again at the next start.
                                                 engine::settings::remove(setting::kOwedVideo);
                                                 engine::settings::flush();
                                                 if (underWay_ > 0) return;
                                                 // The list is emptied before the calls run, so one
                                                 // that queues another adds to a fresh list and not
                                                 // to the one being walked.
                                                 for (auto& call : std::exchange(afterwards_, {}))
                                                     call();
                                             },
                                             nullptr, {{"play.type", static_cast<int>(playType_)}});
}

void AdRewardController::onReward(DB::TAdvertiseData* video, std::function<void()> done) const {
    if (!video || playType_ == AdRewardType()) return done();  // nobody has asked for it
    const int item = static_cast<int>(video->ItemId);
    // Takes whatever arguments the three ways of paying pass on. The quest and adFinish wait for
    // this call, so neither comes when the payment has merely been sent.
    const auto complete = [video, done = std::move(done)](auto&&...) {
        QuestManager::getInstance()->work(quest_goal::kVideos, 1);
        events::post(events::adFinish, video);
        events::post(events::closeIndicator);
        done();
    };
    // The indicator of the report was closed with its answer; this one covers the payment, and
    // complete closes it.
    events::post(events::showIndicator);
    switch (playType_) {
        case AdRewardType::ShopItem:
            return DB::ShopData::get()->buy(item, DB::ShopData::kNormal, complete);
        case AdRewardType::Offline:
            return OfflineController::getInstance()->sendDoUserOffRewardAdvertise(complete);
        case AdRewardType::ShopBox:
            return DB::ShopData::get()->openBox(item, 1, complete);
    }
}
