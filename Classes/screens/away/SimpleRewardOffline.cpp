/*
 * Shows the pay for the time away and offers a video that raises it. The battle is held while the
 * popup stands, unless the phone is left alone. fill builds the rows and buttons, reloadUI writes
 * the figures and decides on the offer, and setAdLoadCheck polls until a video is ready. Watching
 * hides both buttons until an event reports the video finished or unpaid. Leaving the screen frees
 * OfflineController for the next absence.
 */
#include "screens/away/SimpleRewardOffline.h"

#include <algorithm>
#include <utility>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/SpineManager.h"
#include "app/TimeManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "play/EcoModeController.h"
#include "screens/away/OfflineController.h"
#include "screens/rewards/RewardNodes.h"
#include "screens/videos/AdRewardController.h"
#include "tables/AdvertiseData.h"
#include "tables/FunctionItemData.h"
#include "tables/RewardItemData.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace actions = engine::actions;

namespace {

constexpr int kVideoItem = 31400301;
constexpr int kLeastMinutes = 60;  // away, for a video
constexpr float kPatience = 60;    // between two looks whether anybody is there
constexpr float kRow = 120;        // above the lower edge of their ground
constexpr float kDim = 0.84f;      // texts lie right on the battle

// The names are the ends of picture files: "green_01" becomes "img_btn_bigest_green_01.png" in
// that folder.
void setFace(BasicButton* button, const char* normal, const char* pressed) {
    const std::string folder = "res/dev/ui/common/button/img/img_btn_bigest_";
    button->loadNormal(folder + normal + ".png", engine::PictureKind::Frame);
    button->loadPressed(folder + pressed + ".png", engine::PictureKind::Frame);
}

// Null when the table has no such video; the popup then offers none.
DB::TAdvertiseData* findVideo() {
    for (DB::TAdvertiseData* video : DB::AdvertiseData::get()->videos())
        if (video->ItemId == kVideoItem) return video;
    return nullptr;
}

}  // namespace

bool SimpleRewardOffline::init(const DB::TOfflineRewardData& reward) {
    if (!TorvoPopup::init() || !createPopup("res/dev/csb/popup/simple_layer.csb", this, 0))
        return false;
    setName("OfflineRewardPopup");
    holdBattle();
    setPanelOpacity(kDim);
    // Only the address is kept, so the record has to outlive the popup. In return, reloadUI reads
    // whatever stands in it after a video.
    reward_ = &reward;
    video_ = findVideo();
    return true;
}

void SimpleRewardOffline::fill() {
    setTexts({{"lb_welcome", "ui_0101"},
              {"container_bg>lb_title", "ui_0044_01"},
              {"btn_left>label_value", "ui_0074"},
              {"btn_right>label_value", "ui_0061"},
              {"lb_info", "ui_0101_01"},
              {"lb_bonus", "ui_0101_02"}});
    engine::Node* const ground = part("container_bg");
    // `place` is a share of the ground's width: on a ground 600 wide, 0 and 0.5 put the rows at 0
    // and 300.
    const auto addRow = [ground](const char* name, float place) {
        auto* const row = RewardPropertyItem::create();
        row->setPosition(engine::Vec2{ground->size().width * place, kRow});
        ground->addChild(row, 0, name);
        return row;
    };
    coins_ = addRow("coin_item", 0);
    keys_ = addRow("key_item", 0.5f);
    collect_ = part<BasicButton>("btn_left");
    double_ = part<BasicButton>("btn_right");
    shine_ = SpineManager::getInstance()->addAnimation(double_, "res/local/spine/ui/btn_bgt/",
                                                       "bgt_idle", true);
    if (shine_) shine_->setPosition(middleOf(double_));
    onTap(
        collect_, [this] { closePopup(); }, "SE.UI.Button.Earnup");
    onTap(
        double_, [this] { watch(); }, "");
    // Other videos finish under the same event, so only the one offered here counts. The test also
    // makes sure that finish has a video_ to work with.
    events::hear(events::adFinish, this, [this](DB::TAdvertiseData* video) {
        if (video && video_ && video->Id == video_->Id) finish();
    });
    // Nothing was paid for the video, so the collect button returns alone and the plain reward can
    // still be taken.
    events::hear(events::adUnpaid, this, [this](DB::TAdvertiseData* video) {
        if (video && video == video_) showButtons(false);
    });
    // The order matters: reloadUI sets isOffered_, and setAdLoadCheck gives up at once without it.
    reloadUI();
    setAdLoadCheck();
    runAction(actions::repeatForever(
        actions::sequence({actions::delay(kPatience), actions::call([this] { letFight(); })})));
    show(InOut);
}

// The road waits for nobody who has left the phone alone. A video stays on offer.
void SimpleRewardOffline::letFight() {
    // Both must hold: the screen is dark and the battle is on the road. Otherwise the popup waits
    // for the next look a minute later.
    if (!EcoModeController::getInstance()->isDark() || !GameController::getInstance()->isOnRoad())
        return;
    // With a video on offer only the battle is released and the popup stays open; without one it
    // closes.
    if (isOffered_)
        holdBattle(false);
    else
        closePopup();
}

// --- what he gets ---

void SimpleRewardOffline::reloadUI() {
    coins_->setProperty(property::kCoin, reward_->coins());
    keys_->setProperty(property::kDungeonKey, reward_->keys());
    setOfflineStory();
    // A positive rest means that the video's waiting time since its last use is not over yet.
    const bool isCooling =
        video_ && TimeManager::getInstance()->getAfter(video_->UpdateTime,
                                                       static_cast<int>(video_->LimitTime)) > 0;
    // With 59 minutes away there is no offer; with 60 there is, provided the video exists, is not
    // cooling down and was not watched in this popup.
    showButtons(video_ && reward_->OffTime >= kLeastMinutes && !isCooling && !isWatched_);
}

