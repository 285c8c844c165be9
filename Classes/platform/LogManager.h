#pragma once

#include <string>

#include "data/Singleton.h"

// What the player does, for the analytics: level reached (1), video watched (2), tutorial ended
// (3), rubies gained (4), screen opened (5). Other kinds are ignored.
class LogManager : public Singleton<LogManager> {
public:
    virtual ~LogManager() = default;

    void sendLog(int type, int category, int item, int value);
    void sendLog(int type, int category, int item) { sendLog(type, category, item, -1); }
    void sendLog(int type, int value) { sendLog(type, -1, -1, value); }
    void sendLog(int type) { sendLog(type, -1, -1, -1); }

    void achievedLevelEvent(int type, int value);
    void adViewEvent(int type);
    void completeTutorial(int type, int value);  // 1 finished, 2 skipped
    void spentCreditsEvent(int type, int category, int item, int value);
    void viewContentEvent(int type, int category, int item);
};

namespace External::Firebase {

// Events by name, sent at once.
class Analytics {
public:
    static void logEvent(const std::string& name);
    static const char* getVersion() { return "1.0"; }
    static void setUserProperty(const std::string&, const std::string&) {}
    static void setUserID(const std::string&) {}
    static void setScreenName(const std::string&, const std::string&) {}
};

class RemoteConfig {
public:
    static const char* getVersion() { return "1.0"; }
};

}  // namespace External::Firebase
