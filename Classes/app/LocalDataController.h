#pragma once

#include <string>

#include "data/Singleton.h"

// What the device remembers for the player: writes the first values once for each installation, and
// forgets them when the player signs out or starts anew.
class LocalDataController : public Singleton<LocalDataController> {
public:
    void initalizeLocalData();
    void resetLocalData();
    // Another player has logged in. The way he came stays.
    void welcomeAnother();
    // The features that begin anew each day will take the next look as a new day.
    void resetDailyData();
    void deleteValueForKey(const std::string& key);
    void initalizeNoticeData() {}
};
