// Figures: the game's fights, doors and results wait for what their animations tell.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/skeleton/Skeleton.h"
#include "support/Folder.h"
#include "support/Pictures.h"
#include "support/TestPhone.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// At rest the arm lies at x 10 and the hand 5 further. A key's x is added to the rest, so hit ends
// with the arm at 10 + 100 = 110. Its event land falls on the very end, at 1. The animation idle
// has neither keys nor events, which leaves only its starts and completes to be told.
constexpr char kFigure[] = R"({
  bones: [ { name: "arm", x: 10 }, { name: "hand", parent: "arm", x: 5 } ],
  slots: [ { name: "hand", attachment: "sword" } ],
  skins: [ { name: "default", attachments: [ { slot: "hand", name: "sword" } ] } ],
  animations: [
    { name: "hit", duration: 1,
      bones: [ { bone: "arm", keys: [ { way: "straight" }, { time: 1, x: 100 } ] } ],
      events: [ { time: 0.25, name: "swing", number: 3 }, { time: 1, name: "land" } ] },
    { name: "idle", duration: 0.5 } ]
})";

// Gives each test the figure above on a phone of its own and writes down in log_, in one order,
// what its three listeners hear. Starts and completes carry a word before the animation's name,
// events just their own name; the track isn't noted.
class Figures : public testing::Test {
protected:
    void SetUp() override {
        // Must come before the load, as loadJson is given only the plain file name and finds it
        // under this folder.
        files::setAssetRoot(folder_.path());
        // The stream is a temporary and closes at the end of this statement, so the file is whole
        // before it is loaded.
        std::ofstream(folder_.path() + "/figure.json") << kFigure;
        skeleton_ = Skeleton::create(SkeletonData::loadJson("figure.json", ""));
        ASSERT_TRUE(skeleton_);
        phone_.add(skeleton_);
        skeleton_->setStartListener(say("start"));
        skeleton_->setCompleteListener(say("complete"));
        skeleton_->setEventListener([this](int, const SkeletonEvent& event) {
            log_.push_back(event.name);
            if (whenEvent) whenEvent();
        });
    }
    Skeleton::Call say(std::string what) {
        return [this, what = std::move(what)](int, const std::string& animation) {
            log_.push_back(what + " " + animation);
        };
    }

    Folder folder_;
    TestPhone phone_;
    Skeleton* skeleton_ = nullptr;
    std::vector<std::string> log_;
    std::function<void()> whenEvent;
};

}  // namespace

TEST_F(Figures, TellEveryEventOnceBeforeTheEnd) {
    skeleton_->setAnimation(0, "hit", false);
    // One frame of five seconds runs past the whole animation: both events must be told in order,
    // with land at 1 still before the complete. The ten frames after it must add nothing.
    phone_.frames(1, 5);  // however long the frame
    phone_.frames(10);
    EXPECT_THAT(log_, ElementsAre("start hit", "swing", "land", "complete hit"));
    // The last pose stays.
    EXPECT_FLOAT_EQ(skeleton_->bone("arm")->position().x, 110);
    EXPECT_FLOAT_EQ(skeleton_->bone("hand")->worldPosition().x, 115);
}

TEST_F(Figures, CompleteAtEveryLoopAndNeverWhenReplaced) {
    skeleton_->setAnimation(0, "idle", true);
    // 66 frames are 1.1 seconds, so a loop of 0.5 ends twice.
    phone_.frames(66);  // a second and a little
    EXPECT_THAT(log_, ElementsAre("start idle", "complete idle", "complete idle"));
    log_.clear();
    skeleton_->setAnimation(0, "hit", false);
    // Twenty frames are a third of a second: past swing at 0.25 and well before land at 1. Being
    // replaced there, hit tells neither land nor its complete.
    phone_.frames(20);
    skeleton_->setAnimation(0, "idle", false);
    phone_.frames(60);
    EXPECT_THAT(log_, ElementsAre("start hit", "swing", "start idle", "complete idle"));
    log_.clear();
    skeleton_->setAnimation(0, "hit", false);
    skeleton_->clearTracks();
    phone_.frames(90);
    EXPECT_THAT(log_, ElementsAre("start hit"));
}

