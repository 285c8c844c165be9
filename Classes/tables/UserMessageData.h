#pragma once

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// The mailbox, page by page as the server sends it. The letter that was opened last stays readable
// with its goods, whatever happens to the list meanwhile.
class UserMessageData : public UnitData {
public:
    using Letter = std::shared_ptr<TUserMessageData>;

    UserMessageData();
    static UserMessageData* get() { return typed<UserMessageData>(Type::UserMessageData); }
    bool init(TSqliteConnection*) override;
    void clear() override {}
    void reset() override;

    Letter letter(int64_t id) const;
    void loadPage(int page, std::function<void(std::vector<void*>&)> done);

private:
    using DoneWith = std::function<void(void*)>;
    void read(void* record, DoneWith done);
    void receive(void* record, DoneWith done);
    void remove(void* record, DoneWith done);
    void removeReceived(DoneWith done);
    Letter keep(void* record) const;
    std::vector<void*> all() const;
    int syncItems(const JsonValue& list);
    void clearItems();

    std::vector<Letter> letters_;
    Letter current_;       // the one opened last
    bool isLate_ = false;  // the reply being read is about an earlier one
    std::vector<std::unique_ptr<TMessageItemData>> items_;  // of the letter read last
    std::vector<TMessageItemData*> itemList_;
};

}  // namespace DB
