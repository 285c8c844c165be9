#pragma once

#include "screens/menu/InterfaceIconMenu.h"

namespace engine {
class Skeleton;
}

// The stall at the right of the battle. A tap opens the shop.
class ShopButton : public InterfaceIconMenu {
public:
    static ShopButton* create() { return engine::create<ShopButton>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void onUIState(int state) override;
    void onNotice(Notice::State state) override;

protected:
    void open() override;

private:
    engine::Skeleton* stall_ = nullptr;  // child of the button; null without its files
};
