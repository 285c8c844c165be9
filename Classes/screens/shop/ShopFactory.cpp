/*
 * Turns the shop's tables into the list of groups for one counter. Packages and daily offers are
 * first sorted by group number, and each number becomes a group of its own; the other tables make
 * one group each.
 */
#include "screens/shop/ShopFactory.h"

#include <map>

#include "engine/base/Text.h"
#include "screens/shop/ShopGroups.h"

namespace {

constexpr int kFirstPackages = 10, kLastPackages = 19;  // groups
enum ShopType { Special = 1, Goods = 2 };

// In the table's order within each group.
template <class Record>
std::map<int, std::vector<Record*>> byGroup(const std::vector<Record*>& records) {
    // The map is ordered, so the groups come out by rising number whatever the order of the table.
    std::map<int, std::vector<Record*>> groups;
    for (Record* record : records) groups[record->GroupType].push_back(record);
    return groups;
}

}  // namespace

std::vector<ShopGroupBase*> ShopFactory::create(ShopCategory counter) {
    DB::ShopData* const shop = DB::ShopData::get();
    std::vector<ShopGroupBase*> groups;
    if (counter == ShopCategory::Cash) {
        for (const auto& [group, packages] : byGroup(shop->packages()))
            if (group >= kFirstPackages && group <= kLastPackages)
                groups.push_back(ShopGroupPackage::create(counter, packages));
        groups.push_back(ShopGroupSpecial::create(counter, shop->normalItems(Special)));
    } else {
        groups.push_back(ShopGroupBox::create(counter, shop->boxes()));
        groups.push_back(ShopGroupNormal::create(counter, shop->normalItems(Goods)));
        for (const auto& [group, offers] : byGroup(shop->dailyOffers()))
            groups.push_back(ShopGroupDaily::create(counter, offers));
    }
    // A group is empty when its table is, or when none of its records has a price.
    std::erase_if(groups, [](const ShopGroupBase* group) { return group->isEmptyGroupList(); });
    return groups;
}

std::string ShopFactory::getTitleImage(ShopCategory counter) {
    return engine::format("res/dev/ui/shop/img/img_store_group_header_%02d.png",
                          counter == ShopCategory::Cash ? 1 : 2);
}
