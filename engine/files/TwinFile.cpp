#include "engine/files/TwinFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace engine::files {

namespace {

// Taken when the file is made, so that a disk that fills up later doesn't matter.
constexpr off_t kRoom = 16 * 1024;
constexpr std::size_t kHeader = 48;  // check sum, number and length, in hexadecimal

uint64_t checkSum(uint64_t number, std::string_view text) {
    uint64_t sum = 14695981039346656037u ^ number;
    for (const char letter : text)
        sum = (sum ^ static_cast<unsigned char>(letter)) * 1099511628211u;
    return sum;
}

std::string header(uint64_t number, std::string_view text) {
    return format("%016llx%016llx%016llx", static_cast<unsigned long long>(checkSum(number, text)),
                  static_cast<unsigned long long>(number),
                  static_cast<unsigned long long>(text.size()));
}

int openOrCreate(const std::string& path) {
    return open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
}

bool put(int file, std::string_view text) {
    for (std::size_t done = 0; done < text.size();) {
        const ssize_t put =
            pwrite(file, text.data() + done, text.size() - done, static_cast<off_t>(done));
        if (put < 0 && errno == EINTR) continue;
        if (put <= 0) return false;
        done += static_cast<std::size_t>(put);
    }
    return true;
}

}  // namespace

TwinFile::TwinFile(const std::string& path) : path_(path) {
    for (int i = 0; i < 2; ++i) {
        const std::string own = path + "." + std::to_string(i);
        files_[i] = openOrCreate(own);
        if (files_[i] < 0) {
            const int problem = errno;
            log::error("%s can't be opened: %s", own.c_str(), std::strerror(problem));
            // Only for a moment, or for good: then another takes its place.
            const bool isBusy = problem == EMFILE || problem == ENFILE || problem == ENOMEM;
            if (isBusy || rename(own.c_str(), (own + ".bad").c_str()) != 0) continue;
            files_[i] = openOrCreate(own);
            if (files_[i] < 0) continue;
        }
        struct stat status;
        if (fstat(files_[i], &status) == 0 && status.st_size < kRoom)
            (void)!posix_fallocate(files_[i], 0, kRoom);
        number_ = std::max(number_, readFrom(files_[i]).number);
    }
}

TwinFile::~TwinFile() {
    for (const int file : files_)
        if (file >= 0) close(file);
}

TwinFile::Text TwinFile::readFrom(int file) const {
    struct stat status;
    if (file < 0 || fstat(file, &status) != 0) return {};
    std::string all(static_cast<std::size_t>(status.st_size), '\0');
    std::size_t length = 0;
    while (length < all.size()) {
        const ssize_t got =
            pread(file, all.data() + length, all.size() - length, static_cast<off_t>(length));
        if (got < 0 && errno == EINTR) continue;
        if (got <= 0) return {};
        length += static_cast<std::size_t>(got);
    }
    if (all.size() < kHeader) return {};
    const auto number = [&all](std::size_t place) {
        return std::strtoull(all.substr(place, 16).c_str(), nullptr, 16);
    };
    const uint64_t size = number(32);
    if (size > all.size() - kHeader) return {};
    Text found{number(16), all.substr(kHeader, size)};
    return found.number != 0 && number(0) == checkSum(found.number, found.text) ? found : Text();
}

std::string TwinFile::read() const {
    Text texts[] = {readFrom(files_[0]), readFrom(files_[1])};
    return std::move(texts[texts[1].number > texts[0].number].text);
}

bool TwinFile::write(std::string_view text) {
    const uint64_t number = number_ + 1;
    const std::string all = header(number, text).append(text);
    // When one of them couldn't be opened, the other alone is better than what would come again with each
    // start. A write that fails leaves it in peace: it holds the last whole text.
    const int own = files_[number % 2];
    if (!put(own >= 0 ? own : files_[number_ % 2], all)) {
        log::error("%s can't be written: %s", path_.c_str(), std::strerror(errno));
        return false;
    }
    number_ = number;
    return true;
}

bool TwinFile::sync() const {
    const bool first = fdatasync(files_[0]) == 0, second = fdatasync(files_[1]) == 0;
    return first && second;
}

}  // namespace engine::files
