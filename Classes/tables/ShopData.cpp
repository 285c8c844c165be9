/*
 * Keeps the shop's catalogues, what is on sale, the player's purchase counts and the goods last
 * won. init reads the content tables; server lists then lay prices and terms over them. Purchase
 * records for packages, daily offers and chests count only for listed entries, so the list of
 * offers has to be taken before the list of purchases. buy and openBox send a purchase,
 * syncPurchase turns the goods in the reply into wonList_, and the purchase's own callback passes
 * them on. Goods that arrive while awaited_ is 0 are left to showLate.
 */
#include "tables/ShopData.h"

#include <algorithm>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "app/TimeManager.h"
#include "data/Goods.h"
#include "engine/base/Numbers.h"
#include "net/ServerManager.h"
#include "tables/ResourceItemData.h"

using GameServer::Request;

namespace DB {

namespace {

// The pointers are borrowed: they dangle as soon as the owning vector is cleared, which syncBoxes
// and syncUserBoxes do on every call.
template <class Record>
std::vector<Record*> pointersTo(const std::vector<std::unique_ptr<Record>>& records) {
    std::vector<Record*> pointers;
    for (const auto& record : records) pointers.push_back(record.get());
    return pointers;
}

// Takes vectors of plain and of unique pointers alike, since *record reaches the object in both
// and &* makes a plain pointer of it. The first match wins. front() stands inside decltype and is
// not evaluated, so an empty vector is no problem and gives null.
template <class Record, class Field, class Value>
auto* findIn(const std::vector<Record>& records, Field field, const Value& value) {
    for (const auto& record : records)
        if ((*record).*field == value) return &*record;
    return static_cast<decltype(&*records.front())>(nullptr);
}

// What was bought in an earlier period counts no longer.
template <class Purchases>
void forgetOld(Purchases& purchases) {
    if (!TimeManager::getInstance()->isShopResetChecker(purchases.ResetType, purchases.TimeUpdate))
        return;
    purchases.BuyCount = 0;
    // The zero also serves as a sign: SyncUserDailyRecord reads it as a period that has ended.
    purchases.TimeUpdate = 0;
}

}  // namespace

ShopData::ShopData() {
    callbackListed("NormalItemList", [this](const engine::ValueMap& wanted) {
        return normalItems(need(wanted, "ShopType"));
    });
    callbackByRecord<TShopItemData>("BuyShopItem", [this](TShopItemData* item, Done done) {
        if (!item) return done(nullptr);
        buy(item->Id, static_cast<BuyType>(item->BuyType), codeTo(done, "ReturnCode"));
    });
    callbackListByMap("BuyShopBox", [this](engine::ValueMap box, ListDone done) {
        openBox(need(box, "BoxID"), need(box, "AdvertiseBuy"), listTo<TShopItemData>(done));
    });
    list("GetShopBoxList", [this] { return boxes(); });
    list("GetUserShopBoxList", [this] { return userBoxes(); });
    getByMap<TShopBoxData>("GetShopBoxData", [this](const engine::ValueMap& wanted) {
        return box(need(wanted, "BoxID"));
    });
    getByMap<TShopBoxData>("GetAllShopBoxData", [this](const engine::ValueMap& wanted) {
        return anyBox(need(wanted, "BoxID"));
    });
    getByMap<TUserShopBoxData>("GetUserShopBoxData", [this](const engine::ValueMap& wanted) {
        return userBox(need(wanted, "BoxID"));
    });
    list("GetDropBoxItems", [this] { return won(); });
    listByMap("GetPackageItemList", [this](const engine::ValueMap& wanted) {
        return packageItems(need(wanted, "GroupingId"));
    });
    list("GetShopSpecialList", [this] { return packages(); });
    getByMap<TShopSpecialData>("GetShopSpecialData", [this](const engine::ValueMap& wanted) {
        return package(need(wanted, "Id"));
    });
    list("GetShopDailyList", [this] { return dailyOffers(); });
    getByMap<TShopDaily>("GetDailyData", [this](const engine::ValueMap& wanted) {
        return dailyOffer(need(wanted, "Id"));
    });

    sync("SyncShopNormalList", [this](const JsonValue& list) { return syncNormalItems(list); });
    sync("SyncShopBoxList", [this](const JsonValue& list) { return syncBoxes(list); });
    sync("SyncUserShopBoxList", [this](const JsonValue& list) { return syncUserBoxes(list); });
    sync("SyncDoUserBuyReward", [this](const JsonValue& list) { return syncPurchase(list); });
    sync("SyncShopSpecialList", [this](const JsonValue& list) {
        takeOffers<TShopSpecialData>(list, packages_, listedPackages_,
                                     [](TShopSpecialData& package, const JsonValue& entry) {
                                         package.BuyGroup = entry["BuyGroup"].integer();
                                     });
        // An empty list takes all packages off sale like any other list would, but is reported as
        // -1.
        return list.size() == 0 ? -1 : 0;
    });
    sync("SyncUserShopSpecialList", [this](const JsonValue& list) {
        for (const JsonValue& record : list.items()) {
            const int group = record["BuyGroup"].integer(), id = record["SpecialID"].integer();
            // Packages of one group share their purchases: a record of group 3 counts for every
            // listed package of group 3, whatever its SpecialID. Group 0 means no group, and there
            // the id has to match as well.
            for (TShopSpecialData* package : listedPackages_)
                if (package->BuyGroup == group && (group != 0 || package->Id == id))
                    countPurchase(*package, record);
        }
        return 0;
    });
    sync("SyncDailyItems", [this](const JsonValue& list) {
        takeOffers<TShopDaily>(list, dailyOffers_, listedDailyOffers_,
                               [](TShopDaily& offer, const JsonValue& entry) {
                                   offer.GroupName = entry["GroupName"].text();
                                   offer.UserType = entry["UserType"].integer();
                                   offer.OriginalPrice = entry["OriginalPrice"].integer();
                               });
        return 0;
    });
    sync("SyncUserDailyRecord", [this](const JsonValue& list) {
        for (const JsonValue& record : list.items())
            for (TShopDaily* offer : listedDailyOffers_) {
                if (offer->Id != record["DailyID"].integer()) continue;
                offer->BuyTotal = record["BuyTotal"].integer();
                offer->ResetCount = record["ResetCount"].integer();
                // Has to run before the test below, because it sets TimeUpdate to 0 when the
                // purchase belongs to an earlier period. A ResetCount of 4 then becomes 5. The sum
                // is made in 64 bits so that it cannot overflow an int.
                countPurchase(*offer, record);
                if (offer->TimeUpdate == 0)
                    offer->ResetCount = engine::held<int>(int64_t{offer->ResetCount} + 1);
            }
        return 0;
    });
}

bool ShopData::init(TSqliteConnection* connections) {
    sqlite3* game = connections->game;
    using Item = TShopItemData;
    static const Columns<Item> kItems{{"Id", &Item::Id},
                                      {"ShopItemId", &Item::ShopItemId},
                                      {"Price", &Item::Price},
                                      {"ShopType", &Item::ShopType},
                                      {"Bonus", &Item::Bonus},
                                      {"Quantity", &Item::Quantity},
                                      {"RewardType", &Item::RewardType},
                                      {"Name", &Item::Name},
                                      {"Icon", &Item::Icon},
                                      {"ProductIconRes", &Item::ProductIconRes},
                                      {"PurchaseIconRes", &Item::PurchaseIconRes},
                                      {"PurchaseName", &Item::PurchaseName},
                                      {"DetailsText", &Item::DetailsText},
                                      {"Value", &Item::Value}};
    // The left join keeps a shop row even if vw_item has no item of that id; the joined name and
    // icon are then null.
    normalItems_.read(game,
                      "SELECT a.*, b.Icon, b.Name FROM tb_shop_normal a LEFT JOIN vw_item b ON "
                      "a.ShopItemId=b.Id",
                      kItems);

    using Box = TShopBoxData;
    // The table's Id goes into ShopBoxId, the key by which chests are looked up. The member Id
    // gets the server's own entry id in syncBoxes.
    static const Columns<Box> kBoxes{{"Id", &Box::ShopBoxId},
                                     {"BoxName", &Box::BoxName},
                                     {"ProductIconRes", &Box::ProductIconRes},
                                     {"PurchaseIconRes", &Box::PurchaseIconRes},
                                     {"Motion", &Box::Motion},
                                     {"Audio", &Box::Audio},
                                     {"Skin", &Box::Skin},
                                     {"DetailsText", &Box::DetailsText},
                                     {"Value", &Box::Value}};
    boxes_.read(game, "SELECT * FROM tb_shop_box ORDER BY Id ASC", kBoxes);

    using Package = TShopSpecialData;
    static const Columns<Package> kPackages{{"Id", &Package::Id},
                                            {"ShopType", &Package::ShopType},
                                            {"Sorting", &Package::Sorting},
                                            {"BuyGroup", &Package::BuyGroup},
                                            {"PackageGrouping", &Package::PackageGrouping},
                                            {"PackageName", &Package::PackageName},
                                            {"ProductionRes", &Package::ProductionRes},
                                            {"PurchaseName", &Package::PurchaseName},
                                            {"Icon", &Package::Icon},
                                            {"Value", &Package::Value}};
    // takeOffers walks the packages in this order, and it decides between those to which the
    // server gives the same Sorting.
    packages_.read(game, "SELECT * FROM tb_shop_special ORDER BY Sorting ASC", kPackages);

    using Daily = TShopDaily;
    static const Columns<Daily> kDailyOffers{{"Id", &Daily::Id},
                                             {"GroupName", &Daily::GroupName},
                                             {"PackageGroupName", &Daily::PackageGroupName},
                                             {"ProductionRes", &Daily::ProductionRes},
                                             {"PurchaseIconRes", &Daily::PurchaseIconRes},
                                             {"PurchaseName", &Daily::PurchaseName},
                                             {"Icon", &Daily::Icon},
                                             {"Value", &Daily::Value}};
    dailyOffers_.read(game, "SELECT * FROM tb_shop_daily ORDER BY ID ASC", kDailyOffers);

    using Part = TPackageGroupData;
    static const Columns<Part> kParts{{"Id", &Part::Id},
                                      {"GroupingId", &Part::GroupingId},
                                      {"PackageItemId", &Part::PackageItemId},
                                      {"ItemCategory", &Part::ItemCategory},
                                      {"Quantity", &Part::Quantity}};
    packageItems_.read(game, "SELECT * FROM tb_package_group", kParts);

    // Another player's purchases are not this one's.
    listedPackages_.clear();
    listedDailyOffers_.clear();
    listedBoxes_.clear();
    userBoxes_.clear();
    // BuyCount is not among the columns read, so it is set here; countPurchase fills it again for
    // offers that are listed.
    for (Package& package : packages_) package.BuyCount = 0;
    for (Daily& offer : dailyOffers_) offer.BuyCount = 0;
    return true;
}

// --- catalogues ---

std::vector<TShopItemData*> ShopData::normalItems(int shopType) const {
    return normalItems_.of(&TShopItemData::ShopType, shopType);
}
// Finds only what is on sale: an id that the content knows but the server's last list left out
// gives null. dailyOffer works the same way.
TShopSpecialData* ShopData::package(int id) const {
    return findIn(listedPackages_, &TShopSpecialData::Id, id);
}
TShopDaily* ShopData::dailyOffer(int id) const {
    return findIn(listedDailyOffers_, &TShopDaily::Id, id);
}

// Writes the server's terms into the content records themselves. There is no separate list of what
// is on sale here, so an item missing from the reply keeps its values and normalItems still
// returns it.
int ShopData::syncNormalItems(const JsonValue& list) {
    for (const JsonValue& entry : list.items()) {
        TShopItemData* item = normalItems_.find(&TShopItemData::Id, entry["ID"].integer());
        if (!item) continue;
        // These fields are 8 bits wide and end at 127; a plain cast would turn 200 into -56, so
        // the number goes through engine::held.
        const auto small = [&entry](const char* key) {
            return engine::held<int8_t>(entry[key].integer());
        };
        item->ShopType = small("ShopType");
        item->ShopItemId = entry["ShopItemID"].integer();
        item->GroupType = entry["GroupType"].integer();
        item->ResetType = small("ResetType");
        item->ItemCategory = static_cast<int16_t>(entry["ItemCategory"].integer());
        item->Quantity = entry["Quantity"].integer();
        item->Bonus = entry["Bonus"].integer();
        item->PriceCategory = static_cast<int16_t>(entry["PriceCategory"].integer());
        item->OriginalPrice = entry["OriginalPrice"].integer();
        item->Discount = small("Discount");
        item->Price = entry["Price"].integer();
        item->Sorting = small("Sorting");
    }
    return 0;
}

// The server's list decides what is on sale; the content's order stays. Until a new list arrives,
// the one before is shown.
template <class Offer>
void ShopData::takeOffers(const JsonValue& list, const Rows<Offer>& all,
                          std::vector<Offer*>& listed, void (*rest)(Offer&, const JsonValue&)) {
    listed.clear();
    // Fetched once, because the search below goes through the entries again for every offer.
    const std::vector<JsonValue> entries = list.items();
    for (Offer& offer : all) {
        // An ID that occurs twice in the list counts by its first entry, so a record is not listed
        // twice. Entries the content does not know are passed over.
        const auto found = std::find_if(entries.begin(), entries.end(), [&](const JsonValue& e) {
            return e["ID"].integer() == offer.Id;
        });
        if (found == entries.end()) continue;
        const JsonValue& entry = *found;
        // The record in `all` is changed in place and `listed` only points to it, so an offer that
        // goes off sale later keeps its last terms.
        offer.ShopType = entry["ShopType"].integer();
        offer.Sorting = entry["Sorting"].integer();
        offer.GroupType = entry["GroupType"].integer();
        offer.Quantity = entry["Quantity"].integer();
        offer.Bonus = entry["Bonus"].integer();
        offer.Discount = entry["Discount"].integer();
        offer.SellCount = entry["SellCount"].integer();
        offer.ResetType = entry["ResetType"].integer();
        offer.ResetDay = entry["ResetDay"].integer();
        offer.Price = entry["Price"].integer64();
        offer.DetailsText = entry["DetailsText"].text();
        offer.SellBegin = getTimeStamp(entry["SellBegin"].text().c_str());
        offer.SellEnd = getTimeStamp(entry["SellEnd"].text().c_str());
        offer.PackageGrouping = entry["PackageGrouping"].integer();
        offer.PriceCategory = entry["PriceCategory"].integer();
        // Fills the fields that only this kind of offer has, such as BuyGroup for packages or
        // GroupName for daily offers. It is a plain function pointer, so the lambda passed in
        // cannot capture anything.
        rest(offer, entry);
        listed.push_back(&offer);
    }
    // The server has just overwritten Sorting, so the order from the database no longer holds. The
    // stable sort keeps the content's order among equals: A, B, C with 2, 1, 2 come out as B, A,
    // C.
    std::stable_sort(listed.begin(), listed.end(),
                     [](const Offer* a, const Offer* b) { return a->Sorting < b->Sorting; });
}

void ShopData::countPurchase(TShopOffer& offer, const JsonValue& record) {
    offer.BuyCount = record["BuyCount"].integer();
    offer.TimeUpdate = getTimeStamp(record["TimeUpdate"].text().c_str());
    // Comes last because it judges by the TimeUpdate just stored. A count of 3 from an earlier
    // period ends up as 0, with TimeUpdate 0.
    forgetOld(offer);
}

// Tests the counts already held once more, so that a period that ends between two server lists
// brings them back to 0 without a request.
void ShopData::renew() {
    for (TShopSpecialData* package : listedPackages_) forgetOld(*package);
    for (TShopDaily* offer : listedDailyOffers_) forgetOld(*offer);
    for (const auto& box : userBoxes_) forgetOld(*box);
}

std::vector<TPackageGroupData*> ShopData::packageItems(int grouping) {
    std::vector<TPackageGroupData*> parts;
    for (TPackageGroupData& part : packageItems_) {
        if (part.GroupingId != grouping) continue;
        // Name and icon are looked up on each call, so init does not depend on ResourceItemData
        // being loaded first. They are written into the shared record, and the pointers returned
        // lead to it.
        const TResourceItemData* item = ResourceItemData::get()->item(part.PackageItemId);
        // A part whose item is unknown is left out, so the result may be shorter than the package.
        if (!item) continue;
        part.Name = item->Name;
        part.InboxIcon = item->InboxIcon;
        parts.push_back(&part);
    }
    return parts;
}

void ShopData::reload(bool daily) {
    events::post(events::showIndicatorLoading);
    const Request::Type offers =
        daily ? Request::GetShopDailyListByUser : Request::GetShopSpecialList;
    const Request::Type purchases =
        daily ? Request::GetUserShopDailyListByUser : Request::GetUserShopSpecialList;
    // Purchases only count for offers that are listed.
    ServerManager::getInstance()->sendServer(offers, [purchases](int) {
        // The code of the first answer is ignored on purpose of the indicator: only the callback
        // of this second request closes it, so the request goes out after a failure too.
        ServerManager::getInstance()->sendServer(purchases, [](int) {
            events::post(events::updateUserBuyRecord);
            events::post(events::closeIndicator);
        });
    });
}

// --- chests ---

std::vector<TShopBoxData*> ShopData::boxes() const {
    return pointersTo(listedBoxes_);
}
TShopBoxData* ShopData::box(int64_t box) const {
    return findIn(listedBoxes_, &TShopBoxData::ShopBoxId, box);
}
// Searches the content instead of the list on sale, so it also finds chests that syncBoxes left
// out. syncBoxes fills copies, so the server's price and limits are not on this record.
TShopBoxData* ShopData::anyBox(int64_t box) const {
    return boxes_.find(&TShopBoxData::ShopBoxId, box);
}
std::vector<TUserShopBoxData*> ShopData::userBoxes() const {
    return pointersTo(userBoxes_);
}
TUserShopBoxData* ShopData::userBox(int64_t box) const {
    return findIn(userBoxes_, &TUserShopBoxData::ShopBoxId, box);
}

int ShopData::syncBoxes(const JsonValue& list) {
    listedBoxes_.clear();
    for (const JsonValue& entry : list.items()) {
        if (entry["AdvertiseBuy"].integer() != 0) continue;  // not for sale, but for a video
        auto box = std::make_unique<TShopBoxData>();
        box->ShopBoxId = entry["ShopBoxID"].integer64();
        // The copy replaces the whole record, so it has to come before the server's fields are set
        // or it would wipe them. ShopBoxId is set earlier because it is the key of this search. A
        // chest the content does not know is still listed, with the server's fields alone.
        if (const TShopBoxData* content = boxes_.find(&TShopBoxData::ShopBoxId, box->ShopBoxId))
            *box = *content;
        box->Id = entry["ID"].integer64();
        box->Value = "1";
        box->ShopType = entry["ShopType"].integer();
        box->Sorting = static_cast<int8_t>(entry["Sorting"].integer());
        box->GroupingId = entry["GroupingID"].integer();
        box->GroupType = entry["GroupType"].integer();
        box->PriceCategory = entry["PriceCategory"].integer();
        box->Price = entry["Price"].integer();
        box->ItemCategory = entry["ItemCategory"].integer();
        box->BuyQuantity = entry["BuyQuantity"].integer();
        box->BuyLimit = entry["BuyLimit"].integer();
        box->ResetType = static_cast<int8_t>(entry["ResetType"].integer());
        box->Discount = entry["Discount"].integer();
        box->OriginalPrice = entry["OriginalPrice"].integer();
        box->RewardType = static_cast<int8_t>(entry["RewardType"].integer());
        listedBoxes_.push_back(std::move(box));
    }
    return 0;
}

int ShopData::syncUserBoxes(const JsonValue& list) {
    userBoxes_.clear();
    const std::vector<JsonValue> entries = list.items();
    // Makes one record for each listed chest, bought or not, so syncBoxes has to run first; with
    // no chests listed the result is empty. A chest without an entry keeps its defaults apart from
    // the id and the reset type.
    for (const auto& box : listedBoxes_) {
        auto user = std::make_unique<TUserShopBoxData>();
        user->ShopBoxId = box->ShopBoxId;
        user->ResetType = box->ResetType;
        for (const JsonValue& entry : entries) {
            if (entry["ShopBoxID"].integer64() != user->ShopBoxId) continue;
            // A time that is not text, such as a null, becomes 0 instead of being parsed.
            const auto time = [&entry, this](const char* key) -> int64_t {
                return entry[key].isText() ? getTimeStamp(entry[key].text().c_str()) : 0;
            };
            user->Id = entry["ID"].integer64();
            user->BuyCount = entry["BuyCount"].integer();
            user->TimeUpdate = time("TimeUpdate");
            user->AdvertiseUpdate = time("AdvertiseUpdate");
            break;
        }
        // Asked before forgetOld, because that sets the TimeUpdate this test depends on to 0.
        if (TimeManager::getInstance()->isShopResetChecker(user->ResetType, user->TimeUpdate))
            user->AdvertiseUpdate = 0;
        forgetOld(*user);
        userBoxes_.push_back(std::move(user));
    }
    return 0;
}

void ShopData::openBox(int box, int advertiseBuy, std::function<void(const Goods&)> done) {
    wonList_.clear();
    // Tells syncPurchase that a callback is waiting for the goods, so it does not treat them as
    // late.
    ++awaited_;
    // It counts at once, and no longer when the server refuses.
    auto counted = std::make_shared<bool>(true);
    if (TUserShopBoxData* user = userBox(box)) {
        // Without this, a count of 3 from an earlier period would become 4 instead of 1.
        forgetOld(*user);
        ++user->BuyCount;
        // The new time places the purchase in the current period; with the old one, the next
        // forgetOld could drop it again.
        user->TimeUpdate = TimeManager::getInstance()->getTimeStamp();
    }
    ServerManager::getInstance()->sendServer(
        Request::SelectUserShopBox,
        [this, box, counted, done = std::move(done)](int code) {
            --awaited_;
            const bool counts = ServerManager::isTaken(code);
            if (!counts) wonList_.clear();  // another purchase may have filled it
            // The record is looked up anew, since syncUserBoxes may have replaced and freed it in
            // the meantime. The count moves only if the outcome differs from what `counted` says
            // is already in it: a count of 2 became 3 on sending, goes back to 2 when refused and
            // stays 3 when taken.
            if (TUserShopBoxData* user = userBox(box); user && counts != *counted)
                user->BuyCount += counts ? 1 : -1;
            *counted = counts;
            if (done) done(wonList_);
        },
        nullptr, {{"BoxID", box}, {"AdvertiseBuy", advertiseBuy}});
}

// --- purchases ---

int ShopData::syncPurchase(const JsonValue& list) {
    wonList_.clear();
    for (const JsonValue& entry : list.items()) {
        const TResourceItemData* item =
            ResourceItemData::get()->item(entry["ShopItemID"].integer());
        if (!item) continue;
        auto won = std::make_unique<TShopItemData>();
        won->ShopItemId = item->Id;
        won->ItemCategory = static_cast<int16_t>(entry["ItemCategory"].integer());
        won->Quantity = entry["Quantity"].integer();
        won->Name = item->Name;
        won->Icon = item->InboxIcon;
        goods::make(static_cast<uint16_t>(won->ItemCategory), won->ShopItemId, won->Quantity);
        // The raw pointer has to be taken before the move, which leaves `won` empty. won_ owns the
        // records while wonList_ only points to them, so clearing wonList_ destroys none of the
        // goods handed out before.
        wonList_.push_back(won.get());
        won_.push_back(std::move(won));
    }
    // With a purchase under way, its callback shows the goods. At 0 nobody waits for them, so they
    // are marked late and showLate takes over.
    isLate_ = awaited_ == 0;
    showLate();
    return 0;
}

void ShopData::showLate() {
    // Outside the stage scene the mark stays set, so the goods wait for a later call made in that
    // scene.
    if (!isLate_ || GameController::getInstance()->getSceneType() != SceneType::Stage) return;
    // Cleared before the goods are shown, so that a call made from within show returns at once.
    isLate_ = false;
    if (const auto& show = Links::get().showRewards) show(wonList_);
}

void ShopData::buy(int shopId, BuyType type, std::function<void(int)> done) {
    events::post(events::showIndicatorLoading);
    wonList_.clear();
    ++awaited_;
    // The order carries just the id and the way of buying; no price goes along with it.
    auto order = std::make_shared<TShopItemData>();
    order->Id = shopId;
    order->BuyType = static_cast<int8_t>(type);
    ServerManager::getInstance()->sendServer(
        Request::DoUserBuy,
        [this, type, done = std::move(done)](int code) {
            --awaited_;
            // After a refusal the list must not show goods that another purchase may have put
            // there in the meantime.
            if (!ServerManager::isTaken(code)) wonList_.clear();
            // Fetches the offers and their counts again, since this method does not change
            // BuyCount itself. reload posts its own opening and closing of the indicator, apart
            // from the pair posted here.
            if (type == kPackage || type == kDaily) reload(type == kDaily);
            if (done) done(code);
            // Runs after done and also with an empty list, as after a refusal, so the receiver has
            // to cope with one.
            if (const auto& show = Links::get().showRewards) show(wonList_);
            events::post(events::closeIndicator);
        },
        order);
}

}  // namespace DB
