#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine::files {

// A small text that changes all the time, such as what the player has just earned. Two files take
// turns, so that after a kill at any moment one of them holds the last text. A write costs
// microseconds and waits for no disk; `sync` waits, for what must outlive a loss of power. One that
// can't be opened is put aside; where that fails, too, the other does the work alone.
class TwinFile {
public:
    explicit TwinFile(const std::string& path);  // "PATH.0" and "PATH.1"
    ~TwinFile();
    TwinFile(const TwinFile&) = delete;
    TwinFile& operator=(const TwinFile&) = delete;

    std::string read() const;           // the last text that is whole; "" without one
    bool write(std::string_view text);  // false: the one before is still there
    bool sync() const;                  // any thread

private:
    struct Text {
        uint64_t number = 0;  // of the write, from 1
        std::string text;
    };
    Text readFrom(int file) const;

    std::string path_;
    int files_[2];
    uint64_t number_ = 0;
};

}  // namespace engine::files
