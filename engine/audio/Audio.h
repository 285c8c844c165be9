#pragma once

#include <functional>
#include <string>

// Sounds. Every call accepts an id that is over; no id is used twice in a run. Without a sound
// device each sound still ends after its file's length.
//
// Compressed files (.ogg) are streamed and are meant for music: one is heard at a time. Others lie
// in memory and start at once. The same one is not heard twice within 50 ms, and it may have
// several takes, played in turn: "push.wav", "push~2.wav", "push~3.wav". The first one's length
// counts.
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
