/*
 * Passes each grant on to one of two makers, by item or by quantity alone. Until setMaker has
 * supplied them, a grant does nothing.
 */
#include "data/Goods.h"

namespace goods {

namespace {

Maker itemMaker;
std::function<void(int, int)> quantityMaker;

}  // namespace

void setMaker(Maker byItem, std::function<void(int, int)> byQuantity) {
    itemMaker = std::move(byItem);
    quantityMaker = std::move(byQuantity);
}

void make(int category, int itemId, int quantity) {
    if (itemMaker) itemMaker(category, itemId, quantity);
}
void make(int category, int quantity) {
    if (quantityMaker) quantityMaker(category, quantity);
}

}  // namespace goods
