#pragma once

#include <functional>

#include "data/BigInteger.h"

// How many coins a monster carries: what its stage says, raised by the player's bonus for coins and
// by the day's.
namespace CoinController {

int getBuildUp(bool withoutEventBuff);
BigInteger getDropCoin(const BigInteger& base, bool withoutEventBuff);
// Of a plain monster in the furthest stage; answers later, with 0 when content has no such stage.
void getDropCoin(std::function<void(const BigInteger&)> done, bool withoutEventBuff);

}  // namespace CoinController
