/*
 * Keeps the player's place in the attendance calendar and lists the gifts of its parts. The
 * server's reply goes through sync, which fills in the player's part and day and completes them
 * from the game database. The load methods depend on those values, so they give the player's own
 * gifts only after a sync. Gifts are read in the background into one of two calendars: one for the
 * player, one for looking at other parts. Taking a gift or changing part goes through the server.
 */
#include "tables/DailyGiftData.h"

#include "app/TimeManager.h"
#include "data/ValueHelper.h"
#include "net/ServerManager.h"

using GameServer::Request;

namespace DB {

namespace {

// A negative LIMIT means no limit in SQLite, which is how loadAll gets the whole part through the
// same query.
constexpr int kWeek = 7, kAll = -1;

// The last day before the week that a day belongs to.
int weekStart(int day) {
    // Days 1 to 7 give 0, days 8 to 14 give 7, day 15 gives 14. The day itself lies after the
    // result, which suits the query's DayCount>?. Zero and below count as the first week.
    return day <= 0 ? 0 : kWeek * ((day - 1) / kWeek);
}

}  // namespace

DailyGiftData::DailyGiftData() {
    // Passes on the address of the calendar's own record, not a copy, so the next load into that
    // calendar changes what the receiver holds.
    const auto infoTo = [](const Done& done) {
        return [done](TDailyGiftInfoData& info) { done(&info); };
    };
    callbackByMap("GetAllDailyGiftInfo",
                  [this, infoTo](engine::ValueMap, Done done) { loadAll(infoTo(done)); });
    callbackByMap("GetUserDailyGiftInfo",
                  [this, infoTo](engine::ValueMap, Done done) { loadWeek(infoTo(done)); });
    callbackByMap("GetPartDailyGiftInfo", [this, infoTo](engine::ValueMap wanted, Done done) {
        loadPart(need(wanted, "PartID"), need(wanted, "DailyCount"), infoTo(done));
    });
    callbackByMap("DoUserDailyGift",
                  [this](engine::ValueMap, Done done) { doDailyGift(codeTo(done, "ReturnCode")); });
    callbackByMap("ChangeUserDailyGift", [this](engine::ValueMap part, Done done) {
        // The asker gets its own request back as the answer. The lambda is mutable because it
        // hands out a pointer to the map that it keeps, and that pointer is good only as long as
        // the lambda lives.
        changePart(ValueHelper::tryGetInt(part, "part.id", 0),
                   [done, part]() mutable { done(&part); });
    });
    // The base class has to be named, since this class's own sync() hides the one that registers
    // handlers.
    UnitData::sync("SyncUserDailyGiftInfo", [this](const JsonValue& reply) { return sync(reply); });
}

bool DailyGiftData::init(TSqliteConnection*) {
    // Frees the gifts of both calendars, so pointers from earlier loads end here.
    user_ = {};
    part_ = {};
    return true;
}

int DailyGiftData::sync(const JsonValue& reply) {
    // A reply that is no object leaves the record as it was.
    if (!reply.isObject()) return 0;
    TDailyGiftInfoData& info = user_.info;
    info.UserID = reply["UserID"].integer();
    info.PartID = static_cast<int16_t>(reply["PartID"].integer());
    info.DailyCount = static_cast<int16_t>(reply["DailyCount"].integer());

    // Read here and not in the background, so that the part's details are set by the time sync
    // returns.
    const OpenDatabases open;
    Query next(
        open.game(),
        "SELECT ID, strftime('%s', PartBegin) FROM tb_daily_part WHERE Repeatable=1 ORDER BY "
        "ID DESC LIMIT 1");
    // Looks at the newest repeatable part only. If that is 5 and has begun, a player in part 3
    // gets 5 and a player in part 5 gets 0. With no repeatable part at all, the old value stays.
    if (next.next()) {
        const bool hasBegun = next.integer64(1) < TimeManager::getInstance()->getTimeStamp();
        info.NextPartID = hasBegun && next.integer(0) > info.PartID
                              ? static_cast<int16_t>(next.integer(0))
                              : int16_t{0};
    }
    Query part(open.game(), "SELECT * FROM tb_daily_part WHERE ID=?", {info.PartID});
    const bool found = part.next();
    // A failed query keeps the former details, while a part that simply does not exist sets them
    // to zero and empty text.
    if (part.failed()) return 0;
    info.DailyMax = found ? static_cast<int16_t>(part.integer("DailyMax")) : int16_t{0};
    info.Repeatable = found ? static_cast<int16_t>(part.integer("Repeatable")) : int16_t{0};
    info.PartBegin = found ? part.text("PartBegin") : "";
    info.PartEnd = found ? part.text("PartEnd") : "";
    return 0;
}

void DailyGiftData::loadAll(Loaded done) {
    loadGifts(user_, user_.info.PartID, 0, kAll, std::move(done));
}
// On day 10 weekStart gives 7, so the list begins with day 8.
void DailyGiftData::loadWeek(Loaded done) {
    loadGifts(user_, user_.info.PartID, weekStart(user_.info.DailyCount), kWeek, std::move(done));
}
// Uses the second calendar, so that looking at another part does not replace the gifts listed for
// the player.
void DailyGiftData::loadPart(int part, int afterDay, Loaded done) {
    loadGifts(part_, part, afterDay, kWeek, std::move(done));
}

void DailyGiftData::loadGifts(Calendar& calendar, int part, int afterDay, int limit, Loaded done) {
    using Gifts = std::vector<TDailyGiftItemData>;
    // The first function gets plain values and touches no member; the calendar is changed only in
    // the second, once the rows are there.
    inBackground<Gifts>(
        [part, afterDay, limit](const OpenDatabases& open) {
            using Gift = TDailyGiftItemData;
            static const Columns<Gift> kColumns{{"ID", &Gift::ID},
                                                {"PartID", &Gift::PartID},
                                                {"DayCount", &Gift::DayCount},
                                                {"GiftNo", &Gift::GiftNo},
                                                {"ItemCategory", &Gift::ItemCategory},
                                                {"ItemID", &Gift::ItemID},
                                                {"Quantity", &Gift::Quantity},
                                                {"Name", &Gift::Name},
                                                {"Icon", &Gift::Icon},
                                                {"InboxIcon", &Gift::InboxIcon}};
            Query rows(
                open.game(),
                "SELECT a.*, b.Name, b.Icon, b.InboxIcon FROM tb_daily_gift a JOIN vw_item b "
                "ON a.ItemID=b.Id WHERE a.PartID=? AND a.DayCount>? ORDER BY a.DayCount "
                "LIMIT ?",
                {part, afterDay, limit});
            return DB::load(rows, kColumns);
        },
        [&calendar, done](Gifts gifts) {
            // Both lists go together, because GiftItems points into gifts. Pointers kept from an
            // earlier load are dead after this.
            calendar.gifts.clear();
            calendar.info.GiftItems.clear();
            for (TDailyGiftItemData& gift : gifts) {
                // Each gift has its own allocation, so the pointer stored on the next line stays
                // valid while the vector grows.
                calendar.gifts.push_back(std::make_unique<TDailyGiftItemData>(std::move(gift)));
                calendar.info.GiftItems.push_back(calendar.gifts.back().get());
            }
            if (done) done(calendar.info);
        });
}

void DailyGiftData::changePart(int part, std::function<void()> done) {
    ServerManager::getInstance()->sendServer(Request::ChangeUserDailyGift,
                                             [done = std::move(done)](int) {
                                                 // Says only that an answer came; the server's code
                                                 // is not passed on.
                                                 if (done) done();
                                             },
                                             nullptr, {{"part.id", part}});
}

void DailyGiftData::doDailyGift(std::function<void(int)> done) {
    ServerManager::getInstance()->sendServer(
        Request::DoUserDailyGift, [done = std::move(done)](int code) {
            // A refusal ends here with its code, and the second request is not sent.
            if (code != 0) {
                if (done) done(code);
                return;
            }
            // What shows the gift next has to know which day it is.
            ServerManager::getInstance()->sendServer(Request::GetUserDailyGiftInfo, [done](int) {
                // Reports 0 whatever the second answer was, since the gift itself was granted by
                // the first.
                if (done) done(0);
            });
        });
}

}  // namespace DB
