#include "battle/ObjectTimer.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "support/TestPhone.h"

namespace {

struct Timer : testing::Test {
    TestPhone phone;
    ObjectTimer* timer = phone.add(ObjectTimer::create());
    int ends = 0, intervals = 0;
    float told = 0;

    Timer() {
        GameController::getInstance()->resetPlayState();
        timer->setTimerEventHandler([this] { ++ends; });
        timer->setIntervalEventHandler([this] { ++intervals; });
        timer->setUpdateEventHandler([this](float dt) { told += dt; });
        timer->setDuration(1);
        timer->setIntervalTime(0.1f);
        timer->start();
    }
};

}  // namespace

TEST_F(Timer, EndsOnceWithTheFirstFrameThatFindsTheTimeOver) {
    phone.frames(4, 0.25);
    EXPECT_EQ(ends, 0);
    phone.frames(5, 0.25);
    EXPECT_EQ(ends, 1);
    EXPECT_FLOAT_EQ(told, 1);
}

TEST_F(Timer, DropsWhatIsOverAnInterval) {
    phone.frames(20, 0.03);  // each fourth frame finds a tenth of a second
    EXPECT_EQ(intervals, 4);
}

TEST_F(Timer, StandsStillInAPauseAndWhileThePartyWalks) {
    timer->addListener();
    GameController::getInstance()->pause();
    phone.frames(10, 0.25);
    GameController::getInstance()->resume();
    events::post(events::stageScroll);
    phone.frames(10, 0.25);
    EXPECT_EQ(told, 0);
    events::post(events::stageStart);
    phone.frames(1, 0.25);
    EXPECT_FLOAT_EQ(told, 0.25f);
}

TEST_F(Timer, CountsTheGamesSeconds) {
    timer->setUsingGameSpeed(true);
    timer->addListener();
    GameController::getInstance()->setSpeedRate(2);
    events::post(events::buffSpeedUp);
    phone.frames(3, 0.25);
    EXPECT_EQ(ends, 1);
}

TEST_F(Timer, RepeatsOnRequest) {
    timer->setRepeat(true);
    phone.frames(15, 0.25);  // four to count, one to tell
    EXPECT_EQ(ends, 3);
}
