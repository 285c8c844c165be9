#pragma once

#include <SDL.h>
#include <SDL_mixer.h>

#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/audio/Speaker.h"
#include "support/Folder.h"

// What one hears: opens the speaker without a device, and takes down what it mixes.
class Recording {
public:
    // Its time is the machine's, but `pace` times as fast.
    explicit Recording(int pace = 20) {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", std::string(folder_ / "device").c_str(), 1);
        setenv("SDL_DISKAUDIODELAY", std::to_string(23 / pace).c_str(), 1);
        SDL_SetHint("SDL_AUDIO_DISK_TIMESCALE", std::to_string(1.0 / pace).c_str());  // SDL 3
        isOpen_ = engine::audio::speaker::open();
        Mix_SetPostMix(hear, this);
    }
    ~Recording() { end(); }

    bool isOpen() const { return isOpen_; }

    // Whether the device takes anything, be it silence.
    bool isRunning() const {
        const std::size_t before = length();
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        return length() > before;
    }

    // Lets so many seconds be played.
    void wait(double seconds) const {
        const std::size_t until = length() + static_cast<std::size_t>(seconds * 22050);
        while (length() < until) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    std::vector<int16_t> end() {
        if (isOpen_) engine::audio::speaker::close();
        isOpen_ = false;
        Mix_SetPostMix(nullptr, nullptr);
        return heard();
    }
    // Since the last time.
    std::vector<int16_t> heard() {
        const std::lock_guard guard(lock_);
        return std::exchange(samples_, {});
    }

private:
    static void hear(void* recording, uint8_t* bytes, int size) {
        auto& my = *static_cast<Recording*>(recording);
        const auto* const samples = reinterpret_cast<const int16_t*>(bytes);
        const std::lock_guard guard(my.lock_);
        my.samples_.insert(my.samples_.end(), samples, samples + size / 2);
    }
    std::size_t length() const {
        const std::lock_guard guard(lock_);
        return samples_.size();
    }

    Folder folder_;
    mutable std::mutex lock_;
    std::vector<int16_t> samples_;
    bool isOpen_ = false;
};
