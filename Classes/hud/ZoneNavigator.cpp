/*
 * Shows the way through the game: a strip with the current zone and those after it, a bar with the
 * stage reached, and a title at the start of a zone. All three read their numbers from
 * PlayDataManager and draw them anew when an event comes. The title posts updateNavigator, which
 * the bar follows each time, but the strip only once zoneClear has been heard.
 */
#include "hud/ZoneNavigator.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "hud/Rewards.h"
#include "ui/Labels.h"
#include "ui/PlayParts.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

constexpr int kLastStage = 100;
constexpr float kMainReward = 74, kNextReward = 50;
constexpr float kTitleSeconds = 5;
constexpr float kNumberAlone = 740, kNumberAboveName = 766;
constexpr float kFlag = 72;  // at least so wide; longer words make it wider
constexpr float kRoomAtTheEnd = 48;

PlayDataManager& progress() {
    return *PlayDataManager::getInstance();
}

// Like everything on the ground, these answer as soon as the finger is there.
void onPress(engine::Widget* widget, std::function<void()> press) {
    widget->setTakesTouches(true);
    widget->setTouchHandler([press = std::move(press)](engine::Widget*, engine::TouchPhase phase) {
        if (phase == engine::TouchPhase::Began) press();
    });
}

void pushSound() {
    AudioManager::getInstance()->playSe("SE.UI.Button.Push");
}

// The popup that tells of a zone's master and gift comes from a room above; an open one is told the
// other zone.
void showInfo(int zone) {
    SceneHudManager* const huds = SceneHudManager::getInstance();
    engine::Node* popup = huds->getChild("NaviInfoPopup");
    // An open popup is used again; if none is open and none can be made, the press has no effect.
    if (!popup) popup = play_parts::make("NaviInfoPopup");
    if (!popup) return;
    // The event carries no zone, so the tag has to be set before it is posted.
    popup->setTag(zone);
    events::post(events::updateNavigatorInfo);
}

}  // namespace

bool ZoneNavigator::init() {
    return Screen::init() && load("res/dev/csb/mode/stage/zone_navigator.csb");
}

void ZoneNavigator::fill() {
    engine::Node* place = part("arrow_1");
    if (auto* arrow = SpineManager::getInstance()->addAnimation(place, "res/local/spine/arrow/",
                                                                "action", true)) {
        arrow->setScale(0.42f);
        arrow->setPosition(middleOf(place));
    }
    slots_ = {"slots>main"};
    engine::Node* const slots = part("slots");
    // The layout decides how many slots there are: with next_1 to next_3 there are four. Counting
    // stops at the first number missing, so the names must have no gap.
    for (int next = 1; slots->childByName(engine::format("next_%d", next)); ++next)
        slots_.push_back(engine::format("slots>next_%d", next));
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        part(slots_[i] + ">stamp")->setVisible(false);
        onPress(part<engine::Widget>(slots_[i] + ">btn_slot"), [i] {
            pushSound();
            if (GameController::getInstance()->getGamePlayMode() == GamePlayMode::Tutorial) return;
            // The zone is worked out at the press, not when the slot is set up, so it stays right
            // after the strip has moved on. With zone 12 current, slot 2 tells of zone 14.
            showInfo(progress().getCurrentZone() + static_cast<int>(i));
        });
    }
    reset();
    events::hear(events::updateNavigator, this, [this] { moveNextAction(); });
    events::hear(events::zoneClear, this, [this] { zoneCleared_ = true; });
}

// Slot by slot the zone goes up by one. One zone before the last, the main slot and next_1 are
// filled, the others are hidden and the arrow still shows; at the last zone the arrow goes too. No
// reward is looked up beyond kLastZone.
void ZoneNavigator::reset() {
    zoneCleared_ = false;
    int zone = progress().getCurrentZone();
    part("arrow_1")->setVisible(zone < PlayDataManager::kLastZone);
    for (const std::string& slot : slots_) {
        part(slot)->setVisible(zone <= PlayDataManager::kLastZone);
        if (zone <= PlayDataManager::kLastZone) {
            const bool isMain = slot == slots_.front();
            hud::showReward(part(slot + ">clipping_node"), hud::rewardOfZone(zone),
                            isMain ? kMainReward : kNextReward);
            part<engine::Text>(slot + ">label_zone")->setText(engine::format("%d", zone));
        }
        ++zone;
    }
}

