// Writes out the description of a figure, which "flatc" then packs.
//
//   fill_figure DESCRIPTION.json KIT_DIRECTORY OUTPUT.json [NAME=VALUE...]
//
// One description may serve many figures: <name> stands for a value, <step*20+5> for a sum. The
// lines between "#for step: 1 2 3; side: 1 -1 1" and "#end" are repeated, once for each value;
// <round> counts them from 0.
#include <filesystem>
#include <fstream>

#include "../pictures/Kit.h"

namespace {

using Lines = std::vector<std::string>;

bool begins(const std::string& line, const char* word) {
    const size_t at = line.find_first_not_of(' ');
    return at != std::string::npos && line.compare(at, std::string(word).size(), word) == 0;
}

void write(const Lines& lines, size_t from, size_t to, const Names& names, std::ostream& out);

// Repeats the lines from..to for each value of a "#for".
void repeat(const std::string& loop, const Lines& lines, size_t from, size_t to, const Names& names,
            std::ostream& out) {
    std::map<std::string, std::vector<std::string>> lists;
    std::istringstream parts(loop.substr(loop.find("#for") + 4));
    size_t turns = 0;
    for (std::string part; std::getline(parts, part, ';');) {
        const size_t colon = part.find(':');
        const std::vector<std::string> name = words(part.substr(0, colon));
        if (colon == std::string::npos || name.size() != 1) fail(loop + " makes no sense");
        const std::vector<std::string> values =
            words(filled(part.substr(colon + 1), names, '<', '>'));
        if (!lists.empty() && values.size() != turns)
            fail(loop + ": " + name[0] + " has another number of values");
        turns = values.size();
        lists[name[0]] = values;
    }
    for (size_t turn = 0; turn < turns; ++turn) {
        Names now = names;
        now["round"] = std::to_string(turn);
        for (const auto& [name, values] : lists) now[name] = values[turn];
        write(lines, from, to, now, out);
    }
}

void write(const Lines& lines, size_t from, size_t to, const Names& names, std::ostream& out) {
    for (size_t i = from; i < to; ++i) {
        if (!begins(lines[i], "#for")) {
            out << filled(lines[i], names, '<', '>') << '\n';
            continue;
        }
        size_t end = i + 1;
        for (int depth = 1;; ++end) {
            if (end >= to) fail(lines[i] + " has no #end");
            if (begins(lines[end], "#for")) ++depth;
            if (begins(lines[end], "#end") && --depth == 0) break;
        }
        repeat(lines[i], lines, i + 1, end, names, out);
        i = end;
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 4)
        fail("usage: fill_figure DESCRIPTION.json KIT_DIRECTORY OUTPUT.json [NAME=VALUE...]");
    Names names = Kit(arguments[2]).colors();
    for (int i = 4; i < count; ++i) take(names, arguments[i]);
    for (auto& [name, value] : names)  // "#4c9be8": as a number
        if (!value.empty() && value[0] == '#') value.replace(0, 1, "0x");

    std::ifstream file(arguments[1]);
    Lines lines;
    for (std::string line; std::getline(file, line);) lines.push_back(line);
    if (lines.empty()) fail(std::string(arguments[1]) + " is missing or empty");
    std::filesystem::create_directories(std::filesystem::path(arguments[3]).parent_path());
    std::ofstream out(arguments[3]);
    write(lines, 0, lines.size(), names, out);
    if (!out.flush()) fail(std::string("could not write ") + arguments[3]);
}
