#pragma once

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// The play through the stages: in sections of up to ten, each begun and ended with the server,
// which says what every stage holds. Besides, what walks in a stage, from the content.
class StageModeData : public UnitData {
public:
    StageModeData();
    static StageModeData* get() { return typed<StageModeData>(Type::StageModeData); }
    bool init(TSqliteConnection*) override;
    void clear() override;
    void reset() override { clear(); }

    bool isSectionCleared() const;
    // `done` gets the section's stages; none when the server refused.
    using Sections = std::function<void(std::vector<void*>&)>;
    void requestPlay(const engine::ValueMap& parameters, Sections done);  // resumes, or begins
    void beginPlay(const engine::ValueMap& parameters, Sections done);
    void loadSections(const engine::ValueMap& parameters, Sections done);
    void endPlay(std::function<void()> done);
    // The end is told with the next reports.
    void writeEnd();
    // Coins and keys that no play has brought: one that begins and ends where the player stands
    // tells of them.
    void reportEarned(std::function<void()> done);
    const TUserPlayData& play() const { return *play_; }

    int getZoneNum(int zoneId) const;
    int getZoneID(int zoneNumber) const;
    void initPlayZoneNum();
    void saveClearZone(const engine::ValueMap& zone, std::function<void(void*)> done);

private:
    void setUserStagePlaySection();
    void beginSection(const engine::ValueMap& parameters, Sections done);
    bool prepareEnd();
    void hand(const Sections& done);
    int syncZones(const JsonValue& list);

    std::shared_ptr<TUserPlayData> play_ = std::make_shared<TUserPlayData>();
    // Who plays a section holds its stages, and counts their keys, until he has got the next ones.
    std::vector<TStagePlayData> handed_, handedBefore_;
};

}  // namespace DB
