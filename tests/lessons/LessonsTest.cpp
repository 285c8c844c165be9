// Which lesson a stage begins with, and what is left when one goes early.
#include "app/Events.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "engine/files/Configuration.h"
#include "lessons/LayerCaption.h"
#include "lessons/LayerCliping.h"
#include "lessons/TutorialFactory.h"
#include "lessons/TutorialObject.h"
#include "support/TestPhone.h"
#include "tables/Content.h"
#include "tables/HeroData.h"
#include "tables/TutorialData.h"
#include "ui/SceneHudManager.h"

namespace {

// Sets up the tables, a phone and a screen with its hud and lesson object, so that a posted event
// starts a lesson as in play.
class Lessons : public Content {
protected:
    void SetUp() override {
        Content::SetUp();
        engine::files::setSearchPaths({"config", "data", "shader", "res", "sound"});
        engine::configuration::load("config/config.plist");
        // The phone is optional so that it can be made here, after the tables and the
        // configuration, and not together with the fixture.
        phone_.emplace();
        screen_ = phone_->add(engine::Layer::create());
        SceneHudManager::getInstance()->setupHud(screen_);
        lessons_ = TutorialObject::create();
        screen_->addChild(lessons_);
        GameController::getInstance()->resetPlayState();
    }
    // The first six are over; those of the menus are still to come.
    static void knowTheBattle() {
        // Counts through 501 numbers to meet six lessons, so complete() has to put up with ids
        // that have no row.
        for (int step = 40410101; step <= 40410601; ++step) DB::TutorialData::get()->complete(step);
    }
    void begin(int zone, int stage) {
        // The event carries neither zone nor stage, so both must be set before it is posted.
        PlayDataManager::getInstance()->setCurrentZone(zone);
        PlayDataManager::getInstance()->setCurrentStage(stage);
        events::post(events::showTutorial);
    }
    // Sixty frames make a second. Adding 0.5 rounds, so that a product just below a whole number
    // does not lose a frame.
    void pass(double seconds) { phone_->frames(static_cast<int>(seconds * 60 + 0.5)); }
    static int pauses() { return GameController::getInstance()->getPauseCount(); }
    template <class T>
    int shown() const {
        int count = 0;
        // Looks at direct children only; what lies deeper in the screen is not counted.
        for (const auto& child : screen_->children())
            count += dynamic_cast<T*>(child.get()) != nullptr;
        return count;
    }

