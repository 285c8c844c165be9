#pragma once

#include <string>
#include <string_view>

#include "stats/Stat.h"

// How a fighter's own stats read.
//
//   const Stat stats = StatController::getInstance()->getFinalStat(knight->Id);
//   label->setText(GetLocaleStat::getStrStatBasic(stat_kind::AS, stats));  // "0.75s"
class GetLocaleStat {
public:
    // Attack, health, defence, time between attacks, critical chance and damage; "" for others.
    static std::string getStrStatBasic(int statCode, const Stat& stats);  // "0.75s"
    static std::string getStrStat(int statCode, const Stat& stats);       // "Attacks every 0.75s"
    static std::string getStrCombatPower(const Stat& stats);

    // A text with a number or another text in it.
    static std::string getStrStat(std::string_view id, int value);
    static std::string getStrStat(std::string_view id, float value);
    static std::string getStrStat(std::string_view id, const BigInteger& value);
    static std::string getStrStat(std::string_view id, const std::string& value);

    static std::string getElementType(int element);  // 2 physical, 4 magical, else plain
    static std::string getStrElement(int element);
};
