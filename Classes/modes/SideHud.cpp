/*
 * Builds what lies over a side battle from the kind's row and lays it out on entering. Bar, clock
 * and exit are made in `init`, and the run reaches them through `bar`, `clock` and `parts`. The
 * exit works only between `begin` and `end`.
 */
#include "modes/SideHud.h"

#include "app/AtlasComponent.h"
#include "app/Events.h"
#include "modes/SideBattleMode.h"

namespace {

constexpr HudPart kCommon[] = {
    {"HudUserProperty", 25001, {0, 1}, {18, -6}, {0, 1}},
    {"BottomUI", 20000, {}, {30, 30}, {}},
};
// With whom the player strikes along.
constexpr HudPart kTaps[] = {
    {"HudSpirit", 20000, {}, {30, 200}, {}},
    {"HudTouchMotion", 20000, {0.5f, 0.5f}, {}, {0.5f, 0.5f}},
};
constexpr HudPart kExit{"btn_exit", 20000, {0.95f, 0.95f}, {}, {1, 1}};

}  // namespace

bool SideHud::init(const SideBattleKind& kind) {
    if (!HUD::init()) return false;
    kind_ = &kind;
    events::post(events::showIndicatorLoading);
    AtlasComponent::of(this)->addAtlas("res/dev/ui/mode/sheet_mode_boss.plist");
    events::post(events::closeIndicator);
    // These three are held by `Ref`, because they become parts of the HUD only in `onEnter`.
    // Without a bar `init` fails, since `bar` and `parts` rely on it.
    bar_ = kind.bar();
    clock_ = SideClock::create();
    exit_ = ExitButton::create("ui_0018", [] {
        if (SideBattleMode* run = SideBattleMode::current()) run->decide(Outcome::GivenUp);
    });
    return bar_ != nullptr;
}

void SideHud::onEnter() {
    HUD::onEnter();
    addParts(kCommon);
    add(kind_->clockPlace, clock_);
    add(kind_->barPlace, bar_);
    if (kind_->taps) addParts(kTaps);
    add(kExit, exit_);
}

void SideHud::begin() {
    exit_->setRunning(true);
}

void SideHud::end(Outcome) {
    exit_->setRunning(false);
}
