/*
 * Looks up plain goods by their category in a map that init fills once from the game database.
 */
#include "tables/NormalItemData.h"

namespace DB {

NormalItemData::NormalItemData() {
    mapGetter("ItemData", [this](const engine::ValueMap& wanted) -> const engine::ValueMap& {
        return item(wanted.at("DropItemId").asString());
    });
}

const engine::ValueMap& NormalItemData::item(const std::string& category) const {
    const auto item = items_.find(category);
    return item == items_.end() ? engine::emptyValueMap : item->second;
}

bool NormalItemData::init(TSqliteConnection* connections) {
    // A later init keeps the entries, so references given out by item() stay valid. Should a
    // category occur twice, emplace keeps the first row.
    if (!items_.empty()) return true;
    for (Query rows(connections->game, "SELECT * FROM tb_item_normal"); rows.next();) {
        const std::string category = rows.text("ItemCategory");
        // The category serves as key and is repeated as "Id", so the map can be passed on without
        // it.
        items_.emplace(category, engine::ValueMap{{"Id", category},
                                                  {"Name", rows.text("Name")},
                                                  {"Icon", rows.text("Icon")},
                                                  {"Type", rows.text("Type")}});
    }
    return true;
}

}  // namespace DB
