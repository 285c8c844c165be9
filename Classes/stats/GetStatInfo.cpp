/*
 * Turns stat amounts into text by two routes. For a table row, the amount at a build level is
 * worked out first, and the row's kind then picks the unit and the text. For a party stat, the
 * code is looked up in kGlobalStats, which supplies the text ids and the scale. Apart from that,
 * the singleton keeps copies of one item and its rows until they are replaced or reset.
 */
#include "stats/GetStatInfo.h"

#include <algorithm>

#include "app/FinderLocaleManager.h"
#include "engine/base/Text.h"
#include "stats/Stat.h"

namespace {

// Values count in 1/10000. What reads as percent or seconds is held at 0, and the little that is
// taken off keeps the last figure from being rounded up.
float percentOf(const BigInteger& value) {
    // With 1255 this gives 12.5451, which reads 12.5 at one decimal and 12.55 at two. Without the
    // lower bound, an amount of 0 would come out slightly negative and print as "-0.00".
    return std::max(0.0f, (static_cast<float>(value.to_number()) - 0.49f) * 0.01f);
}

float secondsOf(const BigInteger& value) {
    // The 50 taken off is half of the last figure at two decimals. So 7570 becomes 0.752 and reads
    // 0.75, where plain rounding would show 0.76. Amounts up to 50 read as 0.
    return std::max(0.0f, (static_cast<float>(value.to_number()) - 50.0f) * 0.0001f);
}

// Attack and health grow beyond every number.
std::string wholePercentOf(const BigInteger& value) {
    // Stays in BigInteger throughout, because a float or an int could not hold the larger amounts.
    // 1250 gives 12, and zero or less gives 0.
    return (value > BigInteger::ZERO ? value / 100 : BigInteger::ZERO).to_currency();
}

struct GlobalStat {
    int code;
    // These are ids for directText(). The one in value is at the same time a printf pattern, so a
    // translation of it must keep a place for the number.
    const char *name, *detail, *value;
    float scale;
};

// Found by code, not by position, so the order is free, but a code may stand here just once: the
// first match wins. A scale of 0.01 turns hundredths into seconds, so 250 reads as "-2.50s".
constexpr GlobalStat kGlobalStats[] = {
    {32701001, "data_0006_06", "data_0006_04", "+%.01f%%", 1},
    {32702001, "data_0008_06", "data_0008_04", "+%.01f%%", 1},
    {32703001, "data_0009_04", "data_0009_05", "+%.01f%%", 1},
    {32704001, "data_0007_05", "data_0007_03", "-%.02fs", 0.01f},
    {32705001, "data_0010_04", "data_0010_02", "+%.01f%%", 1},
    {32706001, "data_0011_05", "data_0011_03", "+%.01f%%", 1},
    {32707001, "data_0012_05", "data_0012_02", "-%.02fs", 0.01f},
    {32708001, "data_0013_04", "data_0013_02", "+%.01f%%", 1},
    {32709001, "data_0004_03", "data_0004_01", "+%.01f%%", 1},
};

const GlobalStat* globalStat(int code) {
    // The pointer leads into the constant table, so it stays valid and nobody has to release it.
    const auto* found = std::ranges::find(kGlobalStats, code, &GlobalStat::code);
    return found == std::end(kGlobalStats) ? nullptr : found;
}

float scaled(int code, float value) {
    const GlobalStat* const stat = globalStat(code);
    // An unknown code leaves the value as it is; the text lookups then give "" for the same code.
    return stat ? value * stat->scale : value;
}

}  // namespace

// --- a stat's row ---

BigInteger GetStatInfo::getTotalStat(const DB::TStatData* row, int build) const {
    // The row must not be null, here and in the methods below that read its StatType.
    return statValueAt(*row, build);
}

std::string GetStatInfo::getStrStatBasic(const DB::TStatData* row, const BigInteger& value) const {
    using namespace stat_kind;
    switch (row->StatType) {
        case AD:
        case HP:
            return wholePercentOf(value) + "%";
        case DR:
        case CR:
        case CD:
        case SD:
            return engine::format("%.02f%%", percentOf(value));
        case AS:
            return engine::format("%.02f%%", secondsOf(value));
        case SC:
            return engine::fill(directText("-%.02fs"), secondsOf(value));
        default:
            return "";
    }
}