    std::optional<TestPhone> phone_;
    // Both pointers are borrowed: the scene of the phone owns the screen, and the screen the
    // lessons.
    engine::Layer* screen_ = nullptr;
    TutorialObject* lessons_ = nullptr;
};

TEST_F(Lessons, AStageBeginsWithTheFirstOpenOneOfItsZone) {
    begin(1, 2);
    EXPECT_TRUE(lessons_->components().empty()) << "the lesson before was not read";
    knowTheBattle();
    begin(2, 1);
    EXPECT_TRUE(lessons_->component("tu_c_05")) << "the rows of zone 1 come before it";
    EXPECT_EQ(lessons_->components().size(), 1u);
    begin(2, 1);
    // Asking again for a running lesson must not pause the game twice, or one resume would be
    // missing at its end.
    EXPECT_EQ(pauses(), 1) << "it runs already";
}

// Ties the table to the code: a row whose name the factory does not know fails here, with its id
// in the message.
TEST_F(Lessons, EveryRowHasItsLesson) {
    for (int stage = 1; stage <= 100; ++stage)
        for (const DB::TTutorialData* row : DB::TutorialData::get()->openSteps(stage))
            EXPECT_TRUE(TutorialFactory::create(row->Tutorial)) << row->Id << " " << row->Tutorial;
}

TEST_F(Lessons, ACaptionThatOutlivesItsLessonEndsWithoutHarm) {
    knowTheBattle();
    begin(2, 1);
    ASSERT_EQ(shown<LayerCaption>(), 1);
    // The caption stays on the screen after its lesson is gone. Its later tap must neither reach
    // the removed component nor mark the lesson as read, and the pause must end with the
    // component.
    lessons_->removeComponent("tu_c_05");
    EXPECT_EQ(pauses(), 0);
    pass(1);
    phone_->tap({360, 300});
    pass(1);
    EXPECT_EQ(shown<LayerCaption>() + shown<LayerCliping>(), 0);
    EXPECT_TRUE(DB::TutorialData::get()->isOpen(40420501));
}

TEST_F(Lessons, AReadOneIsDoneAndTheBattleGoesOn) {
    knowTheBattle();
    int restarts = 0;
    events::hear(events::stageRestart, screen_, [&restarts] { ++restarts; });
    begin(2, 1);
    // Three captions follow each other. Each ignores a tap at once and takes one a second later.
    for (int step = 0; step < 3; ++step) {
        EXPECT_EQ(shown<LayerCaption>(), 1);
        phone_->tap({360, 300});  // too early: the finger may still be fighting
        EXPECT_EQ(shown<LayerCaption>(), 1);
        pass(1);
        phone_->tap({360, 300});
        pass(0.1);
    }
    // The pause is lifted and the stage restarted exactly once, not once for each caption.
    EXPECT_EQ(std::pair(pauses(), restarts), std::pair(0, 1));
    EXPECT_FALSE(lessons_->component("tu_c_05"));
    EXPECT_FALSE(DB::TutorialData::get()->isOpen(40420503));
}

TEST_F(Lessons, NobodyJoinsTwice) {
    begin(1, 12);
    const DB::THeroData* const archer = DB::HeroData::get()->hero(10100002);
    // Packs two checks into one number: 22 means state 2 at position 2.
    EXPECT_EQ(archer->ActiveState * 10 + archer->PositionId, 22);
    // The level serves as a mark: if the hero joined anew, it would not stay at 40.
    DB::HeroData::get()->setLevel(archer->Id, 40);
    // As when a kill came before the server heard that the lesson is done.
    DB::TutorialData::get()->step(40430101)->completed = false;
    begin(1, 12);
    EXPECT_EQ(archer->Lv, 40);
}

TEST_F(Lessons, WhoseStageWasPassedWithoutHimJoinsLater) {
    knowTheBattle();
    DB::TutorialData::get()->completeAll();
    // The lessons are marked as done without having run, so their heroes have not joined yet.
    // Beginning a later stage has to make up for that, but only for heroes whose stage already
    // lies behind.
    for (int id : {40430101, 40430201}) DB::TutorialData::get()->complete(id);
    const auto state = [](int hero) { return DB::HeroData::get()->hero(hero)->ActiveState; };
    begin(1, 13);
    EXPECT_EQ(state(10100002), 2);
    EXPECT_EQ(state(10100003), 0) << "his stage is yet to come";
    begin(2, 3);
    EXPECT_EQ(state(10100003), 2);
    EXPECT_EQ(state(10100004), 0);
}

// The light takes taps as a whole, and a small one those near its middle.
TEST_F(Lessons, ALightWaitsForATapIntoIt) {
    int taps = 0;
    auto* light = LayerCliping::create();
    screen_->addChild(light);
    light->show(LayerCliping::BOX, {150, 40}, {100, 200}, [&taps] { ++taps; });
    const engine::Vec2 middle = light->getLocation();
    // The place counts from the middle of a 720 x 1280 screen: 360 + 100 and 640 + 200.
    EXPECT_EQ(middle, engine::Vec2(460, 840));
    phone_->tap(middle);  // it is still opening
    pass(0.3);
    phone_->tap(middle + engine::Vec2{0, 51});
    // The light is 150 wide, so it reaches 75 to each side: 80 misses, while 70 in the next tap
    // hits.
    phone_->tap(middle + engine::Vec2{80, 0});
    EXPECT_EQ(taps, 0);
    phone_->tap(middle + engine::Vec2{70, 10});
    phone_->tap(middle);
    // The first hit closes the light, so the tap after it no longer counts.
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(shown<LayerCliping>(), 0);
}

}  // namespace
