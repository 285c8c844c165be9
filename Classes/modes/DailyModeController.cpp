/*
 * Keeps the party for each weekday in the settings and leads a level of the daily dungeon from the
 * request to the reward. join() enters the battle after the server has taken the request;
 * findBattle() then supplies the level, and reportWin() notes whether there is something for
 * showRewardPopup().
 */
#include "modes/DailyModeController.h"

#include <cstdlib>

#include "app/SettingKeys.h"
#include "data/DataHelper.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "modes/RewardBands.h"
#include "net/ServerManager.h"

// "10100001,0,10100003,"
std::vector<int> DailyModeController::party(int weekday) {
    std::vector<int> heroes;
    // Nothing saved reads as three empty places. The piece after the last comma is dropped, but a
    // 0 is kept, since a hero's place in the list is his place in the party.
    for (const std::string& id : DB::deserialize_array(engine::settings::getText(
             engine::format(setting::kSavedDailyFormation, weekday), "0,0,0")))
        if (!id.empty()) heroes.push_back(std::atoi(id.c_str()));
    return heroes;
}

void DailyModeController::setParty(int weekday, const std::vector<int>& heroes) {
    std::string text;
    for (const int hero : heroes) text += std::to_string(hero) + ",";
    engine::settings::setText(engine::format(setting::kSavedDailyFormation, weekday), text);
    engine::settings::flush();
}

void DailyModeController::join(int level, Answer done) {
    DB::DailyDungeonData::get()->beginPlay(
        level, 1, whenTaken(std::move(done), [level] { enter(kDaysDungeon, level); }));
}

void DailyModeController::findBattle(int id, Found found) {
    // An unknown id may leave null here, and the caller gets the same pointer.
    level_ = DB::DailyDungeonData::get()->level(id);
    found(level_);
}

void DailyModeController::reportWin(float seconds, std::function<void()> done) {
    DB::DailyDungeonData::get()->endPlay(static_cast<int>(seconds), 1, [this, done](int code) {
        // `done` follows whatever the answer is; only a report that was taken leaves a reward to
        // show.
        hasWon_ = ServerManager::isTaken(code);
        done();
    });
}

void DailyModeController::showRewardPopup() {
    if (std::exchange(hasWon_, false)) openPopup<SimpleRewardDailyDungeon>();
}
