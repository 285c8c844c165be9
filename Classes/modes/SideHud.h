#pragma once

#include <array>

#include "modes/ExitButton.h"
#include "modes/SideBar.h"
#include "modes/SideClock.h"
#include "ui/HUD.h"

// What lies over a side battle: the purse, the party's cards, a bar, the clock and the way out.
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
    const SideBattleKind* kind_ = nullptr;
    engine::Ref<SideBar> bar_;
    engine::Ref<SideClock> clock_;
    engine::Ref<ExitButton> exit_;
};
