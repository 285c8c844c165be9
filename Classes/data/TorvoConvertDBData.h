#pragma once

#include <string>

#include "data/Singleton.h"

// Content rows name some kinds by a number where the game uses a short code: both ways between the
// two.
class TorvoConvertDBData : public Singleton<TorvoConvertDBData> {
public:
    enum ConvertType {
        Race = 0,
        HeroClass = 1,
        BasicSkill = 2,
        SkillType = 3,
        FunctionType = 4,
        Stat = 5
    };

    // "" and 0 for what is not in the table; an unknown table throws std::out_of_range.
    std::string convertIntToStr(int type, int value) const;
    int convertStrToInt(int type, const std::string& code) const;
};
