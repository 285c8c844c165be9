#include "start/GameVersion.h"

#include <algorithm>
#include <charconv>

#include "BuildSettings.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/TimeManager.h"
#include "engine/app/Application.h"
#include "net/Requests.h"
#include "net/ServerManager.h"
#include "platform/DeviceInfo.h"

namespace module {

namespace {

// Up to four numbers with dots between them; tells how many there are.
int readVersion(const std::string& text, int64_t (&numbers)[4]) {
    const char *at = text.data(), *end = at + text.size();
    int count = 0;
    while (count < 4) {
        const auto [next, error] = std::from_chars(at, end, numbers[count]);
        if (error != std::errc()) break;
        ++count;
        if (next == end || *next != '.') break;
        at = next + 1;
    }
    return count;
}

}  // namespace

bool GameVersion::init() {
    if (!GameComponent::init()) return false;
    const std::string devices = build_settings::kRegisteredDevices;
    for (std::size_t at = 0; at < devices.size();) {
        const std::size_t end = std::min(devices.find(',', at), devices.size());
        if (end > at) registeredDevices_.push_back(devices.substr(at, end - at));
        at = end + 1;
    }
    return true;
}

void GameVersion::onAdd() {
    GameComponent::onAdd();
    onRequestAppVersion();
}

bool GameVersion::serialize(void* message) {
    onRequestAppVersion();
    return GameComponent::serialize(message);
}

void GameVersion::onRequestAppVersion() {
    events::post(events::screenLog, engine::Value("GameVersion::onRequestAppVersion()"));
    ServerManager::getInstance()->sendServer(
        GameServer::Request::GetAppVersionData,
        [component = engine::Weak<GameVersion>(this)](int) {
            if (component && !component->isDecided_ && component->unanswered_)
                component->unanswered_();
        },
        std::make_shared<GameServer::VersionReader>(
            [component = engine::Weak<GameVersion>(this)](const JsonValue& record) {
                if (component) component->parseValueData(record);
            }));
}

void GameVersion::parseValueData(const JsonValue& record) {
    events::post(events::screenLog, engine::Value("GameVersion::parseValueData"));
    isDecided_ = true;
    GameController::getInstance()->setMaintainanceTime(
        TimeManager::getInstance()->getTimeStamp(record["VersionActive"].text()));

    if (isRegisteredDevice()) return events::post(events::systemIsOnline);
    if (cmpVersion(record["VersionCode"].text(), engine::device::version()) > 0)
        return events::post(events::updateToTheLatestVersion);
    events::post(record["ServerState"].integer() > 0 ? events::systemIsOnline
                                                     : events::maintenanceNotice);
}

int GameVersion::cmpVersion(const std::string& first, const std::string& second) {
    int64_t a[4] = {}, b[4] = {};
    const bool areNumbers = (readVersion(first, a) > 0 || first.empty()) &&
                            (readVersion(second, b) > 0 || second.empty());
    if (!areNumbers) return first.compare(second);
    for (int i = 0; i < 4; ++i)
        if (a[i] != b[i]) return a[i] > b[i] ? 1 : -1;
    return 0;
}

bool GameVersion::isRegisteredDevice() const {
    if (registeredDevices_.empty()) return false;
    return std::find(registeredDevices_.begin(), registeredDevices_.end(), DeviceInfo::getUUID()) !=
           registeredDevices_.end();
}

}  // namespace module
