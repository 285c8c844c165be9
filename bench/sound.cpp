// What the sounds cost: the memory they hold, and the time until the game goes on after it asked
// for one. Beside the music that is streamed, the same piece held whole.
#include <SDL_mixer.h>
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "app/AudioManager.h"
#include "engine/app/Clock.h"
#include "engine/audio/Audio.h"
#include "engine/audio/Speaker.h"
#include "engine/files/Files.h"
#include "support/GameFiles.h"
#include "support/Memory.h"

namespace {

using namespace engine;

constexpr char kMusic[] = "sound/bgm/stage/01.ogg";

void open() {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    openGameFiles();
    clock::startStepped(1'700'000'000);
    audio::speaker::open();
}

void countMemory(benchmark::State& state, std::size_t before) {
    state.counters["KiB"] = static_cast<double>(allocatedBytes() - before) / 1024;
}

void LoadAllEffects(benchmark::State& state) {
    open();
    AudioManager::getInstance()->preloadBGM();
    for (auto _ : state) {
        state.PauseTiming();
        audio::unloadAll();
        const std::size_t before = allocatedBytes();
        state.ResumeTiming();
        AudioManager::getInstance()->preload();
        countMemory(state, before);
    }
}
BENCHMARK(LoadAllEffects)->Unit(benchmark::kMillisecond);

void StartEffect(benchmark::State& state) {
    open();
    AudioManager::getInstance()->preloadBGM();
    AudioManager::getInstance()->preload();
    for (auto _ : state) {
        const int id = audio::play("sound/se/ui/button/push.wav");
        state.PauseTiming();
        audio::stop(id);
        clock::advance(0.05);
        state.ResumeTiming();
    }
}
BENCHMARK(StartEffect);

void StartMusic(benchmark::State& state) {
    open();
    audio::preload(kMusic);
    for (auto _ : state) {
        const std::size_t before = allocatedBytes();
        const int id = audio::play(kMusic, true);
        countMemory(state, before);
        audio::stop(id);
    }
}
BENCHMARK(StartMusic)->Unit(benchmark::kMicrosecond);

void StartMusicHeldWhole(benchmark::State& state) {
    open();
    for (auto _ : state) {
        const std::size_t before = allocatedBytes();
        Mix_Chunk* music = Mix_LoadWAV(files::fullPath(kMusic).c_str());
        const int channel = Mix_PlayChannel(-1, music, -1);
        countMemory(state, before);
        Mix_HaltChannel(channel);
        Mix_FreeChunk(music);
    }
}
BENCHMARK(StartMusicHeldWhole)->Unit(benchmark::kMicrosecond);

}  // namespace