TEST_F(Figures, PlayAtTheirOwnPace) {
    skeleton_->setAnimation(0, "idle", true);
    log_.clear();
    skeleton_->setTimeScale(2);
    // 0.5 at pace 2 is a whole second, two loops of idle in one step.
    skeleton_->advance(0.5f);
    EXPECT_THAT(log_, ElementsAre("complete idle", "complete idle"));
    skeleton_->setTimeScale(0);
    skeleton_->advance(5);
    EXPECT_EQ(log_.size(), 2u);
    // A pace below zero or not a number becomes 0, so the figure stands still instead of running
    // backwards.
    for (const float scale : {-1.0f, std::nanf("")}) {
        skeleton_->setTimeScale(scale);
        EXPECT_EQ(skeleton_->timeScale(), 0);
    }
    // An infinite pace must still come to an end: 0.01 seconds add just two more entries, 2
    // becoming 4.
    skeleton_->setTimeScale(std::numeric_limits<float>::infinity());
    skeleton_->advance(0.01f);
    EXPECT_EQ(log_.size(), 4u);
}

TEST_F(Figures, WhatAnEndStartsOnAnotherTrackBeginsAtItsBeginning) {
    skeleton_->setCompleteListener(
        [this](int, const std::string&) { skeleton_->setAnimation(1, "hit", false); });
    skeleton_->setAnimation(1, "idle", true);
    skeleton_->setAnimation(0, "idle", false);
    log_.clear();
    // Both tracks reach the end of idle in this step. The end on track 0 puts hit on track 1, and
    // hit must not receive the same 0.5, or swing at 0.25 would be told at once.
    skeleton_->advance(0.5f);
    EXPECT_THAT(log_, ElementsAre("start hit"));
    skeleton_->advance(0.25f);
    EXPECT_THAT(log_, ElementsAre("start hit", "swing"));
}

TEST_F(Figures, SurviveWhatTheirListenersDo) {
    // Each act runs inside the event listener, in the middle of an advance, and the test only asks
    // that the figure stands it. Removing the figure has to be the last case, because the others
    // go on using skeleton_ and it may be gone by then.
    struct {
        const char* name;
        std::function<void()> act;
    } const cases[] = {
        {"another animation", [this] { skeleton_->setAnimation(0, "idle", false); }},
        {"no animation", [this] { skeleton_->clearTracks(); }},
        {"the listener itself", [this] { skeleton_->setEventListener(nullptr); }},
        {"the figure goes", [this] { skeleton_->removeFromParent(); }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        log_.clear();
        skeleton_->setEventListener([&](int, const SkeletonEvent&) { each.act(); });
        skeleton_->setAnimation(0, "hit", false);
        phone_.frames(1, 0.5);
        phone_.frames(1, 0.5);
    }
}

TEST_F(Figures, UnknownNamesChangeNothing) {
    skeleton_->setAnimation(0, "idle", true);
    EXPECT_FALSE(skeleton_->setAnimation(0, "dance", false));
    EXPECT_EQ(skeleton_->currentAnimation(), "idle");
    EXPECT_EQ(skeleton_->bone("tail"), nullptr);
    skeleton_->setSkin("none");
    skeleton_->setAttachment("nowhere", "sword");
    skeleton_->setAttachment("hand", "none");
    phone_.frames(2);
    // No data gives no figure, so a load can stand within create and one check of the result
    // covers both.
    EXPECT_EQ(Skeleton::create(nullptr), nullptr);
    EXPECT_EQ(SkeletonData::load("missing.skel", "missing.atlas"), nullptr);
}

TEST_F(Figures, BeginFromRestAndKeepWhatCodeChose) {
    std::ofstream(folder_.path() + "/hero.json") << R"({
      bones: [ { name: "arm" }, { name: "leg" } ],
      slots: [ { name: "hand", bone: "arm", attachment: "fist" }, { name: "eyes", bone: "arm", attachment: "open" } ],
      skins: [ { name: "default", attachments: [ { slot: "hand", name: "sword" } ] } ],
      animations: [
        { name: "fall", duration: 0.5,
          bones: [ { bone: "arm", keys: [ { x: 50 } ] } ], slots: [ { slot: "eyes", keys: [ { attachment: "shut" } ] } ] },
        { name: "run", duration: 0.5, bones: [ { bone: "leg", keys: [ { x: 7 } ] } ] },
        { name: "wave", duration: 0.5, bones: [ { bone: "arm", keys: [ { x: 9 } ] } ] } ] })";
    Skeleton* hero = Skeleton::create(SkeletonData::loadJson("hero.json", ""));
    ASSERT_TRUE(hero);
    phone_.add(hero);
    hero->setAttachment("hand", "sword");
    hero->setAnimation(0, "fall", false);
    EXPECT_EQ(hero->attachment("eyes"), "shut");
    // The animation run has no keys for arm or eyes, so both fall back to their rest, 0 and open.
    // The sword stays, as it was set by code and not by an animation.
    hero->setAnimation(0, "run", false);
    EXPECT_EQ(hero->bone("arm")->position().x, 0);
    EXPECT_EQ(hero->attachment("eyes"), "open");
    EXPECT_EQ(hero->attachment("hand"), "sword");
    // What another track plays goes on.
    hero->setAnimation(1, "wave", true);
    // Starting track 0 again leaves alone what another track moves: wave holds the arm at 9 while
    // run puts the leg at 7.
    hero->setAnimation(0, "run", true);
    EXPECT_EQ(hero->bone("arm")->position().x, 9);
    EXPECT_EQ(hero->bone("leg")->position().x, 7);
}

