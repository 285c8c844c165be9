#include <limits>
#include <utility>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "data/Tables.h"

// The player's four currencies. Coins and dungeon keys have a second count, of what was gained in
// play since the last report to the server.

namespace {

// Balances end at the largest int instead of turning negative.
int plus(int balance, int amount) {
    const int64_t sum = int64_t{balance} + amount;
    if (sum > std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
    return sum < 0 ? 0 : static_cast<int>(sum);
}

int minus(int balance, int amount) {
    const int64_t rest = int64_t{balance} - amount;
    if (rest > std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
    return rest < 0 ? 0 : static_cast<int>(rest);
}

void save(int id, int number, const std::string& text, const events::Plain& event) {
    tables::setScore(id, number, text);
    events::post(event);
}

void reportWork(int goal, const BigInteger& amount) {
    if (const auto& work = Links::get().questWork) work(goal, amount);
}

}  // namespace

// --- coins ---

void GameController::setCoin(const BigInteger& value) {
    coin_ = value;
    playCoin_ = 0;
}

void GameController::addCoin(const BigInteger& amount) {
    coin_ += amount;
    playCoin_ += amount;
    saveCoin();
    reportWork(quest_goal::kCoins, amount);
}

void GameController::addPlainCoin(const BigInteger& amount) {
    coin_ += amount;
    saveCoin();
    reportWork(quest_goal::kCoins, amount);
}

void GameController::subCoin(const BigInteger& amount) {
    if (coin_ < amount)
        coin_ = 0;
    else
        coin_ -= amount;
    saveCoin();
}

void GameController::resetCoin() {
    playCoin_ = 0;
    saveCoin();
}

void GameController::loadCoin() {
    const DB::TScoreData* row = tables::score(property::kCoin);
    if (!row) return;
    const bool isNumber =
        !row->StrVar.empty() && row->StrVar.find_first_not_of("0123456789") == std::string::npos;
    playCoin_ = isNumber ? BigInteger(row->StrVar) : BigInteger(0);
}

void GameController::saveCoin() {
    save(property::kCoin, 0, (playCoin_ + reported_.coin).to_string(), events::updateCoin);
}

// --- rubies ---

void GameController::setCash(int value) {
    cash_ = value;
}

void GameController::addCash(int amount, int logReason) {
    if (const auto& log = Links::get().sendLog; log && logReason != 0)
        log(static_cast<int>(AnalyticsKind::Credits), logReason, property::kRuby, amount);
    cash_ = plus(cash_, amount);
    saveCash();
}

void GameController::subCash(int amount) {
    cash_ = minus(cash_, amount);
    saveCash();
}

void GameController::loadCash() {
    const DB::TScoreData* row = tables::score(property::kRuby);
    if (!row) return;
    cash_ = row->IntVar;
    events::post(events::updateGem);
}

void GameController::saveCash() {
    save(property::kRuby, cash_, "0", events::updateGem);
}

// --- dungeon keys ---

void GameController::setDungeonKey(int value) {
    dungeonKey_ = value;
    playDungeonKey_ = 0;
}

void GameController::addDungeonKey(int amount) {
    dungeonKey_ = plus(dungeonKey_, amount);
    playDungeonKey_ = plus(playDungeonKey_, amount);
    saveDungeonKey();
    reportWork(quest_goal::kKeys, amount);
}

void GameController::subDungeonKey(int amount) {
    dungeonKey_ = minus(dungeonKey_, amount);
    saveDungeonKey();
}

void GameController::resetDungeonKey() {
    playDungeonKey_ = 0;
    saveDungeonKey();
}

void GameController::loadDungeonKey() {
    if (const DB::TScoreData* row = tables::score(property::kDungeonKey))
        playDungeonKey_ = row->IntVar;
}

void GameController::saveDungeonKey() {
    save(property::kDungeonKey, plus(playDungeonKey_, reported_.key), "0", events::updateKey);
}

// --- reports ---

void GameController::setServerDungeonKey(int value) {
    dungeonKey_ = plus(value, playDungeonKey_);
}

GameController::PlayGains GameController::takePlayGains(bool withKeys) {
    PlayGains gains{std::exchange(playCoin_, 0), withKeys ? std::exchange(playDungeonKey_, 0) : 0};
    reported_.coin += gains.coin;
    reported_.key = plus(reported_.key, gains.key);
    return gains;
}

GameController::PlayGains GameController::takePlayCoin(const BigInteger& most) {
    const PlayGains gains{std::min(playCoin_, most), 0};
    playCoin_ -= gains.coin;
    reported_.coin += gains.coin;
    return gains;
}

void GameController::settlePlayGains(const PlayGains& gains, bool wasTaken) {
    reported_.coin -= gains.coin;
    reported_.key -= gains.key;
    if (!wasTaken) {
        playCoin_ += gains.coin;
        playDungeonKey_ = plus(playDungeonKey_, gains.key);
    }
    saveCoin();
    if (gains.key != 0) saveDungeonKey();
}

// --- build stones ---

void GameController::setBuildStone(int value) {
    buildStone_ = value;
    playBuildStone_ = 0;
}

void GameController::addBuildStone(int amount) {
    buildStone_ = plus(buildStone_, amount);
    saveBuildStone();
}

void GameController::subBuildStone(int amount) {
    buildStone_ = minus(buildStone_, amount);
    saveBuildStone();
}

void GameController::resetBuildStone() {
    playBuildStone_ = 0;
}

void GameController::saveBuildStone() {
    save(property::kBuildStone, buildStone_, "0", events::updateStone);
}

// --- by property id ---

void GameController::setProperty(int id, int value) {
    switch (id) {
        case property::kCoin:
            return setCoin(value);
        case property::kRuby:
            return setCash(value);
        case property::kDungeonKey:
            return setDungeonKey(value);
        case property::kBuildStone:
            return setBuildStone(value);
    }
}

void GameController::setProperty(int id, const BigInteger& value) {
    if (id == property::kCoin)
        setCoin(value);
    else
        setProperty(id, value.to_number());
}

void GameController::setProperty(int id, const std::string& text) {
    setProperty(id, BigInteger(text));
}

void GameController::addProperty(int id, int amount, int logReason) {
    switch (id) {
        case property::kCoin:
            return addCoin(amount);
        case property::kRuby:
            return addCash(amount, logReason);
        case property::kDungeonKey:
            return addDungeonKey(amount);
        case property::kBuildStone:
            return addBuildStone(amount);
    }
}

void GameController::addProperty(int id, const BigInteger& amount, int logReason) {
    if (id == property::kCoin)
        addCoin(amount);
    else
        addProperty(id, amount.to_number(), logReason);
}

void GameController::addProperty(int id, const std::string& text, int logReason) {
    addProperty(id, BigInteger(text), logReason);
}

void GameController::subProperty(int id, int amount) {
    switch (id) {
        case property::kCoin:
            return subCoin(amount);
        case property::kRuby:
            return subCash(amount);
        case property::kDungeonKey:
            return subDungeonKey(amount);
        case property::kBuildStone:
            return subBuildStone(amount);
    }
}

void GameController::subProperty(int id, const BigInteger& amount) {
    if (id == property::kCoin)
        subCoin(amount);
    else
        subProperty(id, amount.to_number());
}

void GameController::resetProperty(int id) {
    switch (id) {
        case property::kCoin:
            return resetCoin();
        case property::kDungeonKey:
            return resetDungeonKey();
        case property::kBuildStone:
            return resetBuildStone();
    }
}

void GameController::loadProperty(int id) {
    switch (id) {
        case property::kCoin:
            return loadCoin();
        case property::kRuby:
            return loadCash();
        case property::kDungeonKey:
            return loadDungeonKey();
        case property::kBuildStone:
            return loadBuildStone();
    }
}

void GameController::saveProperty(int id) {
    switch (id) {
        case property::kCoin:
            return saveCoin();
        case property::kRuby:
            return saveCash();
        case property::kDungeonKey:
            return saveDungeonKey();
        case property::kBuildStone:
            return saveBuildStone();
    }
}

int GameController::getPropertyToInt(int id) const {
    switch (id) {
        case property::kCoin:
            return coin_.to_number();
        case property::kRuby:
            return cash_;
        case property::kDungeonKey:
            return dungeonKey_;
        case property::kBuildStone:
            return buildStone_;
        default:
            return 0;
    }
}

BigInteger GameController::getPropertyToBigInt(int id) const {
    return id == property::kCoin ? coin_ : BigInteger(getPropertyToInt(id));
}

std::string GameController::getPropertyIcon(int id, bool itemStyle) {
    static constexpr const char* kFiles[] = {"icon_coin.png", "icon_ruby.png", "icon_key.png",
                                             "icon_stone.png"};
    if (id == property::kAdvertisement) return "res/dev/ui/common/icon/img/icon_adv.png";
    if (id < property::kCoin || id > property::kBuildStone)
        return "res/dev/ui/common/base/img/img_blank.png";
    return std::string(itemStyle ? "res/dev/ui/item/normal/img/" : "res/dev/ui/common/icon/img/") +
           kFiles[id - property::kCoin];
}

UserStatus UserStatus::getAllProperty() {
    const GameController& game = *GameController::getInstance();
    UserStatus now;
    now.coin = game.getPropertyToBigInt(property::kCoin);
    now.cash = game.getPropertyToInt(property::kRuby);
    now.dungeonKey = game.getPropertyToInt(property::kDungeonKey);
    now.buildStone = game.getPropertyToInt(property::kBuildStone);
    return now;
}
