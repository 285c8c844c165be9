/*
 * Draws one quest as a row and claims its reward. SlotQuestBase has the layout, the button and the
 * drawing; the daily and achievement slots keep a copy of their record, turn it into a state for
 * show() and send the claim. A tap goes from claim() to the kind's rewardQuest(); a yes from the
 * server pays out, renews the copy and draws the row again. A refusal ends in updateQuestList, on
 * which an open QuestLayer loads its rows anew.
 */
#include "screens/quests/QuestSlots.h"

#include <algorithm>
#include <cmath>

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "net/ServerManager.h"
#include "quests/QuestManager.h"
#include "screens/rewards/RewardToasts.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr engine::Rect kButtonInsets{24, 24, 232, 44}, kPlateInsets{15, 15, 10, 10};
constexpr engine::Color4 kTitle{255, 255, 255}, kTitleOfDone{0x87, 0x93, 0xB5};

std::string sheet(const char* picture) {
    return engine::format("res/dev/ui/menu/basic/img/%s.png", picture);
}

std::string icon(const char* picture) {
    return engine::format("res/dev/ui/common/icon/img/icon_%s.png", picture);
}

// Null for a property with no picture here; setRewardIcon then loads nothing and only places the
// icon.
const char* currencyOf(int property) {
    switch (property) {
        case property::kCoin:
            return "coin";
        case property::kRuby:
            return "ruby";
        case property::kDungeonKey:
            return "key";
        case property::kBuildStone:
            return "stone";
        default:
            return nullptr;
    }
}

std::string inShort(int64_t amount) {
    return BigInteger(static_cast<long long>(amount)).to_currency();
}

// What was refused is shown as the server knows it: its counters, and what it has paid.
void reloadList(GameServer::Request::Type known) {
    // Stage first, then the request, then the event, so that the rows are built from the server's
    // answer. The refused row is still busy and stays so until the reload puts a new one in its
    // place.
    QuestManager::getInstance()->endStage([known] {
        ServerManager::getInstance()->sendServer(
            known, [](int) { events::post(events::updateQuestList); });
    });
}

}  // namespace

// --- what both kinds have in common ---

bool SlotQuestBase::init(int id) {
    if (!Screen::init()) return false;
    setName(engine::format("quest.%d", id));
    engine::Node* const layout = load("res/dev/csb/popup/quest/slot_quest_info.csb");
    if (!layout) return false;
    layout->setPosition(0, size().height);  // it hangs from its origin
    return true;
}

void SlotQuestBase::fill() {
    part<engine::Widget>("btn_slot")->setTakesTouches(false);
    auto* const button = part<engine::Button>("btn_get");
    button->setSwallowsTouches(false);  // the list scrolls under the finger
    glow_ = SpineManager::getInstance()->addAnimation(button, "res/local/spine/ui/btn_big/");
    if (glow_) {
        // The glow is drawn for 300 by 96 and stretched to the button: one of 150 by 96 gives 0.5
        // across and 1 upwards.
        const engine::Size drawn{300, 96}, size = button->size();
        glow_->setScale(size.width / drawn.width, size.height / drawn.height);
        part("btn_get>icon")->setZ(1);  // lies over its light
    }
    onTap(
        button, [this] { claim(); }, "");
    // Comes last, because show() already sets the glow going.
    setUI();
}

