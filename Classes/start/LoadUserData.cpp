#include "start/LoadUserData.h"

#include <algorithm>

#include "app/FileLogger.h"
#include "app/GameController.h"
#include "app/Ledger.h"
#include "app/LocalDataController.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "net/HttpSession.h"
#include "tables/StageModeData.h"

using GameServer::Request;

namespace {

constexpr Request::Type kChain[] = {
    Request::GetUserInfoData,
    Request::WebToken,  // if the login's own call for it, which has an answer by now, was lost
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

// An empty list of these reads like an answer that was lost.
bool mayBeEmpty(Request::Type kind) {
    return kind == Request::GetShopSpecialList || kind == Request::GetUserShopSpecialList ||
           kind == Request::GetUserAdvertiseRewardByUser;
}

// Nobody likes to play an evening without his weapons or the shop, for one lost answer.
constexpr int kMostTries = 3;
constexpr double kPause = 1;

// Calls only while the start goes on: the maintenance scene may take over meanwhile, or be about
// to.
template <class Call>
auto whileLoading(LoadUserData* loader, Call call) {
    return [self = engine::Weak<LoadUserData>(loader), call = std::move(call)](auto... answer) {
        if (self && self->owner() && !engine::Director::instance().isReplacementPending())
            call(answer...);
    };
}

}  // namespace

void LoadUserData::load() {
    FileLogger::getInstance()->writeLog("\n> User database.");
    syncUserGamePlay();
    syncUserData();
}

// Before it tells what the player has, the server hears everything that the last run had yet to
// report: first of all the end of a play that was cut short.
void LoadUserData::syncUserGamePlay() {
    Ledger& ledger = *Ledger::getInstance();
    PlayDataManager* play = PlayDataManager::getInstance();
    const int64_t player = GameServer::HttpSession::getInstance()->getUserPID();
    // It may have been somebody else's, who tells it when he is back.
    DB::StageModeData::get()->writeEnd();
    if (ledger.player() != 0 && ledger.player() != player)
        LocalDataController::getInstance()->welcomeAnother();
    ledger.open(player);
    play->setRecentStageNum(1);
    play->setBeginStage(1);
    play->resetMonsterScore();
    play->setEndPlay();
    play->setMaxDamage(1);
    sendReports(true);
}

void LoadUserData::sendReports(bool mayTryAgain) {
    ServerManager::getInstance()->sendReports(whileLoading(this, [this, mayTryAgain] {
        // The answer alone may have been lost.
        if (mayTryAgain && !Ledger::getInstance()->entries().empty()) return sendReports(false);
        DB::StageModeData::get()->tellWonZones(whileLoading(this, [this] { reportRest(); }));
    }));
}

// Goods that fell between two plays need one to be told with, and so does a defeat that the game
// was killed in.
void LoadUserData::reportRest() {
    const auto askAll = whileLoading(this, [this] { ask(kChain, std::size(kChain), 0); });
    const GameController& game = *GameController::getInstance();
    if (game.getPlayCoin().is_zero() && game.getPlayDungeonKey() == 0 &&
        !Ledger::getInstance()->isZoneLost())
        return askAll();
    ServerManager::getInstance()->sendServer(Request::GetUserZoneListByUser,
                                             whileLoading(this, [askAll](int code) {
                                                 if (!ServerManager::isTaken(code)) return askAll();
                                                 DB::StageModeData::get()->reportEarned(askAll);
                                             }));
}

void LoadUserData::syncUserData() {
    // Nothing waits for these two.
    ServerManager::getInstance()->sendServer(Request::GetFormationList);
    ServerManager::getInstance()->sendServer(Request::GetRewardActionList);
}

void LoadUserData::ask(const Request::Type* chain, std::size_t length, std::size_t step,
                       int tries) {
    if (step == length) return end();
    const bool isForToken = chain[step] == Request::WebToken;
    if (isForToken && !GameServer::HttpSession::getInstance()->getWebToken().empty())
        return ask(chain, length, step + 1);
    ServerManager::getInstance()->sendServer(
        chain[step], whileLoading(this, [=, this](int code) {
            const bool isLost = !ServerManager::isAnswered(code) && !mayBeEmpty(chain[step]);
            if (isLost && tries < kMostTries) {
                const auto again = whileLoading(this, [this, chain, length, step, tries] {
                    ask(chain, length, step, tries + 1);
                });
                return engine::Scheduler::instance().postAfter(kPause, again);
            }
            if (isNeeded(chain[step]) && !ServerManager::isTaken(code))
                return endStartWithoutServer();
            if (isForToken && code == 0) syncUserData();  // refused without it
            ask(chain, length, step + 1);
        }));
}

void LoadUserData::getRankEvents() {
    ask(kRankChain, std::size(kRankChain), 0);
}

void LoadUserData::end() {
    // The daily dungeon has just come from the server, so today's reset counts as done.
    TimeManager::getInstance()->isSameAsDateOfGamePlay(setting::kDailyResetDailyDungeon);
    delegate_->complete(InitCompleteDelegate::Notices);
}
