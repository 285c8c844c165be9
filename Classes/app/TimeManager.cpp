#include "app/TimeManager.h"

#include <charconv>
#include <chrono>
#include <utility>

#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/ServerAddress.h"
#include "app/SettingKeys.h"
#include "data/JsonReader.h"
#include "data/ServerTime.h"
#include "data/Tables.h"
#include "engine/app/Clock.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "engine/net/HttpClient.h"

namespace {

using namespace std::chrono;

constexpr int64_t kDay = 86400;

sys_days dayOf(int64_t time) {
    return floor<days>(sys_seconds(seconds(time)));
}
year_month_day dateOf(int64_t time) {
    return year_month_day(dayOf(time));
}
int64_t secondOfDay(int64_t time) {
    return time - dayOf(time).time_since_epoch().count() * kDay;
}

std::string clockText(int64_t hours, int64_t minutes, int64_t seconds) {
    return engine::format("%02ld:%02ld:%02ld", static_cast<long>(hours), static_cast<long>(minutes),
                          static_cast<long>(seconds));
}

std::string directNumber(const char* id, int64_t number) {
    return engine::fill(directText(id), number);
}

}  // namespace

// --- the server's time ---

void TimeManager::asyncTimeStamp() {
    if (std::exchange(isAsking_, true)) return;
    auto& client = engine::HttpClient::instance();
    client.setTimeouts(10, 30);
    auto* request = engine::HttpRequest::create();
    request->url = GameServer::baseAddress(GameController::getInstance()->getRegionIndex()) +
                   "/Resource.asmx/GetServerTime?targetCode=1";
    request->tag = "TimeManager";
    request->completion = [this](const engine::HttpResponse& response) {
        isAsking_ = false;
        if (!response.succeeded) return;
        const JsonDocument reply(response.body);
        // ["2025-03-07T10:00:00", "1741341600"]
        if (const auto answer = reply.root()["ResponseObject"]; answer.size() >= 2)
            parseTimeStamp(answer[1].text());
    };
    client.send(request);
}

bool TimeManager::parseTimeStamp(std::string_view text) {
    const auto begin = text.find_first_not_of(" \t\r\n");
    if (begin == std::string_view::npos) return false;
    text.remove_prefix(begin + (text[begin] == '+' ? 1 : 0));
    int64_t told = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), told).ec != std::errc())
        return false;
    std::lock_guard guard(lock_);
    unixTimestamp_ = told;
    syncedAt_ = engine::clock::monotonicMicroseconds();
    return true;
}

int64_t TimeManager::getUnixTimestamp() const {
    std::lock_guard guard(lock_);
    return unixTimestamp_;
}

int64_t TimeManager::getLocalSeconds() const {
    std::lock_guard guard(lock_);
    if (!syncedAt_) return engine::clock::epochSeconds();
    return (engine::clock::monotonicMicroseconds() - *syncedAt_) / 1000000;
}

int64_t TimeManager::setLocalSeconds() {
    std::lock_guard guard(lock_);
    syncedAt_ = engine::clock::monotonicMicroseconds();
    return engine::clock::epochSeconds();
}

int64_t TimeManager::getTimeStamp() const {
    std::lock_guard guard(lock_);
    if (!syncedAt_) return engine::clock::epochSeconds();
    return unixTimestamp_ + (engine::clock::monotonicMicroseconds() - *syncedAt_) / 1000000;
}

int64_t TimeManager::getTimeStamp(const std::string& text) const {
    return serverTime::parse(text).value_or(getTimeStamp());
}

// --- days and periods ---

std::string TimeManager::dayKey() const {
    const year_month_day today = dateOf(getTimeStamp());
    return engine::format("%d%02u%02u", static_cast<int>(today.year()) - 1900,
                          static_cast<unsigned>(today.month()), static_cast<unsigned>(today.day()));
}

bool TimeManager::isSameAsDateOfGamePlay() {
    return isSameAsDateOfGamePlay(setting::kLeastPlayDate);
}

bool TimeManager::isSameAsDateOfGamePlay(const std::string& key) {
    const std::string today = dayKey();
    if (engine::settings::getText(key, "0") == today) return true;
    engine::settings::setText(key, today);
    return false;
}

bool TimeManager::isSyncAfterOneHour() const {
    return getLocalSeconds() >= 3600;
}

void TimeManager::update(float) {
    if (isSyncAfterOneHour()) asyncTimeStamp();
    const int64_t today = dayOf(getTimeStamp()).time_since_epoch().count();
    if (std::exchange(checkedDay_, today) == today) return;
    if (!isSameAsDateOfGamePlay()) events::post(events::changeGamePlayDate);
}

int64_t TimeManager::getAfterDay(int64_t time) const {
    return kDay - 1 - secondOfDay(time);
}

