#pragma once

#include "ui/Screen.h"

// One of the ways that the options lead to, as a card with an icon. What they are stands in a
// table.
class SlotOptionBase : public Screen {
public:
    struct Row {
        const char* icon;
        void (*open)();  // none: its part of the game isn't there yet
    };
    static SlotOptionBase* create(const Row& row) { return engine::create<SlotOptionBase>(row); }
    using Screen::init;
    bool init(const Row& row);

protected:
    void fill() override;

private:
    const Row* row_ = nullptr;  // the table's
};

class SlotOptionFactory {
public:
    // 1 language, 2 daily gift, 3 coupon, 4 tales, 5 community; null for what there isn't.
    static SlotOptionBase* create(int id);
};
