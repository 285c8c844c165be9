// Packs the game's texts: one table with all languages side by side becomes one flat JSON object a
// language, id to text, as the game reads them.
//
//     pack_texts TABLE OUTPUT        (OUTPUT holds %s for the language code)
//
// A table's first line names its languages. Each other line is an id and its texts, parted by " |
// ";
// "\n" in a text is a line break. "terms_0041..0803" gives every id of the range the same texts.
// Lines that begin with # and empty lines are for the reader.

#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <string>
#include <vector>

namespace {

std::string trimmed(const std::string& text) {
    const auto first = text.find_first_not_of(' ');
    return first == std::string::npos
               ? ""
               : text.substr(first, text.find_last_not_of(" \r") - first + 1);
}

std::vector<std::string> cells(const std::string& line) {
    std::vector<std::string> found;
    size_t begin = 0;
    for (;;) {
        const size_t end = line.find('|', begin);
        found.push_back(trimmed(line.substr(begin, end == std::string::npos ? end : end - begin)));
        if (end == std::string::npos) return found;
        begin = end + 1;
    }
}

// The ids that a line speaks of: one, or a range of numbers with up to four digits.
std::vector<std::string> ids(const std::string& cell) {
    const auto dots = cell.find("..");
    if (dots == std::string::npos) return {cell};
    size_t begin = dots;
    while (begin > 0 && dots - begin < 4 &&
           std::isdigit(static_cast<unsigned char>(cell[begin - 1])))
        --begin;
    const std::string name = cell.substr(0, begin);
    std::vector<std::string> found;
    for (int i = std::atoi(cell.c_str() + begin); i <= std::atoi(cell.c_str() + dots + 2); ++i) {
        char number[16];
        std::snprintf(number, sizeof(number), "%0*d", static_cast<int>(dots - begin), i);
        found.push_back(name + number);
    }
    return found;
}

std::string quoted(const std::string& text) {
    std::string out = "\"";
    for (const char c : text) {
        if (c == '"') out += '\\';
        out += c;  // a backslash stands only in "\n", which JSON writes alike
    }
    return out + '"';
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fprintf(stderr, "usage: pack_texts TABLE OUTPUT\n");
        return 2;
    }
    std::ifstream table(argv[1]);
    std::vector<std::string> languages, texts;
    std::set<std::string> known;
    std::string line;
    for (int number = 1; std::getline(table, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        const auto row = cells(line);
        if (languages.empty()) {
            languages.assign(row.begin() + 1, row.end());
            texts.resize(languages.size());
            continue;
        }
        if (row.size() != languages.size() + 1) {
            std::fprintf(stderr, "%s:%d: %zu texts for %zu languages\n", argv[1], number,
                         row.size() - 1, languages.size());
            return 1;
        }
        for (const auto& id : ids(row[0])) {
            if (!known.insert(id).second) {
                std::fprintf(stderr, "%s:%d: \"%s\" again\n", argv[1], number, id.c_str());
                return 1;
            }
            for (size_t i = 0; i < texts.size(); ++i)
                texts[i] +=
                    (texts[i].empty() ? "{\n" : ",\n") + quoted(id) + ": " + quoted(row[i + 1]);
        }
    }
    if (known.empty()) {
        std::fprintf(stderr, "%s: no texts\n", argv[1]);
        return 1;
    }
    for (size_t i = 0; i < texts.size(); ++i) {
        std::string path = argv[2];
        path.replace(path.find("%s"), 2, languages[i]);
        std::error_code ignored;
        std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
        if (!(std::ofstream(path) << texts[i] << "\n}\n").flush()) {
            std::fprintf(stderr, "%s: can't be written\n", path.c_str());
            return 1;
        }
    }
    return 0;
}
