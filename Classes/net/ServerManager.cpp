#include "net/ServerManager.h"

#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "debug/FileLogger.h"
#include "net/HttpData.h"
#include "platform/DeviceInfo.h"
#include "ui/SimpleNotification.h"

using GameServer::Request;

namespace {

ServerManager* instance = nullptr;

}  // namespace

ServerManager* ServerManager::getInstance() {
    if (!instance) instance = new ServerManager();
    return instance;
}

void ServerManager::deleteInstance() {
    delete instance;
    instance = nullptr;
}

void ServerManager::sendServer(Request::Type kind, Callback callback, std::shared_ptr<void> data,
                               const engine::ValueMap& parameters, bool ignoresEventState) {
    GameServer::HttpData* request = GameServer::HttpFactory::create(kind);
    request->setData(std::move(data));
    request->setExceptionEventState(ignoresEventState);
    request->setResponseCallback([category = std::string(getServerCategory(kind)),
                                  callback = std::move(callback)](int code) {
        getInstance()->showResultCode(category, code);
        if (callback) callback(code);
    });
    request->requestData(parameters);
}

const char* ServerManager::getServerCategory(Request::Type kind) {
    switch (kind) {
        case Request::DoUserRequest:
            return "requestaction";
        case Request::BuildUpUserWeapon:
        case Request::BuildUpUserArtifact:
            return "enhance";
        case Request::UpgradeUserWeapon:
        case Request::UpgradeUserArtifact:
            return "evolve";
        case Request::UseCouponByUser:
            return "coupon";
        case Request::BeginUserPlay:
            return "dungeon";
        case Request::DoUserQuestDaily:
        case Request::DoUserAchieveLevel:
            return "quest";
        case Request::DoUserBuy:
            return "shop";
        case Request::RecordUserAdvertise:
            return "advertise";
        case Request::CollectUserFactory:
            return "product";
        default:
            return "";
    }
}

void ServerManager::showResultCode(const std::string& category, int code) {
    if (code <= 9) return;
    SimpleNotification::getInstance()->showNoti(
        FinderLocaleManager().getServerCode(category, code));
    FileLogger::getInstance()->writeLog("> Server Error Code, category:%s, code: %d",
                                        category.c_str(), code);
}

int ServerManager::connectionCheck() {
    if (Connectivity::isConnectedToInternet()) return 0;
    GameServer::HttpError error;
    events::post(events::networkError, &error);
    return 0;
}

void ServerManager::onWithheld(int code) {
    if (const auto listener = withheld_) listener(code);
}
