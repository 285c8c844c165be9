/*
 * Shows one zone's workshop, either locked or with a running countdown. An open slot registers
 * with TimerEventController, and each tick moves the bar and the time. At zero it reports the
 * piece through finished_ and asks for the next countdown, so the cycle keeps itself going until
 * onExit takes the slot off the timer.
 */
#include "screens/workshops/SlotProduct.h"

#include <cmath>

#include "app/PlayDataManager.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "hud/Rewards.h"
#include "tables/ResFactoryData.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr int kPictures = 10;  // of zones; they take turns
constexpr float kPictureSize = 130;

const char* factoryIcon(int category) {
    switch (category) {
        case property::kDungeonKey:
            return "res/dev/ui/menu/product/img/icon_factory_small_01.png";
        case property::kRuby:
            return "res/dev/ui/menu/product/img/icon_factory_small_02.png";
        case property::kBuildStone:
            return "res/dev/ui/menu/product/img/icon_factory_small_03.png";
        default:
            return kBlankFrame;
    }
}

}  // namespace

bool SlotProduct::init(const DB::TFactoryData* factory, Finished finished) {
    factory_ = factory;
    finished_ = std::move(finished);
    return Screen::init() && load("res/dev/csb/menu/product/slot_product.csb");
}

void SlotProduct::fill() {
    // The current zone itself still counts as locked: with current zone 5, zones 1 to 4 are open.
    const bool isLocked = factory_->Zone >= PlayDataManager::getInstance()->getCurrentZone();
    auto* const lock = part<engine::Widget>("lock");
    lock->setVisible(isLocked);
    part("open")->setVisible(!isLocked);
    // Pictures are numbered from 1, so a remainder of 0 stands for the last: zone 10 takes picture
    // 10, zone 11 picture 1 and zone 20 picture 10 again.
    const int picture = factory_->Zone % kPictures > 0 ? factory_->Zone % kPictures : kPictures;
    hud::showPicture(part(isLocked ? "lock>place" : "clipping_node"), "icon",
                     engine::format("res/dev/ui/menu/product/img/img_area_%02d.png", picture),
                     kPictureSize);
    part<engine::Sprite>(isLocked ? "lock>product" : "icon_small_product")
        ->setFrame(factoryIcon(factory_->RewardCategory));
    if (isLocked) {
        part<engine::Text>("label_zone")
            ->setText(engine::fill(directText("data_0022"), factory_->Zone));
        onTap(
            lock,
            [this] {
                SimpleNotification::getInstance()->showNoti(
                    engine::fill(directText("data_0022_01"), factory_->Zone));
            },
            "");
        // A locked slot leaves here and so never starts a timer.
        return lock->setSwallowsTouches(false);  // the list scrolls under the finger
    }
    part<engine::Text>("label_count")->setText(engine::format("+%d", factory_->Quantity));
    part<engine::Text>("label_timer")->setText("");
    part<engine::LoadingBar>("progressbar")->setPercent(0);
    addTimer();
}

// The timer was given a pointer to this slot, so it has to let go of it before the slot leaves the
// scene.
void SlotProduct::onExit() {
    stopAllActions();
    removeTimer();
    Screen::onExit();
}

// --- the load under way ---

void SlotProduct::addTimer() {
    // The test is whether there is a value, so 0 seconds left still sets a timer. Without one the
    // label stays empty and the bar at 0.
    if (const std::optional<int> left = DB::ResFactoryData::secondsLeft(*factory_))
        TimerEventController::getInstance()->setTimer(factory_->Id, *left, this,
                                                      CountdownKind::Factory);
}

void SlotProduct::removeTimer() {
    TimerEventController::getInstance()->removeDelegate(factory_->Id, this, CountdownKind::Factory);
}

void SlotProduct::onTimer(int timerId, int secondsLeft) {
    if (timerId == factory_->Id) setTimer(secondsLeft);
}

void SlotProduct::setTimer(int secondsLeft) {
    // Rounded up to whole percents: of 3600 seconds, 900 left gives 75, and the very first second
    // already gives 1.
    const auto whole = static_cast<float>(factory_->ProductionTime);
    part<engine::LoadingBar>("progressbar")
        ->setPercent(std::ceil((whole - static_cast<float>(secondsLeft)) / whole * 100));
    part<engine::Text>("label_timer")
        ->setText(TimeManager::getInstance()->getTimeString(secondsLeft));
    if (secondsLeft >= 1) return;
    // The finished piece is reported before the next countdown is set. finished_ is called without
    // a test, so create needs a real function.
    finished_(*factory_);
    addTimer();
}
