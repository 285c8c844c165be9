#include "modes/EventModeBase.h"

#include <climits>

#include "app/AtlasComponent.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "engine/app/Clock.h"
#include "modes/EventMode.h"
#include "modes/EventModeManager.h"
#include "modes/EventModeProgress.h"
#include "modes/ModeCoinDungeon.h"
#include "modes/ModeRubyDungeon.h"
#include "modes/ModeStartContainer.h"
#include "modes/ModeStoneDungeon.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr double kTapSeconds = 0.035;
constexpr float kGaugeHangs = 200;

// Coloured light at full strength endangers people who are sensitive to it.
constexpr int kFaint = 80;

}  // namespace

bool EventModeBase::isKnown(const std::string& battleType) {
    return battleType == "coin" || battleType == "ruby" || battleType == "stone";
}

EventModeBase* EventModeBase::create(const std::string& battleType) {
    if (battleType == "coin") return engine::create<ModeCoinDungeon>();
    if (battleType == "ruby") return engine::create<ModeRubyDungeon>();
    if (battleType == "stone") return engine::create<ModeStoneDungeon>();
    return nullptr;
}

void EventModeBase::open(EventMode* mode) {
    mode_ = mode;
    SceneHudManager* const screen = SceneHudManager::getInstance();
    const engine::Size size = screen->getPlayGameHudSize();
    setName("dungeon.layout");
    setSize(size);
    setSwallowsTouches(false);  // a field may hear more of a finger than its tap
    setTouchHandler([this](Widget*, engine::TouchPhase phase) {
        if (phase == engine::TouchPhase::Began) touched();
    });
    AtlasComponent::of(this)->addAtlas("res/dev/ui/mode/sheet_mode_treasure.plist");
    gauge_ = EventModeProgress::create(kind_);
    gauge_->setPosition(size.width / 2, size.height - kGaugeHangs);
    addChild(gauge_, INT_MAX);
    gauge_->setCount(0, run().getLimitCount());
    screen->addChild(this, SceneHudManager::Hud);
    build();
    scheduleUpdate();

    addChild(ModeStartContainer::create([this] { start(); }), INT_MAX);
}

EventModeManager& EventModeBase::run() const {
    return *EventModeManager::getInstance();
}

void EventModeBase::start() {
    if (state_ != Waiting) return;
    state_ = Playing;
    run().setStartMode(true);
    setTakesTouches(true);
    events::post(events::eventStart, static_cast<PlayMode*>(mode_.get()));
}

void EventModeBase::touched() {
    const double now = engine::clock::monotonicSeconds();
    if (state_ != Playing || now < nextTap_) return;
    nextTap_ = now + kTapSeconds;
    tap();
}

void EventModeBase::update(float dt) {
    Panel::update(dt);
    // Behind whatever holds the game everybody stands still, as the clock does.
    if (state_ != Over && GameController::getInstance()->isPlaying()) step(dt);
}

void EventModeBase::done() {
    events::post(events::giveUp);
}

void EventModeBase::end() {
    if (state_ == Over) return;
    state_ = Over;
    run().setStartMode(false);
    setTakesTouches(false);
    events::post(events::eventEnd);
    finish();
}

void EventModeBase::flash(engine::Color3 color) {
    events::post(
        events::screenFx,
        {{"color.r", color.r}, {"color.g", color.g}, {"color.b", color.b}, {"opacity", kFaint}});
}
