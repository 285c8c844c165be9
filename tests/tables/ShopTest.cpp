// What is on sale, how often it can still be had, and what comes of it.
#include <gmock/gmock.h>

#include "Content.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/Links.h"
#include "app/ServerAddress.h"
#include "net/Requests.h"
#include "tables/DailyGiftData.h"
#include "tables/RankingData.h"
#include "tables/RewardItemData.h"
#include "tables/ShopData.h"

using DB::UnitData;
using engine::ValueMap;
using testing::ElementsAre;

namespace {

class Shop : public Content {
protected:
    static DB::ShopData& shop() { return *DB::ShopData::get(); }
    static int sync(const char* operation, const std::string& list) {
        return shop().syncData(operation, json(list.c_str()).root());
    }
    template <class Record>
    static std::vector<int> ids(const char* list, int Record::*field = &Record::Id) {
        std::vector<int> found;
        for (void* record : shop().getList(list, nullptr))
            found.push_back(static_cast<Record*>(record)->*field);
        return found;
    }
};

TEST_F(Shop, SellsWhatTheServerLists) {
    const auto daily = [] { return ids<DB::TShopDaily>("GetShopDailyList"); };
    EXPECT_THAT(daily(), ElementsAre());
    sync("SyncDailyItems",
         R"([{"ID":7},{"ID":31500003,"Sorting":1,"Price":40000},{"ID":31500001,"Sorting":2},
             {"ID":31500003,"Price":1}])");
    EXPECT_THAT(daily(), ElementsAre(31500003, 31500001));
    ValueMap wanted{{"Id", 31500003}};
    EXPECT_EQ(static_cast<DB::TShopDaily*>(shop().getData("GetDailyData", &wanted))->Price, 40000);
    EXPECT_EQ(shop().dailyOffer(31500001)->Sorting, 2);
    sync("SyncDailyItems", R"([{"ID":31500002}])");
    EXPECT_THAT(daily(), ElementsAre(31500002));
    sync("SyncDailyItems", "[]");
    EXPECT_THAT(daily(), ElementsAre());
    EXPECT_EQ(sync("SyncShopSpecialList", R"([{"ID":31711001}])"), 0);
    EXPECT_EQ(sync("SyncShopSpecialList", "[]"), -1);
    EXPECT_THAT(ids<DB::TShopSpecialData>("GetShopSpecialList"), ElementsAre());

    // Chests for a video are no goods.
    sync("SyncShopBoxList", R"([{"ShopBoxID":31600001,"AdvertiseBuy":1},{"ShopBoxID":31600002}])");
    EXPECT_EQ(shop().getList("GetShopBoxList", nullptr).size(), 1u);
}

TEST_F(Shop, CountsPurchasesUntilTheirPeriodEnds) {
    // Today is Friday, 7 March 2025.
    const struct {
        int reset;
        const char* bought;
        int count;
    } cases[] = {{1, "2025-03-07T00:00:00", 2}, {1, "2025-03-06T23:59:59", 0},
                 {2, "2025-03-03T00:00:00", 2}, {2, "2025-03-02T23:59:59", 0},
                 {3, "2025-03-01T00:00:00", 2}, {3, "2025-02-28T23:59:59", 0},
                 {3, "2024-03-07T09:00:00", 0}, {0, "2020-01-01T00:00:00", 2}};
    for (const auto& each : cases) {
        const std::string reset = R"("ResetType":)" + std::to_string(each.reset),
                          record = R"("BuyCount":2,"ResetCount":5,"TimeUpdate":")" +
                                   std::string(each.bought) + "\"";
        SCOPED_TRACE(reset + " " + each.bought);
        sync("SyncDailyItems", R"([{"ID":31500001,)" + reset + "}]");
        sync("SyncUserDailyRecord", R"([{"DailyID":31500001,)" + record + "}]");
        const DB::TShopDaily* offer = shop().dailyOffers()[0];
        EXPECT_EQ(offer->BuyCount, each.count);
        EXPECT_EQ(offer->ResetCount, each.count ? 5 : 6);

        // Packages of one group count together.
        sync("SyncShopSpecialList", R"([{"ID":31711001,"BuyGroup":9,)" + reset +
                                        R"(},{"ID":31711002,"BuyGroup":9,)" + reset +
                                        R"(},{"ID":31711003,)" + reset + "}]");
        sync("SyncUserShopSpecialList", R"([{"SpecialID":31711001,"BuyGroup":9,)" + record + "}]");
        EXPECT_THAT(ids("GetShopSpecialList", &DB::TShopSpecialData::BuyCount),
                    ElementsAre(each.count, each.count, 0));

        sync("SyncShopBoxList", R"([{"ShopBoxID":31600002,)" + reset + "}]");
        sync("SyncUserShopBoxList", R"([{"ShopBoxID":31600002,)" + record + "}]");
        EXPECT_THAT(ids("GetUserShopBoxList", &DB::TUserShopBoxData::BuyCount),
                    ElementsAre(each.count));
    }
    sync("SyncDailyItems", R"([{"ID":31500001,"ResetType":1}])");
    sync("SyncUserDailyRecord",
         R"([{"DailyID":31500001,"ResetCount":2147483647,"TimeUpdate":"2025-03-06T23:59:59"}])");
    EXPECT_EQ(shop().dailyOffers()[0]->ResetCount, 2147483647);
}

