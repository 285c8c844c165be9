#include "app/Ledger.h"

#include "app/Ids.h"
#include "data/JsonReader.h"
#include "data/JsonWriter.h"
#include "engine/app/Director.h"
#include "engine/app/TaskPool.h"
#include "engine/files/Files.h"

namespace {

Ledger* instance = nullptr;

// What a text holds that is no number, nobody owns.
BigInteger amountOf(const JsonValue& value) {
    const std::string_view text = value.view();
    const bool isNumber =
        !text.empty() && text.find_first_not_of("0123456789") == std::string_view::npos;
    return isNumber ? BigInteger(text) : BigInteger(0);
}

}  // namespace

Ledger* Ledger::getInstance() {
    if (!instance) instance = new Ledger();
    return instance;
}

void Ledger::deleteInstance() {
    delete instance;
    instance = nullptr;
}

Ledger::Ledger() {
    const std::string folder = engine::files::writableDirectory();
    if (!folder.empty()) file_ = std::make_shared<engine::files::TwinFile>(folder + "ledger");
    read(file_ ? file_->read() : "");
}

void Ledger::open(int64_t player) {
    for (account_ = nullptr; Account & account : accounts_)
        if (account.player == player) account_ = &account;
    if (!account_) {
        account_ = &accounts_.emplace_back();
        account_->player = player;
    }
    // What was spent on steps that nobody has reported was not spent.
    for (BigInteger& amount : account_->spent) amount = 0;
}

// --- since the last report ---

int Ledger::at(int property) {
    return property - property::kCoin;
}

void Ledger::earn(int property, const BigInteger& amount) {
    account_->earned[at(property)] += amount;
    change();
}

void Ledger::forgetSpentRubies() {
    account_->spent[at(property::kRuby)] = 0;
}

// --- reports ---

void Ledger::setOpenPlay(int64_t id) {
    account_->play = id;
    if (id != 0) account_->isZoneLost = false;
    change();
}

void Ledger::loseZone() {
    if (!std::exchange(account_->isZoneLost, true)) change();
}

// Between what was done since the last report and an entry.
void Ledger::move(const Entry& entry, int sign) {
    const auto add = [sign](BigInteger& to, const BigInteger& amount) {
        sign > 0 ? to += amount : to -= amount;
    };
    add(account_->earned[at(property::kCoin)], entry.coin);
    add(account_->earned[at(property::kDungeonKey)], entry.key);
    add(account_->spent[at(property::kCoin)], entry.coinSpent);
    add(account_->spent[at(property::kBuildStone)], entry.stoneSpent);
    change();
}

Ledger::Entry& Ledger::write(Entry entry) {
    move(entry, -1);
    return account_->entries.emplace_back(std::move(entry));
}

Ledger::Entry* Ledger::find(const std::string& id) {
    for (Account& account : accounts_)
        for (Entry& entry : account.entries)
            if (entry.id == id) return &entry;
    return nullptr;
}

void Ledger::settle(const std::string& id, bool wasTaken) {
    const Entry* entry = find(id);
    if (!entry) return;
    if (!wasTaken) move(*entry, 1);
    account_->entries.remove_if([&id](const Entry& each) { return each.id == id; });
    change();
}

BigInteger Ledger::unbooked(int property) const {
    BigInteger sum = earned(property) - spent(property);
    for (const Entry& entry : account_->entries) {
        if (property == property::kCoin) sum += entry.coin - entry.coinSpent;
        if (property == property::kDungeonKey) sum += entry.key;
        if (property == property::kBuildStone) sum -= entry.stoneSpent;
    }
    return sum;
}

// --- the file ---

void Ledger::change() {
    isChanged_ = true;
    if (together_ == 0) save();
}

void Ledger::save() {
    // One that can't be written is written with the next change.
    if (std::exchange(isChanged_, false) && file_) isChanged_ = !file_->write(text());
}

void Ledger::secure(std::function<void()> then) {
    if (!file_) return then();
    save();
    // Nobody calls back while the game is put away.
    if (!engine::Director::instance().isLoopRunning()) {
        file_->sync();
        return then();
    }
    engine::tasks::enqueue(
        engine::tasks::Queue::Io, [file = file_] { file->sync(); },
        [then = std::move(then)](bool) { then(); });
}

std::string Ledger::text() const {
    JsonWriter json;
    const auto amount = [&json](const char* name, const BigInteger& value) {
        if (!value.is_zero()) json.add(name, value.to_string());
    };
    json.beginObject().add("player", account_->player).beginArray("accounts");
    for (const Account& account : accounts_) {
        const BigInteger& coin = account.earned[at(property::kCoin)];
        const BigInteger& key = account.earned[at(property::kDungeonKey)];
        if (coin.is_zero() && key.is_zero() && account.play == 0 && !account.isZoneLost &&
            account.entries.empty())
            continue;
        json.beginObject().add("player", account.player).add("play", account.play);
        if (account.isZoneLost) json.add("lost", 1);
        amount("coin", coin);
        amount("key", key);
        json.beginArray("entries");
        for (const Entry& entry : account.entries) {
            json.beginObject().add("id", entry.id).add("kind", entry.kind);
            amount("coin", entry.coin);
            amount("key", entry.key);
            amount("coinSpent", entry.coinSpent);
            amount("stoneSpent", entry.stoneSpent);
            json.beginObject("values");
            for (const auto& [name, value] : entry.values) json.add(name, value.asString());
            json.end().beginArray("brings");
            for (const Goods& goods : entry.brings)
                json.add(int64_t{goods.category})
                    .add(int64_t{goods.itemId})
                    .add(int64_t{goods.quantity});
            json.end().end();
        }
        json.end().end();
    }
    return json.end().end().text();
}

void Ledger::read(const std::string& text) {
    const JsonDocument saved(text);
    for (const JsonValue& from : saved["accounts"].items()) {
        Account& account = accounts_.emplace_back();
        account.player = from["player"].integer64();
        account.play = from["play"].integer64();
        account.isZoneLost = from["lost"].integer() != 0;
        account.earned[at(property::kCoin)] = amountOf(from["coin"]);
        account.earned[at(property::kDungeonKey)] = amountOf(from["key"]);
        for (const JsonValue& each : from["entries"].items()) {
            Entry& entry = account.entries.emplace_back();
            entry.id = each["id"].text();
            entry.kind = each["kind"].integer();
            entry.coin = amountOf(each["coin"]);
            entry.key = amountOf(each["key"]);
            entry.coinSpent = amountOf(each["coinSpent"]);
            entry.stoneSpent = amountOf(each["stoneSpent"]);
            for (const auto& [name, value] : each["values"].members())
                entry.values[std::string(name)] = value.text();
            const std::vector<JsonValue> goods = each["brings"].items();
            for (std::size_t i = 0; i + 2 < goods.size(); i += 3)
                entry.brings.push_back(
                    {goods[i].integer(), goods[i + 1].integer(), goods[i + 2].integer()});
        }
    }
    open(saved["player"].integer64());
}
