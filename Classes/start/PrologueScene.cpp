#include "start/PrologueScene.h"

#include <climits>

#include "app/Constants.h"
#include "app/TransferScene.h"
#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "platform/LogManager.h"
#include "tables/SceneCartoonData.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"
#include "ui/StillCutLayer.h"

namespace actions = engine::actions;

namespace {

constexpr int kPrologue = 1;  // the tutorial that its tale belongs to

}  // namespace

bool PrologueScene::init() {
    if (!Scene::init()) return false;
    setName("prologue");
    runAction(
        actions::sequence({actions::delay(1), actions::call([this] { initPrologueScene(); })}));
    return true;
}

void PrologueScene::initPrologueScene() {
    External::Firebase::Analytics::logEvent("app_first_login");
    loadIntroAnimation();
}

void PrologueScene::loadIntroAnimation() {
    auto* screen = engine::Layer::create();
    anchorInMiddle(screen);
    screen->setSize(DESIGN_SIZE);
    screen->setPosition(VisibleRect::center());
    addChild(screen, INT_MAX - 2);  // under our tools, which lie under the indicator
    SceneHudManager::getInstance()->initalize();
    SceneHudManager::getInstance()->setupHud(screen);
    showStillcut();
}

void PrologueScene::showStillcut() {
    const DB::TSceneCartoonData* const tale = DB::SceneCartoonData::get()->ofTutorial(kPrologue);
    StillCutLayer* const player = tale ? StillCutLayer::create(*tale) : nullptr;
    if (!player) return gotoNextScene();
    player->setCallbackHandler(gotoNextScene);
    player->openOnHud();
}

void PrologueScene::gotoNextScene() {
    TransferScene::handOver(SceneType::Stage);
}
