/*
 * Loads the heroes' skins from the content database, merges their shop offers into them and tracks
 * in `HaveCount` which ones the player has. The constructor registers the lookups, the adding and
 * the server's list under names. Buying goes through ShopData and wearing through HeroData;
 * neither touches `HaveCount` here.
 */
#include "tables/ItemSkinData.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "net/ServerManager.h"
#include "tables/HeroData.h"
#include "tables/ShopData.h"

namespace DB {

ItemSkinData::ItemSkinData() {
    getByMap<TItemSkinData>(
        "GetSkinData", [this](const engine::ValueMap& wanted) { return skin(need(wanted, "Id")); });
    getByMap<TItemSkinData>("GetHeroEquipSkinData", [this](const engine::ValueMap& wanted) {
        return worn(need(wanted, "HeroID"), need(wanted, "SkinNum"));
    });
    listByMap("GetHeroSkinList",
              [this](const engine::ValueMap& wanted) { return ofHero(need(wanted, "HeroID")); });
    setByMap("AddItem", [this](const engine::ValueMap& skin) {
        return addSkin(need(skin, "Id"), need(skin, "Quantity"));
    });
    // The list only adds: a skin that it lacks keeps its count, and unknown ids are skipped.
    sync("SyncUserHeroSkinList", [this](const JsonValue& list) {
        for (const JsonValue& entry : list.items())
            if (TItemSkinData* skin = this->skin(entry["SkinItemID"].integer()))
                skin->HaveCount = 1;
        return 0;
    });
}

bool ItemSkinData::init(TSqliteConnection* connections) {
    static const Columns<TItemSkinData> kSkins{
        {"Id", &TItemSkinData::Id},           {"HeroID", &TItemSkinData::HeroID},
        {"SkinNum", &TItemSkinData::SkinNum}, {"SkinName", &TItemSkinData::SkinName},
        {"Icon", &TItemSkinData::Icon},       {"Skin", &TItemSkinData::Skin}};
    if (!skins_.read(connections->game, "SELECT * FROM tb_item_skin ORDER BY Id ASC", kSkins)) {
        // Here the rows keep the offers merged into them; only ownership starts again, for the
        // server's list to fill in.
        for (TItemSkinData& skin : skins_) skin.HaveCount = 0;
        return true;
    }
    // The first offer of a skin counts.
    for (Query offers(connections->game, "SELECT * FROM tb_shop_skin"); offers.next();) {
        TItemSkinData* skin = skins_.find(&TItemSkinData::Id, offers.integer("ShopItemId"));
        // A `ShopId` other than 0 marks a skin whose offer is set: with offers 5 and 9 for one
        // skin, 9 is dropped if it comes second.
        if (!skin || skin->ShopId != 0) continue;
        skin->ShopId = offers.integer("Id");
        skin->ShopType = offers.integer("ShopType");
        skin->Price = offers.integer("Price");
        skin->Quantity = offers.integer("Quantity");
        skin->Bonus = offers.integer("Bonus");
        skin->ItemCategory = offers.integer("ItemCategory");
        skin->ProductIconRes = offers.text("ProductIconRes");
        skin->PurchaseIconRes = offers.text("PurchaseIconRes");
        skin->DetailsText = offers.text("DetailsText");
    }
    return true;
}

TItemSkinData* ItemSkinData::worn(int hero, int number) const {
    for (TItemSkinData& skin : skins_)
        if (skin.HeroID == hero && skin.SkinNum == number) return &skin;
    return nullptr;
}

int ItemSkinData::addSkin(int id, int quantity) {
    TItemSkinData* skin = this->skin(id);
    if (!skin) return -1;
    // The count stays as it is and `Price` is paid once, whatever the quantity; for a skin without
    // an offer that is 0.
    if (skin->HaveCount > 0) {
        GameController::getInstance()->addProperty(property::kRuby, skin->Price,
                                                   ruby_source::kSkin);
        return 0;
    }
    skin->HaveCount = quantity;
    if (const auto& notice = Links::get().setNotice) {
        notice(1, id, 1);
        notice(1, content_id::kSkinTab + skin->HeroID, 1);
    }
    events::post(events::noticeHero);
    return 0;
}

void ItemSkinData::buy(const TItemSkinData& skin, Answer done) {
    // The rubies go before the server has answered. On a code other than 0, `done` waits for the
    // reply to the skin list, then gets the purchase's code, not the list's. It is called
    // unchecked, so it must not be empty.
    GameController::getInstance()->subProperty(property::kRuby, skin.Price);
    ShopData::get()->buy(skin.ShopId, ShopData::kSkin, [done = std::move(done)](int code) {
        if (code == 0) return done(0);
        // Refused, or the answer was lost: only the server knows what was paid and got.
        ServerManager& server = *ServerManager::getInstance();
        server.sendServer(GameServer::Request::GetUserInfoData);
        server.sendServer(GameServer::Request::GetUserHeroSkinList,
                          [done, code](int) { done(code); });
    });
}

void ItemSkinData::wear(const TItemSkinData& skin, Answer done) {
    // The answer comes later and reads `skin` by reference, so pass a row that outlives the
    // request, not a temporary.
    HeroData::get()->setSkin(skin.HeroID, skin.SkinNum, [&skin, done = std::move(done)](int code) {
        if (code <= 0)  // without an answer the choice stands
            events::post(events::equipSkin, {{"HeroID", skin.HeroID}, {"Skin", skin.Skin}});
        if (done) done(code);
    });
}

}  // namespace DB
