/*
 * Offers the way back to the last stage, free or for rubies, and carries it out. A countdown
 * switches the open popup from the paid offer to the free one. A tap goes through recall, which
 * checks the purse and the party; a free way starts at once, a paid one only after the server's
 * answer. That answer comes when the popup has closed, so the steps after it are static and use
 * only the shared managers.
 */
#include "screens/stage/WarpPopup.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/Ledger.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "battle/GameObjectCache.h"
#include "battle/HeroObject.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "net/ServerManager.h"
#include "tables/UserServiceData.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr int kRest = 300;  // seconds
constexpr int kPrice = 50;  // rubies
constexpr int kRequest = 1;

// What is left of the rest, never below 0: a way 100 seconds ago leaves 200, one 400 seconds ago
// leaves 0. A stored 0 also means that the way is free.
int secondsLeft() {
    // Kept in 32 bits, which last until 2106 without a sign.
    const auto last = static_cast<uint32_t>(engine::settings::getInt(setting::kWarpCooltime));
    const int64_t left = TimeManager::getInstance()->getAfter(last, kRest);
    return static_cast<int>(std::max<int64_t>(left, 0));
}

// A way that is taken now isn't still to come when the server hears of its payment again.
void forgetPaidWays() {
    // The ids are gathered first, so that settling can't change the list while it is being walked.
    std::vector<std::string> paid;
    for (const Ledger::Entry& entry : Ledger::getInstance()->entries())
        if (entry.kind == GameServer::Request::DoUserRequest) paid.push_back(entry.id);
    for (const std::string& id : paid) Ledger::getInstance()->settle(id, true);
}

}  // namespace

void WarpPopup::openOnStage() {
    holdBattle();
    createPopupToScene("", 0);
    setTitle(directText("ui_0009"));
    setString(engine::fill(directText("data_0062"), PlayDataManager::getInstance()->getLastStage()),
              Body);
    setButtonString(Cancel, directText("ui_0100"));
    // The time is looked at on the tap, not at opening, so a rest that ended meanwhile makes the
    // way free.
    addTouchEventListener(Confirm, onEnded([this] { recall(secondsLeft() > 0); }));
    enabledScreenClose(true);
    const int rest = secondsLeft();
    if (rest <= 0) {
        offerFree();
    } else {
        offerPaid();
        showRest(rest);
        // One that runs may have been for a way before the last one.
        TimerEventController::getInstance()->stop(countdown::kWarp);
        TimerEventController::getInstance()->setTimer(countdown::kWarp, rest, this);
    }
    show(InOut);
}

void WarpPopup::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    // The countdown must not tick into a popup that has gone.
    TimerEventController::getInstance()->removeDelegate(countdown::kWarp, this);
    TorvoPopupBasic::onExit();
}

void WarpPopup::showRest(int secondsLeft) {
    std::string text = directText("ui_0009_01");
    if (secondsLeft > 0)
        text += "\n" + engine::fill(directText("data_0062_01"),
                                    TimeManager::getInstance()->getTimeString(secondsLeft));
    setString(text, Second);
}

void WarpPopup::offerFree() {
    // Zero drops the line with the time, which would otherwise stay from the last tick.
    showRest(0);
    setButtonData(Confirm, "res/dev/ui/common/icon/img/icon_check.png", directText("ui_0009"));
}

void WarpPopup::offerPaid() {
    setButtonData(Confirm, "res/dev/ui/common/icon/img/icon_ruby.png",
                  engine::fill(directText("data_0064"), kPrice));
}

void WarpPopup::onTimer(int timerId, int secondsLeft) {
    if (timerId != countdown::kWarp) return;
    if (secondsLeft > 0)
        showRest(secondsLeft);
    else
        offerFree();
}

bool WarpPopup::canRecall() {
    bool isAnyoneStanding = false;
    // One hero is enough who is neither free nor marked dead. An empty list counts as nobody
    // standing.
    for (const GameObject* hero : GameObjectCache::getInstance()->getObjectList("HeroObject"))
        isAnyoneStanding |= !hero->isFree() && !hero->has(object_flag::kDead);
    if (!isAnyoneStanding) say("ui_0009_03");
    // Asked only when somebody stands, so the player gets one reason and not two.
    if (isAnyoneStanding && PlayDataManager::getInstance()->getPlayStillCut()) {
        say("ui_0009_02");
        return false;
    }
    return isAnyoneStanding;
}

void WarpPopup::recall(bool paid) {
    AudioManager::getInstance()->playSe("SE.UI.Button.Push");
    if (called_) return;
    // Checked before anything is sent: 49 rubies are refused, 50 will do.
    if (paid && GameController::getInstance()->getPropertyToInt(property::kRuby) < kPrice)
        return say("ui_0110");
    if (!canRecall()) return;
    // Set only after all checks, so a refused tap can be tried again, while a second tap after an
    // accepted one does nothing.
    called_ = true;
    if (!paid) {
        completeRequest();
        return closePopup();
    }
    // The popup has gone when the answer comes: it takes the rubies only with the way.
    events::post(events::showIndicator);
    DB::UserServiceData::get()->request(kRequest, [](int code) {
        // Only a plain success takes the price from the purse here.
        if (code == 0) GameController::getInstance()->subPlainCash(kPrice);
        // These codes settle the matter without another look at the purse; leave() starts the way
        // for 0 and shows a notice for the others.
        if (code <= 9 || ServerManager::isAnswered(code)) return leave(code);
        // The server had trouble: whether he has paid, the purse tells.
        const int before = GameController::getInstance()->getCash();
        // The purse is noted first and then fetched anew. From 120 to 70 the difference is 50, so
        // the way was paid; from 120 to 120 it wasn't, and the first code is shown.
        ServerManager::getInstance()->sendServer(
            GameServer::Request::GetUserInfoData, [code, before](int) {
                const int after = GameController::getInstance()->getCash();
                if (before - after < kPrice) return leave(code);
                forgetPaidWays();
                // The fetched purse already lacks the price, so it isn't subtracted again.
                leave(0);
            });
    });
    closePopup();
}

void WarpPopup::leave(int code) {
    // Taken away for every outcome, or the indicator would stay on the screen after a refusal.
    events::post(events::closeIndicator);
    if (code == 0) return completeRequest();
    SimpleNotification::getInstance()->showNoti(
        FinderLocaleManager().getServerCode("requestaction", code));
}

void WarpPopup::completeRequest() {
    // Done before the party is sent off. The cast relies on this list holding nothing but
    // HeroObjects.
    for (GameObject* hero : GameObjectCache::getInstance()->getObjectList("HeroObject"))
        if (!hero->isFree()) static_cast<HeroObject*>(hero)->enableSkipDamage(true);
    // It rests from the party's arrival on. Killed behind the door, the next way is free.
    engine::settings::setInt(setting::kWarpCooltime, 0);
    // Written out at once, so the zero is kept even if the game ends before the party arrives.
    engine::settings::flush();
    // The mode and the kind of battle are announced before the move to the last stage is asked
    // for.
    events::post(events::playMode, {{"play.mode", "StageMode"}, {"battle.type", "Warp"}});
    events::post(events::gotoLastStage);
}