// The game waits for these, as the figures were packed.
TEST(FiguresOfTheGame, HaveWhatFightsNeed) {
    files::setAssetRoot(CONTENT_DIR);
    const auto load = [](const std::string& folder) {
        return SkeletonData::load("res/local/spine/" + folder + "/skeleton.skel",
                                  "res/local/spine/" + folder + "/skeleton.atlas");
    };
    for (const char* hero : {"knight", "archer", "warrior", "paladin", "witch", "necromancer"}) {
        SCOPED_TRACE(hero);
        Ref<SkeletonData> data = load(std::string("character/hero/") + hero);
        ASSERT_TRUE(data);
        EXPECT_THAT(data->animations(),
                    ElementsAre("idle", "attack", "hit", "death", "run", "home"));
        EXPECT_THAT(data->skins(), testing::IsSupersetOf({"skin_01", "skin_02"}));
        Skeleton* figure = Skeleton::create(data);
        EXPECT_TRUE(figure->bone("hp_bar"));
        for (const char* weapon : {"11", "59"})
            for (const char* slot : {"tier_a", "tier_b"}) {
                // Makes names such as tier_a_11. The name read back shows that the slot took it.
                const std::string name = std::string(slot) + "_" + weapon;
                figure->setAttachment(slot, name);
                EXPECT_EQ(figure->attachment(slot), name);
            }
    }
}

// A suit that is bought is more than other colours: his outline changes, too.
TEST(FiguresOfTheGame, WearAnotherHatWithEachSuit) {
    files::setAssetRoot(CONTENT_DIR);
    pictures::Screen screen;
    for (const char* hero : {"knight", "archer", "warrior", "paladin", "witch", "necromancer"}) {
        const std::string file = format("res/local/spine/character/hero/%s/skeleton", hero);
        Skeleton* figure = Skeleton::create(SkeletonData::load(file + ".skel", file + ".atlas"));
        ASSERT_TRUE(figure);
        figure->setScale(0.5f);
        figure->setPosition(50, 0);
        const auto outline = [&](const char* suit) {
            figure->setSkin(suit);
            screen.draw(figure);
            std::string head;
            // Looks only at rows 70 to 99 and turns each pixel into a blank or #, 30 x 100 = 3000
            // signs, so one colour in place of another makes no difference unless it is k.
            for (int y = 70; y < 100; ++y)
                for (int x = 0; x < 100; ++x) head += screen.at(x, y) == 'k' ? ' ' : '#';
            return head;
        };
        // Compared within EXPECT_TRUE, because EXPECT_NE would print both long texts on failure.
        EXPECT_TRUE(outline("skin_01") != outline("skin_02")) << hero;
    }
}

