#pragma once

#include "data/Rows.h"

namespace DB {

struct TJourneyInfoData {
    int Id = 0, Zone = 0, TotalExp = 0;
    int HeroID = 0;       // who is away
    int PlayResult = -1;  // 1 = over
    std::string Icon, Name;
    int64_t PlayID = 0;
    int StartTime = 0, ReqTime = 0;
};
struct TJourneyLevelData {
    int Id = 0, JourneyID = 0, PlayType = 0, TotalExp = 0, ReqTime = 0, HeroLv = 0, DropCode = 0;
};
struct TJourneyUserData {
    int Exp = 0, IcmpCount = 0, IcmpCountMax = 0;
};

// Sends a hero away for a while.
class JourneyData : public UnitData {
public:
    JourneyData();
    static JourneyData* get() { return typed<JourneyData>(Type::JourneyData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const std::vector<TJourneyInfoData*>& journeys() const { return journeys_.list(); }
    const std::vector<TJourneyLevelData*>& levels() const { return levels_.list(); }
    const TJourneyUserData& user() const { return user_; }
    // The server's reply changes the journey and the hero who is away.
    bool begin(int level, int hero) const;  // false for an unknown level
    static void end(int64_t play, const std::string& coins);
    static void endAtOnce(int64_t play, const std::string& coins);

private:
    int syncPlay(const JsonValue& play);
    TJourneyInfoData* take(const JsonValue& play);

    Rows<TJourneyInfoData> journeys_;
    Rows<TJourneyLevelData> levels_;
    TJourneyUserData user_;
};

}  // namespace DB
