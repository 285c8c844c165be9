#pragma once

#include "data/Rows.h"

namespace DB {

// A story told in pictures, with the stage that unlocks it.
struct TSceneCartoonData {
    int Id = 0, TutorialID = 0, Zone = 0, Stage = 0;
    std::string Cartoon;      // the folder of its skeleton
    std::string CartoonText;  // path of its captions, with %s for the language
    std::string Description;
};

class SceneCartoonData : public UnitData {
public:
    SceneCartoonData();
    static SceneCartoonData* get() { return typed<SceneCartoonData>(Type::SceneCartoonData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const std::vector<TSceneCartoonData*>& cartoons() const { return rows_.list(); }
    TSceneCartoonData* ofTutorial(int id) const {
        return rows_.find(&TSceneCartoonData::TutorialID, id);
    }
    bool isOneDue() const;  // where the player has just come

private:
    Rows<TSceneCartoonData> rows_;
};

}  // namespace DB
