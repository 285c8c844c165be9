#include "JavaStandIns.h"

#include <sys/utsname.h>

#include <filesystem>
#include <string>

#include "BuildSettings.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/net/HttpClient.h"
#include "engine/platform/JavaBridge.h"
#include "engine/platform/PlugIns.h"
#include "platform/Facebook.h"

namespace host {

namespace {

constexpr char kText[] = "()Ljava/lang/String;";
constexpr char kMegabytes[] = "(Z)I";
constexpr char kBool[] = "()Z";

using Arguments = std::vector<engine::java::Argument>;

int megabytes(uintmax_t std::filesystem::space_info::*part, bool rest) {
    std::error_code problem;
    const auto space = std::filesystem::space(engine::files::writableDirectory(), problem);
    if (problem) return 0;
    const uintmax_t bytes = rest ? space.capacity - space.*part : space.*part;
    return static_cast<int>(std::min<uintmax_t>(bytes >> 20, INT32_MAX));
}

bool accountAccepts = true;
bool socialLogin = false;  // the person is logged in

}  // namespace

void provideJavaStandIns(uint32_t seed) {
    const std::string package = std::string(build_settings::kJavaPackage) + "/";
    auto provide = [&](const char* className, const char* method, const char* signature,
                       engine::java::Method stand_in) {
        engine::java::provide(package + className, method, signature, std::move(stand_in));
    };
    auto text = [&](const char* method, const std::string& answer) {
        provide("DeviceInfo", method, kText, [answer](const Arguments&) { return answer; });
    };
    utsname system{};
    uname(&system);
    text("getSystemVersion", system.release);
    text("getDeviceModel", system.machine);
    text("getDeviceName", "desk");

    using Space = std::filesystem::space_info;
    provide("DeviceInfo", "freeSpace", kMegabytes,
            [](const Arguments&) { return megabytes(&Space::available, false); });
    provide("DeviceInfo", "totalSpace", kMegabytes,
            [](const Arguments&) { return megabytes(&Space::capacity, false); });
    provide("DeviceInfo", "busySpace", kMegabytes,
            [](const Arguments&) { return megabytes(&Space::free, true); });

    for (const char* method : {"isConnectedToInternet", "isConnectionTypeFast"})
        provide("Connectivity", method, kBool,
                [](const Arguments&) { return engine::HttpClient::instance().isOnline(); });
    provide("FBLoginWrapper", "isUserLoggedIn", kBool,
            [](const Arguments&) { return socialLogin; });
    provide("FBLoginWrapper", "getUserID", kText, [seed](const Arguments&) {
        return socialLogin ? engine::format("desk-person-%u", seed) : "";
    });
    provide("FBLoginWrapper", "login", "()V", [](const Arguments&) {
        if (accountAccepts)
            engine::Scheduler::instance().post([] {
                socialLogin = true;
                External::Facebook::FBLoginWrapper::onFacebookLoggedIn();
            });
        return engine::java::Result();
    });
    provide("FBLoginWrapper", "logout", "()V", [](const Arguments&) {
        socialLogin = false;
        return engine::java::Result();
    });
    provide("Connectivity", "isConnectionTypeMobile", kBool,
            [](const Arguments&) { return false; });
}

void setAccountAnswer(bool accepts) {
    namespace services = engine::plugins::play_services;
    accountAccepts = accepts;
    services::setAnswer(accepts ? services::kSignedIn : services::kFailed, "desk-player");
}

}  // namespace host
