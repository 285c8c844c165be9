// What goes to the app's Java side, and what comes back.
#include <gmock/gmock.h>

#include "app/AuthController.h"
#include "app/Events.h"
#include "app/FileLogger.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/platform/JavaBridge.h"
#include "platform/Accounts.h"
#include "platform/DeviceInfo.h"
#include "platform/Facebook.h"
#include "platform/JavaClasses.h"
#include "platform/LogManager.h"
#include "support/Folder.h"

using namespace testing;
namespace java = engine::java;
using Arguments = std::vector<java::Argument>;

namespace {

// Puts functions of the test in place of the Java methods, so calls to the app end up as lines in
// calls_. Files and settings go to a folder that belongs to the fixture.
class Platform : public Test {
protected:
    void SetUp() override {
        engine::files::setWritableDirectory(folder_.path());
        engine::settings::open(folder_ / "settings");
    }
    // Writes down the calls of a method.
    void record(const std::string& className, const char* method, const char* signature) {
        // The function keeps the pointer to the name, not a copy, so method must outlive it. The
        // string literals passed in do.
        java::provide(className, method, signature, [this, method](const Arguments& arguments) {
            std::string line = method;
            for (const java::Argument& a : arguments) {
                // An argument holds one kind of value, so at most one of these three checks adds a
                // word. The text "tutorial" and a true give "CompletedTutorialEvent tutorial yes".
                if (const auto* text = std::get_if<std::string>(&a)) line += " " + *text;
                if (const auto* yes = std::get_if<bool>(&a)) line += *yes ? " yes" : " no";
                // Numbers arrive as double. The cut to int writes 500.0 as "500" rather than
                // "500.000000".
                if (const auto* number = std::get_if<double>(&a))
                    line += " " + std::to_string(static_cast<int>(*number));
            }
            calls_.push_back(line);
            return java::Result();
        });
    }
    Folder folder_;
    std::vector<std::string> calls_;
};

}  // namespace

TEST_F(Platform, AnalyticsReachTheAppOnce) {
    const std::string& facebook = java_class::facebookAnalytics();
    record(facebook, "AchievedLevelEvent", "(Ljava/lang/String;)V");
    record(facebook, "AdClickEvent", "(Ljava/lang/String;)V");
    record(facebook, "CompletedTutorialEvent", "(Ljava/lang/String;Z)V");
    record(facebook, "SpentCreditsEvent", "(Ljava/lang/String;Ljava/lang/String;D)V");
    record(facebook, "ViewContentEvent", "(Ljava/lang/String;Ljava/lang/String;)V");
    record(java_class::firebaseAnalytics(), "logEvent", "(Ljava/lang/String;)V");
    External::Facebook::FBAnalyticsController::getInstance();
    // Asking for the instance again must not make it listen twice, or each event would be written
    // down twice.
    External::Facebook::FBAnalyticsController::getInstance();

    LogManager& log = *LogManager::getInstance();
    log.sendLog(1, 12);
    log.sendLog(2);
    log.sendLog(3, 2);
    log.sendLog(4, 32000, 3993, 500);
    log.sendLog(5, 10000, 10000);
    // Neither 0 nor 6 has an event here, so they must leave no line.
    log.sendLog(0);
    log.sendLog(6, 1);
    External::Firebase::Analytics::logEvent("app_start");
    // ElementsAre wants exactly these lines in this order, so an event too many fails just as a
    // missing one does.
    EXPECT_THAT(calls_, ElementsAre("AchievedLevelEvent 12", "AdClickEvent rewarded_video",
                                    "CompletedTutorialEvent tutorial yes",
                                    "SpentCreditsEvent 32000 3993 500",
                                    "ViewContentEvent 10000 10000", "logEvent app_start"));
    // With the class withdrawn there is nothing left to call. The test passes if the next log
    // simply returns.
    java::withdraw(facebook);
    log.sendLog(1, 13);  // an app without it goes on
}

TEST_F(Platform, EachWayInStoresItsKindAndStartsTheLogin) {
    registerAccounts();
    AuthController& account = *AuthController::getInstance();
    int started = 0;
    events::hear(events::startLogin, 1, [&] { ++started; });
    java::provide(java_class::facebookLogin(), "getUserID", "()Ljava/lang/String;",
                  [](const Arguments&) { return java::Result(std::string("fb-7")); });
    // This login answers from within the call, so the start can be counted right after logIn.
    java::provide(java_class::facebookLogin(), "login", "()V", [](const Arguments&) {
        External::Facebook::FBLoginWrapper::onFacebookLoggedIn();
        return java::Result();
    });
    // Kind 3 leads to the Facebook login provided above, whose user ID becomes the account's.
    account.logIn(3);
    EXPECT_EQ(started, 1);
    EXPECT_EQ(account.getUserID(), "fb-7");

    account.loginGuest();
    EXPECT_EQ(started, 2);
    // The guest takes over from the Facebook account, and his ID is built from the device's, so
    // none of "fb-7" may remain.
    EXPECT_EQ(account.getUserID(), "GUEST:" + DeviceInfo::getUUID());
    EXPECT_TRUE(account.isLoggedIn());

    // He is in. What another way answers only now must not make him somebody else.
    account.settle();
    // This is the late answer. Had it counted, started would be 3 and the guest would have become
    // a Facebook player.
    External::Facebook::FBLoginWrapper::onFacebookLoggedIn();
    EXPECT_EQ(started, 2);
    EXPECT_TRUE(account.isLoggedInGuest());
}

TEST_F(Platform, ADeviceWithoutAnIdGetsOneAndKeepsIt) {
    const std::string id = DeviceInfo::getUUID();
    // This is the form of a random UUID: the third group starts with 4 for the version, the fourth
    // with 8, 9, a or b for the variant.
    EXPECT_THAT(id, MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-"
                                 "[0-9a-f]{12}"));
    // Opening the same settings again stands for a new start. A new ID here would give a guest
    // another account, since his user ID is made from it.
    engine::settings::open(folder_ / "settings");  // the next start
    EXPECT_EQ(DeviceInfo::getUUID(), id);
    EXPECT_EQ(DeviceInfo::getFreeDiskSpace(), 0);
}

TEST_F(Platform, TheLogOfDevelopersStaysEmpty) {
    FileLogger& log = *FileLogger::getInstance();
    // The text holds format signs without arguments. Formatting it would read values that were
    // never passed, and %n would even write through one.
    log.writeLog("%s %d %n");
    EXPECT_FALSE(engine::files::exists(folder_ / "debug.log"));
    folder_.put("debug.log", "old lines");
    log.reset();
    // The first reset has deleted the file, so the second one finds none and must cope with that.
    log.reset();
    EXPECT_FALSE(engine::files::exists(folder_ / "debug.log"));
    // Both kinds of slash divide a path, and what follows the last one counts. A path that ends in
    // a slash gives an empty name, and a null pointer gives the text "null".
    EXPECT_STREQ(FileLogger::getFileName("a/b\\c.cpp"), "c.cpp");
    EXPECT_STREQ(FileLogger::getFileName("a/"), "");
    EXPECT_STREQ(FileLogger::getFileName(nullptr), "null");
}
