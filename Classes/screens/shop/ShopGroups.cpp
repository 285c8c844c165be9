/*
 * Builds and keeps up one group of offers: its header, its slots and the countdown below them. The
 * template in the header adds the slots first, then sets title and timer, and calls resizeGroupUI
 * last, because the height depends on the number of slots and on whether the countdown shows.
 * Afterwards events refresh the slots, and the timer refreshes the time until the group leaves the
 * screen.
 */
#include "screens/shop/ShopGroups.h"

#include "app/Events.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "screens/shop/ShopFactory.h"
#include "ui/ContainerTip.h"
#include "ui/Labels.h"

namespace {

constexpr engine::Size kSlot{191, 290};
constexpr float kGap = 24;
constexpr int kColumns = 3;
constexpr engine::Size kFrame{720, 177};  // more than the slots need in height
constexpr float kTimeHeight = 69;         // of it, for the countdown
constexpr float kBelowHeader = 34;

constexpr int kNewcomers = 12;  // their group has a ground of its own

}  // namespace

bool ShopGroupBase::init() {
    if (!Screen::init() || !load("res/dev/csb/popup/store/store_slot_group.csb")) return false;
    part("img_timebase")->setVisible(false);
    for (const char* name : {"container", "bg"}) part<engine::Widget>(name)->setTakesTouches(false);
    onTap(
        "btn_tip",
        [this] {
            ContainerTip::open()->setTextTouchPoint(
                tip_, part<engine::Widget>("btn_tip")->touchEndedPosition());
        },
        "");
    for (const auto& event :
         {events::updatePackageGroup, events::updateUserBuyRecord, events::updateGem})
        events::hear(event, this, [this] {
            // Each slot reads its record again, so sold-out marks and the colour of ruby prices
            // follow a purchase or a change in the purse.
            for (ShopItemBase* slot : slots_) slot->setUI();
        });
    return true;
}

void ShopGroupBase::onExit() {
    TimerEventController::getInstance()->removeDelegate(timerId_, this);
    Screen::onExit();
}

std::string ShopGroupBase::groundOf(int group, ShopCategory counter) {
    return engine::format("res/dev/ui/shop/img/img_store_slot_bg_%02d.png",
                          group == kNewcomers ? 3 : static_cast<int>(counter) + 1);
}

void ShopGroupBase::setGroup(int group, ShopCategory counter) {
    part<engine::Sprite>("title")->setFrame(ShopFactory::getTitleImage(counter));
    // Group 0 gets only the picture of its counter; the title stays as the layout has it, and the
    // tip stays empty.
    if (group == 0) return;
    part<engine::Text>("label_title")->setText(shop_text::ofGroup(group));
    tip_ = shop_text::ofGroup(group, "_1");
}

void ShopGroupBase::addSlot(ShopItemBase* slot, const std::string& ground) {
    // The ground goes before setUI, which may replace it with the one for sold-out offers. The
    // other way round, a sold-out slot would look like one on sale.
    slot->setItemSlotBG(ground);
    slot->setUI();
    part("bg")->addChild(slot);
    slots_.push_back(slot);
}

// --- the countdown ---

void ShopGroupBase::setTimer(int timerId, int resetType) {
    timerId_ = timerId;
    resetType_ = resetType;
    // A reset type of 0 means no countdown: the time's ground stays hidden, as init left it, and
    // resizeGroupUI saves its height.
    if (resetType == 0) return;
    TimerEventController::getInstance()->setTimer(
        timerId, static_cast<int>(TimeManager::getInstance()->getAfter(resetType)), this);
    part("img_timebase")->setVisible(true);
    showTime();
}

void ShopGroupBase::onTimer(int timerId, int secondsLeft) {
    if (timerId != timerId_) return;
    // At zero the timer is set again with the same reset type, so the countdown goes on to the
    // next reset.
    secondsLeft > 0 ? showTime() : setTimer(timerId, resetType_);
}

void ShopGroupBase::showTime() {
    TimeManager* const time = TimeManager::getInstance();
    part<engine::Text>("label_timer")
        ->setText(engine::fill(directText("data_0028_05"),
                               time->getAfterString(time->getAfter(resetType_))));
}

// --- places ---

void ShopGroupBase::resizeGroupUI() {
    // Seven slots make (7 + 2) / 3 = 3 rows and a ground of 3 * 314 - 24 = 918. The frame is 918 +
    // 177 = 1095 high with the countdown and 69 less, 1026, without it.
    const int count = static_cast<int>(slots_.size());
    const int rows = (count + kColumns - 1) / kColumns;
    const float ground = static_cast<float>(rows) * (kSlot.height + kGap) - kGap;
    const bool counts = part("img_timebase")->isVisible();
    const engine::Size frame{kFrame.width, ground + kFrame.height - (counts ? 0.0f : kTimeHeight)};
    setSize(frame);
    part("container")->setSize(frame);
    engine::Node* const header = part("title");
    header->setPosition(frame.width / 2, frame.height);
    engine::Node* const slots = part("bg");
    slots->setSize({slots->size().width, ground});
    slots->setPosition(frame.width / 2, frame.height - header->size().height - kBelowHeader);
    part("img_timebase")->setPosition(engine::Vec2{frame.width / 2, 0});
    // Slots hang from their upper left corner and y grows upwards, so the first row starts at the
    // top of the ground. In that group of seven, i = 4 is column 1 of row 1: x = 24 + 239 = 263, y
    // = 918 - 314 = 604.
    for (int i = 0; i < count; ++i)
        slots_[i]->setPosition(kGap + static_cast<float>(i % kColumns) * (kSlot.width + 2 * kGap),
                               ground - static_cast<float>(i / kColumns) * (kSlot.height + kGap));
}
