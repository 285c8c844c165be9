/*
 * Holds the mailbox as shared letters. Requests go out through `ServerManager`; the sync handlers
 * set up in the constructor store what a reply carries, and a request's own answer then reads what
 * they stored and calls `done`. Opening a letter depends on an order: `read` makes it `current_`
 * and unsets its `ItemList`, the contents handler decides whether the reply is late and sets the
 * list, and the goods handler follows that decision. Deletions are sent first and made in
 * `letters_` once the server has agreed.
 */
#include "tables/UserMessageData.h"

#include <algorithm>
#include <set>

#include "app/Ids.h"
#include "data/ValueHelper.h"
#include "net/ServerManager.h"
#include "tables/ResourceItemData.h"

using GameServer::Request;

namespace DB {

namespace {

// Currencies come without an item's id.
int itemOf(int category) {
    // Category 3993 gives 30100001 + 3993 - 3991 = 30100003. A category outside 3991 to 3995 gives
    // 0, so the item stays without an id.
    return category >= 3991 && category <= 3995 ? 30100001 + category - 3991 : 0;
}

}  // namespace

UserMessageData::UserMessageData() {
    callbackListByMap("MessageList", [this](engine::ValueMap page, ListDone done) {
        // The page is 1 when none is asked for. Callers on this way get raw pointers, which own
        // nothing; `keep` finds the shared letter again when one comes back.
        loadPage(ValueHelper::tryGetInt(page, "page", 1), [done](const std::vector<Letter>& all) {
            std::vector<void*> letters;
            for (const Letter& letter : all) letters.push_back(letter.get());
            done(letters);
        });
    });
    callbackByRecord<void>("ReadUserMessage", [this](void* letter, Done done) {
        // A record that `keep` no longer finds becomes a null letter, which `read` answers with
        // null without asking the server.
        read(keep(letter), [done](const Letter& read) { done(read.get()); });
    });
    callbackByRecord<void>("ReceiveUserMessage", [this](void* letter, Done done) {
        receive(keep(letter), codeTo(done, "result"));
    });
    callbackByRecord<void>("DeleteUserMessage", [this](void* record, Done done) {
        const Letter letter = keep(record);
        // The answer holds the letter itself: `remove` has already erased it from the list by
        // then, and the raw pointer given to `done` must still point to a living record.
        remove(letter, [letter, done](bool isGone) { done(isGone ? letter.get() : nullptr); });
    });
    callbackByMap("DeleteUserMessageAll",
                  [this](engine::ValueMap, Done done) { removeReceived(wordTo(done)); });
    // These two never answer.
    callbackListByMap("NoticeList", [](engine::ValueMap, ListDone) {});
    callbackByMap("DeleteUserMessageList", [](engine::ValueMap, Done) {});

    sync("SyncUserMessageList", [this](const JsonValue& list) {
        // An empty page returns -1 and leaves the letters of earlier pages as they are.
        if (list.size() == 0) return -1;
        for (const JsonValue& entry : list.items()) {
            // When new letters have come meanwhile, a page begins with some of the one before.
            const int64_t id = entry["ID"].integer64();
            // A known letter is updated in place, so whoever holds it sees the new state and it
            // isn't listed twice. `this->` is needed because the new variable hides the method of
            // the same name.
            Letter letter = this->letter(id);
            if (!letter) letters_.push_back(letter = std::make_shared<TUserMessageData>());
            letter->ID = id;
            letter->M_Subject = entry["M_Subject"].text();
            letter->M_State = static_cast<int8_t>(entry["M_State"].integer());
            letter->M_Receive = entry["M_Receive"].integer() != 0;
            letter->CreatedAt = entry["CreatedAt"].text();
        }
        return 0;
    });
    sync("SyncUserMessageContents", [this](const JsonValue& letter) {
        if (!letter.isObject()) return 0;
        // Contents that come after the next letter was opened belong to nobody any more, and so do
        // the goods that follow them.
        isLate_ =
            !current_ || (letter["ID"].isNumber() && letter["ID"].integer64() != current_->ID);
        // Contents without a numeric ID count as those of the opened letter. A late reply stops
        // here, before the text and goods of the current letter are touched.
        if (isLate_) return 0;
        clearItems();
        current_->M_Subject = letter["M_Subject"].text();
        current_->M_Body = letter["M_Body"].text();
        current_->CreatedAt = letter["CreatedAt"].text();
        // Set while the list is still empty; the goods handler fills the same list afterwards. A
        // letter without goods therefore has a list too, and `read` can tell it from one whose
        // contents did not come.
        current_->ItemList = &itemList_;
        return 0;
    });
    sync("SyncUserMessageItemList", [this](const JsonValue& list) { return syncItems(list); });
}

// `reset` empties only the list, so the opened letter outlives it. Starting anew drops that letter
// and its goods as well.
bool UserMessageData::init(TSqliteConnection*) {
    reset();
    current_ = nullptr;
    clearItems();
    return true;
}

void UserMessageData::reset() {
    letters_.clear();
}

// `itemList_` points into what `items_` owns, so the two are emptied together; otherwise the list
// would keep pointers to deleted goods.
void UserMessageData::clearItems() {
    items_.clear();
    itemList_.clear();
}

UserMessageData::Letter UserMessageData::letter(int64_t id) const {
    for (const Letter& letter : letters_)
        if (letter->ID == id) return letter;
    return nullptr;
}

// Compares addresses and doesn't look into the record, so a pointer to a letter that is gone does
// no harm here. The opened letter is tried first because it may have left the list already.
UserMessageData::Letter UserMessageData::keep(const void* record) const {
    if (record && current_.get() == record) return current_;
    for (const Letter& letter : letters_)
        if (letter.get() == record) return letter;
    return nullptr;
}

void UserMessageData::loadPage(int page, std::function<void(const std::vector<Letter>&)> done) {
    // The answer counts on the sync handler having added the page to `letters_`. `done` thus gets
    // all pages so far: after 20 letters and then 20 new ones, it gets 40.
    ServerManager::getInstance()->sendServer(
        Request::GetUserMessageList,
        [this, done = std::move(done)](int code) {
            // A copy: who shows them may load the next page.
            if (done) done(code == 0 ? std::vector<Letter>(letters_) : std::vector<Letter>());
            if (code == 0) setRequestCooltime("callbackMessageList:118");
        },
        nullptr, {{"page", page}});
}

int UserMessageData::syncItems(const JsonValue& list) {
    // `isLate_` still holds what the last contents decided, so goods that follow late contents are
    // dropped with them.
    if (isLate_) return 0;
    for (const JsonValue& entry : list.items()) {
        auto item = std::make_unique<TMessageItemData>();
        item->ID = entry["ID"].integer64();
        item->ItemID = entry["ItemID"].integer();
        item->ItemCategory = static_cast<int16_t>(entry["ItemCategory"].integer());
        item->Quantity = entry["Quantity"].integer();
        // Must come before the lookup below, which needs the final id to find a currency's name
        // and icon. An id that the resource table doesn't know leaves both unset.
        if (item->ItemID == 0) item->ItemID = itemOf(item->ItemCategory);
        if (const TResourceItemData* known =
                ResourceItemData::get()->item(static_cast<int>(item->ItemID))) {
            item->Name = known->Name;
            item->InboxIcon = known->InboxIcon;
        }
        // The raw pointer is taken before the move, which leaves `item` empty.
        itemList_.push_back(item.get());
        items_.push_back(std::move(item));
    }
    return 0;
}

void UserMessageData::read(const Letter& letter, std::function<void(const Letter&)> done) {
    if (!letter) return done(nullptr);
    clearItems();
    // Set before the request leaves, because the contents handler compares the reply's ID with
    // this letter.
    current_ = letter;
    letter->ItemList = nullptr;  // set again when its contents arrive
    // The server's code is not looked at: whether `ItemList` was set decides between the letter
    // and null. `done` is called without a check, so it must not be empty.
    ServerManager::getInstance()->sendServer(
        Request::ReadUserMessage,
        [letter, done = std::move(done)](int) { done(letter->ItemList ? letter : nullptr); },
        letter);
}

// A null letter gives -1 and sends nothing. The goods to claim are taken from the letter's list,
// so one whose contents have not been read is claimed with none.
void UserMessageData::receive(const Letter& letter, std::function<void(int)> done) {
    if (!letter) return done(-1);
    std::vector<Ledger::Goods> goods;
    if (letter->ItemList)
        for (const TMessageItemData* item : *letter->ItemList)
            goods.push_back({item->ItemCategory, static_cast<int>(item->ItemID), item->Quantity});
    ServerManager::getInstance()->claim(
        Request::ReceiveUserMessage, std::move(goods),
        [this, letter, done = std::move(done)](int code) {
            // The list may have been loaded anew meanwhile.
            for (const Letter& listed : letters_)
                if (code == 0 && listed->ID == letter->ID) {
                    // After a reset and a new page, the same ID can belong to another object than
                    // the one sent. Copying keeps the listed one in step; when both are the same
                    // object, it changes nothing.
                    listed->M_State = letter->M_State;
                    listed->M_Receive = letter->M_Receive;
                }
            done(code);
        },
        letter, {}, ServerManager::Grants::Caller);
}

void UserMessageData::remove(const Letter& letter, std::function<void(bool)> done) {
    if (!letter) return done(false);
    ServerManager::getInstance()->sendServer(
        Request::DeleteUserMessage,
        [this, letter, done = std::move(done)](int code) {
            // Erased by ID rather than by pointer, since the list may hold a newer object for the
            // same letter. `current_` is left alone, so an opened letter can still be shown.
            if (code == 0)
                std::erase_if(letters_, [&](const Letter& l) { return l->ID == letter->ID; });
            if (done) done(code == 0);
        },
        letter);
}

void UserMessageData::removeReceived(std::function<void()> done) {
    ServerManager::getInstance()->sendServer(
        Request::DeleteUserMessageAll, [this, done = std::move(done)](int code) {
            // The client drops the letters that it has marked as received itself. `done` runs even
            // when the server refused, with the list then unchanged.
            if (code == 0) std::erase_if(letters_, [](const Letter& l) { return l->M_Receive; });
            if (done) done();
        });
}

void UserMessageData::removeMarked(std::function<void()> done) {
    // The ids are fixed when the request leaves, so a letter that is marked while the answer is
    // under way stays in the list.
    std::set<int64_t> marked;
    std::string list;
    for (const Letter& letter : letters_) {
        if (!letter->Selected) continue;
        // The comma goes before each id but the first: letters 5 and 9 give "5,9".
        list += (list.empty() ? "" : ",") + std::to_string(letter->ID);
        marked.insert(letter->ID);
    }
    // With nothing marked, no request is sent and `done` is not called. The same silence follows a
    // refusal, so a caller can't wait for `done` in either case.
    if (marked.empty()) return;
    ServerManager::getInstance()->sendServer(
        Request::DeleteUserMessageList,
        [this, marked, done = std::move(done)](int code) {
            if (code != 0) return;
            std::erase_if(letters_, [&](const Letter& l) { return marked.contains(l->ID); });
            if (done) done();
        },
        nullptr, {{"indexes", list}});
}

}  // namespace DB
