// What play services and the store hear of the player.
#include "platform/PlayServices.h"

#include "app/Events.h"
#include "app/PlayDataManager.h"
#include "engine/base/Log.h"
#include "engine/platform/PlugIns.h"
#include "support/Frames.h"
#include "tables/Content.h"

using External::SdkboxModule::GameCenter;
using External::SdkboxModule::Review;

namespace {

class PlayServices : public Content {};

}  // namespace

TEST_F(PlayServices, AFallenZoneBossSubmitsTheZoneOfWhoIsSignedIn) {
    PlayDataManager::getInstance()->setCurrentZone(37);
    GameCenter* services = GameCenter::getInstance();
    services->connect();
    // The capture starts after connect, so it holds just what the events and calls below write.
    const engine::log::Capture log;
    events::post(events::bossClear);
    // Both requests come before the sign-in and must vanish. The frame that follows gives them the
    // chance to show up in the log if they don't.
    services->unlockAchievement("early");
    frames::one();
    EXPECT_FALSE(log.contains("leaderboard"));

    services->signIn();
    frames::one();
    // The zone is still 37, so this second event alone accounts for the score.
    events::post(events::bossClear);
    EXPECT_TRUE(log.contains("Score 37 for the leaderboard High_Stage"));
    EXPECT_FALSE(log.contains("early")) << "nothing is kept for later";

    services->signOut();
    EXPECT_EQ(services->getPlayerID(), "");
}

TEST_F(PlayServices, TheStoresQuestionWaitsForItsStart) {
    const engine::log::Capture log;
    Review::getInstance()->show();
    // Before init the question must do nothing at all, so not even a line in the log is allowed.
    EXPECT_TRUE(log.lines().empty());
    EXPECT_TRUE(Review::getInstance()->init());
    Review::getInstance()->show();
    EXPECT_TRUE(log.contains("prompt to rate"));
}
