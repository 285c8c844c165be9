#include "play/EcoModeController.h"

#include <climits>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "app/SpineManager.h"
#include "battle/GameObject.h"
#include "engine/actions/Action.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;
namespace settings = engine::settings;

namespace {

constexpr float kIdle = 180;  // seconds without a touch until it comes
constexpr float kLock = 10;   // after a touch that counted
constexpr int kIdleTimer = 1296393071, kTouchLock = 1, kFightWatch = 2;
constexpr float kFightLook = 2;  // seconds between two looks whether the party fights
constexpr float kFrame = 0.02f, kDarkFrame = 1.0f / 15;
constexpr int kAfterPopups = events::kAfterNodes + 1;  // who would close one with the same key

engine::Weak<EcoModeController>& current() {
    static engine::Weak<EcoModeController> controller;
    return controller;
}

}  // namespace

EcoModeController* EcoModeController::getInstance() {
    if (current() && current()->isRunning()) return current().get();
    auto* const made = engine::create<EcoModeController>();
    current() = made;
    if (engine::Scene* scene = engine::Director::instance().runningScene())
        scene->addChild(made, INT_MAX);
    return made;
}

bool EcoModeController::init() {
    if (!Screen::init() || !load("res/dev/csb/mode/stage/power_save.csb")) return false;
    setSize(engine::Director::instance().windowSize());
    setVisible(false);
    if (!settings::getBool(setting::kEcomodeInitState)) {
        settings::setBool(setting::kEcomodeState, true);
        settings::setBool(setting::kEcomodeInitState, true);
    }
    return true;
}

void EcoModeController::fill() {
    setTexts({{"btn_return>label_value", "ui_0115_02"}});
    part<engine::Widget>("btn_return")
        ->setTouchHandler([this](engine::Widget*, engine::TouchPhase phase) {
            if (phase == engine::TouchPhase::Began) offDirectEcoMode();
        });
    figure_ = SpineManager::getInstance()->addAnimation(
        part("figure"), "res/local/spine/ui/powersave/", "idle", true);
    if (figure_) figure_->pause();
    touches_ = engine::TouchListener::create();
    touches_->began = [this](const engine::Touch&) {
        disableEcoMode();
        return false;
    };
    engine::Touches::instance().add(touches_, events::kBeforeNodes);
    keys_ = engine::Touches::instance().addKeyListener(kAfterPopups, [this](engine::Key key) {
        if (key == engine::Key::Back) offDirectEcoMode();
    });
    addEventListener();
    timerEcoMode();
}

void EcoModeController::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    offDirectEcoMode();
    engine::Touches::instance().remove(touches_);
    engine::Touches::instance().removeKeyListener(keys_);
    Screen::onExit();
}

// --- when it comes, and when it goes ---

bool EcoModeController::getEcoMode() const {
    return settings::getBool(setting::kEcomodeState);
}

void EcoModeController::setEcoMode(bool on) {
    settings::setBool(setting::kEcomodeState, on);
    timerEcoMode();
}

void EcoModeController::timerEcoMode() {
    stopActionByTag(kIdleTimer);
    if (!getEcoMode()) return;
    auto* wait =
        actions::sequence({actions::delay(kIdle), actions::call([this] { onDirectEcoMode(); })});
    wait->setTag(kIdleTimer);
    runAction(wait);
}

// Seldom enough to cost nothing while the player taps: it may come up to ten seconds late.
void EcoModeController::disableEcoMode() {
    if (isVisible() || actionByTag(kTouchLock)) return;
    auto* lock = actions::delay(kLock);
    lock->setTag(kTouchLock);
    runAction(lock);
    timerEcoMode();
}

void EcoModeController::onDirectEcoMode() {
    stopActionByTag(kIdleTimer);
    setVisible(true);
    // What nobody sees needs no drawing.
    if (engine::Layer* screen = SceneHudManager::getInstance()->getScreen())
        screen->setVisible(false);
    engine::Director::instance().setFrameInterval(kDarkFrame);
    AudioManager::getInstance()->setMuted(true);
    monsters_ = keysFound_ = 0;
    coins_ = 0;
    showCounts();
    setNotice(nullptr);
    if (figure_) figure_->resume();
    showGlobalTime();
    showFight();
    auto* watch = actions::repeatForever(
        actions::sequence({actions::delay(kFightLook), actions::call([this] { showFight(); })}));
    watch->setTag(kFightWatch);
    runAction(watch);
}

void EcoModeController::offDirectEcoMode() {
    if (!isVisible()) return;
    setVisible(false);
    part("label_time")->stopAllActions();
    stopActionByTag(kFightWatch);
    runAction(
        actions::call([] { events::post(events::ecomodeOff); }));  // not with a scene that ends
    if (engine::Layer* screen = SceneHudManager::getInstance()->getScreen())
        screen->setVisible(true);
    engine::Director::instance().setFrameInterval(kFrame);
    AudioManager::getInstance()->setMuted(false);
    if (figure_) figure_->pause();
    timerEcoMode();
}

// --- what it tells ---

void EcoModeController::addEventListener() {
    const auto hear = [this](const auto& event, auto count) {
        events::hear(event, this, [this, count](auto*... payload) {
            if (!isVisible()) return;
            count(payload...);
            showCounts();
        });
    };
    hear(events::objectClear, [this](GameObject*) { ++monsters_; });
    hear(events::dropCoin, [this](GameObject* monster) {
        if (monster) coins_ += monster->getCoin();
    });
    hear(events::dropDungeonKey, [this](GameObject*) { ++keysFound_; });
    hear(events::stageClear, [] {});
    events::hear(events::ecomodeEventListener, this, [this](const engine::ValueMap* notice) {
        if (isVisible()) setNotice(notice);
    });
}

// Something may hold it that only the player can put away, and nothing off the road goes on by
// itself.
void EcoModeController::showFight() {
    const GameController& game = *GameController::getInstance();
    const bool isOn = game.isPlaying() && game.isOnRoad();
    part<engine::Text>("label_help")->setText(directText(isOn ? "ui_0115_01" : "ui_0115_03"));
}

void EcoModeController::showCounts() {
    const auto show = [this](const char* label, const char* id, const auto& value) {
        part<engine::Text>(label)->setText(engine::fill(directText(id), value));
    };
    show("label_stage", "data_0022_02", PlayDataManager::getInstance()->getCurrentStage());
    show("label_monster", "data_0022_03", monsters_);
    show("label_coin", "data_0022_04", coins_.to_currency());
    show("label_key", "data_0022_05", keysFound_);
}

// The device's own time, like any clock on the desk.
void EcoModeController::showGlobalTime() {
    const auto show = [this] {
        const int64_t minute =
            (engine::clock::epochSeconds() + engine::clock::zoneOffsetSeconds()) / 60;
        part<engine::Text>("label_time")
            ->setText(engine::fill(directText("data_0022_06"),
                                   engine::format("%02d:%02d", static_cast<int>(minute / 60 % 24),
                                                  static_cast<int>(minute % 60))));
    };
    show();
    engine::Node* const label = part("label_time");
    label->stopAllActions();
    label->runAction(
        actions::repeatForever(actions::sequence({actions::delay(1), actions::call(show)})));
}

void EcoModeController::setNotice(const engine::ValueMap* notice) {
    const bool is = notice && notice->count("ecomode.event.number");
    part<engine::Text>("label_notice")
        ->setText(is ? directText("ui_" + notice->at("ecomode.event.number").asString()) : "");
    if (figure_) figure_->setAnimation(0, is ? "active" : "idle", true);
}
