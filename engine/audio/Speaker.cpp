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
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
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
// What comes again sooner than this is quieter: together never louder than one each time.
constexpr double kSecondsToRecover = 0.3;

constexpr double kSecondsToRest = 10;  // of silence, until the device is closed

struct Effect {
    std::vector<Mix_Chunk*> takes;  // played in turn; none = can't be read
    std::size_t next = 0;
    double lastStart = -1;  // monotonic seconds
};

struct Speaker {
    bool isOpen = false, isPaused = false;
    bool hasDevice = false;  // only while there is something to hear: a running one drains the battery
    std::weak_ptr<bool> look;  // for silence; gone with its call, also when that is dropped
    double lastEffect = 0;     // or the device's opening, in monotonic seconds
    std::vector<int> idOf = std::vector<int>(kChannels, -1);  // the last sound of each channel

    Mix_Music* stream = nullptr;  // the one streamed sound; null while the device rests
    int streamId = -1;
    std::string streamPath;
    bool streamLoops = false;
    float streamVolume = 0;
    double streamAt = 0;  // where it goes on after a rest, in seconds

    std::mutex device;  // no effect is read while it closes
    std::mutex lock;    // guards the effects, which `preload` fills on any thread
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
    std::lock_guard guard(speaker().device);
    if (!speaker().hasDevice) return nullptr;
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
    static auto& none = *new Effect;
    if (takes.empty() && !speaker().hasDevice) return none;  // it was closed meanwhile: later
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
    const bool isFirst = loop || effect.lastStart < 0;
    const double pause = isFirst ? kSecondsToRecover : now - effect.lastStart;
    if (pause < kSecondsApart) return;
    const int channel = freeChannel();
    if (channel < 0) return;
    effect.lastStart = speaker().lastEffect = now;
    const double share = std::sqrt(std::min(pause / kSecondsToRecover, 1.0));
    Mix_Volume(channel, loudness(volume * static_cast<float>(share)));
    Mix_PlayChannel(channel, effect.takes[effect.next], loop ? -1 : 0);
    effect.next = (effect.next + 1) % effect.takes.size();
    speaker().idOf[static_cast<std::size_t>(channel)] = id;
}

// --- the stream ---

void endStream() {
    if (speaker().stream) Mix_FreeMusic(std::exchange(speaker().stream, nullptr));  // stops it first
    speaker().streamId = -1;
}

void startStream() {
    Speaker& my = speaker();
    my.stream = Mix_LoadMUS(files::fullPath(my.streamPath).c_str());
    Mix_VolumeMusic(loudness(my.streamVolume));
    const int times = my.streamLoops ? -1 : 1;
    // Begins there at once, so that nothing else is heard first. From its very end it begins anew.
    if (!my.stream || (Mix_FadeInMusicPos(my.stream, times, 0, my.streamAt) != 0 &&
                       Mix_PlayMusic(my.stream, times) != 0)) {
        log::error("The sound %s can't be played: %s", my.streamPath.c_str(), Mix_GetError());
        endStream();
    }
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

bool openDevice() {
    std::lock_guard guard(speaker().device);
    // Nothing may change: what was read for one loudspeaker is played on the next one, too.
    if (Mix_OpenAudioDevice(kRate, MIX_DEFAULT_FORMAT, kOutputs, kSamplesAhead, nullptr, 0) != 0)
        return false;
    Mix_AllocateChannels(kChannels);
    speaker().lastEffect = clock::monotonicSeconds();
    return speaker().hasDevice = true;
}

void closeDevice() {
    Speaker& my = speaker();
    if (!my.hasDevice) return;
    std::lock_guard guard(my.device);
    if (my.stream) {
        Mix_PauseMusic();  // so that it is heard no further than to where it will go on
        my.streamAt = std::max(0.0, Mix_GetMusicPosition(my.stream));
        Mix_FreeMusic(std::exchange(my.stream, nullptr));
    }
    Mix_CloseAudio();
    my.hasDevice = false;
}

bool isHeard() {
    Speaker& my = speaker();
    if (my.isPaused) return false;
    if (my.streamId >= 0 && my.streamVolume > 0) return true;
    for (int channel = 0; my.hasDevice && channel < kChannels; ++channel)
        if (Mix_Playing(channel) && Mix_Volume(channel, -1) > 0) return true;
    return false;
}

void awaitSilence(double seconds = kSecondsToRest) {
    if (!speaker().hasDevice || !speaker().look.expired()) return;
    const auto look = std::make_shared<bool>(true);
    speaker().look = look;
    Scheduler::instance().postAfter(seconds, [look] {
        speaker().look.reset();
        if (isHeard()) return awaitSilence();
        const double left = speaker().lastEffect + kSecondsToRest - clock::monotonicSeconds();
        left > 0 ? awaitSilence(left) : closeDevice();
    });
}

// Called before something is to be heard. False when there is no device any more.
bool wake() {
    if (speaker().hasDevice) return true;
    if (!openDevice()) return false;
    if (speaker().streamId >= 0) startStream();
    awaitSilence();
    return true;
}

}  // namespace

bool open() {
    if (speaker().isOpen) return true;
    keepMessagesInLog();
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || !openDevice()) {
        log::warning("There is no sound: %s", SDL_GetError());
        return false;
    }
    awaitSilence();
    return speaker().isOpen = true;
}

void close() {
    if (!speaker().isOpen) return;
    unloadAll();
    speaker().isOpen = false;
    closeDevice();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void play(int id, const std::string& path, bool loop, float volume) {
    Speaker& my = speaker();
    if (!my.isOpen) return;
    if (isStreamed(path)) {
        endStream();
        my.streamId = id, my.streamPath = path, my.streamLoops = loop;
        my.streamVolume = volume, my.streamAt = 0;
        if (my.hasDevice)
            startStream();
        else if (isHeard())
            wake();
    } else if (volume > 0 && !my.isPaused && wake()) {
        playEffect(id, path, loop, volume);
    }
}

void stop(int id) {
    if (id == speaker().streamId) return endStream();
    const int channel = channelOf(id);
    if (channel < 0) return;
    if (speaker().hasDevice) Mix_HaltChannel(channel);
    speaker().idOf[static_cast<std::size_t>(channel)] = -1;
}

void stopAll() {
    if (!speaker().isOpen) return;
    endStream();
    if (speaker().hasDevice) Mix_HaltChannel(-1);
    awaitSilence();
}

void setVolume(int id, float volume) {
    Speaker& my = speaker();
    if (id == my.streamId) {
        my.streamVolume = volume;
        if (my.hasDevice)
            Mix_VolumeMusic(loudness(volume));
        else if (isHeard())
            wake();
        return;
    }
    const int channel = channelOf(id);
    if (channel >= 0 && my.hasDevice) Mix_Volume(channel, loudness(volume));
}

void pause(bool paused) {
    speaker().isPaused = paused;
    if (!speaker().isOpen) return;
    if (paused)
        closeDevice();  // no timer would do it while the game is put away
    else if (isHeard())
        wake();
}

void preload(const std::string& path) {
    if (speaker().hasDevice && !isStreamed(path)) effectOf(path);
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