void ZoneNavigator::moveNextAction() {
    // updateNavigator also comes when no zone was cleared, and then the strip stays as it is.
    // reset() takes the mark back, so one zoneClear moves it once.
    if (!zoneCleared_) return;
    reset();
    events::post(events::freeTapAttack);
    events::post(events::showTutorial);
}

bool StageNavigatorBar::init() {
    return Screen::init() && load("res/dev/csb/mode/stage/stage_navigator.csb");
}

void StageNavigatorBar::fill() {
    updateNavigator();
    onPress(part<engine::Widget>("btn_goto_last_stage"), [] {
        // Until the tutorial is complete a press does nothing, not even a sound.
        if (!engine::settings::getBool(setting::kTutorialComplete)) return;
        pushSound();
        play_parts::make("WarpPopup");
    });
    events::hear(events::updateNavigator, this, [this] { updateNavigator(); });
}

// A stage is taken as a percentage of the way: on an "offset" 600 wide, stage 37 stands at 222.
void StageNavigatorBar::updateNavigator() {
    const int stage = progress().getCurrentStage(), last = progress().getLastStage();
    const float width = part("offset")->size().width;
    const auto place = [width](engine::Node* marker, int at) {
        marker->setPositionX(width * static_cast<float>(at) * 0.01f);
    };
    part<engine::LoadingBar>("progressbar")->setPercent(static_cast<float>(stage));
    place(part("container_stage"), stage);
    part<engine::Text>("label_stage")
        ->setText(stage >= kLastStage ? directText("ui_0042_02") : engine::format("%d", stage));
    auto* flag = part<engine::ImageView>("img_flag");
    // Measured after the text has been set. A word 30 wide would need 50 and gets the least width,
    // 72; one of 80 gets 100.
    flag->setSize({std::max(kFlag, part("label_stage")->size().width + 20), flag->size().height});
    // At the end of the way a long word keeps clear of the column beside it.
    const float aside = std::min(0.0f, kRoomAtTheEnd - flag->size().width / 2);
    for (const char* name : {"img_flag", "label_stage"}) part(name)->setPositionX(aside);
    place(part("container_death"), last);
    part<engine::Text>("label_death")->setText(engine::format("%d", last));
    // Shown only when the last stage lies ahead, as with stage 30 and last 40; at equal numbers
    // the two markers would cover each other.
    part("container_death")->setVisible(stage < last);
}

bool ZoneTitle::init() {
    return Screen::init() && load("res/dev/csb/mode/stage/layer_zone_title.csb");
}

void ZoneTitle::fill() {
    setVisible(false);
    events::hear(events::showZoneTitle, this, [this] {
        // A title that is already up keeps its five seconds; a second show() would add another
        // timer, and the first would hide it early.
        if (!isVisible()) show();
    });
}

void ZoneTitle::show() {
    const int zone = progress().getCurrentZone();
    part<engine::Text>("label_zone_no")->setText(engine::fill(directText("data_0022"), zone));
    const std::string name = hud::zoneTitleText(zone);
    part<engine::Text>("label_zone_name")->setText(name);
    // A zone without a name has its number set lower, as no line stands beneath it.
    part("label_zone_no")->setPositionY(name.empty() ? kNumberAlone : kNumberAboveName);
    part<engine::ImageView>("title_img_font")
        ->load(hud::zoneTitlePicture(zone), engine::PictureKind::Frame);
    setVisible(true);
    GameController::getInstance()->pause();
    // Goes out before updateNavigator, because a strip with a cleared zone answers that with
    // freeTapAttack.
    events::post(events::lockTapAttack);
    events::post(events::hideMenu);
    // Not left to the strip of zones, which may have moved on before.
    GameController::getInstance()->resume();
    events::post(events::updateNavigator);
    events::post(events::autoIncreaseLevel);
    runAction(actions::sequence(
        {actions::delay(kTitleSeconds), actions::call([this] { setVisible(false); })}));
}