// Each strike takes so many hundredths of a skill's damage.
TEST(FiguresOfTheGame, SkillsStrikeWithTheirWholeStrength) {
    files::setAssetRoot(CONTENT_DIR);
    for (int skill = 1; skill <= 12; ++skill) {
        const std::string folder = format("res/local/spine/skill/skill_%02d/", skill);
        SCOPED_TRACE(folder);
        Skeleton* figure = Skeleton::create(
            SkeletonData::load(folder + "skeleton.skel", folder + "skeleton.atlas"));
        ASSERT_TRUE(figure);
        int strength = 0;
        figure->setEventListener([&](int, const SkeletonEvent& event) {
            // Each share is cut to whole hundredths before it is added: 0.25 and 0.75 give 25 + 75
            // = 100, but three times 0.333 would give only 99.
            if (event.name == "damage") strength += static_cast<int>(event.real * 100);
        });
        for (const char* name : {"attack_01", "attack_02"}) {
            strength = 0;
            figure->setAnimation(0, name, false);
            figure->advance(figure->data()->duration(name));
            EXPECT_EQ(strength, 100) << name;
        }
    }
}

TEST(FiguresOfTheGame, LackNoPictureAndPlayToTheirEnds) {
    files::setAssetRoot(CONTENT_DIR);
    int figures = 0;
    for (const auto& entry :
         std::filesystem::recursive_directory_iterator(CONTENT_DIR "/res/local/spine")) {
        if (entry.path().filename() != "skeleton.skel") continue;
        SCOPED_TRACE(entry.path().string());
        ++figures;
        // Made anew for each figure, so that a line logged while loading is laid to the right one.
        const log::Capture quiet;
        Skeleton* figure = Skeleton::create(SkeletonData::load(
            entry.path().string(), (entry.path().parent_path() / "skeleton.atlas").string()));
        ASSERT_TRUE(figure);
        EXPECT_THAT(quiet.lines(), testing::IsEmpty());
        std::vector<std::string> ended;
        figure->setCompleteListener(
            [&](int, const std::string& animation) { ended.push_back(animation); });
        for (const std::string& animation : figure->animations()) {
            figure->setAnimation(0, animation, false);
            // One step of the exact duration must tell the end once, so the names gathered match
            // the list in number and order.
            figure->advance(figure->data()->duration(animation));
        }
        EXPECT_EQ(ended, figure->animations());
        pool::drain();
    }
    // A walk that found no figures would pass all the checks above.
    EXPECT_GT(figures, 50);
}

// A packed file with wrong bytes is refused or plays something; it never does harm.
TEST_F(Figures, SurviveAnyDamage) {
    // An absolute path, because the fixture has set the asset root to its own folder.
    const std::vector<uint8_t> good = files::readBytes(
        std::filesystem::absolute(CONTENT_DIR "/res/local/spine/loading/skeleton.skel").string());
    ASSERT_GT(good.size(), 100u);
    // The seed is fixed, so each run spoils the same bytes and a failing round can be repeated.
    std::mt19937 chance(7);
    for (int round = 0; round < 800; ++round) {
        std::vector<uint8_t> bad = good;
        // Every fourth round is cut to between 0 bytes and one less than the whole. Then round % 5
        // + 1 bytes are overwritten: round 8 is cut and gets 4 new ones. As 4 and 5 share no
        // factor, all 20 pairings come up within 20 rounds.
        if (round % 4 == 0) bad.resize(chance() % bad.size());
        // The cut may leave nothing, and chance() % 0 would be undefined, hence the check for
        // empty.
        for (int i = round % 5; i >= 0 && !bad.empty(); --i)
            bad[chance() % bad.size()] = static_cast<uint8_t>(chance());
        std::ofstream(folder_.path() + "/bad.skel", std::ios::binary)
            .write(reinterpret_cast<const char*>(bad.data()),
                   static_cast<std::streamsize>(bad.size()));
        Skeleton* figure = Skeleton::create(SkeletonData::load("bad.skel", ""));
        // Being refused is a good outcome; only figures that load are played.
        if (!figure) continue;
        phone_.add(figure);
        for (const std::string& animation : figure->animations()) {
            figure->setAnimation(0, animation, true);
            figure->advance(0.3f);
        }
        figure->removeFromParent();
        pool::drain();
    }
}
