#include <gtest/gtest.h>

#include <set>

#include "content/Database.h"

// What the game server offers must exist for the app that is told of it.
TEST(Catalogue, OffersWhatTheAppKnows) {
    const Database server("../../server/serverdata.db"), game("gamedata.db");
    const struct {
        const char *offered, *known;
    } cases[] = {
        {"SELECT ID FROM GetShopNormalList", "SELECT Id FROM tb_shop_normal"},
        {"SELECT ShopBoxID FROM GetShopBoxList", "SELECT Id FROM tb_shop_box"},
        {"SELECT DropCode FROM box_drop", "SELECT Code FROM tb_drop"},
        {"SELECT ID FROM GetShopSpecialList", "SELECT Id FROM tb_shop_special"},
        {"SELECT ID FROM GetShopDailyListByUser", "SELECT Id FROM tb_shop_daily"},
        {"SELECT PackageGrouping FROM GetShopSpecialList UNION SELECT PackageGrouping FROM "
         "GetShopDailyListByUser",
         "SELECT GroupingId FROM tb_package_group"},
        {"SELECT ID FROM GetDungeonLevelList", "SELECT Id FROM tb_dungeon_level"},
        {"SELECT ItemID FROM coupon UNION SELECT ItemID FROM welcome_gift",
         "SELECT Id FROM vw_item"},
    };
    for (const auto& [offered, known] : cases) {
        std::set<std::string> ids;
        for (const auto& row : game.rows(known)) ids.insert(row[0]);
        const auto offers = server.rows(offered);
        EXPECT_FALSE(offers.empty()) << offered;
        for (const auto& row : offers)
            EXPECT_TRUE(ids.count(row[0])) << row[0] << " of " << offered;
    }
}
