#include "engine/audio/Speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <dlfcn.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdarg>
#include <cstdio>
#include <map>
#include <mutex>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine::audio::speaker {

namespace {

// One channel at the rate that the sounds are made in: they lie in memory as in their files, and
// the device turns the finished mix into what it plays.
constexpr int kRate = 22050, kOutputs = 1;
constexpr int kSamplesAhead = 512;  // 23 ms
constexpr int kChannels = 64;       // effects at once; more stay unheard

// The same effect twice within this time is one effect, only louder: eight monsters that fall in
// one frame would crackle.
constexpr double kSecondsApart = 0.05;

struct Effect {
    std::vector<Mix_Chunk*> takes;  // played in turn; none = can't be read
    std::size_t next = 0;
    double lastStart = -1;  // monotonic seconds
};

struct Speaker {
    bool isOpen = false;
    std::vector<int> idOf = std::vector<int>(kChannels, -1);  // the last sound of each channel

    Mix_Music* stream = nullptr;  // the one streamed sound
    int streamId = -1;

    std::mutex lock;  // guards the effects, which `preload` fills on any thread
    std::map<std::string, Effect> effects;
};

Speaker& speaker() {
    static auto* shared = new Speaker();
    return *shared;
}

// Compressed files are streamed and hold no memory to speak of.
bool isStreamed(const std::string& path) {
    return path.ends_with(".ogg");
}

int loudness(float volume) {
    return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

// --- effects ---

Mix_Chunk* readEffect(const std::string& path) {
    const std::vector<uint8_t> file = files::readBytes(path);
    SDL_RWops* reader = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    Mix_Chunk* sound = reader ? Mix_LoadWAV_RW(reader, 1) : nullptr;
    if (!sound) log::error("The sound %s can't be played: %s", path.c_str(), Mix_GetError());
    return sound;
}

// "push.wav", then "push~2.wav", "push~3.wav" as long as there are such files.
std::vector<Mix_Chunk*> readTakes(const std::string& path) {
    std::vector<Mix_Chunk*> takes;
    const std::size_t ending = std::min(path.rfind('.'), path.size());
    std::string name = path;
    for (int take = 2; takes.size() < 9; ++take) {
        if (Mix_Chunk* sound = readEffect(name)) takes.push_back(sound);
        name = path.substr(0, ending) + "~" + std::to_string(take) + path.substr(ending);
        if (!files::exists(name)) break;
    }
    return takes;
}

Effect& effectOf(const std::string& path) {
    {
        std::lock_guard guard(speaker().lock);
        const auto known = speaker().effects.find(path);
        if (known != speaker().effects.end()) return known->second;
    }
    std::vector<Mix_Chunk*> takes = readTakes(path);
    std::lock_guard guard(speaker().lock);
    const auto [place, isNew] = speaker().effects.try_emplace(path);
    if (isNew)
        place->second.takes = std::move(takes);
    else  // another thread was faster
        std::for_each(takes.begin(), takes.end(), Mix_FreeChunk);
    return place->second;
}

int freeChannel() {
    for (int channel = 0; channel < kChannels; ++channel)
        if (!Mix_Playing(channel)) return channel;
    return -1;
}

int channelOf(int id) {
    const auto& ids = speaker().idOf;
    const auto found = std::find(ids.begin(), ids.end(), id);
    return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

void playEffect(int id, const std::string& path, bool loop, float volume) {
    Effect& effect = effectOf(path);
    if (effect.takes.empty()) return;
    const double now = clock::monotonicSeconds();
    if (!loop && effect.lastStart >= 0 && now - effect.lastStart < kSecondsApart) return;
    const int channel = freeChannel();
    if (channel < 0) return;
    effect.lastStart = now;
    Mix_Volume(channel, loudness(volume));
    Mix_PlayChannel(channel, effect.takes[effect.next], loop ? -1 : 0);
    effect.next = (effect.next + 1) % effect.takes.size();
    speaker().idOf[static_cast<std::size_t>(channel)] = id;
}

// --- the stream ---

void endStream() {
    Mix_FreeMusic(speaker().stream);  // stops it first
    speaker().stream = nullptr;
    speaker().streamId = -1;
}

void playStream(int id, const std::string& path, bool loop, float volume) {
    endStream();
    speaker().stream = Mix_LoadMUS(files::fullPath(path).c_str());
    Mix_VolumeMusic(loudness(volume));
    if (!speaker().stream || Mix_PlayMusic(speaker().stream, loop ? -1 : 1) != 0) {
        log::error("The sound %s can't be played: %s", path.c_str(), Mix_GetError());
        endStream();
        return;
    }
    speaker().streamId = id;
}

// --- the device ---

#ifdef __linux__
void logAlsa(const char*, int, const char* function, int, const char* pattern, ...) {
    static std::atomic<int> left = 20;  // the same few come again and again
    if (left-- <= 0) return;
    char text[256];
    va_list arguments;
    va_start(arguments, pattern);
    std::vsnprintf(text, sizeof text, pattern, arguments);
    va_end(arguments);
    log::detail("ALSA: %s: %s", function, text);
}
#endif

// On a desk the system's sound library writes a page to the terminal when there is no loudspeaker.
// Ours says so in a line; the page is for the log.
void keepMessagesInLog() {
#ifdef __linux__
    using Handler = void (*)(const char*, int, const char*, int, const char*, ...);
    if (void* set = dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"))
        reinterpret_cast<int (*)(Handler)>(set)(logAlsa);
#endif
}

}  // namespace

bool open() {
    if (speaker().isOpen) return true;
    keepMessagesInLog();
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
        Mix_OpenAudio(kRate, MIX_DEFAULT_FORMAT, kOutputs, kSamplesAhead) != 0) {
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
    isStreamed(path) ? playStream(id, path, loop, volume) : playEffect(id, path, loop, volume);
}

void stop(int id) {
    if (id == speaker().streamId) return endStream();
    const int channel = channelOf(id);
    if (channel < 0) return;
    Mix_HaltChannel(channel);
    speaker().idOf[static_cast<std::size_t>(channel)] = -1;
}

void stopAll() {
    if (!speaker().isOpen) return;
    endStream();
    Mix_HaltChannel(-1);
}

void setVolume(int id, float volume) {
    if (id == speaker().streamId) {
        Mix_VolumeMusic(loudness(volume));
        return;
    }
    const int channel = channelOf(id);
    if (channel >= 0) Mix_Volume(channel, loudness(volume));
}

void pause(bool paused) {
    if (!speaker().isOpen) return;
    paused ? Mix_Pause(-1) : Mix_Resume(-1);
    paused ? Mix_PauseMusic() : Mix_ResumeMusic();
}

void preload(const std::string& path) {
    if (speaker().isOpen && !isStreamed(path)) effectOf(path);
}

void unloadAll() {
    if (!speaker().isOpen) return;
    stopAll();
    std::lock_guard guard(speaker().lock);
    for (const auto& [path, effect] : speaker().effects)
        std::for_each(effect.takes.begin(), effect.takes.end(), Mix_FreeChunk);
    speaker().effects.clear();
}

}  // namespace engine::audio::speaker
