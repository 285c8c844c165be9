#include "modes/SideHud.h"

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "modes/SideBattleMode.h"
#include "ui/Labels.h"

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
    bar_ = kind.bar();
    clock_ = SideClock::create();
    exit_ = exitButton();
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

engine::Button* SideHud::exitButton() {
    auto* const button = engine::Button::create("res/dev/ui/common/icon/img/icon_exit.png", "", "",
                                                engine::PictureKind::Frame);
    button->setZoomsWhenPressed(true);
    button->setZoomScale(-0.1f);
    button->setTakesTouches(false);
    button->setTouchHandler(onEnded([this] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        askToLeave();
    }));
    return button;
}

void SideHud::begin() {
    exit_->setTakesTouches(true);
}

void SideHud::end(Outcome) {
    exit_->setTakesTouches(false);
    if (question_) question_->closePopup();
}

void SideHud::askToLeave() {
    auto* const question = TorvoPopupBasic::create();
    question->createPopupToScene("", 0);
    question->setTitle(directText("ui_0018"));
    question->setString(directText("ui_0018_01"), TorvoPopupBasic::Body);
    question->show(TorvoPopup::InOut);
    question->addTouchEventListener(
        TorvoPopupBasic::Confirm, onEnded([question = engine::Weak<TorvoPopupBasic>(question)] {
            AudioManager::getInstance()->playSe("SE.UI.Button.Push");
            if (SideBattleMode* run = SideBattleMode::current()) run->decide(Outcome::GivenUp);
            if (question) question->closePopup();
        }));
    question_ = question;
}
