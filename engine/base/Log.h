#pragma once

#include <string>
#include <vector>

// One line a message, to standard error and, when the host names one, to a log file. Any thread.
// A line says what happened and with what: a path, a code, a name. Never a secret.
namespace engine::log {

enum class Level { Debug, Detail, Info, Warning, Error };

[[gnu::format(printf, 1, 2)]] void debug(const char* pattern, ...);
// What explains another line at length: for the file alone.
[[gnu::format(printf, 1, 2)]] void detail(const char* pattern, ...);
[[gnu::format(printf, 1, 2)]] void info(const char* pattern, ...);
[[gnu::format(printf, 1, 2)]] void warning(const char* pattern, ...);
[[gnu::format(printf, 1, 2)]] void error(const char* pattern, ...);

// Lines below this level are dropped.
void setLevel(Level level);
void setFile(const std::string& path);  // "" = none

// How many errors there have been, and the last one.
struct Errors {
    int count = 0;
    std::string last;
};
Errors errors();

// Keeps the lines written while it lives, and keeps them off the screen. For tests.
class Capture {
public:
    Capture();
    ~Capture();
    std::vector<std::string> lines() const;
    bool contains(const std::string& part) const;
};

}  // namespace engine::log
