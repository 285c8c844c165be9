#pragma once

#include <functional>

#include "tables/ShopData.h"

// Pays with rubies. The price goes at once, the goods come with the server's answer, and whoever
// asked may have gone by then. A refused purchase, or one that is never answered, puts the purse
// right: the server says what the player really has, and the shop closes.
//
// There is one purchase at a time. Without enough rubies the player is told so. In both cases
// nothing happens, and the answer is false.
namespace purchase {

// ServerManager::isTaken tells whether it was bought.
bool item(int id, DB::ShopData::BuyType type, int price, std::function<void(int code)> done);
// What was in the chest; nothing when it was refused.
bool box(const DB::TShopBoxData& box, std::function<void(const DB::ShopData::Goods& goods)> done);

}  // namespace purchase
