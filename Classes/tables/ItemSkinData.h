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

// The looks of the heroes. Each hero has the first of his from the start.
//
//   for (const DB::TItemSkinData* skin : DB::ItemSkinData::get()->ofHero(hero->Id))
//       addSlot(skin->Icon, skin->HaveCount > 0);
class ItemSkinData : public UnitData {
public:
    ItemSkinData();
    static ItemSkinData* get() { return typed<ItemSkinData>(Type::ItemSkinData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const Rows<TItemSkinData>& skins() const { return skins_; }
    TItemSkinData* skin(int id) const { return skins_.find(&TItemSkinData::Id, id); }
    std::vector<TItemSkinData*> ofHero(int hero) const {
        return skins_.of(&TItemSkinData::HeroID, hero);
    }
    // By the number that the hero's record holds; null when he has none such.
    TItemSkinData* worn(int hero, int number) const;
    // One that the player has already pays its price in rubies. -1 for an unknown one.
    int addSkin(int id, int quantity);
    // For rubies, which whoever asks has counted. `done` gets the server's code; by then the skin
    // is the player's, or the purse is as the server knows it.
    using Answer = std::function<void(int code)>;
    void buy(const TItemSkinData& skin, Answer done);
    // Its hero wears it at once, and what he wore before when the server refuses.
    void wear(const TItemSkinData& skin, Answer done);

private:
    Rows<TItemSkinData> skins_;
};

}  // namespace DB
