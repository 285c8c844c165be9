/*
 * Runs one side battle through its states: Waits, Playing, Over, Leaving. `onAdd` holds the game
 * and asks the controller for the battle; `prepare` fills bar, clock, party and wave, and
 * `openDoor` leads to `begin` after a short look. While playing, blows, deaths, the clock and the
 * exit all end in `decide`, which takes the first outcome, tells every part and opens the result.
 * `leave` then goes back to the road. Steps that come later check that the run is still there.
 */
#include "modes/SideBattleMode.h"

#include <cstdlib>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "battle/GameObjectCache.h"
#include "battle/SceneBackground.h"
#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "modes/SideMonsters.h"
#include "modes/SideResults.h"
#include "modes/TouchMotion.h"
#include "ui/Labels.h"
#include "ui/PlayParts.h"
#include "ui/SimpleNotification.h"

namespace actions = engine::actions;

namespace {

constexpr float kLook = 3;  // at the master, before the clock starts
constexpr float kEnemiesFade = 0.5f;
constexpr float kPatience = 10;  // with a server that doesn't answer

// Set when a run is added. A run clears it only if it still points to itself, so an old one that
// goes late doesn't wipe out its successor.
SideBattleMode* theRun = nullptr;

}  // namespace

void registerSideBattles() {
    play_parts::addNode("HudTouchMotion", [](auto&&...) { return TouchMotion::create(); });
    for (const SideBattleKind* kind : {&kLair, &kDaysDungeon}) {
        PlayModeFactory::add(kind->mode, [kind] { return SideBattleMode::create(*kind); });
        HUDFactory::registerMaker(kind->mode, [kind](const std::string& type) -> HUD* {
            // This is the type that `SideBattleController::enter` sends; for another one there is
            // no HUD.
            return type == "dps" ? SideHud::create(*kind) : nullptr;
        });
        for (const MobKind* monster : {&kind->master, &kind->helper})
            GameObjectFactory::add(monster->name,
                                   [monster] { return MobObject::create(*monster); });
    }
}

bool SideBattleMode::init(const SideBattleKind& kind) {
    kind_ = &kind;
    return PlayMode::init();
}

SideBattleMode::~SideBattleMode() {
    if (theRun == this) theRun = nullptr;
}

SideBattleMode* SideBattleMode::current() {
    return theRun;
}

template <class Call>
std::function<void()> SideBattleMode::ifStillHere(Call call) {
    // Two things can have happened by then: the run was destroyed, which the weak pointer shows,
    // or it was taken off its owner but is still held somewhere.
    return [self = engine::Weak<SideBattleMode>(this), call] {
        if (self && self->owner()) call(*self.get());
    };
}

// --- on the way in ---

void SideBattleMode::onAdd() {
    PlayMode::onAdd();
    theRun = this;
    hud_ = dynamic_cast<SideHud*>(owner()->childByName(node_name::kGameHud));
    // This pause is matched by one resume: in `begin`, or in `onRemove` if the run goes before it
    // has begun.
    GameController::getInstance()->pause();  // until the run begins
    events::post(events::lockTapAttack);
    hear(events::heroDeath, [this](GameObject*) {
        if (!party_.isStanding()) decide(Outcome::Fallen);
    });
    // The fallen one has to be forgotten first, or the wave would not yet be empty when its last
    // monster falls.
    hear(events::objectClear, [this](GameObject* fallen) {
        wave_.forget(fallen);
        if (wave_.monsters().empty()) decide(Outcome::Won);
    });
    kind_->controller().findBattle(
        std::atoi(getBattleID().c_str()),
        [self = engine::Weak<SideBattleMode>(this)](const DB::TSideBattleData* battle) {
            if (self && self->owner()) self->prepare(battle);
        });
}

void SideBattleMode::onRemove() {
    // While the game closes, the other objects may be gone already, so nothing is touched.
    if (GameController::getInstance()->isClosing()) return;
    if (theRun == this) theRun = nullptr;
    if (!hasBegun_) GameController::getInstance()->resume();
    if (SceneBackground* ground = background()) ground->removeBackground();
    PlayMode::onRemove();
}

