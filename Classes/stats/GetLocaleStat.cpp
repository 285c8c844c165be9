/*
 * Writes a fighter's total stats as text. The stat code picks the getter, the unit and the text
 * id, and small helpers first turn the stored units into percent or seconds. The overloads that
 * take an id then fill the localized text, so a new kind of value needs its own overload there.
 */
#include "stats/GetLocaleStat.h"

#include "app/FinderLocaleManager.h"
#include "engine/base/Text.h"
#include "stats/StatController.h"

namespace {

float percentOf(int value) {
    // Stored amounts count in 1/10000, so 1250 reads as 12.5 percent.
    return static_cast<float>(value) * 0.01f;
}

// Attack speed takes off from the time that everyone needs.
float secondsBetweenAttacks(const Stat& stats) {
    // The registered value has to be there first, since a kind without one counts as 0. With a
    // basic value of 10000 and a bonus of 2500, 7500 is left, which gives 0.75 seconds.
    const int basic = StatController::getInstance()->getBasicValue(stat_kind::AS).to_number();
    return static_cast<float>(basic - stats.getAS()) * 0.0001f;
}

std::string criticalDamage(const Stat& stats) {
    // One decimal, unlike the two of the other percentages: 20550 gives "205.5". The result is
    // text, so the localized pattern that takes it needs a place for a string.
    return engine::format("%0.1f", percentOf(stats.getCD().to_number()));
}

}  // namespace

std::string GetLocaleStat::getStrStatBasic(int statCode, const Stat& stats) {
    using namespace stat_kind;
    switch (statCode) {
        case AD:
            return stats.getAD().to_currency();
        case HP:
            return stats.getHP().to_currency();
        case DR:
            return engine::format("%.02f%%", percentOf(stats.getDR()));
        case AS:
            // The pattern itself serves as the text id here, so the seconds pass through
            // directText() like the worded texts.
            return getStrStat("%.02fs", secondsBetweenAttacks(stats));
        case CR:
            return engine::format("%.02f%%", percentOf(stats.getCR()));
        case CD:
            return criticalDamage(stats) + "%";
        default:
            return "";
    }
}

std::string GetLocaleStat::getStrStat(int statCode, const Stat& stats) {
    using namespace stat_kind;
    switch (statCode) {
        case AD:
            return getStrStat("data_0006", stats.getAD());
        case HP:
            return getStrStat("data_0008", stats.getHP());
        case DR:
            return getStrStat("data_0009_01", percentOf(stats.getDR()));
        case AS:
            return getStrStat("data_0007", secondsBetweenAttacks(stats));
        case CR:
            return getStrStat("data_0010_01", percentOf(stats.getCR()));
        case CD:
            return getStrStat("data_0011_01", criticalDamage(stats));
        default:
            return "";
    }
}

std::string GetLocaleStat::getStrCombatPower(const Stat& stats) {
    // The power is a BigInteger, which selects the overload that writes it with to_currency().
    return getStrStat("direct_combat", StatController::getCombatPower(stats));
}

std::string GetLocaleStat::getStrStat(std::string_view id, int value) {
    return engine::fill(directText(id), value);
}
std::string GetLocaleStat::getStrStat(std::string_view id, float value) {
    return engine::fill(directText(id), value);
}
std::string GetLocaleStat::getStrStat(std::string_view id, const BigInteger& value) {
    return engine::fill(directText(id), value.to_currency());
}
std::string GetLocaleStat::getStrStat(std::string_view id, const std::string& value) {
    return engine::fill(directText(id), value);
}

std::string GetLocaleStat::getElementType(int element) {
    // Any element but 2 and 4, 0 included, gets the plain text.
    return directText(element == 2 ? "ui_0003" : element == 4 ? "ui_0004" : "ui_0002");
}

std::string GetLocaleStat::getStrElement(int element) {
    return getStrStat("data_0027", getElementType(element));
}
