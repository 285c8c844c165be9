#include "modes/EventModeResult.h"

#include <algorithm>

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "modes/EventModeManager.h"
#include "modes/ModeFigures.h"
#include "tables/DungeonData.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

constexpr char kName[] = "EventResult";
constexpr char kNumberFont[] = "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf";
constexpr char kStone[] = "res/local/spine/dungeon/stone/stone/";
constexpr char kEarned[] = "SE.UI.Button.Earnup";
constexpr float kLook = 1.5f;  // at the cup, before the numbers run
constexpr float kRests = 1;    // the hammer

EventModeManager& run() {
    return *EventModeManager::getInstance();
}

void playSe(const char* sound) {
    AudioManager::getInstance()->playSe(sound);
}

}  // namespace

// --- what all of them have in common ---

bool EventModeResultBase::isShown() {
    return SceneHudManager::getInstance()->getChild(kName) != nullptr;
}

void EventModeResultBase::told(int) {
    auto* const result =
        dynamic_cast<EventModeResultBase*>(SceneHudManager::getInstance()->getChild(kName));
    if (result && result->isRunning()) result->showCatch();
}

void EventModeResultBase::put(EventModeResultBase* result) {
    if (!result) return;
    result->setName(kName);
    SceneHudManager* const screen = SceneHudManager::getInstance();
    const engine::Size size = screen->getPlayGameHudSize();
    result->setPosition(size.width / 2, size.height / 2);
    screen->addChild(result, SceneHudManager::Popup);
}

bool EventModeResultBase::init(const char* layout) {
    if (!TorvoPopup::init()) return false;
    AtlasComponent::of(this)->addAtlas("res/dev/ui/mode/sheet_mode_treasure.plist");
    return createPopup(layout, this, 0);
}

void EventModeResultBase::fill() {
    enabledScreenClose(false);
    fillResult();
    show(InOut);
}

void EventModeResultBase::addEmblem(const char* directory, const char* animation) {
    mode_figures::play(
        mode_figures::add(area_, directory,
                          {area_->size().width * 0.5f, area_->size().height * 0.75f}),
        animation);
}

void EventModeResultBase::showTime() {
    setTexts({{"label_static_time", "ui_0019_15"}});
    const int tenths = static_cast<int>(run().getPlayTime() * 10);
    auto* const time =
        engine::Label::create(engine::format("%d.%d", tenths / 10, tenths % 10), kNumberFont, 50);
    time->setName("label_time");
    time->setOutline(OUTLINE_COLOR, 2);
    time->setAnchor({0.5f, 0});
    part("time")->addChild(time);
}

void EventModeResultBase::showButtons(std::initializer_list<const char*> names, float later) {
    for (const char* name : names) {
        auto* const button = part<engine::Widget>(name);
        button->setVisible(false);
        button->runAction(actions::sequence({actions::delay(later), actions::show()}));
    }
}

void EventModeResultBase::leave() {
    if (std::exchange(isLeaving_, true)) return;
    events::post(events::playMode, {{"play.mode", "StageMode"}, {"battle.type", ""}});
    run().reset();
    closePopup();
}

// --- coins and rubies ---

bool EventModeResult::init(TreasureKind kind) {
    kind_ = kind;
    return EventModeResultBase::init("res/dev/csb/popup/dungeon/treasure/popup_result.csb");
}

void EventModeResult::fillResult() {
    const DB::TEventDungeonLevelData* level = run().getDungeonLvData();
    const bool isCoin = kind_ == TreasureKind::Coin;
    part<engine::ImageView>("icon_mob")
        ->load("res/dev/ui/mode/treasure/img/icon_monster_" +
                   (isCoin && level ? level->MobSkin : std::string("crow")) + ".png",
               engine::PictureKind::Frame);
    part<engine::ImageView>("icon_get")
        ->load(isCoin ? "res/dev/ui/common/icon/img/icon_coin.png"
                      : "res/dev/ui/common/icon/img/icon_ruby.png",
               engine::PictureKind::Frame);
    if (isCoin)
        showTime();
    else
        part("label_static_time")->setVisible(false);
    goal_ = run().getLimitCount();
    kills_ = run().getMonsterKillCount();
    showCatch();
    setTexts({{"btn_ok>lb_text", "ui_0074"}});
    onTap(
        "btn_ok", [this] { leave(); }, kEarned);
    part("btn_ok")->setVisible(false);
    addEmblem("res/local/spine/dungeon/common/result/clear/", "victory");
    playSe("SE.Mode.Common.Result.Congri");
    runAction(actions::sequence({actions::delay(kLook), actions::call([this] {
                                     state_ = Counting;
                                     onTap(
                                         "touch_screen", [this] { skip(); }, "");
                                     scheduleUpdate();
                                 })}));
}

