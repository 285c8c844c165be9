#include "engine/audio/Speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>
#include <vector>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine::audio::speaker {

namespace {

constexpr int kChannels = 64;  // sounds at once; more stay unheard

struct Speaker {
    bool isOpen = false;
    std::vector<int> idOf = std::vector<int>(kChannels, -1);  // the last sound of each channel

    std::mutex lock;  // guards the sounds, which `preload` fills on any thread
    std::map<std::string, Mix_Chunk*> sounds;  // null = can't be read
};

Speaker& speaker() {
    static auto* shared = new Speaker();
    return *shared;
}

int channelOf(int id) {
    const auto& ids = speaker().idOf;
    const auto found = std::find(ids.begin(), ids.end(), id);
    return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

int loudness(float volume) {
    return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

Mix_Chunk* soundOf(const std::string& path) {
    {
        std::lock_guard guard(speaker().lock);
        const auto known = speaker().sounds.find(path);
        if (known != speaker().sounds.end()) return known->second;
    }
    const std::vector<uint8_t> file = files::readBytes(path);
    SDL_RWops* reader = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    Mix_Chunk* sound = reader ? Mix_LoadWAV_RW(reader, 1) : nullptr;
    if (!sound) log::error("The sound %s can't be played: %s", path.c_str(), Mix_GetError());
    std::lock_guard guard(speaker().lock);
    const auto [place, isNew] = speaker().sounds.emplace(path, sound);
    if (!isNew) Mix_FreeChunk(sound);  // another thread was faster
    return place->second;
}

}  // namespace

bool open() {
    if (speaker().isOpen) return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
        Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
        log::warning("There is no sound: %s", SDL_GetError());
        return false;
    }
    Mix_AllocateChannels(kChannels);
    return speaker().isOpen = true;
}

void close() {
    if (!speaker().isOpen) return;
    unloadAll();
    speaker().isOpen = false;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void play(int id, const std::string& path, bool loop, float volume) {
    if (!speaker().isOpen) return;
    Mix_Chunk* sound = soundOf(path);
    if (!sound) return;
    const int channel = Mix_PlayChannel(-1, sound, loop ? -1 : 0);
    if (channel < 0) return;
    Mix_Volume(channel, loudness(volume));
    speaker().idOf[static_cast<std::size_t>(channel)] = id;
}

void stop(int id) {
    const int channel = channelOf(id);
    if (channel < 0) return;
    Mix_HaltChannel(channel);
    speaker().idOf[static_cast<std::size_t>(channel)] = -1;
}

void stopAll() {
    if (speaker().isOpen) Mix_HaltChannel(-1);
}

void setVolume(int id, float volume) {
    const int channel = channelOf(id);
    if (channel >= 0) Mix_Volume(channel, loudness(volume));
}

void pause(bool paused) {
    if (speaker().isOpen) paused ? Mix_Pause(-1) : Mix_Resume(-1);
}

void preload(const std::string& path) {
    if (speaker().isOpen) soundOf(path);
}

void unloadAll() {
    if (!speaker().isOpen) return;
    Mix_HaltChannel(-1);
    std::lock_guard guard(speaker().lock);
    for (const auto& [path, sound] : speaker().sounds) Mix_FreeChunk(sound);
    speaker().sounds.clear();
}

}  // namespace engine::audio::speaker
