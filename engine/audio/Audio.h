#pragma once

#include <functional>
#include <string>

// Sounds. Every call accepts an id that is over; no id is used twice in a run. Without a sound
// device each sound still ends after its file's length.
namespace engine::audio {

constexpr int kNone = -1;

int play(const std::string& path, bool loop = false, float volume = 1.0f);  // an id, or kNone
void stop(int id);
void stopAll();
void setVolume(int id, float volume);
bool isLooping(int id);  // answers inside the finish callback too
bool isPlaying(int id);
void pauseAll();
void resumeAll();
void preload(const std::string& path);  // any thread
void unloadAll();

// Runs on the main thread when the sound ends by itself: never after a stop, never for a loop,
// never inside `play`.
void onFinish(int id, std::function<void(int id, const std::string& path)> call);

}  // namespace engine::audio
