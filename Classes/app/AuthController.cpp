/*
 * Maps each login type to the functions registered for it and keeps the chosen type in the
 * settings, so that the next start can use the same way. A login clears isIn_ and calls the route;
 * success comes back through came, which stores the type and posts the event that carries the
 * login on. After settle, came is ignored until the next logIn.
 */
#include "app/AuthController.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/files/Settings.h"
#include "engine/scene/Node.h"

const AuthController::Route* AuthController::route(int type) const {
    // Play services are asked for as 1 and stored as 2.
    if (type == static_cast<int>(AuthType::PlayServicesAsked))
        type = static_cast<int>(AuthType::PlayServices);
    // Null when no route is set for the type; the callers then do nothing, or answer with an empty
    // id or false.
    const auto found = routes_.find(static_cast<AuthType>(type));
    return found == routes_.end() ? nullptr : &found->second;
}

int AuthController::getAuthType() const {
    return engine::settings::getInt(setting::kAuthType);
}

void AuthController::setAuthType(int type) {
    engine::settings::setInt(setting::kAuthType, type);
    engine::settings::flush();
}

void AuthController::logIn(int type) {
    isIn_ = false;
    if (const Route* way = route(type)) way->logIn();
}

void AuthController::came(AuthType way) {
    if (isIn_) return;
    setAuthType(static_cast<int>(way));
    events::post(events::startLogin);
}

std::string AuthController::userIdOf(AuthType type) const {
    const Route* way = route(static_cast<int>(type));
    return way ? way->userId() : "";
}

std::string AuthController::getUserID() const {
    return userIdOf(static_cast<AuthType>(getAuthType()));
}

bool AuthController::isLoggedIn() const {
    const Route* way = route(getAuthType());
    return way && way->isLoggedIn();
}

void AuthController::onFacebookLoggedIn(const char* user) {
    if (user) setAuthType(static_cast<int>(AuthType::Facebook));
}

void AuthController::logOutOf(AuthType type) {
    if (const Route* way = route(static_cast<int>(type))) way->logOut();
    setAuthType(0);
}

void AuthController::logOut() {
    if (getAuthType() == static_cast<int>(AuthType::Facebook)) logoutFacebook();
    setAuthType(0);
    engine::Scene* scene = engine::Director::instance().runningScene();
    // The delay runs as an action of the scene, so without a scene the application closes at once.
    if (!scene) return onExit();
    scene->runAction(engine::actions::sequence(
        {engine::actions::delay(0.5f), engine::actions::call([this] { onExit(); })}));
}

void AuthController::onExit() {
    GameController::getInstance()->closeApplication();
}
