/*
 * Declares the rows for buffs and weekday bonuses, with the two tables that hold them. Both tables
 * are filled by init and then only searched: buffs by Id or Type, bonuses by weekday. Their
 * clear() and reset() are empty, so the content stays loaded when player data is dropped.
 */
#pragma once

#include "data/Rows.h"

namespace DB {

// A timed effect that adds stats.
struct TBuffData {
    int Id = 0;
    int16_t Type = 0;     // 1 = of the game itself, 2 = of heroes
    int16_t Targets = 0;  // 1 = one hero
    // Names the stat group that BuffData::init adds to this buff's container.
    int StatGroupGrouping = 0;
    int TimeLeft = 0;  // seconds
    std::string BuffName, Icon, StatIcon, SkillBuffIcon, DetailsText;
};

class BuffData : public UnitData {
public:
    BuffData();
    static BuffData* get() { return typed<BuffData>(Type::BuffData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    TBuffData* buff(int id) const { return buffs_.find(&TBuffData::Id, id); }
    std::vector<TBuffData*> ofType(int type) const { return buffs_.of(&TBuffData::Type, type); }

private:
    // Filled by init only; buff() and ofType() hand out pointers to its rows, not copies.
    Rows<TBuffData> buffs_;
};

// A bonus on one day of the week.
struct TEventBuffData {
    int Id = 0, BuffID = 0, BuffBuildUp = 0;
    int ExcuteDay = 0;  // 0 = Sunday
    std::string Icon, TitleText, DetailsText, NameKR;
};

class EventBuffData : public UnitData {
public:
    EventBuffData();
    static EventBuffData* get() { return typed<EventBuffData>(Type::EventBuffData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    TEventBuffData* ofDay(int weekday) const {
        return rows_.find(&TEventBuffData::ExcuteDay, weekday);
    }

private:
    Rows<TEventBuffData> rows_;
};

}  // namespace DB
