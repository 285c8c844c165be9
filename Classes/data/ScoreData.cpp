/*
 * Keeps the score rows in memory and copies their changes to tb_score in batches. A change marks
 * its category in unsaved_ and starts a write if none is running. saveScoreData() takes the marked
 * rows and the waiting callbacks along; its completion puts failed categories back and starts
 * another batch for what changed meanwhile. init() has to come first, since a change finds only
 * rows that were loaded.
 */
#include "data/ScoreData.h"

#include <optional>
#include <utility>

#include "data/Query.h"
#include "data/ValueHelper.h"

namespace DB {

namespace {

std::function<bool()> closingTest;

const Columns<TScoreData>& columns() {
    static const Columns<TScoreData> all{{"ItemCategory", &TScoreData::ItemCategory},
                                         {"StrVar", &TScoreData::StrVar},
                                         {"IntVar", &TScoreData::IntVar},
                                         {"Flag", &TScoreData::Flag},
                                         {"RealVar", &TScoreData::RealVar}};
    return all;
}

}  // namespace

void ScoreData::setClosingTest(std::function<bool()> isClosing) {
    closingTest = std::move(isClosing);
}

ScoreData::ScoreData() {
    getByMap<TScoreData>("GetScoreData", [this](const engine::ValueMap& wanted) -> TScoreData* {
        const auto row = rows_.find(ValueHelper::toStr(wanted, "ItemCategory"));
        // The pointer stays valid: an unordered_map does not move its elements when it grows, and
        // no row is erased here.
        return row == rows_.end() ? nullptr : &row->second;
    });
    setByMap("SetScoreData",
             [this](const engine::ValueMap& change) { return setScoreData(change, nullptr); });
    callbackByMap("SetScoreData", [this](const engine::ValueMap& change, const Done& done) {
        setScoreData(change, done);
    });
}

bool ScoreData::init(TSqliteConnection* connections) {
    // What is in memory already is newer: its last change may still wait to be written.
    for (TScoreData& row : load(connections->user, "SELECT * FROM tb_score", columns()))
        rows_.try_emplace(row.ItemCategory, row);
    return true;
}

int ScoreData::setScoreData(const engine::ValueMap& change, const VoidPointHandler& callback) {
    const auto row = rows_.find(ValueHelper::tryGetStr(change, "ItemCategory", ""));
    if (row == rows_.end()) return 0;
    // Only the lowest byte counts, so 256 gives false and 255 true. A key that the change leaves
    // out sets its field back to the default rather than keeping the old value.
    row->second.Flag = ValueHelper::tryGetInt(change, "Flag", 0) & 0xff;
    row->second.IntVar = ValueHelper::tryGetInt(change, "IntVar", 0);
    row->second.StrVar = ValueHelper::tryGetStr(change, "StrVar", "0");
    row->second.RealVar = ValueHelper::tryGetDouble(change, "RealVar", 0.0);
    if (closingTest && closingTest()) return 0;
    unsaved_.insert(row->first);
    if (callback) waiting_.push_back(callback);
    // During a write the change just stays marked, and the completion below picks it up.
    if (writing_ == 0) saveScoreData();
    return 0;
}

void ScoreData::saveScoreData() {
    if (unsaved_.empty()) return;
    // A count, not a flag, because a direct call may start a second write while the first still
    // runs.
    ++writing_;
    std::vector<TScoreData> changed;
    // Emptying the set here lets changes made during the write be marked anew.
    for (const std::string& category : std::exchange(unsaved_, {}))
        changed.push_back(rows_.at(category));
    using Failed = std::vector<std::string>;
    // An empty optional means that the work never finished, whereas an empty list means that every
    // row was written.
    inBackground<std::optional<Failed>>(
        [changed](const OpenDatabases& open) {
            Failed failed;
            for (const TScoreData& row : changed)
                if (!Query(open.user(),
                           "REPLACE INTO main.tb_score(ItemCategory, IntVar, RealVar, StrVar, "
                           "Flag, Etc) VALUES(?, ?, ?, ?, ?, ?)",
                           {row.ItemCategory, int64_t{row.IntVar}, row.RealVar, row.StrVar,
                            int64_t{row.Flag}, row.ItemCategory})
                         .run())
                    failed.push_back(row.ItemCategory);
            return failed;
        },
        [this, changed, told = std::exchange(waiting_, {})](std::optional<Failed> failed) {
            --writing_;
            // Asked before the failed categories return. Otherwise a full storage would make each
            // failed write start the next one at once, without end.
            const bool hasChanged = !unsaved_.empty();
            if (failed) {
                unsaved_.insert(failed->begin(), failed->end());
            } else {  // the database could not be opened
                for (const TScoreData& row : changed) unsaved_.insert(row.ItemCategory);
            }
            if (hasChanged && writing_ == 0) saveScoreData();
            // Called last, when the marks are settled, and with nullptr whether or not the rows
            // were written.
            for (const VoidPointHandler& callback : told) callback(nullptr);
        });
}

}  // namespace DB
