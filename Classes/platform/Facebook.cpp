#include "platform/Facebook.h"

#include <mutex>

#include "app/AuthController.h"
#include "app/Events.h"
#include "app/Ids.h"
#include "app/SettingKeys.h"
#include "engine/platform/JavaBridge.h"
#include "platform/JavaClasses.h"

namespace java = engine::java;

namespace External::Facebook {

bool FBLoginWrapper::isUserLoggedIn() {
    return java::callBool(java_class::facebookLogin(), "isUserLoggedIn");
}
std::string FBLoginWrapper::getAccessToken() {
    return java::callText(java_class::facebookLogin(), "getAccessToken");
}
std::string FBLoginWrapper::getUserID() {
    return java::callText(java_class::facebookLogin(), "getUserID");
}
void FBLoginWrapper::login() {
    java::callVoid(java_class::facebookLogin(), "login");
}
void FBLoginWrapper::logout() {
    java::callVoid(java_class::facebookLogin(), "logout");
}
void FBLoginWrapper::getGraphRequest() {
    java::callVoid(java_class::facebookLogin(), "getGraphRequest");
}
void FBLoginWrapper::startGraphRequest() {
    java::callVoid(java_class::facebookLogin(), "startGraphRequest");
}

void FBLoginWrapper::onFacebookLoggedIn() {
    AuthController::getInstance()->came(AuthType::Facebook);
}

void FBLoginWrapper::fetchedUserInfo(const engine::ValueMap&) {
    // No table keeps the profile.
}

FBAnalyticsController::FBAnalyticsController() {
    listener_ = events::hearAlways(events::analyticsEventLog, events::kBeforeNodes,
                                   [this](const engine::ValueMap* event) {
                                       if (event) send(*event);
                                   });
}

FBAnalyticsController::~FBAnalyticsController() {
    engine::Events::instance().remove(listener_);
}

void FBAnalyticsController::send(const engine::ValueMap& event) const {
    const auto value = [&](const char* key) -> const engine::Value& {
        const auto entry = event.find(key);
        return entry == event.end() ? engine::Value::none : entry->second;
    };
    const auto call = [](const char* method, const std::vector<java::Argument>& arguments) {
        java::callVoid(java_class::facebookAnalytics(), method, arguments);
    };
    const std::string category = value("analytics.key.category").asString();
    const std::string item = value("analytics.key.item").asString();
    const engine::Value& number = value("analytics.key.value");
    switch (static_cast<AnalyticsKind>(value("analytics.key.name").asInt())) {
        case AnalyticsKind::Level:
            return call("AchievedLevelEvent", {number.asString()});
        case AnalyticsKind::AdView:
            return call("AdClickEvent", {std::string("rewarded_video")});
        case AnalyticsKind::Tutorial:
            return call("CompletedTutorialEvent", {std::string("tutorial"), number.asBool()});
        case AnalyticsKind::Credits:
            return call("SpentCreditsEvent", {category, item, number.asDouble()});
        case AnalyticsKind::ViewContent:
            return call("ViewContentEvent", {category, item});
    }
}

}  // namespace External::Facebook
