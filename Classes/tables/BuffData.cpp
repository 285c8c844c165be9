/*
 * Loads buffs and weekday bonuses from the game database and answers lookups for them by name.
 * Buff rows take a second path as well: init hands them to the StatController, where a row becomes
 * a container under the buff's Id, filled from the stat group that the row names. Event buffs stay
 * plain rows, found by weekday. Until init has read the tables, the lookups registered in the
 * constructors have no rows to search.
 */
#include "tables/BuffData.h"

#include "stats/StatController.h"

namespace DB {

BuffData::BuffData() {
    getByValue<TBuffData>("BuffData", [this](int id) { return buff(id); });
    listByMap("BuffList",
              [this](const engine::ValueMap& wanted) { return ofType(need(wanted, "Type")); });
    // The server's buffs are taken note of, and nothing is kept.
    sync("SyncUserData", [](const JsonValue&) { return 0; });
    sync("SyncSystemData", [](const JsonValue&) { return 0; });
}

bool BuffData::init(TSqliteConnection* connections) {
    static const Columns<TBuffData> kColumns{{"Id", &TBuffData::Id},
                                             {"Type", &TBuffData::Type},
                                             {"Targets", &TBuffData::Targets},
                                             {"TimeLeft", &TBuffData::TimeLeft},
                                             {"StatGroupGrouping", &TBuffData::StatGroupGrouping},
                                             {"BuffName", &TBuffData::BuffName},
                                             {"Icon", &TBuffData::Icon},
                                             {"StatIcon", &TBuffData::StatIcon},
                                             {"SkillBuffIcon", &TBuffData::SkillBuffIcon},
                                             {"DetailsText", &TBuffData::DetailsText}};
    // Containers are registered only after a read that gave true. On false, init leaves the
    // StatController alone and still reports success.
    if (!buffs_.read(connections->game, "SELECT * FROM tb_buff", kColumns)) return true;
    StatController& stats = *StatController::getInstance();
    for (const TBuffData& buff : buffs_) {
        // The buff's Id is the key of the container and of the stat data added below, so a buff's
        // Id is enough to reach its stats.
        StatContainer* container = stats.addStatContainer(buff.Id);
        // Only Type 1 counts as outside. Type 2, like other values, gets container type 0.
        container->setContainerType(buff.Type == 1 ? StatContainer::kOutside : 0);
        container->setTargets(buff.Targets);
        container->setName("buff");
        stats.addStatData(buff.Id, buff.StatGroupGrouping);
    }
    return true;
}

EventBuffData::EventBuffData() {
    getByMap<TEventBuffData>("GetEventBuffData", [this](const engine::ValueMap& wanted) {
        // One row answers for a day, with 0 for Sunday as in ofDay().
        return ofDay(need(wanted, "ExcuteDay"));
    });
}

bool EventBuffData::init(TSqliteConnection* connections) {
    static const Columns<TEventBuffData> kColumns{{"Id", &TEventBuffData::Id},
                                                  {"BuffID", &TEventBuffData::BuffID},
                                                  {"BuffBuildUp", &TEventBuffData::BuffBuildUp},
                                                  {"ExcuteDay", &TEventBuffData::ExcuteDay},
                                                  {"Icon", &TEventBuffData::Icon},
                                                  {"TitleText", &TEventBuffData::TitleText},
                                                  {"DetailsText", &TEventBuffData::DetailsText},
                                                  {"NameKR", &TEventBuffData::NameKR}};
    rows_.read(connections->game, "SELECT * FROM tb_event_buff ORDER BY Id ASC", kColumns);
    return true;
}

}  // namespace DB
