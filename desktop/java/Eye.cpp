// Lets the Java program move the game and see what its calls do there.
#include <cstdio>
#include <functional>
#include <map>
#include <thread>

#include "BuildSettings.h"
#include "app/AuthController.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/platform/JavaBridge.h"
#include "engine/platform/JavaVm.h"
#include "host/Device.h"
#include "host/Options.h"
#include "platform/AlertView.h"
#include "platform/DeviceInfo.h"
#include "platform/Facebook.h"
#include "platform/LogManager.h"
#include "platform/MediationController.h"
#include "platform/PlayServices.h"
#include "tables/AdvertiseData.h"

namespace vm = engine::java::vm;
using External::Ad::MediationController;
using External::Facebook::FBLoginWrapper;

extern "C" void orrin_android_init(JNIEnv* env);

namespace {

// What the listeners have heard since Phone_events last asked, each entry ending in a blank, such
// as "button 1 reward 5 while paused ".
std::string happened;

const char* state() {
    return GameController::getInstance()->isPlaying() ? "playing" : "paused";
}

void listen() {
    events::hearAlways(events::alertViewNotification, events::kAfterNodes,
                       [](int* code) { happened += engine::format("button %d ", *code); });
    events::hearAlways(events::startLogin, events::kAfterNodes, [] {
        happened += engine::format("login %d ", AuthController::getInstance()->getAuthType());
    });
    // The state is read at the moment the reward arrives, which shows whether the game was already
    // running again by then.
    events::hearAlways(events::onRewardAd, events::kAfterNodes, [](DB::TAdvertiseData* video) {
        happened += engine::format("reward %d while %s ", static_cast<int>(video->Id), state());
    });
}

// Without texts, none of the setters is called, so the alert has to cope with a title, message and
// buttons that were never given.
std::string showAlert(bool withTexts) {
    AlertView* alert = AlertView::create();
    if (withTexts) {
        alert->setTitle("title");
        alert->setMessage("\xc0x");  // no UTF-8
        alert->setNegative("no");
        alert->setPositive("yes");
        // One character of four UTF-8 bytes. Java holds such a character as two chars, and JNI's
        // modified UTF-8 writes it differently, so a plain byte copy wouldn't do.
        alert->setNeutral("\xf0\x9f\x91\x91");
    }
    alert->show();
    return "";
}

std::string sendAnalytics() {
    External::Facebook::FBAnalyticsController::getInstance();
    LogManager* log = LogManager::getInstance();
    // The first arguments run from 1 to 5, so the calls can be told apart on the Java side.
    log->achievedLevelEvent(1, 12);
    log->adViewEvent(2);
    log->completeTutorial(3, 2);
    log->spentCreditsEvent(4, 3, 4, 5);
    log->viewContentEvent(5, 6, 7);
    External::Firebase::Analytics::logEvent("opened");
    return "";
}

std::string callOften() {
    const vm::Environment thread;  // attached once, for all of them
    // Every call brings a string over from Java. In a thread that stays attached, local references
    // that weren't released would pile up over so many rounds. The first wrong answer ends the
    // loop and names its round.
    for (int i = 0; i < 20000; ++i)
        if (DeviceInfo::getUUID() != "phone-1") return engine::format("call %d failed", i);
    return "ok";
}

// The keys are the very texts that the Java program sends. Each order answers with text; one that
// returns "" only sets something off, and its effect shows in the Java calls or in Phone_events.
const std::map<std::string, std::function<std::string()>> kOrders = {
    {"id", DeviceInfo::getUUID},
    {"model", DeviceInfo::getDeviceModel},
    {"name, which throws", DeviceInfo::getDeviceName},
    {"space: free, total, busy, which is missing",
     [] {
         return engine::format("%d %d %d", DeviceInfo::getFreeDiskSpace(),
                               DeviceInfo::getTotalDiskSpace(), DeviceInfo::getBusyDiskSpace());
     }},
    {"network: any, fast, mobile",
     [] {
         return engine::format("%d %d %d", Connectivity::isConnectedToInternet(),
                               Connectivity::isConnectionTypeFast(),
                               Connectivity::isConnectionTypeMobile());
     }},
    {"token, which is null", FBLoginWrapper::getAccessToken},
    {"a class that is missing", [] { return engine::java::callText("no/such/Thing", "name"); }},
    {"videos ready",
     [] {
         auto* videos = MediationController::getInstance();
         return engine::format("%d %d", videos->isReady("rewardedruby"),
                               videos->isReady("rewaredVideo"));
     }},
    {"load a video",
     [] {
         MediationController::getInstance()->load("rewardedruby");
         return "";
     }},
    {"an alert", [] { return showAlert(true); }},
    {"an alert without texts", [] { return showAlert(false); }},
    {"analytics", sendAnalytics},
    {"keep the screen on",
     [] {
         DeviceInfo::setKeepScreenOn(true);
         return "";
     }},
    {"many calls", callOften},
    {"log in",
     [] {
         FBLoginWrapper::login();
         return "";
     }},
    {"play services",
     [] {
         AuthController::getInstance()->setAuthType(0);  // a newcomer asks for them
         External::SdkboxModule::GameCenter::getInstance()->signIn();
         return "";
     }},
    {"a video",
     [] {
         // Static, because show gets a pointer and the reward is reported in a later frame, when a
         // local would be gone. Its Id comes back as "reward 5".
         static DB::TAdvertiseData video;
         video.Id = 5;
         // Puts the play state back first, so that the state noted with the reward comes from the
         // video and not from an earlier order.
         GameController::getInstance()->resetPlayState();
         MediationController::getInstance()->show("rewaredVideo", &video);
         return "";
     }},
    {"state", state},
};

}  // namespace

