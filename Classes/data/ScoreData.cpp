#include "data/ScoreData.h"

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
    row->second.Flag = ValueHelper::tryGetInt(change, "Flag", 0) & 0xff;
    row->second.IntVar = ValueHelper::tryGetInt(change, "IntVar", 0);
    row->second.StrVar = ValueHelper::tryGetStr(change, "StrVar", "0");
    row->second.RealVar = ValueHelper::tryGetDouble(change, "RealVar", 0.0);
    saveScoreData(change, callback);
    return 0;
}

void ScoreData::saveScoreData(const engine::ValueMap& change, const VoidPointHandler& callback) {
    if (closingTest && closingTest()) return;
    inBackground<bool>(
        [change](const OpenDatabases& open) {
            const std::string category = ValueHelper::tryGetStr(change, "ItemCategory", "");
            return Query(open.user(),
                         "REPLACE INTO main.tb_score(ItemCategory, IntVar, RealVar, StrVar, Flag, "
                         "Etc) "
                         "VALUES(?, ?, ?, ?, ?, ?)",
                         {category, int64_t{ValueHelper::tryGetInt(change, "IntVar", 0)},
                          ValueHelper::tryGetDouble(change, "RealVar", 0.0),
                          ValueHelper::tryGetStr(change, "StrVar", "0"),
                          int64_t{ValueHelper::tryGetInt(change, "Flag", 0)}, category})
                .run();
        },
        [callback](bool) {
            if (callback) callback(nullptr);
        });
}

}  // namespace DB
