// How far the player has come, and what that opens.
#include "app/PlayDataManager.h"

#include <climits>

#include "data/Tables.h"
#include "tables/Content.h"
#include "tables/GameContentData.h"

namespace {

PlayDataManager& progress() {
    return *PlayDataManager::getInstance();
}

// The document is a temporary that dies at the end of the statement, so syncData has to take what
// it needs from the rows before it returns.
void syncZones(const char* list) {
    DB::table(DB::UnitData::Type::StageModeData)
        ->syncData("SyncUserZoneList", JsonDocument(list).root());
}

}  // namespace

TEST_F(Content, StagesEndAtAHundredAndZonesAtThreeHundred) {
    progress().setCurrentStage(99);
    // The first step goes from 99 to 100 and the second finds no room. The last stage has a lower
    // top, 99.
    progress().incCurrentStage();
    progress().incCurrentStage();
    EXPECT_EQ(progress().getCurrentStage(), 100);
    EXPECT_EQ(progress().getLastStage(), 99);

    progress().setCurrentZone(299);
    // The first pass steps from 299 to 300; the second starts at 300 and has to stay there, yet
    // still put the last stage back to 1.
    for (int clear = 0; clear < 2; ++clear) {
        progress().resetCurrentStage();
        progress().incCurrentZone();
        EXPECT_EQ(progress().getCurrentZone(), 300);
        EXPECT_EQ(progress().getCurrentZoneID(), tables::zone(300)->Id);
        EXPECT_EQ(progress().getLastStage(), 1);
    }
    progress().setLastStage(150);
    EXPECT_EQ(progress().getLastStage(), 99);

    // Numbers out of range are drawn to the nearest end: INT_MIN comes back as 1 and INT_MAX as
    // 100.
    progress().setBeginStage(INT_MIN);  // as in a damaged file
    progress().setRecentStageNum(INT_MAX);
    EXPECT_EQ(progress().getBeginStage(), 1);
    EXPECT_EQ(progress().getRecentStageNum(), 100);
}

TEST_F(Content, TheFirstZoneThatIsNotClearedIsPlayed) {
    // The second of them; without one, the last.
    const struct {
        const char* zones;
        int zone, stage, last;
    } cases[] = {
        {R"([{"ZoneID":50110001,"ClearZone":1},{"ZoneID":50110002,"PlayStage":21,"MaxStage":34},
             {"ZoneID":50110003,"PlayStage":5}])",
         2, 21, 34},
        {R"([{"ZoneID":50110001,"ClearZone":1},{"ZoneID":50110002,"ClearZone":1,"PlayStage":100,
             "MaxStage":99}])",
         2, 100, 99}};
    for (const auto& each : cases) {
        // Each sync has to do away with the rows of the one before. If 50110003, which isn't
        // cleared, stayed from the first case, the second would answer zone 3 instead of 2.
        syncZones(each.zones);
        EXPECT_EQ(progress().getCurrentZone(), each.zone);
        EXPECT_EQ(progress().getCurrentStage(), each.stage);
        EXPECT_EQ(progress().getLastStage(), each.last);
    }
    // Until the first lessons are over, each start begins at the first stage. Who has left the first
    // zone needs none.
    DB::table(DB::UnitData::Type::TutorialData)
        ->syncData("SyncUserTutorial", json(R"([{"TutorialNum":0}])").root());
    // Stage 21 and last stage 34 are given here too, but in zone 1 with lesson 0 they count for
    // nothing.
    syncZones(R"([{"ZoneID":50110001,"PlayStage":21,"MaxStage":34}])");
    EXPECT_EQ(progress().getCurrentZone(), 1);
    EXPECT_EQ(progress().getCurrentStage(), 1);
    EXPECT_EQ(progress().getLastStage(), 1);
}

TEST_F(Content, PartsOfTheGameOpenWhereTheContentSaysSo) {
    struct Icon : GameContentUIInterface {
        explicit Icon(int id) : id(id) {}
        int contentId() const override { return id; }
        void onUIState(int state) override { states.push_back(state); }
        int id;
        std::vector<int> states;
    } shop(60000);
    const DB::TGameContentData* rule = DB::GameContentData::get()->content(shop.id);
    ASSERT_TRUE(rule);
    // reach() is asked for one stage less than the rule's, and that has to be a stage as well.
    ASSERT_GT(rule->Stage, 1);
    auto& states = *GameContentStateController::getInstance();
    states.addStageUI(&shop);
    const auto reach = [&](int zone, int stage) {
        progress().setCurrentZone(zone);
        // The current stage stays at 1, so what opens the content is the last stage and not the
        // one being played.
        progress().setCurrentStage(1);
        progress().setLastStage(stage);
        DB::GameContentData::get()->syncContentState();
        return states.getState(shop.id);
    };
    EXPECT_EQ(reach(rule->Zone, rule->Stage - 1), GameContentStateController::Locked);
    EXPECT_EQ(reach(rule->Zone, rule->Stage), GameContentStateController::Open);
    // Stage 1 is below the rule's stage and opens it all the same: a later zone outweighs the
    // stage.
    EXPECT_EQ(reach(rule->Zone + 1, 1), GameContentStateController::Open);
    states.removeStageUI(&shop);
    // What opens while there is no icon is news for the next one, and for no other.
    states.setState(shop.id, GameContentStateController::New);
    for (int time = 0; time < 2; ++time) {
        states.addStageUI(&shop);
        states.removeStageUI(&shop);
    }
    // The list is never emptied, so it also holds what the icon was told during the calls of
    // reach().
    EXPECT_EQ(shop.states, (std::vector<int>{0, 1, 0, 0, 2, 0}));
}
