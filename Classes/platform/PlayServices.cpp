#include "platform/PlayServices.h"

#include "app/AuthController.h"
#include "app/GameController.h"
#include "app/LocalDataController.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "engine/files/Settings.h"
#include "engine/platform/PlugIns.h"

namespace services = engine::plugins::play_services;
namespace review = engine::plugins::review;

namespace External::SdkboxModule {

namespace {

constexpr char kLeaderboard[] = "High_Stage";

void storeAuthType(AuthType type) {
    AuthController::getInstance()->setAuthType(static_cast<int>(type));
}

}  // namespace

void GameCenter::connect() {
    if (connected_) return;
    addEventListener();
    services::setListener(
        [this](int status, const std::string&) { onConnectionStatusChanged(status); });
    connected_ = services::init();
}

void GameCenter::signIn() {
    connect();
    services::signIn();
}

bool GameCenter::isSignedIn() {
    connect();
    return services::isSignedIn();
}

void GameCenter::signOut() {
    services::signOut();
    storeAuthType(AuthType::None);
    LocalDataController::getInstance()->resetLocalData();
}

void GameCenter::close() {
    storeAuthType(AuthType::None);
    removeEventListener();
    services::removeListener();
}

std::string GameCenter::getPlayerID() const {
    return services::playerId();
}

void GameCenter::showLeaderboard() {
    if (services::isSignedIn()) services::showLeaderboard(kLeaderboard);
}
void GameCenter::submitLeaderboardScore() {
    if (services::isSignedIn())
        services::submitScore(kLeaderboard, PlayDataManager::getInstance()->getCurrentZone());
}
void GameCenter::showAchievements() {
    if (services::isSignedIn()) services::showAchievements();
}
void GameCenter::unlockAchievement(const std::string& id) {
    if (services::isSignedIn()) services::unlockAchievement(id);
}
void GameCenter::incrementalAchievement(const std::string& id, double steps) {
    if (services::isSignedIn()) services::incrementAchievement(id, steps);
}

void GameCenter::onConnectionStatusChanged(int status) {
    switch (status) {
        case services::kSignedIn:
            AuthController::getInstance()->came(AuthType::PlayServices);
            break;
        case services::kSignedOut:
            storeAuthType(AuthType::None);
            GameController::getInstance()->closeApplication();
            break;
        case services::kFailed:
            // Who has played with an account would be a newcomer without it.
            if (AuthController::getInstance()->getAuthType() != static_cast<int>(AuthType::None))
                return events::post(events::loginFailed);
            AuthController::getInstance()->came(AuthType::Guest);
            break;
    }
}

void GameCenter::addEventListener() {
    removeEventListener();  // an earlier try may have left them
    listeners_ = {events::hearAlways(events::bossClear, events::kBeforeNodes,
                                     [this] { submitLeaderboardScore(); })};
}

void GameCenter::removeEventListener() {
    for (const auto& listener : listeners_) engine::Events::instance().remove(listener);
    listeners_.clear();
}

bool Review::init() {
    if (initialised_) return true;
    review::setListener([](const std::string&) {});
    initialised_ = review::init();
    return initialised_;
}
void Review::show() {
    if (initialised_) review::show();
}
void Review::rate() {
    review::rate();
}
void Review::close() {
    review::removeListener();
}

}  // namespace External::SdkboxModule
