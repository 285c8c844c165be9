/*
 * Turns each message into one line and sends it where the shared sink's state says: to the capture
 * list while a capture lives, otherwise to standard error and the log file. The public functions
 * differ only in the level they pass to the common writer. One mutex guards the whole sink, so
 * lines from several threads don't mix.
 */
#include "engine/base/Log.h"

#include <cstdarg>
#include <cstdio>
#include <mutex>

#include "engine/base/Text.h"

namespace engine {

// Defined in Text.cpp and declared by hand here; the two signatures must stay equal.
std::string formatList(const char* pattern, va_list arguments);

namespace log {

namespace {

struct Sink {
    std::mutex lock;
    Level level = Level::Info;
    FILE* file = nullptr;
    Errors errors;
    // Live captures, counted because they may nest.
    int captures = 0;
    std::vector<std::string> captured;
};

Sink& sink() {
    static auto* shared = new Sink();  // others log while the process ends
    return *shared;
}

void write(Level level, const char* pattern, va_list arguments) {
    // Indexed by the level's number, so the order must follow the enum.
    static constexpr const char* kNames[] = {"debug", "detail", "info", "warning", "error"};
    Sink& out = sink();
    // Formatted before the lock is taken, which keeps the locked stretch short.
    std::string line = formatList(pattern, arguments);
    std::lock_guard guard(out.lock);
    // A captured line ends here: it passes no level check and isn't counted as an error.
    if (out.captures > 0) {
        out.captured.push_back(std::move(line));
        return;
    }
    if (level == Level::Error) out.errors = {out.errors.count + 1, line};
    // Detail gets past any level, but the next step keeps it off standard error.
    if (level < out.level && level != Level::Detail) return;
    if (level != Level::Detail)
        std::fprintf(stderr, "%s: %s\n", kNames[static_cast<int>(level)], line.c_str());
    if (!out.file) return;
    std::fprintf(out.file, "%s: %s\n", kNames[static_cast<int>(level)], line.c_str());
    std::fflush(out.file);
}

}  // namespace

#define ORRIN_LOG(name, level)            \
    void name(const char* pattern, ...) { \
        va_list arguments;                \
        va_start(arguments, pattern);     \
        write(level, pattern, arguments); \
        va_end(arguments);                \
    }
ORRIN_LOG(debug, Level::Debug)
ORRIN_LOG(detail, Level::Detail)
ORRIN_LOG(info, Level::Info)
ORRIN_LOG(warning, Level::Warning)
ORRIN_LOG(error, Level::Error)
#undef ORRIN_LOG

void setLevel(Level level) {
    std::lock_guard guard(sink().lock);
    sink().level = level;
}

void setFile(const std::string& path) {
    std::lock_guard guard(sink().lock);
    if (sink().file) std::fclose(sink().file);
    // If the file can't be opened this is null, and lines go on to standard error alone.
    sink().file = path.empty() ? nullptr : std::fopen(path.c_str(), "a");
}

Errors errors() {
    std::lock_guard guard(sink().lock);
    return sink().errors;
}

Capture::Capture() {
    std::lock_guard guard(sink().lock);
    // Just the outermost capture clears the list; an inner one also sees the lines kept before it
    // began.
    if (sink().captures++ == 0) sink().captured.clear();
}

Capture::~Capture() {
    std::lock_guard guard(sink().lock);
    --sink().captures;
}

std::vector<std::string> Capture::lines() const {
    std::lock_guard guard(sink().lock);
    return sink().captured;
}

bool Capture::contains(const std::string& part) const {
    std::lock_guard guard(sink().lock);
    for (const std::string& line : sink().captured)
        if (line.find(part) != std::string::npos) return true;
    return false;
}

}  // namespace log
}  // namespace engine