void SideBattleMode::prepare(const DB::TSideBattleData* battle) {
    if (!battle || !hud_) return turnBack();
    battle_ = *battle;
    if (!wave_.gather(*kind_, battle_)) return turnBack();
    if (SceneBackground* ground = background()) ground->showBackground(battle_.Background);
    playMusic(battle_.BGM);
    SideBar& bar = hud_->bar();
    bar.show(battle_);
    for (const GameObject* monster : wave_.monsters()) bar.count(monster->getHP());
    hud_->clock().setTime(static_cast<float>(battle_.BattleTime));
    party_.come(*kind_);
    wave_.come();
    openDoor();
}

void SideBattleMode::turnBack() {
    engine::log::error("%s %s: there is nobody to fight", kind_->mode, getBattleID().c_str());
    SimpleNotification::getInstance()->showNoti(directText("ui_0074_01"));
    // Set by hand, because `decide` does nothing before the run plays and `leave` refuses unless
    // it is over.
    state_ = State::Over;
    leave();
}

void SideBattleMode::openDoor() {
    events::post(events::closeLoading);
    events::post(events::doorAnimation, {{"Animation", "open"}, {"Audio", "SE.Scene.Door.Open"}});
    getStage()->runAction(
        actions::sequence({actions::delay(kLook),
                           actions::call(ifStillHere([](SideBattleMode& run) { run.begin(); }))}));
}

// --- the run ---

void SideBattleMode::begin() {
    if (state_ != State::Waits) return;
    hasBegun_ = true;
    GameController::getInstance()->resume();  // something else may hold it still, such as a popup
    // This comes before the parts begin, since `blow` and `decide` do nothing in another state.
    state_ = State::Playing;
    for (RunPart* part : hud_->parts()) part->begin();
    party_.begin();
    wave_.begin();
    events::post(kind_->taps ? events::freeTapAttack : events::lockTapAttack);
    // A party that fell, or was empty, during the look had its `decide` ignored, so it is asked
    // once more.
    if (!party_.isStanding()) decide(Outcome::Fallen);
}

void SideBattleMode::blow(const BigInteger& damage) {
    if (state_ != State::Playing) return;
    hud_->bar().blow(damage);
    if (hud_->bar().isEmptied()) decide(Outcome::Won);
}

Outcome SideBattleMode::decide(Outcome outcome) {
    // Later callers get the outcome that holds, not their own; `SideClock` compares the two before
    // it plays its sound.
    if (state_ != State::Playing) return outcome_;
    // Changed before anybody hears of the end, so a second `decide` from one of them has no
    // effect.
    state_ = State::Over;
    // A master without health has lost, whatever else happens while he falls.
    outcome_ = outcome = wave_.isBeaten() ? Outcome::Won : outcome;
    for (RunPart* part : hud_->parts()) part->end(outcome);
    party_.end(outcome);
    wave_.end(outcome);
    events::post(events::lockTapAttack);
    events::post(events::stopTouchMotion);

    // For this half second `leave` gives false, so the road doesn't return while enemies still
    // fade.
    enemiesGo_ = true;
    getStage()->runAction(actions::sequence(
        {actions::delay(kEnemiesFade), actions::call(ifStillHere([](SideBattleMode& run) {
             run.wave_.leave();
             run.enemiesGo_ = false;
         }))}));

    if (outcome == Outcome::Won)
        report();
    else
        openPopup<SideDefeat>(*this);
    return outcome;
}

// He is shown his victory also when the server doesn't answer; it learns of it later.
void SideBattleMode::report() {
    events::post(events::showIndicator);
    const auto show = ifStillHere([](SideBattleMode& run) {
        // The answer and the delay both call this, and the first one wins. If the server answers
        // after 2 seconds, the victory shows then and the call at 10 seconds does nothing.
        if (std::exchange(run.victoryShown_, true)) return;
        events::post(events::closeIndicator);
        openPopup<SideVictory>(run);
    });
    getStage()->runAction(actions::sequence({actions::delay(kPatience), actions::call(show)}));
    kind_->controller().reportWin(clearSeconds(), show);
}

float SideBattleMode::clearSeconds() const {
    // What the clock has used up: of 60 seconds with 12.5 left, 47.5.
    return static_cast<float>(battle_.BattleTime) - hud_->clock().left();
}

bool SideBattleMode::leave() {
    if (state_ == State::Leaving) return true;
    if (state_ != State::Over || enemiesGo_) return false;
    state_ = State::Leaving;
    getStage()->runAction(actions::sequence(
        {actions::delay(kind_->wayBack), actions::call([] {
             events::post(events::playMode, {{"play.mode", "StageMode"}, {"battle.type", ""}});
         })}));
    return true;
}