void EventModeResult::update(float dt) {
    EventModeResultBase::update(dt);
    if (state_ != Counting) return;
    if (shown_ >= kills_) return end();
    fraction_ += static_cast<float>(kills_) * dt;
    if (fraction_ < 1) return;
    shown_ = std::min(kills_, shown_ + static_cast<int>(fraction_));
    fraction_ = 0;
    playSe("SE.Mode.Dungeon.CoinCount03");
    showCatch();
}

void EventModeResult::skip() {
    if (state_ != Counting) return;
    shown_ = kills_;
    showCatch();
    end();
}

// Like a tap, and then like the button.
bool EventModeResult::onBackKey() {
    if (state_ != Done)
        skip();
    else
        leave();
    return true;
}

void EventModeResult::showCatch() {
    part<engine::Text>("label_mob_count")->setText(engine::format("%d / %d", shown_, goal_));
    const int share = kills_ > 0 ? static_cast<int>(10000.0 * shown_ / kills_) : 10000;
    const BigInteger caught =
        kind_ == TreasureKind::Coin ? run().getTotalCoin() : BigInteger(run().getTotalCash());
    part<engine::Text>("label_get_count")->setText((caught * share / 10000).to_currency());
}

void EventModeResult::end() {
    state_ = Done;
    unscheduleUpdate();
    part<engine::Widget>("touch_screen")->setTakesTouches(false);
    playSe("SE.Mode.Dungeon.CoinCount04");
    if (kind_ == TreasureKind::Coin && kills_ > 0 && run().isLimit()) showDoubled();
    showButtons({"btn_ok"}, 0.3f);
}

// All of them were caught.
void EventModeResult::showDoubled() {
    engine::Node* const label = part("label_get_count");
    auto* const twice = engine::Sprite::createWithFrame("res/dev/ui/common/icon/img/icon_2x.png");
    twice->setPosition(label->size().width + 75, label->size().height * 0.5f);
    twice->setScale(1.5f);
    label->addChild(twice);
    twice->runAction(actions::easeElasticInOut(actions::scaleTo(0.5f, 1)));
    playSe("SE.Mode.Dungeon.ResultX2");
}

// --- the stone ---

bool StoneDungeonResultVic::init() {
    return EventModeResultBase::init(
        "res/dev/csb/popup/dungeon/treasure/popup_result_stone_victory.csb");
}

void StoneDungeonResultVic::fillResult() {
    mode_figures::loop(stone_ = mode_figures::add(area_, kStone, {}), "glow");
    showTime();
    showCatch();
    onTap(
        "btn_collect", [this] { leave(); }, kEarned);
    showButtons({"btn_collect"}, kRests);
    addEmblem("res/local/spine/dungeon/common/result/clear/", "victory");
    playSe("SE.Mode.Common.Result.Victory");
}

void StoneDungeonResultVic::showCatch() {
    const bool isThere = run().getTotalStone() > 0;
    if (stone_) stone_->setVisible(isThere);
    setTexts({{"btn_collect>lb_text", isThere ? "ui_0074" : "ui_0036"}});
}

bool StoneDungeonResultFail::init() {
    return EventModeResultBase::init(
        "res/dev/csb/popup/dungeon/treasure/popup_result_stone_fail.csb");
}

void StoneDungeonResultFail::fillResult() {
    mode_figures::add(area_, kStone, {});  // at rest it is whole again, and mocks
    setTexts({{"btn_retry>lb_text", "ui_0107"}, {"btn_leave>lb_text", "ui_0037_01"}});
    onTap("btn_retry", [this] { retry(); });
    onTap("btn_leave", [this] { leave(); });
    showButtons({"btn_retry", "btn_leave"}, kRests);
    addEmblem("res/local/spine/dungeon/common/result/fail/", "timeover");
    playSe("SE.UI.Notice.TimeOver");
}

void StoneDungeonResultFail::retry() {
    if (std::exchange(isAsking_, true)) return;
    run().beginEventMode([self = engine::Weak<StoneDungeonResultFail>(this)](int code) {
        if (!self) return;
        self->isAsking_ = false;
        if (code != 0) return;
        EventModeManager::enterField();
        self->closePopup();
    });
}
