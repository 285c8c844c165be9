#include "app/Ledger.h"

#include <algorithm>

#include "app/Ids.h"
#include "data/JsonReader.h"
#include "data/JsonWriter.h"
#include "engine/app/Director.h"
#include "engine/app/TaskPool.h"
#include "engine/files/Files.h"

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
    // What was spent on steps that nobody has reported, or that were refused, was not spent.
    for (BigInteger& amount : account_->since.spent) amount = 0;
    for (bool& keeps : account_->keepsRefused) keeps = false;
    account_->hasLevels = account_->beginsAnew = false;
}

// --- balances ---

int Ledger::at(int property) {
    return property - property::kCoin;
}

BigInteger Ledger::balance(int property) const {
    const int i = at(property);
    BigInteger sum = account_->booked[i] + account_->since.earned[i] - account_->since.spent[i];
    for (const Entry& entry : account_->entries) sum += entry.told.earned[i] - entry.told.spent[i];
    return sum;
}

void Ledger::setBooked(int property, const BigInteger& balance) {
    const int i = at(property);
    if (account_->keepsRefused[i]) return;
    for (const Entry& entry : account_->entries) {
        const bool changesIt = !entry.told.earned[i].is_zero() || !entry.told.spent[i].is_zero() ||
                               (entry.paysCoins && property == property::kCoin);
        if (entry.isUnsure && changesIt) return;
    }
    account_->booked[i] = balance;
    for (Entry& entry : account_->entries) entry.isInPurse[i] = entry.isUnsure;
    change();
}

void Ledger::book(int property, const BigInteger& amount) {
    account_->booked[at(property)] += amount;
    change();
}

void Ledger::earn(int property, const BigInteger& amount) {
    account_->since.earned[at(property)] += amount;
    change();
}

void Ledger::spend(int property, const BigInteger& amount) {
    account_->since.spent[at(property)] += amount;
}

void Ledger::forgetSpentRubies() {
    const int i = at(property::kRuby);
    account_->booked[i] -= account_->since.spent[i];
    account_->since.spent[i] = 0;
}

// --- reports ---

void Ledger::setOpenPlay(int64_t id) {
    account_->play = id;
    if (id != 0) account_->isZoneLost = false;
    change();
}

void Ledger::loseZone() {
    account_->beginsAnew = true;
    if (!std::exchange(account_->isZoneLost, true)) change();
}

bool Ledger::winZone(int id) {
    std::vector<int>& won = account_->won;
    // The last zone is won again and again, and another one when the server has led back there.
    const auto place = std::lower_bound(won.begin(), won.end(), id);
    if (place != won.end() && *place == id) return false;
    won.insert(place, id);
    change();
    return true;
}

void Ledger::forgetWonZone() {
    account_->won.erase(account_->won.begin());
    change();
}

const BigInteger& Ledger::tell(Entry& entry, int property) const {
    return entry.told.earned[at(property)] = earned(property);
}

void Ledger::pay(Entry& entry, int property) const {
    entry.told.spent[at(property)] = spent(property);
}

Ledger::Entry& Ledger::write(Entry entry) {
    for (int i = 0; i < 4; ++i) {
        account_->since.earned[i] -= entry.told.earned[i];
        account_->since.spent[i] -= entry.told.spent[i];
    }
    change();
    return account_->entries.emplace_back(std::move(entry));
}

Ledger::Entry* Ledger::find(const std::string& id) {
    for (Account& account : accounts_)
        for (Entry& entry : account.entries)
            if (entry.id == id) return &entry;
    return nullptr;
}

void Ledger::settle(const std::string& id, bool wasTaken) {
    // Its player may have logged out meanwhile.
    for (Account& account : accounts_) {
        const auto entry = std::find_if(account.entries.begin(), account.entries.end(),
                                        [&id](const Entry& each) { return each.id == id; });
        if (entry == account.entries.end()) continue;
        // Who grants it now adds what the balance may hold already. The purse is asked for next.
        for (const auto& [category, itemId, quantity] : entry->brings)
            if (wasTaken && (category == property::kRuby || category == property::kBuildStone) &&
                entry->isInPurse[at(category)])
                account.booked[at(category)] -= quantity;
        for (int i = 0; i < 4; ++i) {
            const BigInteger &earned = entry->told.earned[i], &spent = entry->told.spent[i];
            if (wasTaken) {
                account.booked[i] += earned - spent;
                continue;
            }
            account.since.earned[i] += earned;
            if (!account.hasLevels || spent.is_zero()) continue;
            account.since.spent[i] += spent;
            account.keepsRefused[i] = true;
        }
        account.entries.erase(entry);
        return change();
    }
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
    const auto amounts = [&json](const char* name, const BigInteger(&values)[4]) {
        json.beginArray(name);
        for (const BigInteger& value : values) json.add(value.to_string());
        json.end();
    };
    json.beginObject().add("player", account_->player).beginArray("accounts");
    for (const Account& account : accounts_) {
        json.beginObject().add("player", account.player).add("play", account.play);
        if (account.isZoneLost) json.add("lost", 1);
        json.beginArray("won");
        for (const int zone : account.won) json.add(int64_t{zone});
        json.end();
        amounts("booked", account.booked);
        amounts("earned", account.since.earned);
        json.beginArray("entries");
        for (const Entry& entry : account.entries) {
            json.beginObject().add("id", entry.id).add("kind", entry.kind);
            amounts("earned", entry.told.earned);
            amounts("spent", entry.told.spent);
            if (entry.paysCoins) json.add("pays", 1);
            json.beginObject("values");
            for (const auto& [name, value] : entry.values) json.add(name, value.asString());
            json.end().beginArray("brings");
            for (const auto& [category, itemId, quantity] : entry.brings)
                json.add(int64_t{category}).add(int64_t{itemId}).add(int64_t{quantity});
            json.end().end();
        }
        json.end().end();
    }
    return json.end().end().text();
}

void Ledger::read(const std::string& text) {
    const JsonDocument saved(text);
    const auto amounts = [](const JsonValue& from, BigInteger(&values)[4]) {
        for (int i = 0; i < 4; ++i) values[i] = BigInteger(from[i].view("0"));
    };
    for (const JsonValue& from : saved["accounts"].items()) {
        Account& account = accounts_.emplace_back();
        account.player = from["player"].integer64();
        account.play = from["play"].integer64();
        account.isZoneLost = from["lost"].integer() != 0;
        for (const JsonValue& zone : from["won"].items()) account.won.push_back(zone.integer());
        amounts(from["booked"], account.booked);
        amounts(from["earned"], account.since.earned);
        for (const JsonValue& each : from["entries"].items()) {
            Entry& entry = account.entries.emplace_back();
            entry.id = each["id"].text();
            entry.kind = each["kind"].integer();
            amounts(each["earned"], entry.told.earned);
            amounts(each["spent"], entry.told.spent);
            entry.paysCoins = each["pays"].integer() != 0;
            entry.isUnsure = true;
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