std::string GetStatInfo::getStrStat(const DB::TStatData* row, const BigInteger& value) const {
    using namespace stat_kind;
    const auto line = [](const char* id, const auto& amount) {
        // Takes text as well as floats, so each localized pattern has to suit the type that its
        // case below passes in.
        return engine::fill(directText(id), amount);
    };
    switch (row->StatType) {
        case AD:
            return line("data_0006_01", wholePercentOf(value));
        case HP:
            return line("data_0008_01", wholePercentOf(value));
        case DR:
            return line("data_0009_01", percentOf(value));
        case AS:
            return line("data_0007_01", secondsOf(value));
        case CR:
            return line("data_0010_01", percentOf(value));
        case CD:
            // The amount is made into text before it is filled in, so this pattern needs a place
            // for a string, where the other percentages pass a float.
            return line("data_0011_01", engine::format("%.02f", percentOf(value)));
        case SC:
            return line("data_0012_01", secondsOf(value));
        case SD:
            return line("data_0013_01", percentOf(value));
        default:
            return "";
    }
}

std::string GetStatInfo::getStrAddStat(int statCode, const BigInteger& amount) const {
    using namespace stat_kind;
    // What an upgrade adds is shown without the small deduction and the lower bound used above:
    // 300 gives "+ 3.00%" for DR, and a negative amount would keep its sign.
    const auto number = static_cast<float>(amount.to_number());
    switch (statCode) {
        case AD:
        case HP:
            return "+ " + wholePercentOf(amount) + "%";
        case DR:
        case CR:
        case CD:
        case SD:
            return engine::format("+ %.02f%%", number * 0.01f);
        case AS:
            return engine::format("+ %.02f%%", number * 0.0001f);
        case SC:
            return engine::format("- %.04fs", number * 0.0001f);
        // These codes have no name in stat_kind. Their amount is a plain count and is not scaled.
        case 20:
        case 21:
        case 22:
            return engine::format("+ %d", amount.to_number());
        default:
            return "";
    }
}

// --- the party's stats ---

std::string GetStatInfo::getStrGlobalStatName(int code, int number) const {
    const GlobalStat* const stat = globalStat(code);
    return stat ? engine::fill(directText(stat->name), number) : "";
}

// A language may word the pattern in its own way.
std::string GetStatInfo::getStrLocaleGlobalStatUpgrade(int code) const {
    const GlobalStat* const stat = globalStat(code);
    return stat ? directText(stat->value) : "";
}

std::string GetStatInfo::getStrGlobalStatUpgrade(int code, float value, int number) const {
    // The type of the argument decides about scaling. For code 32704001, 25.0f is filled in as
    // 0.25, while the overload for integers passes 25 on unchanged, so a cast at the call changes
    // the text.
    return engine::fill(getStrLocaleGlobalStatUpgrade(code), scaled(code, value), number);
}

std::string GetStatInfo::getStrGlobalStatUpgrade(int code, int a, int b) const {
    return engine::fill(getStrLocaleGlobalStatUpgrade(code), a, b);
}

std::string GetStatInfo::getStrGlobalStatBuildUpRate(int code, float rate) const {
    return engine::fill(getStrLocaleGlobalStatUpgrade(code), scaled(code, rate));
}

std::string GetStatInfo::getStrGlobalStatBuildUpRate(int code, int rate) const {
    return engine::fill(getStrLocaleGlobalStatUpgrade(code), rate);
}

std::string GetStatInfo::getStrDetailGlobalStatLocale(int code) const {
    const GlobalStat* const stat = globalStat(code);
    return stat ? directText(stat->detail) : "";
}

std::string GetStatInfo::getStrDetailGlobalStat(int code, float value) const {
    return engine::fill(getStrDetailGlobalStatLocale(code), scaled(code, value));
}

std::string GetStatInfo::getStrDetailGlobalStat(int code, int value) const {
    return engine::fill(getStrDetailGlobalStatLocale(code), value);
}

// --- the item before its last upgrade ---

void GetStatInfo::savePrevItemStatList(const std::vector<const DB::TStatData*>& rows) {
    // The rows are copied by value, so an upgrade that changes the originals leaves these as they
    // were. No pointer in the list may be null.
    rows_.clear();
    for (const DB::TStatData* row : rows) rows_.push_back(*row);
}

void GetStatInfo::reset() {
    item_ = {};
    rows_.clear();
}
