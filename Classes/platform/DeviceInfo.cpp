#include "platform/DeviceInfo.h"

#include <random>

#include "app/SettingKeys.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "engine/platform/JavaBridge.h"
#include "platform/JavaClasses.h"

namespace java = engine::java;

namespace {

std::string textOf(const char* method) {
    return java::callText(java_class::deviceInfo(), method);
}
int spaceOf(const char* method) {
    return java::callInt(java_class::deviceInfo(), method, {true});
}

// A random id in the usual form. It names an account, so it comes from the system's own randomness.
std::string makeId() {
    std::random_device random;
    uint32_t part[4];
    for (uint32_t& word : part) word = random();
    return engine::format("%08x-%04x-4%03x-%04x-%04x%08x", part[0], part[1] >> 16, part[1] & 0xfff,
                          0x8000 | (part[2] >> 16 & 0x3fff), part[2] & 0xffff, part[3]);
}

}  // namespace

std::string DeviceInfo::getUUID() {
    const std::string id = textOf("getUUID");
    const std::string known = engine::settings::getText(setting::kOwnDeviceId);
    if (id.empty() && !known.empty()) return known;
    const std::string own = id.empty() ? makeId() : id;
    if (own != known) {
        engine::settings::setText(setting::kOwnDeviceId, own);
        engine::settings::flush();
    }
    return own;
}

std::string DeviceInfo::getSystemVersion() {
    return textOf("getSystemVersion");
}
std::string DeviceInfo::getDeviceModel() {
    return textOf("getDeviceModel");
}
std::string DeviceInfo::getDeviceName() {
    return textOf("getDeviceName");
}
int DeviceInfo::getFreeDiskSpace() {
    return spaceOf("freeSpace");
}
int DeviceInfo::getTotalDiskSpace() {
    return spaceOf("totalSpace");
}
int DeviceInfo::getBusyDiskSpace() {
    return spaceOf("busySpace");
}
void DeviceInfo::setKeepScreenOn(bool on) {
    // Not a list: there GCC takes the argument for an unset text.
    const std::vector<java::Argument> arguments(1, on);
    java::callVoid(java_class::deviceInfo(), "setKeepScreenOn", arguments);
}

bool Connectivity::isConnectedToInternet() {
    return java::callBool(java_class::connectivity(), "isConnectedToInternet");
}
bool Connectivity::isConnectionTypeFast() {
    return java::callBool(java_class::connectivity(), "isConnectionTypeFast");
}
bool Connectivity::isConnectionTypeMobile() {
    return java::callBool(java_class::connectivity(), "isConnectionTypeMobile");
}
