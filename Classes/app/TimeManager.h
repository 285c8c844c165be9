#pragma once

#include <cstdint>
#include <ctime>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "data/Singleton.h"

// The server's clock. It keeps the server's time as last told and counts on from there by the
// device's running time, so that the game's day changes when the server's does, whatever the player
// sets on the device. Until the server has told its time, the device's date holds.
//
// All times are epoch seconds (UTC), all spans seconds. Period types: ResetType. Any thread may
// ask.
class TimeManager : public Singleton<TimeManager> {
public:
    // Asks the server for its time, unless it is being asked; the answer arrives later.
    void asyncTimeStamp();
    // Takes the answer: the server's epoch seconds as text. Anything else is ignored.
    bool parseTimeStamp(std::string_view epochSeconds);

    int64_t getUnixTimestamp() const;  // as last told
    int64_t getLocalSeconds() const;   // since then
    int64_t setLocalSeconds();
    int64_t getTimeStamp() const;  // now
    // Of a "%Y-%m-%dT%H:%M:%S" text, read as UTC; a text that is none gives now.
    int64_t getTimeStamp(const std::string& text) const;

    // Whether today is the day that is stored under the key; stores today. So a new day is told
    // once.
    bool isSameAsDateOfGamePlay();
    bool isSameAsDateOfGamePlay(const std::string& key);
    bool isSyncAfterOneHour() const;
    // Once a second while the stage runs: asks for the time each hour, tells a new day.
    void update(float seconds);

    // Up to the last second of the day, the week (Sunday) or the month.
    int64_t getAfterDay(int64_t time) const;
    int64_t getAfterWeek(int64_t time) const;
    int64_t getAfterMonth(int64_t time) const;
    int64_t getAfter(int type) const;              // from now
    bool getAfter(int type, int64_t since) const;  // whether a new period has begun since then
    int64_t getAfter(int64_t start, int duration) const;  // what is left of a cool-down
    bool isShopResetChecker(int type, int64_t since) const;

    int getWeekDay() const;           // in the device's zone, 0 = Sunday
    int64_t getAfterWeekDay() const;  // until it changes
    std::tm getGMT() const;           // now

    std::string getTimeString(int64_t seconds) const;  // hh:mm:ss
    std::string getOneHourCooltimeString(int64_t seconds) const;
    std::string getGlobalCooltimeString() const;  // to midnight
    std::string getGlobalTimeString() const;
    std::string getGlobalDateString() const;
    std::string getGlobalDateTimeString() const;
    std::string getStrGMT() const;
    std::string getStrTimeMin(int64_t seconds) const;
    std::string getAfterString(int64_t seconds) const;              // "3 days left"
    std::string getGlobalAfterTime(const std::string& time) const;  // "3 days ago"

    bool getIsOfflineRewardChecker() const { return isOfflineRewardChecker_; }
    void setIsOfflineRewardChecker(bool is) { isOfflineRewardChecker_ = is; }

private:
    std::string dayKey() const;

    mutable std::mutex lock_;  // the quest table asks for the day while the tables load
    int64_t unixTimestamp_ = 0;
    std::optional<int64_t> syncedAt_;  // the device's running time then, in microseconds
    int64_t checkedDay_ = -1;  // days since 1970: the rest of the day needs no look at the settings
    bool isOfflineRewardChecker_ = false;
    bool isAsking_ = false;
};
