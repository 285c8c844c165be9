// Lets the Java program see what its calls do in the game.
#include "BuildSettings.h"
#include "app/Events.h"
#include "engine/app/Scheduler.h"
#include "engine/platform/JavaVm.h"
#include "platform/AlertView.h"
#include "platform/DeviceInfo.h"

namespace vm = engine::java::vm;

namespace {

std::string& posted() {
    static std::string codes;
    static const bool isListening = [] {
        events::hearAlways(events::alertViewNotification, events::kAfterNodes,
                           [](int* code) { codes += std::to_string(*code) + " "; });
        return true;
    }();
    (void)isListening;
    return codes;
}

}  // namespace

extern "C" {

JNIEXPORT jstring ORRIN_NATIVE(Phone_deviceModel)(JNIEnv* env, jclass) {
    posted();
    return vm::toJava(env, DeviceInfo::getDeviceModel());
}
JNIEXPORT jboolean ORRIN_NATIVE(Phone_isOnline)(JNIEnv*, jclass) {
    return Connectivity::isConnectedToInternet() && !Connectivity::isConnectionTypeFast();
}
JNIEXPORT jboolean ORRIN_NATIVE(Phone_survivesAnException)(JNIEnv*, jclass) {
    return DeviceInfo::getDeviceName().empty();
}
JNIEXPORT void ORRIN_NATIVE(Phone_showAlert)(JNIEnv*, jclass) {
    AlertView* alert = AlertView::create();
    alert->setTitle("title");
    alert->setPositive("yes");
    alert->show();
}
JNIEXPORT void ORRIN_NATIVE(Phone_frames)(JNIEnv*, jclass, jint count) {
    for (; count > 0; --count) engine::Scheduler::instance().advance(0.02f);
}
JNIEXPORT jstring ORRIN_NATIVE(Phone_events)(JNIEnv* env, jclass) {
    return vm::toJava(env, std::exchange(posted(), ""));
}

}  // extern "C"
