#pragma once

#include <string>

#include "BuildSettings.h"

// The app's own Java classes, as the bridge finds them.
namespace java_class {

inline std::string named(const char* name) {
    return std::string(build_settings::kJavaPackage) + "/" + name;
}

inline const std::string& deviceInfo() {
    static const std::string name = named("DeviceInfo");
    return name;
}
inline const std::string& connectivity() {
    static const std::string name = named("Connectivity");
    return name;
}
inline const std::string& facebookLogin() {
    static const std::string name = named("FBLoginWrapper");
    return name;
}
inline const std::string& facebookAnalytics() {
    static const std::string name = named("FBAnalyticsWrapper");
    return name;
}
inline const std::string& firebaseAnalytics() {
    static const std::string name = named("FirebaseAnalyticsWrapper");
    return name;
}
inline const std::string& videos() {
    static const std::string name = named("TapdaqWrapper");
    return name;
}
inline const std::string& alertView() {
    static const std::string name = named("AlertView");
    return name;
}

}  // namespace java_class