void SlotQuestBase::show(const Quest& quest) {
    // Done goes before reached in all that follows, since a paid quest has reached its goal as
    // well.
    const bool isDone = quest.state == State::Done, isReached = quest.work >= quest.goal;
    state_ = quest.state;
    notice_ = quest.notice;

    AtlasManager* const atlas = AtlasManager::getInstance();
    atlas->setResource(part<engine::ImageView>("bg"),
                       sheet(isDone ? "img_card_02" : "img_card_01"));
    auto* const picture = part<engine::ImageView>("bg_icon>icon");
    atlas->setResource(picture, quest.icon);
    picture->setOpacity(isDone ? 110 : 255);
    auto* const name = part<engine::Text>("label_name");
    name->setText(nameText(quest.name));
    name->setTextColor(isDone ? kTitleOfDone : kTitle);

    auto* const bar = part<engine::LoadingBar>("progressbar");
    bar->load(sheet(isDone      ? "img_bar_slate"
                    : isReached ? "img_bar_green"
                                : "img_bar_yellow"),
              engine::PictureKind::Frame);
    // Rounded up, so that the first bit of work can be seen: 1 of 300 gives 1, not 0. But 299 of
    // 300 gives 100, and then only the yellow tells that the goal is not reached. A goal of 0 or
    // less would spoil the division and counts as full.
    bar->setPercent(isDone || quest.goal <= 0 ? 100
                                              : std::ceil(static_cast<float>(quest.work) /
                                                          static_cast<float>(quest.goal) * 100));
    showCount(engine::fill(directText("%s / %s"), inShort(quest.work), inShort(quest.goal)));

    auto* const button = part<engine::Button>("btn_get");
    atlas->setButtonTexture(button, quest.state == State::Claimable ? 202 : 302, true);
    // The plate replaces the picture that setButtonTexture has just chosen, so it has to come
    // second. The insets follow the picture in use.
    if (isDone) button->loadNormal(sheet("img_plate"), engine::PictureKind::Frame);
    button->setCapInsets(isDone ? kPlateInsets : kButtonInsets);
    part<engine::Text>("btn_get>label_value")
        ->setText(isDone ? "" : engine::format("%d", quest.reward));
    // Zero stands for no currency and brings the sign of what is done.
    setRewardIcon(isDone ? 0 : quest.category);
    if (!glow_) return;
    // The press animation of a claim may still be on the track, and a row that can no longer be
    // claimed must not go on shining. So each drawing starts from the setup pose.
    glow_->clearTrack(0);
    glow_->poseToSetup();
    if (quest.state == State::Claimable) glow_->setAnimation(0, "big_idle", true);
}

void SlotQuestBase::showCount(const std::string& count) {
    part<engine::Text>("label_count")->setText(count);
}

// A currency over the button's left edge, or the sign of what is done in its middle.
void SlotQuestBase::setRewardIcon(int property) {
    auto* const picture = part<engine::ImageView>("btn_get>icon");
    const engine::Size button = part("btn_get")->size();
    if (property == 0) {
        loadIcon(picture, icon("cleared_01"), {60, 60});
        // Both cases set anchor and place, as the same picture changes from currency to sign when
        // a row is done.
        picture->setAnchor({0.5f, 0.5f});
        picture->setPosition(button.width / 2, button.height / 2);
        return;
    }
    if (const char* const currency = currencyOf(property))
        loadIcon(picture, icon(currency), {78, 60});
    picture->setAnchor({0, 0.5f});
    // The icon juts out to the left: on a button of 200 by 80 its left edge is at -20 and its
    // middle at a height of 44.
    picture->setPosition(-0.1f * button.width, 0.55f * button.height);
}

void SlotQuestBase::claim() {
    // The flag holds from the tap until the answer, so that one reward is not claimed twice.
    if (busy_) return;
    // The words are those that show() kept for the present state.
    if (state_ != State::Claimable) return say(notice_);
    busy_ = true;
    if (glow_) glow_->setAnimation(0, "big_press", false);
    AudioManager::getInstance()->playSe("SE.UI.Button.Earnup");
    rewardQuest();
}

// Needs no row. The answers call it before they ask whether the row still exists, so the reward
// counts even if the list has gone.
void SlotQuestBase::addRewardItem(int property, int amount) {
    GameController::getInstance()->addProperty(property, amount, 0);
    SimpleRewardProperty::show(property, amount);
}

// --- daily quests ---