extern "C" {

// Comes before the other calls: it hands over the Java environment, sets the folder for written
// files and starts the listeners that fill `happened`.
JNIEXPORT void ORRIN_NATIVE(Phone_open)(JNIEnv* env, jclass, jstring folder) {
    orrin_android_init(env);  // as when the system loads the library once more
    engine::files::setWritableDirectory(vm::toText(env, folder));
    listen();
}

// Runs a whole play without a window and returns only when the device is done, with its result as
// the answer.
JNIEXPORT jint ORRIN_NATIVE(Phone_play)(JNIEnv* env, jclass, jstring file, jstring program) {
    host::Options options;
    options.program = vm::toText(env, program);
    options.play = vm::toText(env, file);
    options.headless = true;
    return host::Device(options).run();
}

JNIEXPORT void ORRIN_NATIVE(Phone_frames)(JNIEnv*, jclass, jint count) {
    // Each frame counts as 0.02 seconds, so 50 make a second and a delay of 1.5 seconds needs
    // about 75. Work posted by an order waits for these frames. A count of zero or less does
    // nothing.
    for (; count > 0; --count) engine::Scheduler::instance().advance(0.02f);
}

JNIEXPORT jstring ORRIN_NATIVE(Phone_game)(JNIEnv* env, jclass, jstring what, jboolean onThread) {
    // `what` has to match a key to the letter, with the words after the comma.
    const auto& order = kOrders.at(vm::toText(env, what));
    std::string answer;
    // A new native thread is unknown to the Java VM until it attaches, so the same order can be
    // tried from there too. Joining at once makes the captured references safe to use and `answer`
    // complete. `env` belongs to the calling thread, so both conversions stay outside.
    if (onThread)
        std::thread([&] { answer = order(); }).join();
    else
        answer = order();
    return vm::toJava(env, answer);
}

JNIEXPORT jstring ORRIN_NATIVE(Phone_events)(JNIEnv* env, jclass) {
    // Hands over the text and empties it in one step, so the next call tells only of what came
    // after this one.
    return vm::toJava(env, std::exchange(happened, ""));
}

}  // extern "C"
