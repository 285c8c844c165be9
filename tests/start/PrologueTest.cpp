#include "app/Ids.h"
#include "app/TransferScene.h"
#include "start/PrologueScene.h"
#include "support/TestPhone.h"
#include "tables/Content.h"
#include "tables/SceneCartoonData.h"

namespace {

class Prologue : public Content {};

// A content set may come without it, or without its pictures.
TEST_F(Prologue, LeadsOnToTheStageWhenThereIsNothingToShow) {
    const TestPhone phone;
    TransferScene::setMaker(SceneType::Stage, [] {
        engine::Scene* stage = engine::Scene::create();
        stage->setName("stage");
        return stage;
    });
    DB::TSceneCartoonData& tale = *DB::SceneCartoonData::get()->ofTutorial(1);
    for (int missing = 0; missing < 2; ++missing) {
        if (missing == 0)
            tale.Cartoon = "res/local/spine/nowhere/";
        else
            tale.TutorialID = 0;
        engine::Director::instance().replaceScene(PrologueScene::createScene());
        phone.frames(30);
        EXPECT_EQ(engine::Director::instance().runningScene()->name(), "prologue");
        phone.frames(60);
        EXPECT_EQ(engine::Director::instance().runningScene()->name(), "stage");
    }
}

}  // namespace