int64_t TimeManager::getAfterWeek(int64_t time) const {
    const unsigned day = weekday(dayOf(time)).c_encoding();
    return getAfterDay(time) + (day == 0 ? 0 : 7 - day) * kDay;
}

int64_t TimeManager::getAfterMonth(int64_t time) const {
    const year_month_day date = dateOf(time);
    const DB::TCalenderData* row =
        tables::month(static_cast<int>(date.year()) - 1900,
                      static_cast<int>(static_cast<unsigned>(date.month())) - 1);
    const unsigned length =
        row ? static_cast<unsigned>(row->Days)
            : static_cast<unsigned>(
                  year_month_day_last(date.year(), month_day_last(date.month())).day());
    return getAfterDay(time) + (int64_t{length} - static_cast<unsigned>(date.day())) * kDay;
}

int64_t TimeManager::getAfter(int type) const {
    switch (static_cast<ResetType>(type)) {
        case ResetType::Day:
            return getAfterDay(getTimeStamp());
        case ResetType::Week:
            return getAfterWeek(getTimeStamp());
        case ResetType::Month:
            return getAfterMonth(getTimeStamp());
        default:
            return 0;
    }
}

bool TimeManager::getAfter(int type, int64_t since) const {
    const bool isPeriod =
        type >= static_cast<int>(ResetType::Day) && type <= static_cast<int>(ResetType::Month);
    return !isPeriod || isShopResetChecker(type, since);
}

int64_t TimeManager::getAfter(int64_t start, int duration) const {
    // Begun while the clock was ahead. Two clocks may differ a little.
    const int64_t left = start + duration - getTimeStamp();
    return left > duration + 60 ? 0 : left;
}

bool TimeManager::isShopResetChecker(int type, int64_t since) const {
    const int64_t now = getTimeStamp();
    switch (static_cast<ResetType>(type)) {
        case ResetType::Day:
            return dayOf(now) != dayOf(since);
        case ResetType::Week: {
            const unsigned day = weekday(dayOf(since)).iso_encoding();  // 1 Monday to 7 Sunday
            return dayOf(now) >= dayOf(since) + days(8 - day);
        }
        case ResetType::Month: {
            const year_month_day today = dateOf(now), then = dateOf(since);
            return today.year() != then.year() || today.month() != then.month();
        }
        default:
            return false;
    }
}

int TimeManager::getWeekDay() const {
    return static_cast<int>(
        weekday(dayOf(getTimeStamp() + engine::clock::zoneOffsetSeconds())).c_encoding());
}

int64_t TimeManager::getAfterWeekDay() const {
    return getAfterDay(getTimeStamp() + engine::clock::zoneOffsetSeconds()) + 1;
}

std::tm TimeManager::getGMT() const {
    const std::time_t now = getTimeStamp();
    std::tm parts{};
    gmtime_r(&now, &parts);
    return parts;
}

// --- texts ---

std::string TimeManager::getTimeString(int64_t s) const {
    return clockText(s / 3600, s % 3600 / 60, s % 60);
}

std::string TimeManager::getOneHourCooltimeString(int64_t s) const {
    return clockText(s / 3600, 59 - s % 3600 / 60, 59 - s % 60);
}

std::string TimeManager::getGlobalCooltimeString() const {
    return getTimeString(getAfterDay(getTimeStamp()));
}

std::string TimeManager::getGlobalTimeString() const {
    return getTimeString(secondOfDay(getTimeStamp()));
}

std::string TimeManager::getGlobalDateString() const {
    const std::tm now = getGMT();
    return engine::format("%d/%d/%d", now.tm_year + 1900, now.tm_mon + 1, now.tm_mday);
}

std::string TimeManager::getGlobalDateTimeString() const {
    return getGlobalDateString() + " " + getGlobalTimeString();
}

std::string TimeManager::getStrGMT() const {
    const std::tm now = getGMT();
    return clockText(23 - now.tm_hour, 59 - now.tm_min, 59 - now.tm_sec);
}

std::string TimeManager::getStrTimeMin(int64_t s) const {
    return engine::format("%ldm", static_cast<long>(s / 60));
}

std::string TimeManager::getAfterString(int64_t s) const {
    if (s >= kDay) return directNumber("data_0073_03", s / kDay);
    if (s >= 3600) return directNumber("data_0073_04", s / 3600);
    return directNumber("data_0073_05", s > 60 ? s / 60 : 1);
}

std::string TimeManager::getGlobalAfterTime(const std::string& time) const {
    const int64_t passed = getTimeStamp() - getTimeStamp(time);
    if (passed < 3600) return directNumber("data_0073_02", passed / 60);
    if (passed < kDay) return directNumber("data_0073_01", passed / 3600);
    return directNumber("data_0073", passed / kDay);
}
