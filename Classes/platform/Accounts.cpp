#include "platform/Accounts.h"

#include "app/AuthController.h"
#include "platform/DeviceInfo.h"
#include "platform/Facebook.h"
#include "platform/PlayServices.h"

void registerAccounts() {
    using External::Facebook::FBLoginWrapper;
    using External::SdkboxModule::GameCenter;
    AuthController* accounts = AuthController::getInstance();

    accounts->setRoute(AuthType::PlayServices,
                       {.logIn =
                            [] {
                                GameCenter::getInstance()->connect();
                                GameCenter::getInstance()->signIn();
                            },
                        .logOut = [] { GameCenter::getInstance()->signOut(); },
                        .userId = [] { return GameCenter::getInstance()->getPlayerID(); },
                        .isLoggedIn = [] { return GameCenter::getInstance()->isSignedIn(); }});
    accounts->setRoute(AuthType::Facebook,
                       {.logIn = [] { FBLoginWrapper::login(); },
                        .logOut = [] { FBLoginWrapper::logout(); },
                        .userId = [] { return FBLoginWrapper::getUserID(); },
                        .isLoggedIn = [] { return FBLoginWrapper::isUserLoggedIn(); }});
    accounts->setRoute(AuthType::Guest, {.logIn = [accounts] { accounts->came(AuthType::Guest); },
                                         .logOut = [] {},
                                         .userId = [] { return "GUEST:" + DeviceInfo::getUUID(); },
                                         .isLoggedIn = [] { return true; }});
}
