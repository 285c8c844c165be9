#pragma once

#include <functional>
#include <list>
#include <memory>
#include <string>
#include <vector>

#include "data/BigInteger.h"
#include "data/Singleton.h"
#include "engine/base/Value.h"
#include "engine/files/TwinFile.h"

// What the player has that the server has yet to book: what he earned and spent since the last
// report, and every report and claim that has no answer yet, with its numbers. It survives a kill
// at any moment, and each player on this device has his own.
//
// A report is written down before it leaves, and stays until the server has taken or refused it.
// What it tells of is no longer among what was earned since, so that nothing is told twice;
// refused, it returns there. So a balance is always what the server has booked, plus what is
// written down, plus what was earned since, less what was spent.
//
// What the server refuses to raise, a level or a build-up, the player keeps until the next start,
// and its price stays paid as long. Then the levels are the server's, and so is the purse.
//
// The purse (app/Currencies.cpp) writes what is earned and spent, the calls (net) write the rest.
// Who spends or grants keeps to this:
// - What a purchase, a chest, a workshop, a master, a daily dungeon or the time away brings, the
//   tables grant when the answer comes. A screen shows it, and adds nothing. Only letters and
//   quests are granted by whoever asked for them, with code 0.
// - The price of levels and build-ups goes off before the step, and never comes back by hand.
// - Rubies go off right before the call that they pay for (subCash), or with its answer
//   (subPlainCash). Only a refusal brings them back. Where ServerManager::isAnswered says that
//   nobody knows, ask for the purse: a purchase leaves again before that, and arrives.
class Ledger : public Singleton<Ledger> {
public:
    // By currency, from coins on.
    struct Amounts {
        BigInteger earned[4], spent[4];
    };
    struct Goods {
        int category = 0, itemId = 0, quantity = 0;
    };
    struct Entry {
        std::string id;  // of the call: the server does the work of one id once
        int kind = 0;
        engine::ValueMap values;  // what the call tells, as texts
        Amounts told;             // what it reports, and what it pays
        bool isUnsure = false;    // it has left, and no answer came: the server may have booked it
        bool isInPurse[4] = {};   // of this run: a balance came since, perhaps with what it brings
        bool paysCoins = false;   // the server books coins with it, and tells how many
        std::vector<Goods> brings;  // for the player, when it is taken
        // Of this run. What the server had trouble with is set aside until the next play begins.
        enum class State { Waiting, UnderWay, SetAside } state = State::Waiting;
        int failures = 0;  // so often it found no server
    };

    // The player who is logged in now; until then the last one. What others left waits for them.
    // A start begins: nothing counts as spent until the heroes' levels are here.
    void open(int64_t player);
    int64_t player() const { return account_->player; }  // 0 = nobody has been here
    void levelsAreHere() { account_->hasLevels = true; }

    // --- balances, by property id ---
    BigInteger balance(int property) const;
    // The server's own number, or a change of it that came with an answer. The game's own count
    // goes on as long as nobody knows what that number stands for: the server may or may not have
    // booked a report that changes it, or has refused to raise what the player keeps until the next
    // start.
    void setBooked(int property, const BigInteger& balance);
    void book(int property, const BigInteger& change);
    // Since the last report.
    const BigInteger& earned(int property) const { return account_->since.earned[at(property)]; }
    const BigInteger& spent(int property) const { return account_->since.spent[at(property)]; }
    void earn(int property, const BigInteger& amount);
    void spend(int property, const BigInteger& amount);
    // Rubies are paid just before the call that they pay for. What was paid before the server is
    // asked for the purse, it has booked by then.
    void forgetSpentRubies();

    // --- reports ---
    // The stage play that has begun and has no end written down; 0 = none.
    int64_t openPlay() const { return account_->play; }
    void setOpenPlay(int64_t id);
    // The zone is lost and begins anew, which the server hears when the next play begins.
    bool isZoneLost() const { return account_->isZoneLost; }
    void loseZone();
    bool beginsAnew() const { return account_->beginsAnew; }  // it has yet to
    void beginAnew() { account_->beginsAnew = false; }
    // Zones that were won while the server began no plays, in their order, until it hears of them.
    int wonZone() const { return account_->won.empty() ? 0 : account_->won.front(); }  // the first
    int lastWonZone() const { return account_->won.empty() ? 0 : account_->won.back(); }
    bool winZone(int id);  // false: it waits already
    void forgetWonZone();
    // For a report that is being written: tells all that was earned of a currency, pays all that
    // was spent.
    const BigInteger& tell(Entry& entry, int property) const;
    void pay(Entry& entry, int property) const;
    Entry& write(Entry entry);
    Entry* find(const std::string& id);
    std::list<Entry>& entries() { return account_->entries; }  // in the order in which they leave
    // The server has answered.
    void settle(const std::string& id, bool wasTaken);

    // Every change is written at once; those that only count together, when the last of these goes.
    class Together {
    public:
        Together() { ++getInstance()->together_; }
        ~Together() {
            if (--getInstance()->together_ == 0) getInstance()->save();
        }
        Together(const Together&) = delete;
        Together& operator=(const Together&) = delete;
    };
    // Waits for the disk, beside the main thread, and calls back.
    void secure(std::function<void()> then);

private:
    friend Singleton;
    struct Account {
        int64_t player = 0, play = 0;
        bool isZoneLost = false;
        std::vector<int> won;
        BigInteger booked[4];
        // Of this run.
        bool hasLevels = false, keepsRefused[4] = {}, beginsAnew = false;
        Amounts since;  // what was spent counts for this run only
        std::list<Entry> entries;
    };
    Ledger();
    static int at(int property);
    void read(const std::string& text);
    std::string text() const;
    void change();
    void save();

    std::shared_ptr<engine::files::TwinFile> file_;
    std::list<Account> accounts_;
    Account* account_ = nullptr;
    bool isChanged_ = false;
    int together_ = 0;
};
