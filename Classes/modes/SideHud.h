#pragma once

#include <array>

#include "engine/ui/Widgets.h"
#include "modes/SideBar.h"
#include "modes/SideClock.h"
#include "ui/HUD.h"
#include "ui/TorvoPopupBasic.h"

// What lies over a side battle: the purse, the party's cards, a bar, the clock, and the way out,
// which asks first.
class SideHud : public HUD, public RunPart {
public:
    static SideHud* create(const SideBattleKind& kind) { return engine::create<SideHud>(kind); }
    using HUD::init;
    bool init(const SideBattleKind& kind);
    void onEnter() override;

    SideBar& bar() { return *bar_; }
    SideClock& clock() { return *clock_; }
    std::array<RunPart*, 3> parts() { return {this, bar_, clock_}; }  // who hears of the run
    void begin() override;
    void end(Outcome) override;

private:
    engine::Button* exitButton();
    void askToLeave();

    const SideBattleKind* kind_ = nullptr;
    engine::Ref<SideBar> bar_;
    engine::Ref<SideClock> clock_;
    engine::Ref<engine::Button> exit_;
    engine::Weak<TorvoPopupBasic> question_;
};
