#pragma once

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// The mailbox, page by page as the server sends it. The letter that was opened last stays readable
// with its goods, whatever happens to the list meanwhile.
//
//   mail->loadPage(1, [this](const auto& letters) { for (const auto& letter : letters) ... });
//   mail->read(letter, [](const auto& letter) { if (letter) show(letter->M_Body, letter->ItemList);
//   });
class UserMessageData : public UnitData {
public:
    using Letter = std::shared_ptr<TUserMessageData>;

    UserMessageData();
    static UserMessageData* get() { return typed<UserMessageData>(Type::UserMessageData); }
    bool init(TSqliteConnection*) override;
    void clear() override {}
    void reset() override;

    const std::vector<Letter>& letters() const { return letters_; }  // of all pages loaded
    Letter letter(int64_t id) const;
    // `done` gets all letters so far; none when the server refused.
    void loadPage(int page, std::function<void(const std::vector<Letter>&)> done);
    // With its text and goods; null when they did not come.
    void read(const Letter& letter, std::function<void(const Letter&)> done);
    // `done` gets the server's code, and grants the letter's goods when it is 0.
    void receive(const Letter& letter, std::function<void(int code)> done);
    void remove(const Letter& letter, std::function<void(bool isGone)> done);
    void removeReceived(std::function<void()> done);
    void removeMarked(std::function<void()> done);  // `done` when they are gone

private:
    Letter keep(const void* record) const;
    int syncItems(const JsonValue& list);
    void clearItems();

    std::vector<Letter> letters_;
    Letter current_;       // the one opened last
    bool isLate_ = false;  // the reply being read is about an earlier one
    std::vector<std::unique_ptr<TMessageItemData>> items_;  // of the letter read last
    std::vector<TMessageItemData*> itemList_;
};

}  // namespace DB
