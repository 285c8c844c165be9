#pragma once

#include <string>

#include "data/Singleton.h"
#include "engine/base/Value.h"
#include "engine/scene/Events.h"

namespace External::Facebook {

// The login that the app's Java side carries out. Its result comes back through
// `onFacebookLoggedIn`.
class FBLoginWrapper {
public:
    static bool isUserLoggedIn();
    static std::string getAccessToken();
    static std::string getUserID();
    static void login();
    static void logout();
    static void getGraphRequest();
    static void startGraphRequest();

    // What the Java side reports, on the main thread.
    static void onFacebookLoggedIn();
    static void fetchedUserInfo(
        const engine::ValueMap& profile);  // id, name, email, gender, birthday, location
};

// Hears "analytics.event.log" from launch on and passes each event to the app's Java side.
class FBAnalyticsController : public Singleton<FBAnalyticsController> {
private:
    friend Singleton;
    FBAnalyticsController();
    ~FBAnalyticsController();
    void send(const engine::ValueMap& event) const;

    engine::Ref<engine::EventListener> listener_;
};

}  // namespace External::Facebook