bool SlotDailyQuest::init(const DB::TQuestDailyData& quest) {
    // Copied before the base class sets up the row, because setUI draws from the copy.
    quest_ = quest;
    return SlotQuestBase::init(quest.Id);
}

void SlotDailyQuest::setUI() {
    // Payment counts only once the goal is reached: 3 of 5 is in progress whatever it says, and 5
    // of 5 can be claimed until it is set.
    const bool isReached = quest_.Work >= quest_.GoalQuantity, isPaid = quest_.Payment != 0;
    const State state = !isReached ? State::InProgress : isPaid ? State::Done : State::Claimable;
    // The layout is shared with the achievements, and a daily quest has no level to show.
    part("bg_icon>bg_lv")->setVisible(false);
    part<engine::Text>("bg_icon>label_lv")->setText("");
    // Work beyond the goal is cut off for the display: 7 of 5 is drawn as 5 of 5.
    show({quest_.Icon, quest_.Description, std::min<int64_t>(quest_.Work, quest_.GoalQuantity),
          quest_.GoalQuantity, quest_.ItemCategory, quest_.RewardQuantity, state,
          isReached ? "ui_0055_02" : "ui_0055_03"});
}

void SlotDailyQuest::rewardQuest() {
    // The answer pays from its own copy of the quest, as the row may have been replaced by then;
    // self serves only to redraw it.
    QuestManager::getInstance()->rewardDailyQuest(
        &quest_, [self = engine::Weak<SlotDailyQuest>(this), quest = quest_](int code) {
            if (code != 0) return reloadList(GameServer::Request::GetUserQuestDailyListAtNow);
            addRewardItem(quest.ItemCategory, quest.RewardQuantity);
            if (!self) return;
            // With the goal reached and this set, setUI arrives at Done.
            self->quest_.Payment = 1;
            self->busy_ = false;
            self->setUI();
        });
}

// --- achievements ---

bool SlotAchievement::init(const DB::TQuestAchievementData& achievement) {
    achievement_ = achievement;
    return SlotQuestBase::init(achievement.Id);
}

void SlotAchievement::setUI() {
    const DB::TQuestAchievementData& a = achievement_;
    const bool isReached = a.Work >= a.GoalQuantity;
    // The end is tested first: an achievement with no further level can still have its goal
    // reached, and would otherwise look claimable again.
    const State state = a.isAtItsEnd() ? State::Done
                        : isReached    ? State::Claimable
                                       : State::InProgress;
    // A Difficulty below 1 is shown as level 1.
    part<engine::Text>("bg_icon>label_lv")
        ->setText(engine::fill(directText("data_0001"), std::max(a.Difficulty, 1)));
    show({a.Icon, a.Description, a.Work, a.GoalQuantity, a.ItemCategory, a.RewardQuantity, state,
          state == State::Done ? "ui_0056_04" : "ui_0056_03"});
    // Writes over the count that show() has just set, so it must come after it.
    if (state == State::Done) showCount("0/0");
}

void SlotAchievement::rewardQuest() {
    QuestManager::getInstance()->rewardAchievement(
        &achievement_,
        [self = engine::Weak<SlotAchievement>(this), claimed = achievement_](int code) {
            if (code != 0) return reloadList(GameServer::Request::GetUserAchieveLevelList);
            // Pays by the copy made at the tap, since achievement_ is about to move on to the next
            // record.
            addRewardItem(claimed.ItemCategory, claimed.RewardQuantity);
            if (!self) return;
            // The row stays and takes over the next record. If there is none, the old one is drawn
            // again; busy_ is freed either way. self is taken by reference, so the callback has to
            // run before this answer ends.
            QuestManager::getInstance()->callbackAchievementData(
                &self->achievement_, [&self](DB::TQuestAchievementData* next) {
                    if (next) self->achievement_ = *next;
                    self->busy_ = false;
                    self->setUI();
                });
        });
}
