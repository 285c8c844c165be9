/*
 * Shows a week of daily gifts, stamps each day as past, present or to come, and may lead on to the
 * shop's banner. fill() prepares the popup and asks for the week; it becomes visible only when the
 * answer arrives, and a later answer just redraws the days. Two flags steer the rest: isNew_ makes
 * the first touch show today's gift instead of closing, and offers_ lets onExit() open the banner.
 */
#include "screens/quests/DailyGiftPopup.h"

#include "app/AtlasComponent.h"
#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/AuthController.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/TimeManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "hud/Rewards.h"
#include "screens/rewards/RewardToasts.h"
#include "screens/shop/BannerPopup.h"
#include "ui/ColorHelper.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

constexpr int kWeek = 7, kFirstPart = 1;
constexpr float kPicture = 96;
constexpr float kRefresh = 0.1f;
constexpr float kPatience = 60;  // nobody may be there, and the fight waits
constexpr char kHost[] = "res/local/sprite/banner/img_side_character_01.png";
constexpr engine::Color4 kPast{191, 191, 191};

std::string picture(const char* name) {
    return engine::format("res/dev/ui/daily_bonus/img/%s.png", name);
}

}  // namespace

// --- a day ---

bool DailyGiftSlot::init(const DB::TDailyGiftItemData& gift) {
    if (!Screen::init() || !load("res/dev/csb/popup/daily/slot_daily_reward.csb")) return false;
    // A copy, so the slot doesn't depend on how long the table keeps its record.
    gift_ = gift;
    AtlasComponent* const pictures = AtlasComponent::of(this);
    const std::string icon = pictures->getLocalItemSprite(gift.InboxIcon);
    pictures->addSpriteCache(icon);
    hud::showPicture(part("clipping_node"), "icon", icon, kPicture);
    // The number within the week: day 9 reads 2. Days 7 and 14 would read 0, but setStamp() hides
    // this label on the last day of a week.
    part<engine::Text>("label_daily")
        ->setText(engine::fill(directText("data_0081"), gift.DayCount % kWeek));
    auto* const reward = part<engine::Text>("label_reward");
    reward->setLimits({0, 44});  // two lines rather than small letters
    reward->setArea({134, 0});
    reward->setAlignment(engine::AlignX::Center, engine::AlignY::Center);
    // The no-break space keeps the x and the quantity on one line when the text wraps.
    reward->setText(engine::format("%s x\u00a0%d", nameText(gift.Name).c_str(), gift.Quantity));
    return true;
}

void DailyGiftSlot::setStamp(int today, bool isClaimed) {
    const bool isToday = gift_.DayCount == today, isLast = gift_.DayCount % kWeek == 0;
    // With today = 9, day 8 is past and day 10 is to come. Day 9 itself counts as past once its
    // gift was seen, yet keeps the mark of today.
    const bool isPast = gift_.DayCount < today || (isToday && isClaimed);
    auto* const ground = part<engine::Sprite>("bg_slot");
    auto* const field = part<engine::Sprite>("bg_item_slot");
    // The order of the tests matters: the seventh day keeps its own picture even when it is past,
    // and a claimed today looks past rather than current.
    ground->setFrame(picture(isLast    ? "img_slot_daily_day7"
                             : isPast  ? "img_slot_daily_02"
                             : isToday ? "img_slot_today"
                                       : "img_slot_daily_01"));
    field->setFrame(picture(isLast   ? "img_slot_daily_item_03"
                            : isPast ? "img_slot_daily_item_02"
                                     : "img_slot_daily_item_01"));
    part("icon_selected")->setVisible(isToday);
    part("label_daily")->setVisible(!isLast);
    auto* const badge = part<engine::Sprite>("icon_state");
    badge->setFrame(picture("icon_daily_day7"));
    badge->setVisible(isLast);
    // The seventh day has a layout of its own, measured on the ground after its picture was set.
    // It also replaces the text limits that init() gave the reward.
    if (isLast) {
        const engine::Size size = ground->size();
        field->setPosition(0.02f * size.width, 0.5f * size.height);
        auto* const reward = part<engine::Text>("label_reward");
        reward->setPosition(0.62f * size.width, 0.5f * size.height);
        reward->setFontSize(26);
        reward->setArea({0.6f * size.width, 0});
        reward->setLimits({0, 0.7f * size.height});
    }
    if (isPast) setColorGrayUI();
}

void DailyGiftSlot::showRewardDailyGift() {
    SimpleRewardBasic::show(gift_.InboxIcon, gift_.Quantity);
}

// Nothing turns the grey back. That isn't needed, because setDailyGiftData() makes new slots on
// each answer.
void DailyGiftSlot::setColorGrayUI() {
    for (engine::Node* node :
         {part("bg_slot"), part("bg_item_slot"), part("clipping_node")->childByName("icon")})
        Color::ColorHelper::setGrayScaleShaderProgram(node);
    for (const char* name : {"label_daily", "label_reward"}) {
        part<engine::Text>(name)->setTextColor(kPast);
        part<engine::Text>(name)->setOutline({0, 0, 0}, 1);
    }
}

