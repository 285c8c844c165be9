#pragma once

#include <vector>

#include "app/TimerEventController.h"
#include "screens/shop/ShopItems.h"

// A stall of the shop: an awning with its name and a tip, three offers in a row, and below them the
// time until they come anew. It hangs from its upper left corner.
class ShopGroupBase : public Screen, public TimerDelegate {
public:
    bool init() override;
    void onExit() override;
    void onTimer(int timerId, int secondsLeft) override;

    engine::Size getGroupContentSize() const { return size(); }
    bool isEmptyGroupList() const { return slots_.empty(); }

protected:
    void setGroup(int group, ShopCategory counter);
    void addSlot(ShopItemBase* slot, const std::string& ground);
    void setTimer(int timerId, int resetType);
    void resizeGroupUI();
    static std::string groundOf(int group, ShopCategory counter);

private:
    void showTime();

    std::vector<ShopItemBase*> slots_;  // children of the layout's ground
    std::string tip_;
    int timerId_ = 0, resetType_ = 0;
};

// A group of one kind of offers. What has no price is not on sale.
template <class Item>
class ShopGroup : public ShopGroupBase {
public:
    using Records = std::vector<typename Item::Record*>;
    static ShopGroup* create(ShopCategory counter, const Records& records) {
        auto* const group = engine::create<ShopGroup>();
        const typename Item::Record* first = nullptr;
        for (const typename Item::Record* record : records) {
            if (record->Price == 0) continue;
            if (!first) first = record;
            group->addSlot(Item::create(*record), groundOf(record->GroupType, counter));
        }
        if (first) {
            group->setGroup(first->GroupType, counter);
            group->setTimer(Item::countdownOf(*first), Item::resetOf(*first));
        }
        group->resizeGroupUI();
        return group;
    }
};

using ShopGroupPackage = ShopGroup<ShopItemPackage>;
using ShopGroupSpecial = ShopGroup<ShopItemSpecial>;
using ShopGroupBox = ShopGroup<ShopItemBox>;
using ShopGroupNormal = ShopGroup<ShopItemNormal>;
using ShopGroupDaily = ShopGroup<ShopItemDaily>;
