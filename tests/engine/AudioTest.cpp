/*
 * Plays a short silent file on a stepped clock and checks when sounds end and who is told. The
 * fixture's play attaches a listener that notes how long each sound took, so the tests read their
 * results from that shared list after running some frames.
 */
#include "engine/audio/Audio.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "support/Folder.h"
#include "support/Frames.h"
#include "support/Waves.h"

using namespace engine;

namespace {

class Audio : public testing::Test {
protected:
    void SetUp() override {
        clock::startStepped(1'700'000'000);
        // These samples last the half second that the tests below count on.
        beep_ = folder_.put("beep.wav", waveFile(std::vector<int16_t>(11025)));
    }
    int play(bool loop = false) {
        const int id = audio::play(beep_, loop);
        audio::onFinish(id, [this, start = clock::monotonicSeconds()](int, const std::string&) {
            endedAfter_.push_back(clock::monotonicSeconds() - start);
        });
        return id;
    }
    Folder folder_;
    std::string beep_;
    std::vector<double> endedAfter_;
};

}  // namespace

TEST_F(Audio, ASoundEndsAfterItsLength) {
    const int id = play();
    EXPECT_TRUE(audio::isPlaying(id));
    frames::run(2);
    ASSERT_EQ(endedAfter_.size(), 1u);
    EXPECT_NEAR(endedAfter_[0], 0.5, 0.02);
    EXPECT_FALSE(audio::isPlaying(id));
}

TEST_F(Audio, OnlyASoundThatEndsByItselfTellsSo) {
    const int stopped = play();
    const int looping = play(true);
    audio::stop(stopped);
    // Stopping twice, like setting the volume of a stopped sound further down, has to be harmless.
    audio::stop(stopped);
    frames::run(2);
    EXPECT_TRUE(endedAfter_.empty());
    EXPECT_TRUE(audio::isLooping(looping));
    audio::setVolume(stopped, 0.5f);
    // An old number is not handed out to the next sound.
    EXPECT_NE(play(), stopped);
}

TEST_F(Audio, APauseIsNotPlayed) {
    play();
    frames::run(0.25);
    audio::pauseAll();
    frames::run(3);
    EXPECT_TRUE(endedAfter_.empty());
    audio::resumeAll();
    frames::run(1);
    ASSERT_EQ(endedAfter_.size(), 1u);
    // Half a second of sound around three seconds of pause: 0.25 + 3 + 0.25.
    EXPECT_NEAR(endedAfter_[0], 3.5, 0.04);
}

TEST_F(Audio, AMissingFileIsNoSound) {
    log::Capture log;
    EXPECT_EQ(audio::play("no/such.ogg"), audio::kNone);
    EXPECT_TRUE(log.contains("no/such.ogg"));
}
