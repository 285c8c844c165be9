#include "modes/EventModeManager.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/Ledger.h"
#include "battle/CoinController.h"
#include "engine/base/Text.h"
#include "net/ServerManager.h"
#include "tables/DungeonData.h"

namespace {

constexpr int kQuarters = 4;
constexpr int kCaught = 1, kAtOnce = 2;

// None for one that this game doesn't know yet.
TreasureKind kindOf(const DB::TEventDungeonData* dungeon) {
    const int kind = dungeon ? dungeon->DungeonType : 0;
    return kind >= 1 && kind <= 3 ? TreasureKind(kind) : TreasureKind::None;
}

}  // namespace

void EventModeManager::setDungeonLvData(DB::TEventDungeonLevelData* level) {
    level_ = level;
    if (level)
        limit_ = level->QuantityOnce == 0 ? 0 : level->QuantityLimit * 1000 / level->QuantityOnce;
}

void EventModeManager::monsterKill() {
    if (isLimit()) return;
    ++kills_;
    if (kindOf(dungeon_) != TreasureKind::Coin) return;
    const float percent = static_cast<float>(kills_) / static_cast<float>(limit_) * 100;
    if (static_cast<int>(percent) < 100 / kQuarters * (quarters_ + 1)) return;
    ++quarters_;
    events::post(events::eventAnimationCoin,
                 {{"animation", engine::format("dg_coin_%02d", quarters_)}});
}

void EventModeManager::addDungeonStone(int amount) {
    if (isLimit()) return;
    ++kills_;
    goods_ += amount;
}

void EventModeManager::setPlayTime(float remaining) {
    if (level_) seconds_ = static_cast<float>(level_->TimeLimit) - remaining;
}

void EventModeManager::reset() {
    dungeon_ = nullptr;
    level_ = nullptr;
    isPlaying_ = false;
    semiReset();
    limit_ = 0;
}

void EventModeManager::semiReset() {
    seconds_ = 0;
    kills_ = quarters_ = goods_ = 0;
    coins_ = 0;
    setDungeonLvData(level_);
}

// --- with the server ---

void EventModeManager::beginEventMode(Done done) {
    if (!level_ || kindOf(dungeon_) == TreasureKind::None) return done(-1);
    events::post(events::showIndicator);
    DB::DungeonData::get()->beginPlay(level_->DungeonID, level_->Id,
                                      [this, done = std::move(done)](int code) {
                                          if (code == 0) {  // it begins clean
                                              setStartMode(false);
                                              semiReset();
                                          }
                                          if (done) done(code);
                                          events::post(events::closeIndicator);
                                      });
}

void EventModeManager::enterField() {
    static constexpr const char* kTypes[] = {"", "coin", "ruby", "stone"};
    const int kind = static_cast<int>(kindOf(getInstance()->dungeon_));
    events::post(events::playMode, {{"play.mode", "EventMode"}, {"battle.type", kTypes[kind]}});
}

void EventModeManager::endEventMode(Done done, int playResult, int endValue, int stageCount) {
    if (!level_) return;
    const Ledger::Together together;
    if (playResult != 0 && coins_ > 0) {
        const bool isDoubled = playResult == kCaught && isLimit();
        GameController::getInstance()->addCoin(isDoubled ? coins_ * 2 : coins_);
    }
    const DB::DungeonData::Result result{.dungeon = level_->DungeonID,
                                         .level = level_->Id,
                                         .time = static_cast<int>(seconds_),
                                         .result = playResult,
                                         .endValue = endValue,
                                         .stages = stageCount};
    DB::DungeonData::get()->endPlay(result, [this, playResult, done = std::move(done)](int code) {
        if (ServerManager::isAnswered(code) && !ServerManager::isTaken(code)) refused(playResult);
        if (done) done(code);
    });
}

// Rubies and stones don't come. Coins that were caught stay, and wait for the next report; those of
// a run that was done at once have not been paid for.
void EventModeManager::refused(int playResult) {
    goods_ = 0;
    if (playResult == kAtOnce && coins_ > 0) GameController::getInstance()->addCoin(0 - coins_);
}

void EventModeManager::quickEventMode(Done done) {
    if (!level_) return done(-1);
    events::post(events::showIndicator);  // also while the coins are looked up
    const Done leave = [done = std::move(done)](int code) {
        done(code);
        events::post(events::closeIndicator);
    };
    const auto finish = [this, leave](const BigInteger& coins) {
        beginEventMode([this, leave, coins](int code) {
            if (code != 0 || !level_) return leave(code);
            const TreasureKind kind = kindOf(dungeon_);
            if (kind == TreasureKind::Coin)
                addDungeonCoin(coins * level_->QuantityMax);
            else
                addDungeonCash(level_->QuantityMax);
            setMonsterKill(kind == TreasureKind::Stone ? level_->QuantityLimit : limit_);
            endEventMode(leave, kAtOnce, 1, 2);
        });
    };
    if (kindOf(dungeon_) == TreasureKind::Coin)
        callbackEventModeDropCoin(finish);
    else
        finish(0);
}

void EventModeManager::callbackEventModeDropCoin(std::function<void(const BigInteger&)> done) {
    if (done) CoinController::getDropCoin(std::move(done), false);
}
