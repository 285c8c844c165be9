#pragma once

#include "engine/ui/Widgets.h"
#include "modes/SideBar.h"

// The health of everybody who guards the day's dungeon, in ten lengths. Under each shines the next.
class ClearBar : public SideBar {
public:
    static ClearBar* create() { return engine::create<ClearBar>(); }
    bool init() override;

    void show(const DB::TSideBattleData& battle) override;
    void count(const BigInteger& health) override;
    void blow(const BigInteger& damage) override;
    bool isEmptied() const override { return lengths_ == 0; }

private:
    void refresh();
    void paint(int lengths);
    void moveEnd(float x);
    void flash();

    int lengths_ = 0;                    // left, with the one that is under way
    BigInteger health_;                  // left, without the rest
    BigInteger length_;                  // a tenth of what was counted
    BigInteger rest_;                    // what ten lengths don't hold; it goes first
    int percent_ = -1;                   // shown
    engine::LoadingBar* bar_ = nullptr;  // the layout's
    engine::ImageView* next_ = nullptr;
    engine::Node* end_ = nullptr;
    engine::Text *count_ = nullptr, *title_ = nullptr;
    engine::Color3 colour_;
};
