#include "server/Rubbish.h"

#include <algorithm>
#include <vector>

namespace server {

namespace {

struct Span {
    std::size_t begin, end;
};

// Where the values stand, inner ones too.
std::vector<Span> valuesOf(const std::string& json) {
    std::vector<Span> values;
    std::vector<std::size_t> open;  // places in `values` of the objects and arrays around us
    bool awaitsValue = true;
    for (std::size_t at = 0; at < json.size(); ++at) {
        const char letter = json[at];
        if (letter == '}' || letter == ']') {
            if (open.empty()) break;
            values[open.back()].end = at + 1;
            open.pop_back();
            awaitsValue = false;
        } else if (letter == ':') {
            awaitsValue = true;
        } else if (letter == ',') {
            awaitsValue = !open.empty() && json[values[open.back()].begin] == '[';
        } else if (letter == '{' || letter == '[') {
            open.push_back(values.size());
            values.push_back({at, json.size()});
            awaitsValue = letter == '[';
        } else {
            std::size_t end = at + 1;
            if (letter == '"') {
                while (end < json.size() && json[end] != '"') end += json[end] == '\\' ? 2 : 1;
                end = std::min(end + 1, json.size());
            } else {
                end = std::min(json.find_first_of(",]}", at), json.size());
            }
            if (awaitsValue) values.push_back({at, end});
            awaitsValue = false;
            at = end - 1;
        }
    }
    return values;
}

}  // namespace

std::string spoiled(std::string reply, std::mt19937_64& chance) {
    static const std::string kDeep = std::string(5000, '[') + std::string(5000, ']');
    static const std::string kJunk[] = {"null",
                                        "true",
                                        "-1",
                                        "1e308",
                                        "2147483647",
                                        "-2147483649",
                                        "99999999999999999999",
                                        "0.5",
                                        "\"\"",
                                        "\"7\"",
                                        "\"\\u0000%s%n\"",
                                        "\"2025-13-45T99:99:99\"",
                                        "[]",
                                        "{}",
                                        "[null,[],{}]",
                                        "{\"ID\":{}}",
                                        kDeep};
    const auto below = [&chance](std::size_t end) { return end == 0 ? 0 : chance() % end; };
    for (std::size_t times = 1 + below(3); times > 0; --times) {
        const std::vector<Span> values = valuesOf(reply);
        // Mostly behind the first members, whose loss hides everything else.
        const std::size_t first = values.size() > 6 && below(8) != 0 ? 5 : 1;
        if (values.size() <= first) break;
        const Span hit = values[first + below(values.size() - first)];
        reply.replace(hit.begin, hit.end - hit.begin,
                      kJunk[below(std::size(kJunk) - (below(16) != 0))]);
    }
    if (below(16) == 0) reply.resize(below(reply.size()));
    if (below(16) == 0 && !reply.empty()) reply[below(reply.size())] = static_cast<char>(chance());
    return reply;
}

}  // namespace server
