/*
 * Leads a chosen boss battle from the request to the reward. join() enters the lair once the
 * server has taken the request, and the battle later calls reportWin(); instanceJoin() goes
 * straight from the accepted request to the report. Both meet in end(), which counts scores and
 * quests and sends the report. Its answer sets hasWon_, which showRewardPopup() uses up.
 */
#include "modes/BossModeController.h"

#include <algorithm>

#include "app/Events.h"
#include "app/PlayDataManager.h"
#include "battle/GameObject.h"
#include "modes/RewardBands.h"
#include "net/ServerManager.h"
#include "quests/QuestManager.h"

namespace {

// What the report of a battle says of its length: played, or done at once.
enum Stages { Played = 1, AtOnce = 2 };

}  // namespace

void BossModeController::setBossDungeonData(const DB::TBossBattleData& battle) {
    battle_ = DB::TBossBattleData(battle);  // perhaps the one that is held
    // The time to beat is that of the earlier win, or the whole battle time before one. It is at
    // least 1.
    bestTime_ = std::max(1, battle_.Clear ? battle_.ClearTime : battle_.BattleTime);
}

void BossModeController::begin(int count, Answer done, std::function<void()> go) {
    beginCount_ = count;
    DB::BossModeData::get()->beginPlay(battle_.ID, count,
                                       whenTaken(std::move(done), std::move(go)));
}

void BossModeController::join(Answer done) {
    begin(1, std::move(done), [this] { enter(kLair, battle_.ID); });
}

void BossModeController::instanceJoin(int count, Answer done) {
    // `done` is called once on either way: a refusal is passed on here, while an acceptance stays
    // silent until the report has been answered.
    begin(
        count,
        [done](bool accepted) {
            if (!accepted && done) done(false);
        },
        [this, done] {
            events::post(events::showIndicator);
            end(AtOnce, [this, done](bool) {
                events::post(events::closeIndicator);
                if (done) done(hasWon_);
            });
        });
}

void BossModeController::findBattle(int id, Found found) {
    DB::BossModeData::loadBattle(id, [this, found](const DB::TBossBattleData& battle) {
        // ID 0 means that nothing was found; the held battle then stays as it is. Otherwise the
        // caller gets a pointer to the member, whose contents change with the next battle set.
        if (battle.ID != 0) setBossDungeonData(battle);
        found(battle.ID != 0 ? &battle_ : nullptr);
    });
}

void BossModeController::reportWin(float seconds, std::function<void()> done) {
    // Fractions are cut, with 1 as the least: 42.9 gives 42, and 0.6 gives 1.
    const int whole = std::max(1, static_cast<int>(seconds));
    bestTime_ = std::min(bestTime_, whole);
    // The id is captured because another battle may be held by the time the answer comes.
    end(Played, [id = battle_.ID, whole, done = std::move(done)](bool told) {
        if (told) DB::BossModeData::get()->saveClear(id, whole);
        done();
    });
}

// However many battles were done at once, they count as one.
void BossModeController::end(int stages, std::function<void(bool)> done) {
    PlayDataManager* const record = PlayDataManager::getInstance();
    record->addBossModeMonsterScore(class_type::kModeBoss);
    record->addBossModeMonsterScore(class_type::kElite, battle_.EliteQuantity);
    QuestManager* const quests = QuestManager::getInstance();
    quests->work(quest_goal::kEliteKills, battle_.EliteQuantity);
    quests->work(quest_goal::kBosses, 1);
    quests->work(quest_goal::kBossBattles, 1);
    // Noted before the reset below, so that a refused report can give them back. They are added,
    // not set, which keeps what was counted in the meantime.
    const int bosses = record->getBossModeMonsterScore(class_type::kModeBoss),
              elites = record->getBossModeMonsterScore(class_type::kElite);
    DB::BossModeData::get()->endPlay(
        {bestTime_, 1, beginCount_, stages},
        [this, record, bosses, elites, done = std::move(done)](int code) {
            // Three outcomes: taken means won and told; no answer means told, but nothing to show
            // yet; refused means neither, and the scores return.
            hasWon_ = ServerManager::isTaken(code);
            // Without an answer it is kept, and leaves again. Refused, it has told nothing.
            const bool isTold = hasWon_ || !ServerManager::isAnswered(code);
            if (!isTold) {
                record->addBossModeMonsterScore(class_type::kModeBoss, bosses);
                record->addBossModeMonsterScore(class_type::kElite, elites);
            }
            done(isTold);
        });
    record->resetBossModeMonsterScore();  // the report is written down, and outlives a kill
}

void BossModeController::showRewardPopup() {
    if (std::exchange(hasWon_, false)) openPopup<SimpleRewardBossLayer>();
}
