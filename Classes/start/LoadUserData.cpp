#include "start/LoadUserData.h"

#include "app/GameController.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "debug/FileLogger.h"
#include "engine/app/Director.h"
#include "net/Requests.h"
#include "play/PlayDataManager.h"
#include "tables/StageModeData.h"

using GameServer::Request;

namespace {

constexpr Request::Type kChain[] = {
    Request::GetUserInfoData,
    Request::GetUserNicknameData,
    Request::GetOffRewardList,
    Request::GetDungeonLevelList,
    Request::GetUserTutorialList,
    Request::GetUserZoneListByUser,
    Request::GetUserHeroList,
    Request::GetUserArtifactList,
    Request::GetUserWeaponList,
    Request::GetUserHeroSkinList,
    Request::GetUserBossList,
    Request::GetUserDungeonList,
    Request::GetUserAchieveList,
    Request::GetUserQuestDailyListAtNow,
    Request::GetUserAchieveLevelList,
    Request::GetUserFactoryList,
    Request::GetShopNormalList,
    Request::GetShopBoxList,
    Request::GetUserShopBoxList,
    Request::GetShopSpecialList,
    Request::GetUserShopSpecialList,
    Request::GetShopDailyListByUser,
    Request::GetUserShopDailyListByUser,
    Request::GetUserDailyGiftInfo,
    Request::GetAdvertiseRewardList,
    Request::GetUserAdvertiseRewardByUser,
    Request::GetUserItemPassiveByUser,
    Request::GetUserFunctionList,
    Request::GetUserDailyDungeon,
};
constexpr Request::Type kRankChain[] = {Request::GetRankEvents, Request::GetRankRewards,
                                        Request::GetUserRankEvents};

// Without these the game would begin with a stranger's or an empty state.
bool isNeeded(Request::Type kind) {
    return kind == Request::GetUserInfoData || kind == Request::GetUserZoneListByUser ||
           kind == Request::GetUserHeroList;
}

bool isGood(int code) {
    return (code >= 0 && code < 10) || code == 111;
}

}  // namespace

void LoadUserData::load() {
    FileLogger::getInstance()->writeLog("\n> User database.");
    syncUserGamePlay();
    syncUserData();
}

void LoadUserData::syncUserGamePlay() {
    GameController* game = GameController::getInstance();
    PlayDataManager* play = PlayDataManager::getInstance();
    if (play->getStagePlayID() == 0) {
        play->setPlayModeResult(0);
        play->setRecentStageNum(1);
        play->setBeginStage(1);
        play->resetMonsterScore();
        play->setMaxDamage(1);
        GameServer::resendLevelReports();
        return ask(kChain, std::size(kChain), 0);
    }
    // The last play was cut short: what it brought is reported first.
    play->setPlayModeResult(1);
    game->loadProperty(property::kCoin);
    game->loadProperty(property::kDungeonKey);
    GameServer::resendLevelReports();
    DB::StageModeData::get()->endPlay([self = engine::Weak<LoadUserData>(this)] {
        if (self && self->owner()) self->ask(kChain, std::size(kChain), 0);
    });
}

void LoadUserData::syncUserData() {
    // Nothing waits for these two.
    ServerManager::getInstance()->sendServer(Request::GetFormationList);
    ServerManager::getInstance()->sendServer(Request::GetRewardActionList);
}

void LoadUserData::ask(const Request::Type* chain, std::size_t length, std::size_t step) {
    if (step == length) return end();
    if (chain[step] == Request::GetUserInfoData) {
        // The balances will be the server's. What it did not take before is nobody's.
        GameController::getInstance()->resetProperty(property::kCoin);
        GameController::getInstance()->resetProperty(property::kDungeonKey);
    }
    ServerManager::getInstance()->sendServer(
        chain[step], [self = engine::Weak<LoadUserData>(this), chain, length, step](int code) {
            // The maintenance scene may have taken over meanwhile, or be about to.
            if (!self || !self->owner() || engine::Director::instance().isReplacementPending())
                return;
            if (isNeeded(chain[step]) && !isGood(code)) return endStartWithoutServer();
            self->ask(chain, length, step + 1);
        });
}

void LoadUserData::getRankEvents() {
    ask(kRankChain, std::size(kRankChain), 0);
}

void LoadUserData::end() {
    // The daily dungeon has just come from the server, so today's reset counts as done.
    TimeManager::getInstance()->isSameAsDateOfGamePlay(setting::kDailyResetDailyDungeon);
    delegate_->complete(InitCompleteDelegate::Notices);
}