void SimpleRewardOffline::setOfflineStory() {
    const int minutes = reward_->OffTime, rate = reward_->RewardRate;
    // 90 minutes at a rate of 100 give 90 * 60 * 1 / 80 = 67.5, and the cast below shows 67. A
    // rate of 200 gives 135.
    const float stages = static_cast<float>(minutes) * 60 * (static_cast<float>(rate) * 0.01f) / 80;
    part<engine::Text>("lb_story")
        ->setText(engine::fill(directText("data_0044"), static_cast<int>(stages)));
    auto* const time = part<engine::Text>("lb_time");
    // 135 minutes are shown as 2 and 15. Negative minutes would show as zeros.
    time->setText(engine::fill(directText("data_0044_01"), std::max(0, minutes / 60),
                               std::max(0, minutes % 60)));
    part("icon_time")->setPosition(engine::Vec2{-20, time->size().height / 2});
    // The rate is a percentage: 150 is written as 1.5, while 100 or less leaves the label empty.
    part<engine::Text>("lb_rate")->setText(
        rate > 100 ? engine::fill(directText("data_0044_02"), static_cast<float>(rate) / 100) : "");
    if (video_)
        part<engine::Text>("lb_count")
            ->setText(engine::fill(directText("data_0049"), video_->Quantity));
}

// --- the video ---

// Beside the video taking it at once is the plain choice; alone it is the green one.
void SimpleRewardOffline::showButtons(bool offersVideo) {
    isOffered_ = offersVideo;
    if (offersVideo)
        setFace(collect_, "brown_01", "brown_02");
    else
        setFace(collect_, "green_01", "green_02");
    // On an area 600 wide the button stands at 156 beside the video and at 300, the middle, when
    // alone. Only x changes.
    collect_->setPosition(
        {area_->size().width * (offersVideo ? 0.26f : 0.5f), collect_->position().y});
    // watch hides this button, so it has to be shown again here.
    collect_->setVisible(true);
    double_->setVisible(offersVideo);
}

// Looks again every second until a video is ready, then stops. It also stops by itself when the
// offer has been withdrawn. Meanwhile the button is gray in both states, and a tap only brings a
// message.
void SimpleRewardOffline::setAdLoadCheck() {
    if (!isOffered_) return;
    isReady_ = AdRewardController::isReady(AdRewardType::Offline);
    if (shine_) shine_->setVisible(isReady_);
    if (isReady_) return setFace(double_, "yellow_01", "yellow_02");
    setFace(double_, "gray_01", "gray_01");
    runAction(actions::sequence({actions::delay(1), actions::call([this] { setAdLoadCheck(); })}));
}

void SimpleRewardOffline::watch() {
    if (!isReady_) return say("ui_0059_05");
    // Marks the video as watched and tests the old value in one step, so a second tap starts
    // nothing. The mark also keeps reloadUI from offering it again.
    if (std::exchange(isWatched_, true)) return;
    if (shine_) shine_->setAnimation(0, "bgt_press", false);
    AudioManager::getInstance()->playSe(kPush);
    // Both buttons go while the video runs, so the reward cannot be collected halfway. showButtons
    // brings back what is needed.
    collect_->setVisible(false);
    double_->setVisible(false);
    AdRewardController::getInstance()->watch(AdRewardType::Offline, video_);
}

void SimpleRewardOffline::finish() {
    // The view is counted before the reload, which reads the video's data again for the label and
    // the offer.
    DB::AdvertiseData::get()->addViewCount(static_cast<int>(video_->Id));
    reloadUI();
    // Times above 1 in the record is the sign that the reward was multiplied; without it the new
    // figures appear with no effect.
    if (reward_->Times > 1) showDoubling();
}

void SimpleRewardOffline::showDoubling() {
    auto* const times = engine::Sprite::createWithFrame("res/dev/ui/common/icon/img/icon_2x.png");
    // Without the picture the whole effect is left out, sound and light included.
    if (!times) return;
    times->setName("icon_2x");
    times->setPosition({90, 40});
    times->setScale(1.5f);
    coins_->getIcon()->addChild(times);
    // The icon starts at 1.5 times its size and springs down to 0.6 within half a second.
    times->runAction(actions::easeElasticInOut(actions::scaleTo(0.5f, 0.6f)));
    AudioManager::getInstance()->playSe("SE.Mode.Dungeon.ResultX2");
    addFigure(part("node_animation"), "res/local/spine/reward/backlight/", "spine_light", {},
              "create");
}

void SimpleRewardOffline::onExit() {
    // Comes before the early return below, so that busy_ is cleared and waiting news are released
    // however the popup leaves.
    OfflineController::getInstance()->initalize();
    // While the game closes no buff states are reported, but the base class still has to finish
    // its own exit.
    if (GameController::getInstance()->isClosing()) return PausingPopup::onExit();
    // Timed buffs that ran out meanwhile are switched off at the server, too.
    for (const FunctionBuff buff : {FunctionBuff::SpeedUp, FunctionBuff::AutoTap}) {
        const int type = static_cast<int>(buff);
        // One second or less left counts as run out, so a buff about to end is reported as well.
        if (GameController::getInstance()->getBuffTime(type) <= 1)
            DB::FunctionItemData::get()->reportState(type, 0, {});
    }
    PausingPopup::onExit();
}
