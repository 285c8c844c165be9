#include "screens/videos/AdRewardController.h"

#include "app/Events.h"
#include "net/ServerManager.h"
#include "platform/MediationController.h"
#include "quests/QuestManager.h"
#include "screens/away/OfflineController.h"
#include "tables/AdvertiseData.h"
#include "tables/ShopData.h"

using External::Ad::MediationController;

namespace {

// As the video service knows them, slip and all.
std::string placementOf(AdRewardType type) {
    return type == AdRewardType::ShopBox ? "rewaredVideo" : "rewardedruby";
}

}  // namespace

void AdRewardController::onMade() {
    events::hearAlways(events::onRewardAd, events::kAfterNodes,
                       [this](DB::TAdvertiseData* video) { recordAdvertise(video); });
}

bool AdRewardController::isReady(AdRewardType type) {
    return MediationController::getInstance()->isReady(placementOf(type));
}

void AdRewardController::load(AdRewardType type) {
    MediationController::getInstance()->load(placementOf(type));
}

void AdRewardController::watch(AdRewardType type, DB::TAdvertiseData* video) {
    playType_ = type;
    MediationController::getInstance()->show(placementOf(type), video);
}

void AdRewardController::recordAdvertise(DB::TAdvertiseData* video) const {
    ServerManager::getInstance()->sendServer(GameServer::Request::RecordUserAdvertise,
                                             [this, video](int code) {
                                                 if (code <= 10)
                                                     onReward(video);
                                                 else
                                                     events::post(events::adUnpaid, video);
                                             },
                                             nullptr, {{"play.type", static_cast<int>(playType_)}});
}

void AdRewardController::onReward(DB::TAdvertiseData* video) const {
    if (!video) return;
    const int item = static_cast<int>(video->ItemId);
    const auto complete = [video](auto&&...) {
        QuestManager::getInstance()->work(quest_goal::kVideos, 1);
        events::post(events::adFinish, video);
        events::post(events::closeIndicator);
    };
    if (playType_ == AdRewardType()) return;  // nobody has asked for it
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
