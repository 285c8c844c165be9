#pragma once

#include <cstdint>
#include <string>

#include "data/Query.h"

namespace DB {

// A master at home with his helpers, and the time to beat them in. The levels of the lairs and
// those of the day's dungeon are such battles; each table adds what only its own have.
struct TSideBattleData {
    int ID = 0;
    int Rank = 0, Lv = 0;  // Lv: the heroes that it is made for
    int BattleTime = 0;    // seconds
    std::string Background, BGM;
    int Race = 0;  // of the helpers

    int BossId = 0;
    std::string BossName, Icon = "res/dev/ui/common/base/img/img_blank.png";
    std::string Motion, Audio;  // his figure; what his sounds begin with
    BigInteger BossHP, BossAD;
    int BossAS = 0, BossDDR = 0;
    int8_t BossAT = 0, BossDT = 0;
    BigInteger WeakPoint;  // so much damage opens him for a while; 0 = never
    int WeakTime = 0;

    int EliteQuantity = 0;
    BigInteger EliteHP, EliteAD;
    int EliteAS = 0, EliteDDR = 0;
    int8_t EliteAT = 0, EliteDT = 0;
};

// The columns of a table of such battles, with those of its own.
template <class Row>
Columns<Row> sideBattleColumns(std::initializer_list<typename Columns<Row>::Column> own) {
    Columns<Row> columns{{"Rank", &Row::Rank},
                         {"Lv", &Row::Lv},
                         {"BattleTime", &Row::BattleTime},
                         {"Background", &Row::Background},
                         {"BGM", &Row::BGM},
                         {"Race", &Row::Race},
                         {"BossId", &Row::BossId},
                         {"BossName", &Row::BossName},
                         {"Icon", &Row::Icon},
                         {"Motion", &Row::Motion},
                         {"Audio", &Row::Audio},
                         {"BossHP", &Row::BossHP},
                         {"BossAD", &Row::BossAD},
                         {"BossAS", &Row::BossAS},
                         {"BossDDR", &Row::BossDDR},
                         {"BossAT", &Row::BossAT},
                         {"BossDT", &Row::BossDT},
                         {"WeakPoint", &Row::WeakPoint},
                         {"WeakTime", &Row::WeakTime},
                         {"EliteQuantity", &Row::EliteQuantity},
                         {"EliteHP", &Row::EliteHP},
                         {"EliteAD", &Row::EliteAD},
                         {"EliteAS", &Row::EliteAS},
                         {"EliteDDR", &Row::EliteDDR},
                         {"EliteAT", &Row::EliteAT},
                         {"EliteDT", &Row::EliteDT}};
    columns.add(own);
    return columns;
}

}  // namespace DB
