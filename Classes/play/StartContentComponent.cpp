#include "play/StartContentComponent.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "net/ServerManager.h"
#include "quests/QuestManager.h"
#include "tables/DailyGiftData.h"
#include "ui/PlayParts.h"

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
    DB::DailyGiftData::get()->doDailyGift(
        [self = engine::Weak<StartContentComponent>(this)](int code) {
            if (code == 0 && self && self->owner() && self->dailyGift_)
                self->dailyGift_->showReward();
        });
    if (!time->isSameAsDateOfGamePlay(setting::kDailyResetQuest))
        QuestManager::getInstance()->resetDailyQuest([] {
            ServerManager::getInstance()->sendServer(
                GameServer::Request::GetUserQuestDailyListAtNow);
        });
    if (!time->isSameAsDateOfGamePlay(setting::kDailyResetDailyDungeon))
        ServerManager::getInstance()->sendServer(GameServer::Request::GetUserDailyDungeon);
}
