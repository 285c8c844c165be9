// Where the app's Java side comes in. Its calls arrive on threads of its own; what they mean for
// the game happens on the main thread, in the order in which they came.
#include <memory>

#include "BuildSettings.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"
#include "engine/platform/JavaVm.h"
#include "engine/platform/PlugIns.h"
#include "platform/AlertView.h"
#include "platform/Facebook.h"
#include "platform/JavaClasses.h"
#include "platform/MediationController.h"
#include "start/Game.h"

namespace vm = engine::java::vm;

namespace {

// One delegate for the process; a second load replaces it.
std::unique_ptr<engine::ApplicationDelegate>& application() {
    // Made on the first call and handed out by reference, so that orrin_android_init can replace
    // it.
    static std::unique_ptr<engine::ApplicationDelegate> delegate;
    return delegate;
}

// The call may run after the native method has returned, so it has to own what it uses. A JNIEnv
// or a local reference must not travel in it, as both are bound to the calling thread.
void later(std::function<void()> call) {
    engine::Scheduler::instance().post(std::move(call));
}

void tellAds(void (External::Ad::MediationController::*report)()) {
    // Looks the controller up inside the posted call, and so on the main thread.
    later([report] { (External::Ad::MediationController::getInstance()->*report)(); });
}

}  // namespace

extern "C" {

JNIEXPORT void orrin_android_init(JNIEnv* env) {
    engine::log::debug("main: orrin_android_init");
    application().reset(createGame());
    JavaVM* machine = nullptr;
    if (env->GetJavaVM(&machine) == JNI_OK) engine::plugins::setVirtualMachine(machine);
}

JNIEXPORT jint JNI_OnLoad(JavaVM* machine, void*) {
    engine::java::setVirtualMachine(machine, java_class::deviceInfo());
    // Without an environment no game is made here, yet the version is still returned and the
    // library loads.
    if (const vm::Environment env; env) orrin_android_init(env.get());
    return JNI_VERSION_1_6;
}

// For methods that need the environment to read Java objects; ## drops the comma when no further
// parameters follow.
#define NATIVE(name, ...) JNIEXPORT void ORRIN_NATIVE(name)(JNIEnv * env, jclass, ##__VA_ARGS__)
// Leaves the environment unnamed where it is not used, which avoids a warning.
#define QUIET_NATIVE(name, ...) JNIEXPORT void ORRIN_NATIVE(name)(JNIEnv*, jclass, ##__VA_ARGS__)

QUIET_NATIVE(AlertView_onNegative) {
    later([] { AlertView::onButton(AlertView::Negative); });
}
QUIET_NATIVE(AlertView_onNeutral) {
    later([] { AlertView::onButton(AlertView::Neutral); });
}
QUIET_NATIVE(AlertView_onPositive) {
    later([] { AlertView::onButton(AlertView::Positive); });
}

QUIET_NATIVE(FBLoginWrapper_onFacebookLoggedIn) {
    later([] { External::Facebook::FBLoginWrapper::onFacebookLoggedIn(); });
}

NATIVE(FBLoginWrapper_fetchedUserInfo, jobject user) {
    if (!user) return;
    // The fields are read during the call, while env and user are valid; the posted call gets a
    // copy in plain text.
    engine::ValueMap profile;
    jclass kind = env->GetObjectClass(user);
    for (const char* name : {"id", "email", "name", "gender", "birthday", "location"}) {
        jfieldID field = env->GetFieldID(kind, name, "Ljava/lang/String;");
        // GetFieldID leaves a NoSuchFieldError pending for a missing field, and it must be cleared
        // before the next ordinary JNI call. That name then gets no entry in the profile.
        if (env->ExceptionCheck()) env->ExceptionClear();
        if (!field) continue;
        auto* text = static_cast<jstring>(env->GetObjectField(user, field));
        profile[name] = vm::toText(env, text);
        // Freed in each round, so local references don't pile up until the method returns.
        env->DeleteLocalRef(text);
    }
    env->DeleteLocalRef(kind);
    later([profile] { External::Facebook::FBLoginWrapper::fetchedUserInfo(profile); });
}

// Empty, but the symbol has to exist, or a call from Java would end in an UnsatisfiedLinkError.
QUIET_NATIVE(SystemHandler_JNISystemBridgeFinishRequest) {}

// Videos that pay.
QUIET_NATIVE(TapdaqWrapper_OnRewardVerified, jstring) {
    // The string from Java is not passed on.
    tellAds(&External::Ad::MediationController::onReward);
}
QUIET_NATIVE(TapdaqWrapper_OnRewardFailure) {
    tellAds(&External::Ad::MediationController::onRewardFailure);
}
QUIET_NATIVE(TapdaqWrapper_OnDidLoad) {}
QUIET_NATIVE(TapdaqWrapper_OnStart) {
    tellAds(&External::Ad::MediationController::onStart);
}
QUIET_NATIVE(TapdaqWrapper_OnClose) {
    tellAds(&External::Ad::MediationController::onClose);
}
QUIET_NATIVE(TapdaqWrapper_OnError) {
    tellAds(&External::Ad::MediationController::onError);
}

}  // extern "C"
