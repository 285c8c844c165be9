/*
 * Keeps the balances in two places: the ledger holds the amounts, and `balances_` holds the copies
 * that the getters read. A change goes into the ledger first; then `saveProperty` renews the copy
 * through `refresh`, writes the table row of a currency the game doesn't count, and posts its
 * event. `setProperty` stops after the renewal, so its caller posts the event where one is wanted.
 * Ids are checked against the currency table before they index `balances_`.
 */
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ledger.h"
#include "app/Links.h"
#include "data/Tables.h"

// The player's four currencies. Of coins and dungeon keys the game itself counts what comes in, and
// reports it; rubies and build stones are the server's.

namespace {

struct Currency {
    int id;
    const events::Plain& changed;
    int goal;        // the quest that counts what comes in; 0 = none
    bool isCounted;  // by the game
    const char* icon;
};
// The rows must stand in the order of the property ids, without gaps: `currency` and `balances_`
// both use the id minus `kCoin` as their index.
constexpr Currency kCurrencies[] = {
    {property::kCoin, events::updateCoin, quest_goal::kCoins, true, "icon_coin.png"},
    {property::kRuby, events::updateGem, 0, false, "icon_ruby.png"},
    {property::kDungeonKey, events::updateKey, quest_goal::kKeys, true, "icon_key.png"},
    {property::kBuildStone, events::updateStone, 0, false, "icon_stone.png"}};

// Doubles as the check for a valid id: null means that it is none of the four.
const Currency* currency(int id) {
    return id < property::kCoin || id > property::kBuildStone ? nullptr
                                                              : &kCurrencies[id - property::kCoin];
}

// Balances never turn negative, and only coins outgrow an int.
BigInteger held(int id, const BigInteger& amount) {
    // This limits the copy alone: at -5 in the ledger the getters give 0, while the ledger keeps
    // its -5.
    if (amount < 0) return 0;
    return id == property::kCoin ? amount : BigInteger(amount.to_number());
}

}  // namespace

// Checks nothing, so the id must have passed `currency` or be a constant. The reference shows
// later changes too.
const BigInteger& GameController::balance(int id) const {
    return balances_[id - property::kCoin];
}

void GameController::setProperty(int id, const BigInteger& value) {
    if (!currency(id)) return;
    Ledger::getInstance()->setBooked(id, value);
    refresh(id);
}

void GameController::addProperty(int id, const BigInteger& amount, int logReason) {
    const Currency* kind = currency(id);
    if (!kind) return;
    if (const auto& log = Links::get().sendLog; log && id == property::kRuby && logReason != 0)
        log(static_cast<int>(AnalyticsKind::Credits), logReason, id, amount.to_number());
    // What the game doesn't count itself, the server has booked when it comes.
    if (kind->isCounted)
        Ledger::getInstance()->earn(id, amount);
    else
        Ledger::getInstance()->book(id, amount);
    // Comes before the quest is told, so that its handler already finds the new balance.
    saveProperty(id);
    if (const auto& work = Links::get().questWork; work && kind->goal != 0)
        work(kind->goal, amount);
}

// Booked instead of earned, since the server knows these coins; the coin quest still counts them.
void GameController::addPlainCoin(const BigInteger& amount) {
    Ledger::getInstance()->book(property::kCoin, amount);
    saveProperty(property::kCoin);
    if (const auto& work = Links::get().questWork) work(quest_goal::kCoins, amount);
}

// Keys are paid when the server has taken a master's end; all else before it hears of it.
void GameController::subProperty(int id, const BigInteger& amount) {
    if (!currency(id)) return;
    // Takes no more than is there: a price of 50 with 30 in hand takes 30.
    const BigInteger price = std::min(amount, balance(id));
    if (id == property::kDungeonKey)
        Ledger::getInstance()->book(id, 0 - price);
    else
        Ledger::getInstance()->spend(id, price);
    saveProperty(id);
}

void GameController::subPlainCash(int amount) {
    Ledger::getInstance()->book(property::kRuby, -std::min(amount, getCash()));
    saveProperty(property::kRuby);
}

void GameController::refresh(int id) {
    balances_[id - property::kCoin] = held(id, Ledger::getInstance()->balance(id));
}

// The copy is renewed first, because the table row and the listeners both take their number from
// it.
void GameController::saveProperty(int id) {
    const Currency* kind = currency(id);
    if (!kind) return;
    refresh(id);
    if (!kind->isCounted) tables::setScore(id, balance(id).to_number());
    events::post(kind->changed);
}

void GameController::loadCash() {
    const DB::TScoreData* row = tables::score(property::kRuby);
    if (!row) return;
    // Posts no event itself, hence the one that follows.
    setCash(row->IntVar);
    events::post(events::updateGem);
}

int GameController::getPropertyToInt(int id) const {
    return getPropertyToBigInt(id).to_number();
}

BigInteger GameController::getPropertyToBigInt(int id) const {
    return currency(id) ? balance(id) : BigInteger(0);
}

const BigInteger& GameController::getPlayCoin() const {
    return Ledger::getInstance()->earned(property::kCoin);
}
int GameController::getPlayDungeonKey() const {
    return Ledger::getInstance()->earned(property::kDungeonKey).to_number();
}

// An advertisement has an icon but is no currency, so it is tested before the lookup. Coins in
// item style give "res/dev/ui/item/normal/img/icon_coin.png".
std::string GameController::getPropertyIcon(int id, bool itemStyle) {
    if (id == property::kAdvertisement) return "res/dev/ui/common/icon/img/icon_adv.png";
    const Currency* kind = currency(id);
    if (!kind) return "res/dev/ui/common/base/img/img_blank.png";
    return std::string(itemStyle ? "res/dev/ui/item/normal/img/" : "res/dev/ui/common/icon/img/") +
           kind->icon;
}

// The values go in by position and must follow the order of the fields; three are ints, so a swap
// would still compile.
UserStatus UserStatus::getAllProperty() {
    const GameController& game = *GameController::getInstance();
    return {game.getCoin(), game.getBuildStone(), game.getCash(), game.getDungeonKey()};
}
