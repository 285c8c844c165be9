#pragma once

#include <string>

// What one hears of the sounds. Nothing in the game hangs on it: when a sound ends is a matter of
// the clock and its file's length (Audio.cpp), the same with and without a loudspeaker.
namespace engine::audio::speaker {

bool open();  // false without a sound device; then the calls below do nothing
void close();

void play(int id, const std::string& path, bool loop, float volume);
void stop(int id);
void stopAll();
void setVolume(int id, float volume);
void pause(bool paused);
void preload(const std::string& path);  // any thread
void unloadAll();

}  // namespace engine::audio::speaker
