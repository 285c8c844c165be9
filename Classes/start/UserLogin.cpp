/*
 * Runs the login as a chain of server requests in which the answer code of one step chooses the
 * next. The session check comes first. From there the account list decides between suspending,
 * inserting and logging in. Steps that change the user or the account go back to the session check
 * instead of straight on to the login. The chain ends with login(true) or login(false) on the
 * delegate, which must be set before start().
 */
#include "start/UserLogin.h"

#include <utility>

#include "app/AuthController.h"
#include "app/Events.h"
#include "app/FileLogger.h"
#include "app/LanguageManager.h"
#include "engine/base/Text.h"

using GameServer::Request;

void UserLogin::onAdd() {
    Component::onAdd();
    FileLogger::getInstance()->writeLog("\n> Start UserLogin");
}

void UserLogin::start() {
    if (isLoggedIn_) return;
    // Raising the count makes older requests stale: an answer to one sent under count 1 is dropped
    // once the count is 2, so two chains never drive the component at once.
    ++starts_;
    wasRefused_ = false;
    getUserSession();
}

void UserLogin::ask(Request::Type kind, void (UserLogin::*answer)(int code), bool ignoresEvents) {
    ServerManager::getInstance()->sendServer(
        kind,
        [component = engine::Weak<UserLogin>(this), answer, start = starts_](int code) {
            if (component && component->owner() && component->starts_ == start)
                (component.get()->*answer)(code);
        },
        nullptr, {}, ignoresEvents);
}

void UserLogin::getUserSession() {
    ask(Request::GetUserSession, &UserLogin::onSession);
}
void UserLogin::createUserInfo() {
    ask(Request::CreateUserInfo, &UserLogin::onCreated);
}
void UserLogin::getUserAuthList() {
    ask(Request::GetUserAuthList, &UserLogin::onAuthList);
}
void UserLogin::suspendUserInfo() {
    ask(Request::SuspendUserInfo, &UserLogin::onSuspended);
}
void UserLogin::insertUserAuth() {
    ask(Request::InsertUserAuth, &UserLogin::onInserted);
}
void UserLogin::swapUserInfoByAuth() {
    ask(Request::SwapUserInfoByAuth, &UserLogin::onSwapped);
}
void UserLogin::loginUser() {
    ask(Request::LoginUser, &UserLogin::onLoggedIn);
}
void UserLogin::getWebToken() {
    ask(Request::WebToken, &UserLogin::onWebToken, false);
}
void UserLogin::updateUserAuth() {
    ask(Request::UpdateUserAuth, &UserLogin::onIgnored);
}
void UserLogin::deleteUserAuth() {
    ask(Request::DeleteUserAuth, &UserLogin::onIgnored);
}

void UserLogin::onSession(int code) {
    if (code == 0)
        getUserAuthList();
    else if (code == 3)
        createUserInfo();
    else
        onDelegate(false);
}

void UserLogin::onCreated(int code) {
    if (code == 0)
        getUserSession();
    else
        onDelegate(false);
}

void UserLogin::onAuthList(int code) {
    switch (code) {
        case 0:
            return suspendUserInfo();
        case 1:
            return loginUser();
        case 2:
            return insertUserAuth();
        default:
            return onDelegate(false);
    }
}

void UserLogin::onSuspended(int code) {
    // Any other code means that nothing was suspended, so the account is tied to the present user
    // instead.
    if (code == 0 || code == 999)
        getUserSession();
    else
        insertUserAuth();
}

void UserLogin::onInserted(int code) {
    if (code == 0 || code == 5)
        getUserSession();
    else if (code == 8)
        swapUserInfoByAuth();
    else
        onDelegate(false);
}

void UserLogin::onSwapped(int code) {
    if (code == 0)
        getUserSession();
    else if (code < 0 || std::exchange(wasRefused_, true))
        onDelegate(false);  // whose device it is by now, a new start asks
    else
        suspendUserInfo();
}

void UserLogin::onLoggedIn(int code) {
    if (code != 0) {
        reportError(175, code);
        return onDelegate(false);
    }
    // Set before the delegate hears of it, so that a start() made from within login(true) returns
    // at once.
    isLoggedIn_ = true;
    AuthController::getInstance()->settle();
    LanguageManager::getInstance()->sendServerChangeLanguage();
    onDelegate(true);
    getWebToken();
}

void UserLogin::onWebToken(int code) {
    // The login has been announced by now, so a missing token is reported but does not take it
    // back.
    if (code != 0) reportError(190, code);
}

void UserLogin::reportError(int site, int code) {
    events::post(events::systemError,
                 engine::Value(engine::format("%s::%s:%d\ncode: %d", "9UserLogin", "operator()",
                                              site, code)));
}
