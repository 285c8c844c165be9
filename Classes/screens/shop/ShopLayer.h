#pragma once

#include <vector>

#include "screens/shop/ShopItems.h"
#include "ui/TorvoPopup.h"

namespace engine {
class Skeleton;
}
class ShopGroupBase;

// The shop, with two counters: packages and special offers at one, goods for rubies at the other,
// which is all that guests see. The battle waits meanwhile; the server hears of the fight so far
// before the doors open, and a new one begins when they close.
class ShopLayer : public TorvoPopup {
public:
    static ShopLayer* create() { return engine::create<ShopLayer>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void draw(engine::Canvas& canvas, const engine::Transform& toWorld) override;

protected:
    void fill() override;
    void languageChanged() override { load(); }

private:
    void coverPurse();
    void change();
    void load();
    void setScrollView();

    ShopCategory counter_ = ShopCategory::Cash;
    bool isGuest_ = false;
    bool isChanging_ = false;
    bool isOpen_ = false;
    engine::Weak<engine::Node> purseGround_;
    engine::Skeleton* face_ = nullptr;    // of the button between the counters
    std::vector<ShopGroupBase*> groups_;  // children of the scroll view
};
