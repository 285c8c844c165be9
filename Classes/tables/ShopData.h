#pragma once

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// What every offer has that can only be bought so often in a day, a week or a month.
struct TShopOffer {
    int Id = 0;
    int ShopType = 0, Sorting = 0, GroupType = 0, PackageGrouping = 0;
    int Quantity = 0, Bonus = 0, PriceCategory = 0;
    int64_t Price = 0;
    int Discount = 0, SellCount = 0, ResetType = 0, ResetDay = 0;
    int64_t SellBegin = 0, SellEnd = 0;
    std::string DetailsText, Value, ProductionRes, PurchaseName, Icon;
    int BuyCount = 0;
    int64_t TimeUpdate = 0;  // of the last purchase that counts
};

// A special offer. Those with the same buy group count their purchases together.
struct TShopSpecialData : TShopOffer {
    int BuyGroup = 0;
    std::string PackageName;
};

struct TShopDaily : TShopOffer {
    std::string GroupName, PackageGroupName, PurchaseIconRes;
    int UserType = 0, OriginalPrice = 0, ResetCount = 0, BuyTotal = 0;
};

// One thing in a package.
struct TPackageGroupData {
    int Id = 0, GroupingId = 0, PackageItemId = 0, ItemCategory = 0, Quantity = 0;
    std::string Name, InboxIcon;
};

// A chest whose contents the server decides on.
struct TShopBoxData {
    int64_t Id = 0;         // of the offer
    int64_t ShopBoxId = 0;  // of the chest; what everybody asks by
    int ShopType = 0, GroupType = 0, GroupingId = 0, Price = 0, BuyLimit = 0;
    int8_t ResetType = 0, AdvertiseBuy = 0, RewardType = 0;
    std::string BoxName, ProductIconRes, PurchaseIconRes, Motion, Audio, Skin, DetailsText, Value;
    int ItemCategory = 0, PriceCategory = 0, BuyQuantity = 0;
    int8_t Sorting = 0;
    int Discount = 0, OriginalPrice = 0;
};

struct TUserShopBoxData {
    int64_t Id = 0, ShopBoxId = 0;
    int BuyCount = 0;
    int64_t TimeUpdate = 0, AdvertiseUpdate = 0;
    int8_t ResetType = 0;
};

// The shop: four catalogues from the content, over which the server lays its prices and limits and
// the player's purchases. Who buys takes the price off first; what was bought is granted here,
// once, when the server has answered.
//
//   DB::ShopData* shop = DB::ShopData::get();
//   for (const DB::TShopDaily* offer : shop->dailyOffers()) addSlot(offer->Icon, offer->Price);
//   shop->buy(offer->Id, DB::ShopData::kDaily, whenAnswered(...));
class ShopData : public UnitData {
public:
    enum BuyType { kNormal = 1, kPackage = 3, kSkin = 4, kDaily = 5 };

    ShopData();
    static ShopData* get() { return typed<ShopData>(Type::ShopData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    // Purchases only count in their day, week or month: call it before they are shown.
    void renew();
    // What is on sale, as the server lists it. Nothing is before it has.
    std::vector<TShopItemData*> normalItems(int shopType) const;
    const std::vector<TShopSpecialData*>& packages() const { return listedPackages_; }
    TShopSpecialData* package(int id) const;
    const std::vector<TShopDaily*>& dailyOffers() const { return listedDailyOffers_; }
    TShopDaily* dailyOffer(int id) const;
    // What is in a package, by the `PackageGrouping` of its offer.
    std::vector<TPackageGroupData*> packageItems(int grouping);

    // Chests, by `ShopBoxId`. The player's record of one says how often he had it.
    std::vector<TShopBoxData*> boxes() const;
    TShopBoxData* box(int64_t box) const;
    TShopBoxData* anyBox(int64_t box) const;  // also one that is not on sale
    std::vector<TUserShopBoxData*> userBoxes() const;
    TUserShopBoxData* userBox(int64_t box) const;

    // `done` gets the server's code; above 9 it refused.
    void buy(int shopId, BuyType type, std::function<void(int code)> done);
    // `done` gets what the chest held; nothing when the server refused.
    using Goods = std::vector<TShopItemData*>;
    void openBox(int box, int advertiseBuy, std::function<void(const Goods& won)> done);
    const Goods& won() const { return wonList_; }  // by the last purchase
    // Goods can come when their buyer has stopped waiting: the server had trouble, or the game was
    // killed. They show by themselves; those that came before the battle began, when it calls this.
    void showLate();

private:
    template <class Offer>
    void takeOffers(const JsonValue& list, const Rows<Offer>& all, std::vector<Offer*>& listed,
                    void (*rest)(Offer&, const JsonValue&));
    void countPurchase(TShopOffer& offer, const JsonValue& record);
    void reload(bool daily);
    int syncNormalItems(const JsonValue& list);
    int syncBoxes(const JsonValue& list);
    int syncUserBoxes(const JsonValue& list);
    int syncPurchase(const JsonValue& list);

    Rows<TShopItemData> normalItems_;
    Rows<TShopSpecialData> packages_;
    Rows<TShopDaily> dailyOffers_;
    std::vector<TShopSpecialData*> listedPackages_;
    std::vector<TShopDaily*> listedDailyOffers_;
    Rows<TPackageGroupData> packageItems_;
    Rows<TShopBoxData> boxes_;
    std::vector<std::unique_ptr<TShopBoxData>> listedBoxes_;
    std::vector<std::unique_ptr<TUserShopBoxData>> userBoxes_;
    // What purchases brought in this run: a screen may wait for a tap before it shows them.
    std::vector<std::unique_ptr<TShopItemData>> won_;
    Goods wonList_;
    int awaited_ = 0;  // purchases whose buyer waits for the goods
    bool isLate_ = false;
};

}  // namespace DB
