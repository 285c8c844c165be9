/*
 * Hooks the start of a play and the change of the server's day to the rewards and resets that
 * belong to them. When the loading picture closes, both checkers show what they have; when the
 * date changes, the gift is claimed and the quests and dungeons are renewed where their own dates
 * say so. Gift and dungeon requests that got no proper answer are repeated after a pause, through
 * weak references, so a late answer or timer finds nothing to do once the component has gone.
 */
#include "play/StartContentComponent.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "engine/app/Scheduler.h"
#include "net/ServerManager.h"
#include "quests/QuestManager.h"
#include "tables/DailyGiftData.h"
#include "ui/PlayParts.h"

namespace {

constexpr double kPause = 30;  // seconds

}  // namespace

// The checkers are attached before the events are heard, so a handler finds them in place.
void StartContentComponent::onAdd() {
    GameComponent::onAdd();
    offline_ = attach("OfflineRewardChecker");
    dailyGift_ = attach("DailyGiftRewardChecker");
    hear(events::closeLoading, [this] { startComponents(); });
    hear(events::changeGamePlayDate, [this] { changeGamePlayDate(); });
}

void StartContentComponent::onRemove() {
    if (GameController::getInstance()->isClosing()) return;
    for (RewardChecker* checker : {offline_, dailyGift_})
        if (checker && checker->owner()) checker->owner()->removeComponent(checker);
    GameComponent::onRemove();
}

// Null when no such part could be made or when it is no RewardChecker; whoever uses the result has
// to test it.
RewardChecker* StartContentComponent::attach(const char* name) {
    return dynamic_cast<RewardChecker*>(play_parts::attach(owner(), name));
}

void StartContentComponent::startComponents() {
    for (RewardChecker* checker : {offline_, dailyGift_})
        if (checker) checker->showReward();
}

void StartContentComponent::changeGamePlayDate() {
    TimeManager* const time = TimeManager::getInstance();
    time->asyncTimeStamp();
    takeGift();
    // Quests and dungeons are compared under separate keys, so one can be due while the other is
    // not. The gift above is asked for in either case.
    if (!time->isSameAsDateOfGamePlay(setting::kDailyResetQuest))
        QuestManager::getInstance()->resetDailyQuest([] {
            ServerManager::getInstance()->sendServer(
                GameServer::Request::GetUserQuestDailyListAtNow);
        });
    if (!time->isSameAsDateOfGamePlay(setting::kDailyResetDailyDungeon)) openDungeon();
}

void StartContentComponent::takeGift() {
    DB::DailyGiftData::get()->doDailyGift(
        [self = engine::Weak<StartContentComponent>(this)](int code) {
            if (!self || !self->owner()) return;
            // Only code 0 shows the gift. Other codes go on to unlessAnswered, which decides
            // whether to ask again.
            if (code == 0 && self->dailyGift_) self->dailyGift_->showReward();
            self->unlessAnswered(code, &StartContentComponent::takeGift);
        });
}

void StartContentComponent::openDungeon() {
    ServerManager::getInstance()->sendServer(
        GameServer::Request::GetUserDailyDungeon,
        [self = engine::Weak<StartContentComponent>(this)](int code) {
            if (self) self->unlessAnswered(code, &StartContentComponent::openDungeon);
        });
}

// `ask` is the method that sent the request, so each failed round leads back to it and its own
// callback. The chain ends with an answer or when the component has lost its owner.
void StartContentComponent::unlessAnswered(int code, void (StartContentComponent::*ask)()) {
    if (ServerManager::isAnswered(code)) return;
    engine::Scheduler::instance().postAfter(
        kPause, [ask, self = engine::Weak<StartContentComponent>(this)] {
            if (self && self->owner()) (self.get()->*ask)();
        });
}
