/*
 * Finds files by name, reads them whole, writes them by way of a draft, and claims and tidies
 * folders. One shared set of folders, guarded by one lock, says where names are looked up and
 * where the player's data lies. Reading goes from `fullPath`, which holds the lock for the search,
 * to `readWhole`, which needs none. The lock isn't recursive, so nothing that holds it may call a
 * function that takes it. Drafts carry the process and a running number in their names, by which
 * `removeOldDrafts` tells leftovers apart.
 */
#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/files/Plist.h"

namespace engine::files {

namespace {

struct Places {
    std::mutex lock;
    std::string assetRoot;
    std::vector<std::string> searchPaths;
    std::string writable;
};

Places& places() {
    static auto* shared = new Places();  // workers read files while the process ends
    return *shared;
}

// An empty directory stays empty: a slash alone would turn a relative name into one from the root
// of the disk.
std::string withSlash(std::string directory) {
    if (!directory.empty() && directory.back() != '/') directory += '/';
    return directory;
}

bool isFile(const std::string& path) {
    struct stat status;
    return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

// Reads a whole file into a string or a vector of bytes; false when it can't be read.
template <class Content>
bool readWhole(const std::string& path, Content& content) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    struct stat status;
    if (fstat(file, &status) == 0 && status.st_size > 0)
        content.resize(static_cast<std::size_t>(status.st_size));
    std::size_t length = 0;
    // One read may bring less than asked for, so it goes on up to the size taken at the start. A
    // file that has shrunk ends it early and counts as not whole.
    while (length < content.size()) {
        const ssize_t got = read(file, content.data() + length, content.size() - length);
        if (got < 0 && errno == EINTR) continue;
        if (got <= 0) break;
        length += static_cast<std::size_t>(got);
    }
    const bool whole = length == content.size();
    content.resize(length);
    close(file);
    return whole;
}

// A name that isn't found gives empty content without a log line; a failed read logs one and
// returns what had arrived.
template <class Content>
Content readByName(std::string_view name) {
    Content content;
    const std::string path = fullPath(name);
    if (!path.empty() && !readWhole(path, content))
        log::error("%s can't be read: %s", path.c_str(), std::strerror(errno));
    return content;
}

}  // namespace

void setAssetRoot(const std::string& directory) {
    std::lock_guard guard(places().lock);
    places().assetRoot = withSlash(directory);
}

std::string assetRoot() {
    std::lock_guard guard(places().lock);
    return places().assetRoot;
}

void setSearchPaths(const std::vector<std::string>& paths) {
    std::lock_guard guard(places().lock);
    places().searchPaths.clear();
    for (const std::string& path : paths) places().searchPaths.push_back(withSlash(path));
}

std::vector<std::string> searchPaths() {
    std::lock_guard guard(places().lock);
    return places().searchPaths;
}

// With the root "/game/", the search path "hd/" and the name "a.png" it tries "/game/hd/a.png",
// then "/game/a.png"; the first regular file wins. Absolute names skip both.
std::string fullPath(std::string_view name) {
    if (name.empty()) return "";
    if (name.front() == '/') {
        std::string path(name);
        return isFile(path) ? path : "";
    }
    std::lock_guard guard(places().lock);
    std::string path;
    for (const std::string& directory : places().searchPaths) {
        path = places().assetRoot;
        path.append(directory).append(name);
        if (isFile(path)) return path;
    }
    path = places().assetRoot;
    path.append(name);
    return isFile(path) ? path : "";
}

bool exists(std::string_view name) {
    return !fullPath(name).empty();
}

std::string readText(std::string_view name) {
    return readByName<std::string>(name);
}

std::vector<uint8_t> readBytes(std::string_view name) {
    return readByName<std::vector<uint8_t>>(name);
}

// Of files that are being written: beside the target, so that the rename stays on one disk;
// numbered, so that two threads that write the same file never share one.
static std::atomic<unsigned> drafts{0};

bool write(const std::string& path, std::string_view content, bool outlivesPowerCut) {
    const std::string draft =
        path + "." + std::to_string(getpid()) + "-" + std::to_string(++drafts) + ".part";
    const int file = open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    bool done = file >= 0;
    // A write may take only a part; the rest goes round again. Empty content skips the loop and
    // makes an empty file.
    while (done && !content.empty()) {
        const ssize_t put = ::write(file, content.data(), content.size());
        if (put < 0 && errno == EINTR) continue;
        done = put > 0;
        if (done) content.remove_prefix(static_cast<std::size_t>(put));
    }
    // The data must be on the disk before the rename, or a power cut could leave the new name on a
    // file without its content.
    done = done && (!outlivesPowerCut || fdatasync(file) == 0);
    // Kept at once, because `close` may change errno.
    int problem = errno;
    if (file >= 0) close(file);
    if (done && rename(draft.c_str(), path.c_str()) == 0) return true;
    if (done) problem = errno;
    unlink(draft.c_str());
    log::error("%s can't be written: %s", path.c_str(), std::strerror(problem));
    return false;
}

bool remove(const std::string& path) {
    return unlink(path.c_str()) == 0;
}

bool createDirectories(const std::string& path) {
    std::error_code problem;
    std::filesystem::create_directories(path, problem);
    if (problem)
        log::error("The folder %s can't be made: %s", path.c_str(), problem.message().c_str());
    return !problem;
}

bool claimDirectory(const std::string& path, const std::string& ownFile) {
    namespace fs = std::filesystem;
    using Perms = fs::perms;
    const std::string file = path + "/.lock";
    std::error_code ignored;
    // Asked before the lock file is made, since that file alone would make an empty folder look
    // used.
    const bool isOwn = fs::is_empty(path, ignored) || fs::exists(path + "/" + ownFile, ignored);
    // One like /tmp stays everybody's, even when it is empty.
    const Perms sticky = fs::status(path, ignored).permissions() & Perms::sticky_bit;
    // Only the first claim narrows the rights: once the lock file exists, what the owner sets
    // later stays.
    if (isOwn && sticky == Perms::none && !fs::exists(file, ignored))
        fs::permissions(path, Perms::group_all | Perms::others_all, fs::perm_options::remove,
                        ignored);
    // Stays open after a success: the lock lasts as long as this descriptor, and the system frees
    // it when the process ends. A second claim within the same process opens the file anew and is
    // refused, too.
    const int lock = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    for (int i = 0; flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++i) {
        // Fifty pauses of 100 ms have passed by now, about 5 seconds.
        if (i == 50) {
            close(lock);
            return false;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    return true;  // also where folders can't be locked
}

std::string writableDirectory() {
    std::lock_guard guard(places().lock);
    return places().writable;
}

namespace {

void removeOldDrafts(const std::string& directory) {
    namespace fs = std::filesystem;
    std::error_code problem;
    fs::recursive_directory_iterator file(directory, fs::directory_options::skip_permission_denied,
                                          problem);
    for (; !problem && file != fs::end(file); file.increment(problem)) {
        const std::string name = file->path().filename();
        // The search starts left of ".part": in "a.plist.4711-3.part", 19 characters long, it
        // begins at index 13, the "3", and finds the dot at 7.
        const std::size_t dot = name.size() > 5 ? name.rfind('.', name.size() - 6) : name.npos;
        int process = 0, end = 0;
        unsigned number = 0;
        // %n isn't counted in the 2 and sets `end` only once ".part" has matched: in that example
        // 7 + 12 = 19, the whole name. Otherwise `end` stays 0 and the name is passed over.
        if (dot == name.npos ||
            std::sscanf(name.c_str() + dot, ".%d-%u.part%n", &process, &number, &end) != 2 ||
            dot + static_cast<std::size_t>(end) != name.size())
            continue;
        // Own numbers up to the counter may still be in use; a higher one is from an earlier
        // process with the same id. For others, signal 0 sends nothing and only asks whether the
        // process can be signalled.
        const bool isWriting = process == getpid() ? number <= drafts : kill(process, 0) == 0;
        std::error_code ignored;
        if (!isWriting) fs::remove(file->path(), ignored);
    }
}

}  // namespace

void setWritableDirectory(const std::string& directory) {
    {
        std::lock_guard guard(places().lock);
        places().writable = withSlash(directory);
    }
    // Runs outside the lock, so that readers on other threads needn't wait while the folder is
    // walked.
    removeOldDrafts(directory);
}

ValueMap readPlist(std::string_view name) {
    const std::string path = fullPath(name);
    std::string text;
    if (path.empty() || !readWhole(path, text)) {
        log::error("The plist %.*s is missing", static_cast<int>(name.size()), name.data());
        return {};
    }
    std::string problem;
    ValueMap values = plist::parse(text, problem);
    if (!problem.empty()) log::error("The plist %s is damaged: %s", path.c_str(), problem.c_str());
    return values;
}

// Four letters of 6 bits give three bytes: "TWFu" becomes 19, 22, 5 and 46, together 0x4D616E,
// "Man". White space is skipped and "=" ends the text; any other letter gives an empty result,
// just as empty text does.
std::vector<uint8_t> decodeBase64(std::string_view text) {
    std::vector<uint8_t> bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    int count = 0;  // of letters gathered in `bits`
    for (const char letter : text) {
        uint32_t value;
        if (letter >= 'A' && letter <= 'Z')
            value = static_cast<uint32_t>(letter - 'A');
        else if (letter >= 'a' && letter <= 'z')
            value = static_cast<uint32_t>(letter - 'a' + 26);
        else if (letter >= '0' && letter <= '9')
            value = static_cast<uint32_t>(letter - '0' + 52);
        else if (letter == '+')
            value = 62;
        else if (letter == '/')
            value = 63;
        else if (letter == '\n' || letter == '\r' || letter == ' ' || letter == '\t')
            continue;
        else if (letter == '=')
            break;
        else
            return {};
        bits = bits << 6 | value;
        if (++count < 4) continue;
        for (int shift = 16; shift >= 0; shift -= 8)
            bytes.push_back(static_cast<uint8_t>(bits >> shift));
        bits = 0;
        count = 0;
    }
    // One letter left over is too short for a byte. Two hold 12 bits, one byte and 4 to drop;
    // three hold 18, two bytes and 2 to drop: "TWE=" gives 77 and 97, "Ma".
    if (count == 1) return {};
    if (count >= 2) bytes.push_back(static_cast<uint8_t>(bits >> (count == 2 ? 4 : 10)));
    if (count == 3) bytes.push_back(static_cast<uint8_t>(bits >> 2));
    return bytes;
}

}  // namespace engine::files
