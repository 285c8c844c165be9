#pragma once

#include "modes/SideBattle.h"
#include "screens/rewards/RewardPopups.h"

class SideBattleMode;

// How a side battle ended. One button leads back to the road, and so does the back key; it comes a
// moment later, so that nobody presses it who has just tapped the field.

// Won: who is beaten, and in what time.
class SideVictory : public TorvoPopup {
public:
    static SideVictory* create(SideBattleMode& run) { return engine::create<SideVictory>(run); }
    using TorvoPopup::init;
    bool init(SideBattleMode& run);
    bool onBackKey() override;

protected:
    void fill() override;
    void languageChanged() override;

private:
    engine::Weak<SideBattleMode> run_;
};

// Lost, in whatever way: no blame.
class SideDefeat : public RewardPopupBase {
public:
    static SideDefeat* create(SideBattleMode& run) { return engine::create<SideDefeat>(run); }
    using RewardPopupBase::init;
    bool init(SideBattleMode& run);
    bool onBackKey() override;

protected:
    void fill() override;

private:
    engine::Weak<SideBattleMode> run_;
};
