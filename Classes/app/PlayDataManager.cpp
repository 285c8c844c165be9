/*
 * Keeps stage, zone and last stage in memory under a lock and copies them to the score table,
 * while the values of the play under way go straight to the device's settings. The save functions
 * read through the getters, so what is stored is never the 0 that stands for "not set". A step to
 * the next stage also runs checkLastStage(), which may raise the last stage and post a notice. The
 * mutex is not recursive, so each function gives it up before calling another that takes it.
 */
#include "app/PlayDataManager.h"

#include <algorithm>

#include "app/Events.h"
#include "app/Ids.h"
#include "app/SettingKeys.h"
#include "data/Tables.h"
#include "engine/files/Settings.h"

namespace settings = engine::settings;

namespace {

// The current stage goes up to 100, but the last stage stops at 99: at stage 100, checkLastStage()
// compares and stores 99.
constexpr int kLastOfZone = 100, kFurthest = 99;

struct Kind {
    unsigned bit;
    const char* key;
};
constexpr Kind kStageKinds[] = {{0x10, setting::kNormalMobCount},
                                {0x20, setting::kEliteMobCount},
                                {0x40, setting::kStageBossCount}};
// 0x20 is in both tables under different keys, so the two modes count separately.
constexpr Kind kBossModeKinds[] = {{0x80, setting::kBossModeBossCount},
                                   {0x20, setting::kBossModeEliteCount}};

// The count of the first kind whose bit is set.
template <std::size_t kCount>
const char* countKey(const Kind (&kinds)[kCount], unsigned classType) {
    // The order of the table decides when several bits are set: 0x30 holds 0x10 and 0x20 and
    // counts as the first, kNormalMobCount. Without a match the result is null, which the callers
    // have to expect.
    for (const Kind& kind : kinds)
        if (classType & kind.bit) return kind.key;
    return nullptr;
}

}  // namespace

// Only the stage is read from the score table here. The zone stays at 1 until loadZone() or a
// setter runs.
void PlayDataManager::onMade() {
    resetMaxDamage();
    loadStage();
}

// --- progress ---

int PlayDataManager::getCurrentStage() const {
    std::lock_guard guard(lock_);
    return stage_ == 0 ? 1 : stage_;
}
int PlayDataManager::getCurrentZone() const {
    std::lock_guard guard(lock_);
    return zone_ == 0 ? 1 : zone_;
}
int PlayDataManager::getLastStage() const {
    std::lock_guard guard(lock_);
    // lastStage_ begins at 0, which is given out as 1.
    return lastStage_ == 0 ? 1 : lastStage_;
}
int PlayDataManager::getCurrentZoneID() const {
    std::lock_guard guard(lock_);
    return zoneId_;
}
void PlayDataManager::setCurrentZoneID(int id) {
    std::lock_guard guard(lock_);
    zoneId_ = id;
}

// Takes the stage as it is, so the caller keeps it within 1 to 100. Unlike incCurrentStage(), it
// leaves the last stage alone.
void PlayDataManager::setCurrentStage(int stage) {
    {
        std::lock_guard guard(lock_);
        stage_ = stage;
    }
    saveStage();
}

// Changes memory only; the score table keeps the old stage until saveStage() runs.
void PlayDataManager::resetCurrentStage() {
    std::lock_guard guard(lock_);
    stage_ = 1;
}

void PlayDataManager::incCurrentStage() {
    {
        std::lock_guard guard(lock_);
        // An unset 0 counts as 1 and becomes 2, 99 becomes 100, and 100 stays.
        stage_ = std::min(std::max(stage_, 1) + 1, kLastOfZone);
    }
    checkLastStage();
    saveStage();
}

void PlayDataManager::setCurrentZone(int zone) {
    std::lock_guard guard(lock_);
    zone_ = zone;
}

void PlayDataManager::incCurrentZone() {
    {
        std::lock_guard guard(lock_);
        zone_ = std::min(std::max(zone_, 1) + 1, kLastZone);
    }
    const DB::TZoneData* zone = tables::zone(getCurrentZone());
    // The id follows from the new zone number and is 0 when the tables have no such zone.
    setCurrentZoneID(zone ? zone->Id : 0);
    // This runs checkLastStage() at once, so the current stage has to be reset beforehand: if it
    // were still 100, the last stage would go straight up to 99.
    setLastStage(1);
    saveZone();
}

// The score table hears of this only if checkLastStage() raises the value. With current stage 10,
// a last stage of 50 stays in memory until saveLastStage() runs.
void PlayDataManager::setLastStage(int stage) {
    {
        std::lock_guard guard(lock_);
        lastStage_ = std::clamp(stage, 1, kFurthest);
    }
    checkLastStage();
}

