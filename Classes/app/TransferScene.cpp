#include "app/TransferScene.h"

#include <map>

#include "app/GameController.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/base/Random.h"

namespace {

std::map<SceneType, std::function<engine::Scene*()>>& makers() {
    static std::map<SceneType, std::function<engine::Scene*()>> scenes;
    return scenes;
}

}  // namespace

void TransferScene::setMaker(SceneType type, std::function<engine::Scene*()> maker) {
    makers()[type] = std::move(maker);
}

engine::Scene* TransferScene::createScene() {
    return engine::create<TransferScene>();
}

void TransferScene::handOver(SceneType next) {
    GameController::getInstance()->setSceneType(next);
    engine::Director::instance().replaceScene(createScene());
}

bool TransferScene::init() {
    if (!Scene::init()) return false;
    engine::random::seedRand(static_cast<uint32_t>(engine::clock::epochSeconds()));
    return true;
}

void TransferScene::onEnter() {
    Scene::onEnter();
    setup();
    runNextScene();
}

void TransferScene::onExit() {
    if (!GameController::getInstance()->isClosing()) Scene::onExit();
}

void TransferScene::runNextScene() {
    const auto maker = makers().find(GameController::getInstance()->getSceneType());
    engine::Scene* next = maker == makers().end() ? nullptr : maker->second();
    engine::Director::instance().replaceScene(next ? next : engine::Scene::create());
}
