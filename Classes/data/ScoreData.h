#pragma once

#include <functional>
#include <set>
#include <unordered_map>

#include "data/UnitData.h"

namespace DB {

// One running value of the player, under an item category: a currency's count, the current stage or
// zone.
struct TScoreData {
    std::string ItemCategory;
    std::string StrVar;
    int IntVar = 0;
    bool Flag = false;
    double RealVar = 0;
};

// The running values that the device keeps, in memory and in the user database. A change counts at
// once and is written in the background, together with what changed meanwhile. What could not be
// written, since the storage is full, is written with the next change or when the app is put away.
// Categories without a row cannot be written.
class ScoreData : public UnitData {
public:
    ScoreData();
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    // Writes what is not written yet, also while an earlier write is under way.
    void saveScoreData();

    // Writes nothing any more once this says true; the application's state names it at launch.
    static void setClosingTest(std::function<bool()> isClosing);

private:
    int setScoreData(const engine::ValueMap& change, const VoidPointHandler& callback);

    std::unordered_map<std::string, TScoreData> rows_;
    std::set<std::string> unsaved_;          // categories
    std::vector<VoidPointHandler> waiting_;  // for the next write
    int writing_ = 0;
};

}  // namespace DB
