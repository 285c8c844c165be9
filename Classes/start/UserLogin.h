#pragma once

#include <functional>

#include "app/GameComponent.h"
#include "net/ServerManager.h"
#include "start/Steps.h"

// Makes the player's account known to the server: finds the device's user or creates it, ties the
// chosen account to it or switches to the user that owns that account, logs in, and fetches the web
// token.
class UserLogin : public engine::Component {
public:
    static UserLogin* create() { return engine::create<UserLogin>(); }
    void setDelegate(UserLoginDelegate* delegate) { delegate_ = delegate; }
    void onAdd() override;
    // From the beginning. What an earlier start still waits for counts no more; after a login
    // nothing begins again.
    void start();

    void getUserSession();
    void createUserInfo();
    void getUserAuthList();
    void suspendUserInfo();
    void insertUserAuth();
    void swapUserInfoByAuth();
    void loginUser();
    void getWebToken();
    void updateUserAuth();
    void deleteUserAuth();

private:
    // Sends a request; the answer is dropped when the scene has gone meanwhile, or a later start
    // has taken over.
    void ask(GameServer::Request::Type kind, void (UserLogin::*answer)(int code),
             bool ignoresEvents = true);
    void onDelegate(bool succeeded) { delegate_->login(succeeded); }
    void reportError(int site, int code);

    void onSession(int code);
    void onCreated(int code);
    void onAuthList(int code);
    void onSuspended(int code);
    void onInserted(int code);
    void onSwapped(int code);
    void onLoggedIn(int code);
    void onWebToken(int code);
    void onIgnored(int) {}

    UserLoginDelegate* delegate_ = nullptr;  // a component beside this one
    int starts_ = 0;
    bool isLoggedIn_ = false;
    bool wasRefused_ = false;  // to move to the user that owns the account
};
