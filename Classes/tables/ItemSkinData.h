#pragma once

#include "data/Rows.h"

namespace DB {

// A look for one hero, with its offer in the shop.
struct TItemSkinData {
    int Id = 0, HeroID = 0, SkinNum = 0;
    std::string SkinName, Icon, Skin;
    int ShopId = 0, ShopType = 0, Price = 0, Quantity = 0, Bonus = 0, ItemCategory = 0;
    std::string ProductIconRes, PurchaseIconRes, DetailsText;
    int HaveCount = 0;  // above 0: the player's
};

class ItemSkinData : public UnitData {
public:
    ItemSkinData();
    static ItemSkinData* get() { return typed<ItemSkinData>(Type::ItemSkinData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const Rows<TItemSkinData>& skins() const { return skins_; }
    // One that the player has already pays its price in rubies. -1 for an unknown one.
    int addSkin(int id, int quantity);

private:
    Rows<TItemSkinData> skins_;
    std::vector<void*> list_;
};

}  // namespace DB
