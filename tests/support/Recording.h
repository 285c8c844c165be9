#pragma once

#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>
#include <vector>

#include "engine/audio/Speaker.h"
#include "support/Folder.h"

// What one hears: opens the speaker onto a file in place of a device.
class Recording {
public:
    // Its time is the machine's, but `pace` times as fast.
    explicit Recording(int pace = 20) {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", file().c_str(), 1);
        setenv("SDL_DISKAUDIODELAY", std::to_string(23 / pace).c_str(), 1);
        isOpen_ = engine::audio::speaker::open();
    }
    ~Recording() { end(); }

    bool isOpen() const { return isOpen_; }

    // Whether the device takes anything, be it silence.
    bool isRunning() const {
        const auto before = std::filesystem::file_size(file());
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        return std::filesystem::file_size(file()) > before;
    }

    // Lets so many seconds be played.
    void wait(double seconds) const {
        const auto length = [this] { return std::filesystem::file_size(file()); };
        const auto until = length() + static_cast<std::uintmax_t>(seconds * 22050) * 2;
        while (length() < until) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    std::vector<int16_t> end() {
        if (isOpen_) engine::audio::speaker::close();
        isOpen_ = false;
        return heard();
    }
    std::vector<int16_t> heard() const {
        std::vector<int16_t> samples(std::filesystem::file_size(file()) / 2);
        std::ifstream(file(), std::ios::binary)
            .read(reinterpret_cast<char*>(samples.data()),
                  static_cast<std::streamsize>(samples.size() * 2));
        return samples;
    }

private:
    std::string file() const { return folder_ / "heard.raw"; }

    Folder folder_;
    bool isOpen_ = false;
};
