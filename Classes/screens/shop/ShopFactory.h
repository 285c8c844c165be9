#pragma once

#include <string>
#include <vector>

#include "screens/shop/ShopItems.h"

class ShopGroupBase;

// Fills a counter of the shop: with packages and special offers, or with chests, goods and the
// baskets of the day.
class ShopFactory {
public:
    // From the top. A group without anything on sale is left out.
    static std::vector<ShopGroupBase*> create(ShopCategory counter);
    static std::string getTitleImage(ShopCategory counter);
};