TEST_F(Shop, APurchaseGrantsWhatIsKnown) {
    sync("SyncDoUserBuyReward",
         R"([{"ShopItemID":30100004,"ItemCategory":3994,"Quantity":7},{"ShopItemID":1,
             "ItemCategory":3994,"Quantity":7},{"ShopItemID":30100005,"ItemCategory":69531,
             "Quantity":40000},{"ShopItemID":30100003,"ItemCategory":3993}])");
    const GameController& player = *GameController::getInstance();
    EXPECT_EQ(player.getDungeonKey(), 7);
    EXPECT_EQ(player.getBuildStone(), 40000);  // the category's low 16 bits are 3995
    EXPECT_EQ(player.getCash(), 0);
    EXPECT_THAT(ids("GetDropBoxItems", &DB::TShopItemData::ShopItemId),
                ElementsAre(30100004, 30100005, 30100003));
}

// The list of a package is open while a purchase is refused, and a video's chest brings something.
TEST_F(Shop, ARefusedPurchaseShowsNothingThatIsNotItsOwn) {
    GameServer::registerRequests();
    GameServer::setBaseAddress(0, "http://127.0.0.1:9");
    DB::ShopData::Goods shown{nullptr};
    Links::get().showRewards = [&](const DB::ShopData::Goods& items) { shown = items; };
    bool isAnswered = false;
    shop().buy(31711001, DB::ShopData::kPackage, [&](int code) {
        EXPECT_NE(code, 0);  // nobody is there
        isAnswered = true;
    });
    EXPECT_FALSE(shop().packageItems(31713001).empty());
    sync("SyncDoUserBuyReward", R"([{"ShopItemID":30100004,"ItemCategory":3994,"Quantity":7}])");
    EXPECT_TRUE(frames::until([&] { return isAnswered; }));
    EXPECT_THAT(shown, ElementsAre());
    Links::get().showRewards = nullptr;
}

// The toast for goods reads these as it reads a purchase's.
TEST_F(Shop, ARankingsRewardIsShownLikeAPurchase) {
    DB::TRankRewardData reward{.PackageGroupId = 31713001};
    ValueMap package{{"GroupingId", 31713001}};
    const std::vector<void*> parts = shop().getList("GetPackageItemList", &package),
                             shown = DB::RankingData::get()->getList("GetRewardList", &reward);
    ASSERT_FALSE(parts.empty());
    ASSERT_EQ(shown.size(), parts.size());
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const auto& part = *static_cast<DB::TPackageGroupData*>(parts[i]);
        const auto& item = *static_cast<DB::TShopItemData*>(shown[i]);
        EXPECT_EQ(item.ItemCategory, part.ItemCategory);
        EXPECT_EQ(item.Quantity, part.Quantity);
        EXPECT_EQ(item.Icon, part.InboxIcon);
    }
}

TEST_F(Content, GiftsAreShownByTheWeek) {
    const struct {
        int received, first;
    } cases[] = {{-3, 1}, {0, 1}, {1, 1}, {7, 1}, {8, 8}, {14, 8}, {15, 15}, {28, 22}};
    for (const auto& each : cases) {
        DB::DailyGiftData::get()->syncData(
            "SyncUserDailyGiftInfo",
            json((R"({"PartID":2,"DailyCount":)" + std::to_string(each.received) + "}").c_str())
                .root());
        const auto* week = static_cast<DB::TDailyGiftInfoData*>(
            ask(UnitData::Type::DailyGiftData, "GetUserDailyGiftInfo", {}));
        ASSERT_EQ(week->GiftItems.size(), 7u);
        EXPECT_EQ(week->GiftItems[0]->DayCount, each.first) << each.received;
    }
}

TEST_F(Content, GoodsWaitInLineUntilTheyAreShown) {
    const auto add = [&](const char* id) {
        return reinterpret_cast<intptr_t>(ask(UnitData::Type::RewardItemData, "AddRewardItem",
                                              {{"ItemId", id}, {"ItemType", "it's"}}));
    };
    const intptr_t first = add("30100003"), second = add("30100004"), third = add("30100005");
    EXPECT_EQ(second, first + 1);
    ask(UnitData::Type::RewardItemData, "RemoveRewardItems",
        {{"list", engine::ValueVector{engine::Value(static_cast<int>(second))}}});
    std::vector<std::string> waiting;
    bool isHere = false;
    DB::table(UnitData::Type::RewardItemData)
        ->callbackList("RewardItemList", ValueMap{{"Id", static_cast<int>(first)}, {"Limit", 9}},
                       [&](std::vector<ValueMap>& items) {
                           for (ValueMap& item : items)
                               waiting.push_back(item["ItemId"].asString());
                           isHere = true;
                       });
    ASSERT_TRUE(frames::until([&] { return isHere; }));
    EXPECT_THAT(waiting, ElementsAre("30100005"));
    EXPECT_EQ(third, second + 1);

    // Where nothing can be written, no other row's id is given out.
    {
        const DB::OpenDatabases open;
        DB::Query(open.user(), "ALTER TABLE tb_reward_item RENAME TO elsewhere").run();
    }
    EXPECT_EQ(add("30100003"), 0);
}

}  // namespace
