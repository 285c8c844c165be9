#pragma once

#include "data/Rows.h"

namespace DB {

struct TDailyGiftItemData {
    int ID = 0, PartID = 0;
    int16_t DayCount = 0, GiftNo = 0;
    int ItemCategory = 0, ItemID = 0;
    int Quantity = 0;
    std::string Name, Icon, InboxIcon;
};

// Where the player stands in the calendar of attendance gifts, and the gifts listed last.
struct TDailyGiftInfoData {
    int UserID = 0;
    int16_t PartID = 0, DailyCount = 0;
    int16_t DailyMax = 0, Repeatable = 0;
    int16_t NextPartID = 0;  // a newer repeatable part to move on to
    std::string PartBegin, PartEnd;
    std::vector<TDailyGiftItemData*> GiftItems;
};

// The gifts for showing up, one for each day that the player comes.
//
//   DB::DailyGiftData::get()->loadWeek(whenAnswered(this, [this](const DB::TDailyGiftInfoData&
//   week) {
//       for (const DB::TDailyGiftItemData* gift : week.GiftItems) ...
class DailyGiftData : public UnitData {
public:
    DailyGiftData();
    static DailyGiftData* get() { return typed<DailyGiftData>(Type::DailyGiftData); }
    bool init(TSqliteConnection*) override;
    void clear() override {}
    void reset() override {}

    // Today's gift, for who is still there when the day begins.
    void doDailyGift(std::function<void(int code)> done);
    const TDailyGiftInfoData& info() const { return user_.info; }

    // Gifts are read beside the main thread: all of the player's part, those of the week in which
    // he is, or a week of any part. The record stays and is used again.
    using Loaded = std::function<void(TDailyGiftInfoData&)>;
    void loadAll(Loaded done);
    void loadWeek(Loaded done);
    void loadPart(int part, int afterDay, Loaded done);
    // Moves the player on to another part.
    void changePart(int part, std::function<void()> done);

private:
    // A record with the gifts that it shows.
    struct Calendar {
        TDailyGiftInfoData info;
        std::vector<std::unique_ptr<TDailyGiftItemData>> gifts;
    };
    void loadGifts(Calendar& calendar, int part, int afterDay, int limit, Loaded done);
    int sync(const JsonValue& reply);

    Calendar user_, part_;
};

}  // namespace DB
