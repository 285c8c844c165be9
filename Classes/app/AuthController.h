#pragma once

#include <functional>
#include <map>
#include <string>

#include "app/SettingKeys.h"
#include "data/Singleton.h"

// Remembers how the player logged in, starts that way in, and gives the account id that the server
// knows. The ways themselves (play services, Facebook, guest) are named by the platform at launch.
//
// A way that succeeds ends in `came`, which posts "start.login".
class AuthController : public Singleton<AuthController> {
public:
    struct Route {
        std::function<void()> logIn;
        std::function<void()> logOut;
        std::function<std::string()> userId;
        std::function<bool()> isLoggedIn;
    };

    void setRoute(AuthType type, Route route) { routes_[type] = std::move(route); }

    int getAuthType() const;
    void setAuthType(int type);
    void logIn(int type);
    void logIn() { logIn(getAuthType()); }
    void loginGuest() { logIn(static_cast<int>(AuthType::Guest)); }
    void loginFacebook() { logIn(static_cast<int>(AuthType::Facebook)); }
    void loginSdkbox() { logIn(static_cast<int>(AuthType::PlayServices)); }

    std::string getUserID() const;
    std::string getGuestUserID() const { return userIdOf(AuthType::Guest); }
    std::string getFacebookUserID() const { return userIdOf(AuthType::Facebook); }
    std::string getSdkboxUserID() const { return userIdOf(AuthType::PlayServices); }
    bool isLoggedInGuest() const { return getAuthType() == static_cast<int>(AuthType::Guest); }
    bool isLoggedIn() const;
    void onFacebookLoggedIn(const char* user);
    // A way in has led to an account, and the login goes on. One that answers only when the player
    // is in by another comes too late: at the next start he would be somebody else.
    void came(AuthType way);
    void settle() { isIn_ = true; }  // the server has logged him in

    void logoutGuest() { setAuthType(0); }
    void logoutSdkbox() { logOutOf(AuthType::PlayServices); }
    void logoutFacebook() { logOutOf(AuthType::Facebook); }
    void logOut();  // and ends the application half a second later
    void onExit();

private:
    const Route* route(int type) const;
    std::string userIdOf(AuthType type) const;
    void logOutOf(AuthType type);

    std::map<AuthType, Route> routes_;
    bool isIn_ = false;
};