// --- the week ---

bool DailyGiftPopup::init() {
    holdBattle();
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/popup/daily/popup_daily_reward.csb", this, 0);
}

void DailyGiftPopup::onExit() {
    stopAllActions();
    showShopBanner();
    TorvoPopup::onExit();
}

void DailyGiftPopup::fill() {
    atlas()->addSpriteCache(kHost);
    part<engine::Sprite>("img_side_resource")->setFrame(kHost);
    const engine::Size area = area_->size();
    auto* const caption = part<engine::Text>("label_7days");
    caption->setAnchor({1, 0.5f});
    caption->setPosition(0.95f * area.width, 0.795f * area.height);
    for (const char* label : {"label_title_week", "label_7days", "label_timer"})
        part<engine::Text>(label)->setText("");
    background_->setTakesTouches(false);  // a touch anywhere will do
    background_->setSwallowsTouches(false);
    // The new day opens its own.
    events::hear(events::changeGamePlayDate, this, [this] {
        // offers_ is set when the popup was opened for a new gift; such a popup stays open and can
        // be brought up to date by showNewDay().
        if (!offers_) closePopup();
    });
    // The minute starts before the week has been loaded, so waiting for the answer counts too.
    // offers_ is cleared before closing, so that onExit() opens no banner for an absent player.
    runAction(actions::sequence({actions::delay(kPatience), actions::call([this] {
                                     offers_ = false;
                                     closePopup();
                                 })}));
    loadDailyGiftData();
}

void DailyGiftPopup::loadDailyGiftData() {
    DB::DailyGiftData::get()->loadWeek(whenAnswered([this](const DB::TDailyGiftInfoData& info) {
        if (info.GiftItems.empty()) return closePopup();
        setDailyGiftData();
        // Only the first answer goes further. After showNewDay() a second pass would start another
        // repeating timer. The touch handler is also set only here, so an early touch can't use up
        // isNew_ before there is a gift to show.
        if (std::exchange(shown_, true)) return;
        setTimer();
        root_->setTouchHandler(onEnded([this] { touched(); }));
        show(InOut);
    }));
}

void DailyGiftPopup::showNewDay() {
    // Set before loading, because setDailyGiftData() reads isNew_ to decide whether today is
    // stamped as claimed.
    setBoolenGetItem(true);
    loadDailyGiftData();
}

void DailyGiftPopup::setDailyGiftData() {
    const DB::TDailyGiftInfoData& info = DB::DailyGiftData::get()->info();
    const bool isFirst = info.PartID == kFirstPart;
    // Rounds up to whole weeks: day 7 gives 13 / 7 = 1, day 8 gives 14 / 7 = 2. A count of 0 would
    // give week 0, hence the lower bound of 1.
    const int week = std::max(1, (info.DailyCount + kWeek - 1) / kWeek);
    part<engine::Sprite>("img_title")
        ->setFrame(picture(isFirst ? "img_title_daily_02" : "img_title_daily_01"));
    part<engine::Text>("label_7days")->setText(isFirst ? directText("ui_0067_08") : "");
    part<engine::Text>("label_title_week")
        ->setText(isFirst ? "" : engine::fill(directText("data_0081_01"), week));
    // The old slots are removed below, so the pointer must not outlive them. It stays null if no
    // gift has today's count, which touched() allows for.
    today_ = nullptr;
    int number = 0;
    for (const DB::TDailyGiftItemData* gift : info.GiftItems) {
        engine::Node* const place = find(engine::format("day_%d", ++number));
        // Gifts fill the places in list order; those beyond the last place in the layout are left
        // out.
        if (!place) break;
        place->removeAllChildren();
        auto* const slot = DailyGiftSlot::create(*gift);
        place->addChild(slot);
        slot->setStamp(info.DailyCount, !isNew_);
        if (gift->DayCount == info.DailyCount) today_ = slot;
    }
}

void DailyGiftPopup::setTimer() {
    const auto show = [this] {
        part<engine::Text>("label_timer")
            ->setText(
                engine::fill(directText("data_0067"), TimeManager::getInstance()->getStrGMT()));
    };
    // The repeating action waits before its first call, so the label is filled once by hand.
    show();
    runAction(
        actions::repeatForever(actions::sequence({actions::delay(kRefresh), actions::call(show)})));
}

void DailyGiftPopup::touched() {
    AudioManager::getInstance()->playSe("SE.UI.Button.Push");
    // The first touch on a new gift finds isNew_ true, clears it and shows the reward; the next
    // finds it false and closes. Without a new gift the first touch closes at once.
    if (!std::exchange(isNew_, false)) return closePopup();
    if (today_) today_->showRewardDailyGift();
}

void DailyGiftPopup::showShopBanner() {
    // The exchange clears offers_ whatever follows, so one opening leads to one banner at most.
    // Guests get none.
    if (!std::exchange(offers_, false) || GameController::getInstance()->isClosing()) return;
    if (!AuthController::getInstance()->isLoggedInGuest()) openPopup<BannerPopup>();
}
