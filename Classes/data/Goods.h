#pragma once

#include <functional>

// Grants goods by their category. The item makers name themselves here at launch.
namespace goods {

using Maker = std::function<void(int category, int itemId, int quantity)>;
void setMaker(Maker byItem, std::function<void(int category, int quantity)> byQuantity);
void make(int category, int itemId, int quantity);
void make(int category, int quantity);

}  // namespace goods
