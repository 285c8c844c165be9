#pragma once

#include <string>

// What the device says about itself. A missing answer is "" or 0.
class DeviceInfo {
public:
    // Never empty: a device that gives no id of its own gets one that is kept with the player's
    // data, so that no two of them share an account.
    static std::string getUUID();
    static std::string getSystemVersion();
    static std::string getDeviceModel();
    static std::string getDeviceName();
    static int getFreeDiskSpace();  // megabytes
    static int getTotalDiskSpace();
    static int getBusyDiskSpace();
    // Whether the screen stays lit while nobody touches it.
    static void setKeepScreenOn(bool on);
};

// The device's network.
class Connectivity {
public:
    static bool isConnectedToInternet();  // a device that cannot tell counts as offline
    static bool isConnectionTypeFast();
    static bool isConnectionTypeMobile();
};
