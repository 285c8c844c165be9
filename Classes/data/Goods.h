#pragma once

#include <functional>

// Grants goods by their category. The item makers name themselves here at launch.
namespace goods {

// A category of the game's own, beside the server's: the way stone's next way is free.
inline constexpr int kWayStone = 9001;

using Maker = std::function<void(int category, int itemId, int quantity)>;
void setMaker(Maker byItem, std::function<void(int category, int quantity)> byQuantity);
void make(int category, int itemId, int quantity);
void make(int category, int quantity);

}  // namespace goods
