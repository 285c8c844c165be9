// Goods of every category, as rewards, purchases and letters bring them.
#include "items/ItemFactory.h"

#include <gmock/gmock.h>

#include "app/Events.h"
#include "app/GameController.h"
#include "data/Goods.h"
#include "tables/ArtifactData.h"
#include "tables/Content.h"
#include "tables/FunctionItemData.h"
#include "tables/ItemSkinData.h"
#include "tables/WeaponData.h"

using testing::ElementsAre;

namespace {

constexpr int kBow = 30210201, kShield = 30700001, kSkin = 30510102, kSpeedForHalfAnHour = 30200101;

GameController& player() {
    return *GameController::getInstance();
}

}  // namespace

// The last column is what must be added to the player's property. Rubies come by quantity whatever
// the item number says, here 77. Coins and factory goods add nothing on this way.
TEST_F(Content, CurrenciesArriveExceptCoins) {
    const struct {
        int category, item, quantity, arrives;
    } cases[] = {{property::kRuby, 77, 5, 5},
                 {property::kDungeonKey, 0, 6, 6},
                 {property::kBuildStone, 0, 7, 7},
                 {property::kCoin, 0, 8, 0},
                 {item_category::kFactory, 1, 9, 0}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.category);
        // Comparing with the amount before makes the case independent of what the player starts
        // with.
        const int before = player().getPropertyToInt(each.category);
        goods::make(each.category, each.item, each.quantity);
        EXPECT_EQ(player().getPropertyToInt(each.category) - before, each.arrives);
    }
}

TEST_F(Content, EquipmentJoinsTheCollection) {
    std::vector<std::string> told;
    events::hear(events::noticeHero, 1, [&] { told.emplace_back("notice"); });
    events::hear(events::equipWeapon, 1, [&] { told.emplace_back("equip"); });
    goods::make(item_category::kWeapon, kBow, 2);
    EXPECT_EQ(DB::WeaponData::get()->item(kBow)->Quantity, 2);
    EXPECT_THAT(told, ElementsAre("notice", "equip"));
    told.clear();
    goods::make(item_category::kWeapon, 4711, 1);
    // An id without a weapon must not announce anything, or listeners would look for an item that
    // is not there.
    EXPECT_TRUE(told.empty());

    ItemFactory::create(item_category::kArtifact).make(std::to_string(kShield), 2, 3);
    // The two numbers are added: 2 + 3 = 5.
    EXPECT_EQ(DB::ArtifactData::get()->item(kShield)->Quantity, 5);

    // A skin that he has already comes back as its price.
    player().setCash(0);
    // The first one joins the collection and pays nothing. Making the same one again pays 300
    // rubies.
    goods::make(item_category::kHeroSkin, kSkin, 1);
    EXPECT_EQ(player().getPropertyToInt(property::kRuby), 0);
    goods::make(item_category::kHeroSkin, kSkin, 1);
    EXPECT_EQ(player().getPropertyToInt(property::kRuby), 300);
}

TEST_F(Content, ATimedBuffGrowsByOneItemWhateverTheQuantity) {
    player().setBuffTime(1, 90);
    // The running timer tells what is left of it before the time is raised.
    events::hear(events::buffAddTime, 1,
                 [](DB::TFunctionItemData*) { player().setBuffTime(1, 30); });
    goods::make(item_category::kFunctionItem, kSpeedForHalfAnHour, 5);
    // The listener first lowers the 90 seconds to the 30 that are really left, then half an hour
    // is added: 30 + 1800 = 1830. Added before the event, the time would be overwritten; counted
    // five times, it would be 9030.
    EXPECT_EQ(player().getBuffTime(1), 1830);
    EXPECT_TRUE(player().getBuffOnOff(1));
}