// With last stage 5 and current stage 8, the last stage becomes 8, is saved, and the notice is
// posted. With both at 1 the notice is posted without saving; otherwise nothing happens.
void PlayDataManager::checkLastStage() {
    const int last = getLastStage(), current = std::min(getCurrentStage(), kFurthest);
    if (last < current) {
        {
            std::lock_guard guard(lock_);
            lastStage_ = current;
        }
        saveLastStage();
        events::post(events::contentNotice);
    } else if (last == 1 && current == 1) {
        events::post(events::contentNotice);
    }
}

void PlayDataManager::saveStage() {
    tables::setScore(score_row::kStage, getCurrentStage());
}
void PlayDataManager::saveZone() {
    tables::setScore(score_row::kZone, getCurrentZone());
}
void PlayDataManager::saveLastStage() {
    tables::setScore(score_row::kLastStage, getLastStage());
}

void PlayDataManager::loadStage() {
    const DB::TScoreData* row = tables::score(score_row::kStage);
    if (!row) return;
    // Until the tutorial is complete the stored stage does not count: a row with 37 gives stage 1,
    // and setCurrentStage() writes that 1 back to the table.
    const bool counts = settings::getBool(setting::kTutorialComplete) && row->IntVar != 0;
    setCurrentStage(counts ? row->IntVar : 1);
}

void PlayDataManager::loadZone() {
    // A stored 0 is taken over and read as 1 by getCurrentZone(). The zone's id is not set here.
    if (const DB::TScoreData* row = tables::score(score_row::kZone)) setCurrentZone(row->IntVar);
}

// --- the play section ---

int PlayDataManager::getStagePlayID() const {
    return settings::getInt(setting::kPlayTargetId, 0);
}
void PlayDataManager::setStagePlayID(int id) {
    settings::setInt(setting::kPlayTargetId, id);
}
int PlayDataManager::getBeginStage() const {
    return std::clamp(settings::getInt(setting::kPlayBeginStage, 1), 1, kLastOfZone);
}
void PlayDataManager::setBeginStage(int stage) {
    settings::setInt(setting::kPlayBeginStage, stage);
}
int PlayDataManager::getRecentZoneNum() const {
    return settings::getInt(setting::kPlayRecentZone, 1);
}
void PlayDataManager::setRecentZoneNum(int zone) {
    settings::setInt(setting::kPlayRecentZone, zone);
}
int PlayDataManager::getRecentStageNum() const {
    // Unlike the begin stage, this one lets 0 through.
    return std::clamp(settings::getInt(setting::kPlayRecentStage, 1), 0, kLastOfZone);
}
void PlayDataManager::setRecentStageNum(int stage) {
    settings::setInt(setting::kPlayRecentStage, stage);
}

BigInteger PlayDataManager::getMaxDamage() const {
    return BigInteger(settings::getText(setting::kUserPlayMaxDamage, "0"));
}
// Stores without comparing, so a smaller value replaces a larger one. It is kept as text because
// it can exceed an int.
void PlayDataManager::setMaxDamage(const BigInteger& damage) {
    settings::setText(setting::kUserPlayMaxDamage, damage.to_string(), settings::Written::Later);
}

int PlayDataManager::getMonsterScore(unsigned classType) const {
    const char* key = countKey(kStageKinds, classType);
    return key ? settings::getInt(key) : 0;
}
void PlayDataManager::addMonsterScore(unsigned classType, int count) {
    if (const char* key = countKey(kStageKinds, classType))
        settings::setInt(key, settings::getInt(key) + count, settings::Written::Later);
}
void PlayDataManager::resetMonsterScore() {
    for (const Kind& kind : kStageKinds) settings::setInt(kind.key, 0);
}

int PlayDataManager::getBossModeMonsterScore(unsigned classType) const {
    const char* key = countKey(kBossModeKinds, classType);
    return key ? settings::getInt(key) : 0;
}
void PlayDataManager::addBossModeMonsterScore(unsigned classType, int count) {
    // Only the two kinds as such count, no combination.
    if (classType != 0x80 && classType != 0x20) return;
    // Never null here, as both values that pass the check above are in the table.
    const char* key = countKey(kBossModeKinds, classType);
    settings::setInt(key, settings::getInt(key) + count);
}
void PlayDataManager::resetBossModeMonsterScore() {
    for (const Kind& kind : kBossModeKinds) settings::setInt(kind.key, 0);
}
