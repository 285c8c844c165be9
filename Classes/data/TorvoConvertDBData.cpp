/*
 * Looks up pairs of number and code in fixed tables, one for each kind, in either direction. Both
 * conversions scan the table that `tableOf` picks, and the first match wins.
 */
#include "data/TorvoConvertDBData.h"

#include <stdexcept>
#include <vector>

namespace {

struct Entry {
    int value;
    const char* code;
};

const std::vector<Entry>& tableOf(int type) {
    // The position in the outer list is the type, so the rows must keep the order of
    // `ConvertType`: type 1 with value 4 gives "pld". Being static, the tables are built once and
    // the returned reference stays valid.
    static const std::vector<std::vector<Entry>> tables{
        {{1, "spirit"}, {2, "death"}, {3, "beast"}, {4, "ghost"}, {5, "devil"}, {6, "event"}},
        {{1, "knt"}, {2, "ach"}, {3, "war"}, {4, "pld"}, {5, "wic"}, {6, "nec"}},
        {{1, "dash_skill"}, {2, "cast_skill"}},
        {{0, "None"}, {1, "strike"}, {2, "casting"}, {3, "multiple_spawn"}},
        {{1, "Speedup"}, {2, "AutoTap"}, {3, "AutoSkill"}},
        {{1, "AD"}, {2, "HP"}, {3, "DR"}, {4, "AS"}, {5, "CR"}, {6, "CD"}, {7, "SC"}, {8, "SD"}},
    };
    // Checked before the cast, which would turn a negative type into a huge index. `at` throws for
    // types past the end.
    if (type < 0) throw std::out_of_range("no conversion table " + std::to_string(type));
    return tables.at(static_cast<std::size_t>(type));
}

}  // namespace

std::string TorvoConvertDBData::convertIntToStr(int type, int value) const {
    for (const Entry& entry : tableOf(type))
        if (entry.value == value) return entry.code;
    return "";
}

int TorvoConvertDBData::convertStrToInt(int type, const std::string& code) const {
    for (const Entry& entry : tableOf(type))
        if (code == entry.code) return entry.value;
    // In the `SkillType` table 0 is also the value of "None", so there it does not prove that the
    // code is unknown.
    return 0;
}
