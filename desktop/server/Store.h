#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <random>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// What a call was sent with, and what the server adds. In SQL a value stands as ":name"; one that
// was not sent is NULL.
using Values = std::map<std::string, std::string, std::less<>>;

// Ends a call with a result code; nothing that it did stays.
struct Refusal {
    int code;
};

// A file that will never be better, unlike one that is busy, or that can't be read or written now.
struct Damage : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What all databases share: the clock, chance, and where the content lies.
struct World {
    std::function<int64_t()> now;
    std::mt19937_64 chance{20250307};
    std::string content, catalogue;  // files
};

// A database: a player's file or, without a path, one that only reads. The content is attached as
// "game", what the server knows besides as "catalogue". SQL has these functions:
//
//   refuse(code)         ends the call with this result code
//   now(), today()       seconds, and days, since 1970
//   draw(n)              by chance, 1 to n
//   plus(a, b), minus(a, b)  for numbers of any length; never below 0
//   sum_of(a)            the same over all rows
//   whole(a)             such a number as an integer, at most 2147483647
class Store {
public:
    Store(const std::string& path, World& world);
    ~Store();
    Store(const Store&) = delete;
    Store& operator=(const Store&) = delete;

    // All statements of a script, one after another.
    void run(std::string_view script, const Values& values = {});
    // JSON. A column whose name ends with "*" holds JSON itself.
    enum class Form { Object, Array, Value };
    std::string row(std::string_view sql, const Values& values, Form form);
    std::string rows(std::string_view sql, const Values& values);
    // The first column of the first row; "" without one.
    std::string value(std::string_view sql, const Values& values = {});

private:
    explicit Store(World& world) : world_(world) {}
    // Prepared once, for the next time: the same calls come again and again.
    struct Script {
        std::vector<std::pair<sqlite3_stmt*, const char*>> statements;  // and where each begins
        const char* rest = nullptr;
    };
    bool prepareNext(Script& script);
    template <class Take>
    void each(std::string_view script, const Values& values, Take take);
    [[noreturn]] void fail(const char* sql);

    World& world_;
    sqlite3* db_ = nullptr;
    int refusal_ = 0;
    std::map<std::string, Script, std::less<>> scripts_;  // by their texts
};

}  // namespace server
