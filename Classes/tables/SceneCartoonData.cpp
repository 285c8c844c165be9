/*
 * Loads the picture stories from the game database, finds the one that belongs to a tutorial, and
 * tells whether one is due where the player stands. init fills rows_, and the lookups read from it
 * without changing it.
 */
#include "tables/SceneCartoonData.h"

#include "app/PlayDataManager.h"

namespace DB {

SceneCartoonData::SceneCartoonData() {
    getByMap<TSceneCartoonData>("GetCartoonData", [this](const engine::ValueMap& wanted) {
        return ofTutorial(need(wanted, "TutorialID"));
    });
    list("GetCartoonList", [this] { return cartoons(); });
    predicate("CheckOpenCartoon", [this](const engine::ValueMap&) { return isOneDue(); });
}

bool SceneCartoonData::init(TSqliteConnection* connections) {
    static const Columns<TSceneCartoonData> kColumns{
        {"Id", &TSceneCartoonData::Id},
        {"TutorialID", &TSceneCartoonData::TutorialID},
        {"Zone", &TSceneCartoonData::Zone},
        {"Stage", &TSceneCartoonData::Stage},
        {"Cartoon", &TSceneCartoonData::Cartoon},
        {"CartoonText", &TSceneCartoonData::CartoonText},
        {"Description", &TSceneCartoonData::Description}};
    rows_.read(connections->game, "SELECT * FROM tb_scene_cartoon ORDER BY Id ASC", kColumns);
    return true;
}

bool SceneCartoonData::isOneDue() const {
    const PlayDataManager& play = *PlayDataManager::getInstance();
    // Zone and stage must both match exactly: a story for zone 2, stage 10 is due at a last stage
    // of 10, but no longer at 11.
    for (const TSceneCartoonData& cartoon : rows_)
        if (cartoon.Zone == play.getCurrentZone() && cartoon.Stage == play.getLastStage())
            return true;
    return false;
}

}  // namespace DB
