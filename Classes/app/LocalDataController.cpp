/*
 * Writes the first values into the device's settings and takes them out again. A marker key
 * decides whether they are due: initalizeLocalData() does nothing while it is true, and
 * resetLocalData() removes it, so that the two in a row start afresh. Both go through the same
 * table of defaults and the same key builders, so a key added there is covered by both.
 */
#include "app/LocalDataController.h"

#include <variant>

#include "app/SettingKeys.h"
#include "data/Tables.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"

namespace settings = engine::settings;

namespace {

struct Default {
    const char* key;
    std::variant<bool, int, const char*> value;
};

// The type of each value picks the settings call in write(): 0 is stored as a number, "0" as text
// and false as a bool. It has to match the getter that later reads the key.
constexpr Default kDefaults[] = {
    {setting::kDisplayFps, false},        {setting::kTutorialComplete, false},
    {setting::kCommitEndUserPlay, false}, {setting::kAuthType, 0},
    {setting::kEcomodeInitState, false},  {setting::kEcomodeState, false},
    {setting::kInitNoticeData, false},    {setting::kLatestPlayedMode, "default.info"},
    {setting::kChallengeCount, 0},        {setting::kLoadSoundFile, false},
    {setting::kLeastPlayDate, "0"},       {setting::kChangeNicknameCooltime, 0},
    {setting::kInitWarpData, false},      {setting::kWarpCount, 1},
    {setting::kWarpCooltime, 0},          {setting::kHeldBuffs, 0},
    {setting::kDebugHolyMode, false},     {setting::kPlayTargetId, 0},
    {setting::kNormalMobCount, 0},        {setting::kEliteMobCount, 0},
    {setting::kStageBossCount, 0},        {setting::kBossModeBossCount, 0},
    {setting::kBossModeEliteCount, 0},    {setting::kUserPlayMaxDamage, "0"},
    {setting::kPlayBeginStage, 1},        {setting::kPlayRecentZone, 1},
    {setting::kPlayRecentStage, 1},
};

void write(const char* key, const std::variant<bool, int, const char*>& value) {
    if (const bool* yes = std::get_if<bool>(&value))
        settings::setBool(key, *yes);
    else if (const int* number = std::get_if<int>(&value))
        settings::setInt(key, *number);
    else
        settings::setText(key, std::get<const char*>(value));
}

constexpr int kWeekdays = 7;

// Weekday 3 gives "saved.daily.mode.formation.3". Writing and removing both build the key here, so
// they cannot drift apart.
std::string formationKey(int weekday) {
    return engine::format(setting::kSavedDailyFormation, weekday);
}
std::string dungeonKey(int weekday) {
    return engine::format(setting::kDailyDungeon, weekday);
}

// Calls with the key of the side notice that each content row can show. Empty until the tables are
// loaded.
template <class Call>
void forEachSideNotice(Call call) {
    // Two rows with the same zone and stage give the same key, so the call has to bear being
    // repeated.
    for (const DB::TGameContentData* content : tables::contents())
        call(engine::format(setting::kSideNoticeSaved, content->Zone, content->Stage));
}

void resetEquippedWeapons() {
    for (const DB::THeroData* hero : tables::heroes())
        settings::setText(engine::format(setting::kHeroEquipWeapon, hero->Id), "11");
}

}  // namespace

void LocalDataController::initalizeLocalData() {
    if (settings::getBool(setting::kFirstRunDone)) return;
    for (const Default& entry : kDefaults) write(entry.key, entry.value);
    for (int weekday = 0; weekday < kWeekdays; ++weekday) {
        settings::setText(formationKey(weekday), "0,0,0");
        settings::setBool(dungeonKey(weekday), false);
    }
    forEachSideNotice([](const std::string& key) { settings::setBool(key, false); });
    resetEquippedWeapons();
    resetDailyData();
    initalizeNoticeData();
    // The marker comes after all the values: if the work ends before this, the next call writes
    // them again from the beginning.
    settings::setBool(setting::kFirstRunDone, true);
    settings::flush();
}

void LocalDataController::resetLocalData() {
    settings::remove(setting::kFirstRunDone);
    for (const Default& entry : kDefaults) settings::remove(entry.key);
    for (int weekday = 0; weekday < kWeekdays; ++weekday) {
        settings::remove(formationKey(weekday));
        settings::remove(dungeonKey(weekday));
    }
    forEachSideNotice([](const std::string& key) { settings::remove(key); });
    // These keys are made of a kind and an id, so they are removed by their common beginning
    // instead of one by one.
    settings::removeAll(setting::kNotices);
    // The weapons are set back to "11" and not removed, and only for heroes that the tables list.
    resetEquippedWeapons();
    resetDailyData();
}

void LocalDataController::welcomeAnother() {
    // Read before the reset, because this key is among the defaults. With 3 stored, the reset
    // removes it, the initialization writes 0, and the last line puts 3 back.
    const int way = settings::getInt(setting::kAuthType);
    resetLocalData();
    initalizeLocalData();
    settings::setInt(setting::kAuthType, way);
}

void LocalDataController::resetDailyData() {
    for (const char* key : {setting::kDailyResetQuest, setting::kDailyResetAttendance,
                            setting::kDailyResetTreasure, setting::kDailyResetDailyDungeon})
        settings::remove(key);
    // resetLocalData() calls this last, so this flush comes after its removals as well.
    settings::flush();
}

void LocalDataController::deleteValueForKey(const std::string& key) {
    settings::remove(key);
}
