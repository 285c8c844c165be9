/*
 * Reads the item view of the game database and answers lookups by id from it. init fills rows_ and
 * indexes them in byId_; rewards goes through that index to put names and icons on a server's
 * list, and goods reduces such a list to category, id and quantity for the ledger.
 */
#include "tables/ResourceItemData.h"

namespace DB {

ResourceItemData::ResourceItemData() {
    getById<TResourceItemData>("ItemData", [this](int id) { return item(id); });
}

bool ResourceItemData::init(TSqliteConnection* connections) {
    static const Columns<TResourceItemData> kColumns{
        {"Id", &TResourceItemData::Id},
        {"ItemCategory", &TResourceItemData::ItemCategory},
        {"Name", &TResourceItemData::Name},
        {"Icon", &TResourceItemData::Icon},
        {"InboxIcon", &TResourceItemData::InboxIcon}};
    // The index points into rows_, so it holds only while those records stay in place. If an id
    // occurs twice, emplace keeps the first.
    if (rows_.read(connections->game, "SELECT * FROM vw_item", kColumns))
        for (TResourceItemData& item : rows_) byId_.emplace(item.Id, &item);
    return true;
}

TResourceItemData* ResourceItemData::item(int id) const {
    const auto item = byId_.find(id);
    return item == byId_.end() ? nullptr : item->second;
}

std::vector<TRewardItemData> ResourceItemData::rewards(const JsonValue& list) const {
    std::vector<TRewardItemData> rewards;
    for (const JsonValue& entry : list.items()) {
        TRewardItemData reward{entry["ItemCategory"].integer(), entry["ItemID"].integer(),
                               entry["Quantity"].integer(), "", ""};
        // An unknown id still yields a reward, with empty name and icon.
        if (const TResourceItemData* item = this->item(reward.ItemID)) {
            reward.Name = item->Name;
            reward.Icon = item->Icon;
        }
        rewards.push_back(std::move(reward));
    }
    return rewards;
}

std::vector<Ledger::Goods> ResourceItemData::goods(const std::vector<TRewardItemData>& rewards) {
    std::vector<Ledger::Goods> goods;
    for (const TRewardItemData& reward : rewards)
        goods.push_back({reward.ItemCategory, reward.ItemID, reward.Quantity});
    return goods;
}

}  // namespace DB
