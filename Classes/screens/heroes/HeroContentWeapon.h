#pragma once

#include "screens/items/ItemPanel.h"

class HeroContentContainer;

// A hero's weapons. All that he has make him stronger; which one he is seen with is a matter of
// taste.
class HeroContentWeapon : public ItemPanel {
public:
    static HeroContentWeapon* create(HeroContentContainer* page) {
        return engine::create<HeroContentWeapon>(page);
    }
    bool init(HeroContentContainer* page);

protected:
    ItemSlot* createSlot() override;
};

// The chosen weapon shows a hand while the hero is seen with another one: a second touch gives it
// to him. That is remembered on this device only.
class SlotWeapon : public ItemSlot {
public:
    static SlotWeapon* create() { return engine::create<SlotWeapon>(); }
    bool init() override;

protected:
    void fill() override;
    void showCard() override;
    void tapped() override;

private:
    void equip();
    engine::Node* hand_ = nullptr;
};
