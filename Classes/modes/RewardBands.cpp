/*
 * Shows what a side mode has brought as a scrolling row of cards, with buttons that close the band
 * or go again. The base `fill` readies texts, taps and list; each heir calls it first, then hides
 * the buttons it doesn't need and hands its goods to `showRewards`. For a lair, `refresh` works
 * out speed, price and goods together, and `again` acts on them: it joins the fight and closes, or
 * takes new goods at once and swaps them in through `exchange`.
 */
#include "modes/RewardBands.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/GameController.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "modes/BossModeController.h"
#include "screens/menu/SideMenuController.h"
#include "screens/rewards/RewardNodes.h"
#include "tables/DailyDungeonData.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace actions = engine::actions;

namespace {

constexpr engine::Size kCard{162, 125};
constexpr float kGap = 10;
constexpr int kFontSize = 30;

}  // namespace

bool SimpleScrollRewardLayer::init() {
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/popup/simple_reward_layer.csb", this, 0) != nullptr;
}

void SimpleScrollRewardLayer::fill() {
    list_ = part<engine::ScrollView>("scrollview");
    list_->setShowsBar(false);
    background_->setTakesTouches(false);  // it covers the list, and the ground whose tap closes
    part("container_info")->setVisible(false);
    setTexts({{"container_bg>lb_title", "ui_0044_01"},
              {"btn_ok>label_value", "ui_0036"},
              {"btn_ok_mid>label_value", "ui_0036"},
              {"btn_retry>label_value", "ui_0107"}});
    for (const char* name : {"btn_ok", "btn_ok_mid", "btn_retry"}) {
        button(name)->setup();
        button(name)->setFontSize(kFontSize);
    }
    // Only the closing buttons get their tap here. An heir that leaves `btn_retry` visible has to
    // give it one, as the lair does.
    for (const char* name : {"btn_ok", "btn_ok_mid"}) {
        button(name)->setTextMiddle();
        onTap(name, [this] { closePopup(); });
    }
    if (engine::Skeleton* star =
            addFigure(root_, "res/local/spine/ui/fanfare/", "spine_title", {0, 0}, "congrate"))
        star->setPosition(root_->size().width * 0.5f, root_->size().height * 0.75f);
    show(InOut);
    AudioManager::getInstance()->playSe("SE.Mode.Common.Result.Congri");
}

BasicButton* SimpleScrollRewardLayer::button(const char* name) {
    return part<BasicButton>(name);
}

void SimpleScrollRewardLayer::hide(std::initializer_list<const char*> buttons) {
    for (const char* name : buttons) button(name)->setVisible(false);
}

void SimpleScrollRewardLayer::showRewards(const std::vector<DB::TRewardItemData>& rewards) {
    // Equal things are added up in this copy, in the order they first appear: 10 and 5 of one
    // become a single card with 15. Id and category must both match, so equal ids of different
    // categories stay apart.
    std::vector<DB::TRewardItemData> things;
    for (const DB::TRewardItemData& reward : rewards) {
        const auto same = std::find_if(things.begin(), things.end(), [&reward](const auto& thing) {
            return thing.ItemID == reward.ItemID && thing.ItemCategory == reward.ItemCategory;
        });
        if (same == things.end())
            things.push_back(reward);
        else
            same->Quantity += reward.Quantity;
    }
    list_->removeAllChildren();
    // No gap follows the last card: three take 3 * 172 - 10 = 506. In a list 700 wide they start
    // at x = (700 - 506) / 2 = 97; five take 850, so x is 0 and the list scrolls. With no things
    // the length is -10, and the inner width falls back to the list's own.
    const float length = static_cast<float>(things.size()) * (kCard.width + kGap) - kGap;
    list_->setInnerSize({std::max(length, list_->size().width), list_->size().height});
    list_->jumpToLeft();
    float x = std::max(0.0f, (list_->size().width - length) / 2);  // few ones lie in the middle
    for (const DB::TRewardItemData& thing : things) {
        auto* const card = RewardItemSlot::create(thing, thing.Quantity);
        card->setIgnoresAnchor(false);
        card->setAnchor({0, 0.5f});
        card->setPosition(x, list_->innerSize().height / 2);
        list_->addChild(card);
        x += kCard.width + kGap;
    }
    AudioManager::getInstance()->playSe("SE.UI.Slot.GetItem");
}

