#pragma once

#include <map>

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// The play through the stages: in sections of up to ten, each begun and ended with the server,
// which says what every stage holds. Besides, what walks in a stage, from the content.
//
//   DB::StageModeData::get()->requestPlay([this](DB::StageModeData::Stages stages) { ... });
//   DB::StageModeData::get()->loadMob(DB::StageModeData::Mob::Elite, zone, stage, [](auto& mob) {
//       const BigInteger health = mob.at("MobHP").asString(); ...
class StageModeData : public UnitData {
public:
    StageModeData();
    static StageModeData* get() { return typed<StageModeData>(Type::StageModeData); }
    bool init(TSqliteConnection*) override;
    void clear() override;
    void reset() override { clear(); }

    bool isSectionCleared() const;
    // `done` gets the section's stages, to count their keys on; none when the server refused.
    using Stages = std::vector<TStagePlayData>;
    using Sections = std::function<void(Stages)>;
    void requestPlay(Sections done);  // resumes, or begins
    void beginPlay(Sections done);
    void loadSections(Sections done);
    // One of this stage's keys has fallen: it doesn't fall again when the player comes back from a
    // side battle.
    void takeKey(int stage) { ++fallenKeys_[stage]; }
    void endPlay(std::function<void()> done);
    void endZone(std::function<void()> done);  // it is won
    // Those that were won while the server began no plays. `done` comes when it has heard of them,
    // or still has trouble.
    void tellWonZones(std::function<void()> done);
    // Of a play that is cut short where it stands; told with the next reports.
    void writeEnd();
    // Coins and keys that no play has brought, and a lost zone's new beginning: a play that begins
    // and ends where the player stands tells of them.
    void reportEarned(std::function<void()> done);
    const TUserPlayData& play() const { return *play_; }

    // What walks in a stage: "Id", "MobAT", "MobDT", "MobDDR", "MobAS", "KeyRate" as numbers,
    // "MobHP", "MobAD", "CoinDrop" as text; of common monsters also "Quantity" and "MobType".
    enum class Mob { Normal, Elite, Boss };
    static void loadMob(Mob kind, int zone, int stage, ValueMapHandler done);
    static void loadMobs(int zone, int stage, ValueMapVectorHaldler done);  // common and elite ones
    static void loadLastStage(ValueMapHandler done);                        // {"Zone", "Stage"}
    static void saveLastStage(int zone, int stage, std::function<void()> done);

    int getZoneNum(int zoneId) const;
    int getZoneID(int zoneNumber) const;
    void initPlayZoneNum();
    void saveClearZone(int zoneId, std::function<void()> done);

private:
    void setUserStagePlaySection();
    void begin(std::shared_ptr<TUserPlayData> play, std::function<void(int code)> done);
    void beginSection(Sections done);
    void beginWhereServerSays(Sections done);
    bool prepareEnd();
    void hand(const Sections& done) const;
    int syncZones(const JsonValue& list);

    std::shared_ptr<TUserPlayData> play_ = std::make_shared<TUserPlayData>();
    std::map<int, int> fallenKeys_;  // of the section under way, by stage
    // Who got a section's stages by name uses them until he has got the next ones.
    Stages lent_, lentBefore_;
};

}  // namespace DB
