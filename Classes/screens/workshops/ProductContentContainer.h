#pragma once

#include <vector>

#include "screens/menu/DetailLayer.h"

namespace DB {
struct TFactoryData;
}
class ProductContentContainer;
class SlotTitleProduct;

// What each cleared zone makes, four side by side, and what the next ones will.
class ProductList : public Screen {
public:
    static ProductList* create(ProductContentContainer* page) {
        return engine::create<ProductList>(page);
    }
    using Screen::init;
    bool init(ProductContentContainer* page);

protected:
    void fill() override;

private:
    void addSlots(std::size_t count);

    ProductContentContainer* page_ = nullptr;   // holds this
    std::vector<DB::TFactoryData*> factories_;  // the table's
    std::size_t shown_ = 0;                     // of them
};

// The workshops' page: keys, rubies and stones to collect, and below them the zones that make them.
class ProductContentContainer : public DetailContent {
public:
    static ProductContentContainer* create() { return engine::create<ProductContentContainer>(); }
    bool init() override;

    void update(const DB::TFactoryData& factory);  // it has finished something
    using Node::update;

protected:
    void fill() override;

private:
    std::vector<SlotTitleProduct*> titles_;  // children
};

// Brings the workshops' page into the menu; called once at launch.
void registerWorkshopScreens();
