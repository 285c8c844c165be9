#include "start/LoginScene.h"

#include "app/AtlasComponent.h"
#include "app/AtlasManager.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "app/TransferScene.h"
#include "engine/actions/Action.h"
#include "engine/draw/Textures.h"
#include "start/AppSplashComponent.h"
#include "start/CompanyLogoComponent.h"
#include "start/LanguageComponent.h"
#include "start/LoginComponent.h"
#include "start/TermsComponent.h"
#include "ui/SceneHudManager.h"
#include "ui/UIManager.h"

namespace {

template <class Step>
void addStep(LoginScene* scene, const char* name) {
    Step* step = engine::create<Step>();
    step->setName(name);
    step->setDelegate(scene);
    scene->addComponent(step);
}

}  // namespace

engine::Scene* LoginScene::createScene() {
    return engine::create<LoginScene>();
}

bool LoginScene::init() {
    if (!Scene::init()) return false;
    setName("login");
    SpineManager::getInstance()->initalize();
    SceneHudManager::getInstance()->initalize();
    UIManager::getInstance()->initalize();
    AtlasManager::getInstance()->clearResource();
    engine::FrameCache::instance().removeUnused();
    engine::TextureCache::instance().removeUnused();
    setModule();
    return true;
}

void LoginScene::setModule() {
    AtlasComponent::of(this);
}

void LoginScene::onEnter() {
    Scene::onEnter();
    // For the back key's question whether to quit.
    auto* screen = engine::Layer::create();
    screen->setSize(size());
    addChild(screen, 1);
    SceneHudManager::getInstance()->setupHud(screen);
    setup();
}

void LoginScene::nextStep(SceneStep step) {
    switch (step) {
        case Language:
            return addStep<LanguageComponent>(this, "LanguageComponent");
        case CompanyLogo:
            return addStep<CompanyLogoComponent>(this, "CompanyLogoComponent");
        case Splash:
            return addStep<AppSplashComponent>(this, "AppSplashComponent");
        case Login:
            return addStep<LoginComponent>(this, "LoginComponent");
        case Terms:
            return addStep<TermsComponent>(this, "TermsComponent");
        case GoOn:
        case GoOnToo:
            return gotoScene();
        case Quit:
            return closeApplication();
    }
}

void LoginScene::gotoScene() {
    runAction(engine::actions::sequence(
        {engine::actions::delay(3), engine::actions::call([] {
             const bool isOpen = GameController::getInstance()->getConnectionState() <= 0;
             TransferScene::handOver(isOpen ? SceneType::DataInit : SceneType::Maintenance);
         })}));
}

void LoginScene::closeApplication() {
    GameController::getInstance()->closeApplication();
}