// --- lairs ---

void SimpleRewardBossLayer::fill() {
    // The base comes first, because it writes the text of `btn_ok` that is replaced below. The tap
    // it gives that button stays.
    SimpleScrollRewardLayer::fill();
    hide({"btn_ok_mid"});
    setTexts({{"btn_ok>label_value", "ui_0074"}});
    onTap(
        "btn_retry", [this] { again(); }, "");
    refresh();
}

void SimpleRewardBossLayer::refresh() {
    BossModeController& lairs = *BossModeController::getInstance();
    lairs.rewardsAreSeen();
    const DB::TBossBattleData& battle = lairs.getBossDungeonData();
    // Quick is strictly under half the battle's time: of 60 seconds, 29 is quick and 30 is not.
    // The price then covers the whole begin count: with a `Quantity` of 2 and a count of 3 it is 6
    // keys, otherwise 2.
    isQuick_ = lairs.getBestBossClearTime() < battle.BattleTime / 2;
    price_ = battle.Quantity * (isQuick_ ? lairs.getBeginCount() : 1);
    // Too few keys only turn the button gray; its tap stays, and `again` answers it with a
    // message.
    const bool hasKeys = GameController::getInstance()->getDungeonKey() >= price_;

    BasicButton* const retry = button("btn_retry");
    loadIcon(part<engine::ImageView>("btn_retry>img"), "res/dev/ui/common/icon/img/icon_key.png",
             {});
    retry->setString(engine::fill(directText(isQuick_ ? "data_0059_02" : "data_0059_03"), price_));
    const auto face = [hasKeys](const char* yellow) {
        return std::string("res/dev/ui/common/button/img/img_btn_bigest_") +
               (hasKeys ? yellow : "gray_01") + ".png";
    };
    retry->loadNormal(face("yellow_01"), engine::PictureKind::Frame);
    retry->loadPressed(face("yellow_02"), engine::PictureKind::Frame);
    showRewards(DB::BossModeData::get()->rewards());
}

void SimpleRewardBossLayer::again() {
    // A tap is dropped while an answer is awaited or goods are being exchanged, so that one wish
    // doesn't become two requests.
    if (isBusy_) return;
    if (GameController::getInstance()->getDungeonKey() < price_) {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
        return say("ui_0053_01");
    }
    isBusy_ = true;
    if (isQuick_) return atOnce();
    AudioManager::getInstance()->playSe(kPush);
    BossModeController::getInstance()->join(
        [self = engine::Weak<SimpleRewardBossLayer>(this)](bool accepted) {
            if (!self) return;
            self->isBusy_ = false;
            if (!accepted) return;
            SideMenuController::getInstance()->setPrevCategory(Dungeon::Boss);
            self->closePopup();
        });
}

void SimpleRewardBossLayer::atOnce() {
    AudioManager::getInstance()->playSe("SE.UI.Button.Instance");
    BossModeController* const lairs = BossModeController::getInstance();
    lairs->instanceJoin(lairs->getBeginCount(),
                        [self = engine::Weak<SimpleRewardBossLayer>(this)](bool accepted) {
                            // When accepted, `isBusy_` stays set until `exchange` clears it at its
                            // end; when refused, it is cleared here for another try.
                            if (self && accepted) self->exchange();
                            if (self && !accepted) self->isBusy_ = false;
                        });
}

// The old goods slide out, and the new ones are there.
void SimpleRewardBossLayer::exchange() {
    // `refresh` removes the old cards, so it has to wait the 0.4 seconds of their slide. A new try
    // is let in one second later, 1.4 in all.
    constexpr float kSlides = 0.4f, kRests = 1;
    for (const auto& card : list_->children())
        card->runAction(
            actions::easeBackIn(actions::moveBy(kSlides, {list_->innerSize().width, 0})));
    runAction(
        actions::sequence({actions::delay(kSlides), actions::call([this] { refresh(); }),
                           actions::delay(kRests), actions::call([this] { isBusy_ = false; })}));
}

// --- the day's dungeon ---

void SimpleRewardDailyDungeon::fill() {
    SimpleScrollRewardLayer::fill();
    hide({"btn_ok", "btn_ok_mid", "btn_retry"});
    onTapAnywhere(root_, list_, [this] { closePopup(); });
    showRewards(DB::DailyDungeonData::get()->rewards());
}
