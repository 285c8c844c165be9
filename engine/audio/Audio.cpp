#include "engine/audio/Audio.h"

#include <map>
#include <mutex>

#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
#include "engine/audio/SoundLength.h"
#include "engine/audio/Speaker.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine::audio {

namespace {

struct Sound {
    std::string path;
    bool loop = false;
    float volume = 1;
    double left = 0;   // seconds to its end, as of `since`
    double since = 0;  // monotonic
    int wait = 0;      // the delayed end that counts; a pause makes the older ones void
    std::function<void(int, const std::string&)> finished;
};

struct Player {
    std::map<int, Sound> sounds;
    int lastId = 0;
    int lastWait = 0;
    bool paused = false;

    std::mutex lock;  // guards the lengths, which `preload` reads on any thread
    std::map<std::string, double> lengths;
};

Player& player() {
    static Player shared;
    return shared;
}

// Seconds, or below 0 without such a file.
double lengthOf(const std::string& path) {
    {
        std::lock_guard guard(player().lock);
        const auto known = player().lengths.find(path);
        if (known != player().lengths.end()) return known->second;
    }
    const double length = files::exists(path) ? soundLength(files::readBytes(path)) : -1;
    if (length < 0) log::warning("The sound %s is missing", path.c_str());
    if (length == 0) log::warning("The sound %s is damaged or empty", path.c_str());
    std::lock_guard guard(player().lock);
    player().lengths[path] = length;
    return length;
}

void end(int id, int wait) {
    const auto found = player().sounds.find(id);
    if (found == player().sounds.end() || found->second.wait != wait) return;
    const Sound sound = std::move(found->second);
    player().sounds.erase(found);
    if (sound.finished) sound.finished(id, sound.path);
}

void awaitEnd(int id, Sound& sound) {
    sound.since = clock::monotonicSeconds();
    if (sound.loop) return;
    const int wait = sound.wait = ++player().lastWait;
    Scheduler::instance().postAfter(sound.left, [id, wait] { end(id, wait); });
}

}  // namespace

int play(const std::string& path, bool loop, float volume) {
    const double length = lengthOf(path);
    if (length < 0) return kNone;
    const int id = ++player().lastId;
    Sound& sound = player().sounds[id];
    sound.path = path;
    sound.loop = loop;
    sound.volume = volume;
    sound.left = length;
    speaker::play(id, path, loop, volume);
    if (player().paused)
        speaker::pause(true);  // the new one too
    else
        awaitEnd(id, sound);
    return id;
}

void stop(int id) {
    if (player().sounds.erase(id)) speaker::stop(id);
}

void stopAll() {
    player().sounds.clear();
    speaker::stopAll();
}

void setVolume(int id, float volume) {
    const auto found = player().sounds.find(id);
    if (found == player().sounds.end()) return;
    found->second.volume = volume;
    speaker::setVolume(id, volume);
}

bool isLooping(int id) {
    const auto found = player().sounds.find(id);
    return found != player().sounds.end() && found->second.loop;
}

bool isPlaying(int id) {
    return player().sounds.contains(id);
}

void pauseAll() {
    if (std::exchange(player().paused, true)) return;
    speaker::pause(true);
    for (auto& [id, sound] : player().sounds) {
        sound.left -= clock::monotonicSeconds() - sound.since;
        sound.wait = 0;
    }
}

void resumeAll() {
    if (!std::exchange(player().paused, false)) return;
    speaker::pause(false);
    for (auto& [id, sound] : player().sounds) awaitEnd(id, sound);
}

void preload(const std::string& path) {
    if (lengthOf(path) >= 0) speaker::preload(path);
}

void unloadAll() {
    speaker::unloadAll();
    std::lock_guard guard(player().lock);
    player().lengths.clear();
}

void onFinish(int id, std::function<void(int, const std::string&)> call) {
    const auto found = player().sounds.find(id);
    if (found != player().sounds.end()) found->second.finished = std::move(call);
}

}  // namespace engine::audio
