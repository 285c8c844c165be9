// What comes out of the loudspeaker, recorded.
#include "engine/audio/Speaker.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
#include "engine/files/Files.h"
#include "support/Folder.h"
#include "support/Frames.h"
#include "support/Recording.h"
#include "support/Waves.h"

using namespace engine;

namespace {

constexpr char kTune[] = "sound/bgm/scene/cartoon01.ogg";
constexpr std::ptrdiff_t kTuneLength = 588000;  // in samples

// Ten milliseconds of one value: in the recording it tells which sound was played, and how often.
std::string beep(int16_t value) {
    return waveFile(std::vector<int16_t>(220, value));
}

// The values heard, in order, without the silence.
std::vector<int> valuesOf(const std::vector<int16_t>& samples) {
    std::vector<int> values;
    int16_t last = 0;
    for (const int16_t sample : samples)
        if (sample != std::exchange(last, sample) && sample != 0) values.push_back(sample);
    return values;
}

}  // namespace

TEST(Speaker, TakesPlayInTurnAndNeverTwoAtOnce) {
    clock::startStepped(1'700'000'000);
    Folder folder;
    const std::string hit = folder.put("hit.wav", beep(1000)),
                      coin = folder.put("coin.wav", beep(7));
    folder.put("hit~2.wav", beep(2000));
    folder.put("hit~3.wav", beep(3000));
    Recording recording;
    ASSERT_TRUE(recording.isOpen());

    int id = 0;
    for (int blow = 0; blow < 4; ++blow) {
        for (int struck = 0; struck < 8; ++struck) audio::speaker::play(++id, hit, false, 1);
        recording.wait(0.05);
        clock::advance(0.049);
        audio::speaker::play(++id, hit, false, 1);
        recording.wait(0.05);
        clock::advance(0.251);
    }
    audio::speaker::play(++id, coin, false, 1);
    recording.wait(0.05);
    EXPECT_THAT(valuesOf(recording.end()), testing::ElementsAre(1000, 2000, 3000, 1000, 7));
}

TEST(Speaker, WhatComesAgainSoonIsQuieter) {
    clock::startStepped(1'700'000'000);
    Folder folder;
    const std::string tap = folder.put("tap.wav", beep(1000));
    Recording recording;
    ASSERT_TRUE(recording.isOpen());
    for (int id = 1; const double pause : {1.0, 0.075, 0.075, 0.3}) {
        clock::advance(pause);
        audio::speaker::play(id++, tap, false, 1);
        recording.wait(0.05);
    }
    EXPECT_THAT(valuesOf(recording.end()), testing::ElementsAre(1000, 500, 500, 1000));
}

// After its whole length each sample comes again: none is lost or added where the music begins
// anew.
TEST(Speaker, MusicLoopsWithoutAGap) {
    files::setAssetRoot(CONTENT_DIR);
    Recording recording(1000);
    ASSERT_TRUE(recording.isOpen());
    audio::speaker::play(1, kTune, true, 1);
    recording.wait(28);
    const std::vector<int16_t> heard = recording.end();
    const auto first = std::find_if(heard.begin(), heard.end(), [](int16_t it) { return it != 0; });
    ASSERT_GT(heard.end() - first, kTuneLength + 10000);
    EXPECT_TRUE(std::equal(first, first + 10000, first + kTuneLength));
}

// The device is closed meanwhile, so the recording begins anew: the tune's beginning comes again
// once its rest was heard. The device runs a little before and after the tune.
TEST(Speaker, RestsWhileTheGameIsPutAwayAndGoesOnWhereItWas) {
    files::setAssetRoot(CONTENT_DIR);
    Recording recording(1000);
    ASSERT_TRUE(recording.isOpen());
    audio::speaker::play(1, kTune, true, 1);
    recording.wait(3);
    audio::speaker::pause(true);
    const std::vector<int16_t> before = recording.heard();
    audio::speaker::pause(false);
    recording.wait(28);
    const std::vector<int16_t> after = recording.end();
    const auto isSound = [](int16_t sample) { return sample != 0; };
    const auto from = std::find_if(before.begin(), before.end(), isSound);
    const auto to = std::find_if(before.rbegin(), before.rend(), isSound).base();
    const auto goesOn = std::find_if(after.begin(), after.end(), isSound);
    const auto again = std::search(goesOn, after.end(), from, from + 1000);
    // On a busy machine it may have been round once already.
    EXPECT_NEAR(again - goesOn, kTuneLength - (to - from) % kTuneLength, 2048);
}

TEST(Speaker, RestsWhenNothingIsHeard) {
    clock::startStepped(1'700'000'000);
    const Recording recording;
    ASSERT_TRUE(recording.isOpen());
    Scheduler::instance().shutDown();  // the game begins anew, with the device as it is
    audio::speaker::stopAll();
    EXPECT_TRUE(recording.isRunning());
    frames::run(11);
    EXPECT_FALSE(recording.isRunning());
}
