#include "start/InitalizeDataScene.h"

#include "app/AtlasComponent.h"
#include "app/AtlasManager.h"
#include "app/FileLogger.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "app/TimeManager.h"
#include "app/TransferScene.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "engine/draw/Textures.h"
#include "net/RegionSelector.h"
#include "platform/DeviceInfo.h"
#include "platform/LogManager.h"
#include "start/AppSplashComponent.h"
#include "start/LoadGameData.h"
#include "start/LoadUserData.h"
#include "ui/LoadingLayer.h"
#include "ui/ScreenFrame.h"

namespace {

constexpr char kGameData[] = "GameDataComponent", kUserData[] = "UserDataComponent";

std::function<void(InitCompleteDelegate*)>& noticeStep() {
    static std::function<void(InitCompleteDelegate*)> step;
    return step;
}

}  // namespace

engine::Scene* InitalizeDataScene::createScene() {
    return engine::create<InitalizeDataScene>();
}

void InitalizeDataScene::setNoticeStep(std::function<void(InitCompleteDelegate*)> step) {
    noticeStep() = std::move(step);
}

bool InitalizeDataScene::init() {
    if (!Scene::init()) return false;
    setName("data");
    AtlasManager::getInstance()->clearResource();
    engine::FrameCache::instance().removeUnused();
    engine::TextureCache::instance().removeUnused();
    // The loading picture shows in two seconds: time enough to read it.
    AtlasComponent::of(this)->addAtlas(LoadingLayer::kSheet);
    return true;
}

void InitalizeDataScene::onEnter() {
    Scene::onEnter();
    // Until then the splash picture stays.
    splash_ = engine::Node::create();
    splash_->setSize(size());
    addChild(splash_);
    AppSplashComponent::show(splash_);
    runAction(engine::actions::sequence({engine::actions::delay(2), engine::actions::call([this] {
                                             setup();
                                             setComponent();
                                             startInitData();
                                         })}));
}

void InitalizeDataScene::setup() {
    checkInternetConnection();
    asyncTimeStamp();
    createLayout();
}

void InitalizeDataScene::checkInternetConnection() {
    FileLogger* log = FileLogger::getInstance();
    const bool isOnline = Connectivity::isConnectedToInternet();
    if (isOnline) log->writeLog("> Internet is connected.");
    log->writeLog("> Fast mode is %d", Connectivity::isConnectionTypeFast());
    log->writeLog("> Mobile mode is %d", Connectivity::isConnectionTypeMobile());
    if (!isOnline) endStart("Error checking internet connection!");
}

void InitalizeDataScene::asyncTimeStamp() {
    TimeManager::getInstance()->asyncTimeStamp();
}

void InitalizeDataScene::createLayout() {
    createScreenFrame();
    createLoadingLayer();
    splash_->removeFromParent();
}

void InitalizeDataScene::createScreenFrame() {
    ScreenFrame::addTo(this);
}

void InitalizeDataScene::createLoadingLayer() {
    loadingLayer_ = LoadingLayer::create();
    addChild(loadingLayer_);
}

void InitalizeDataScene::setComponent() {
    auto* gameData = LoadGameData::create();
    gameData->setName(kGameData);
    gameData->setDelegate(this);
    gameData->setLoadingLayer(loadingLayer_);
    addComponent(gameData);

    auto* userData = LoadUserData::create();
    userData->setName(kUserData);
    userData->setDelegate(this);
    addComponent(userData);

    auto* region = ::component::RegionSelector::create();
    region->setName(component_name::kRegionSelector);
    addComponent(region);
}

void InitalizeDataScene::startInitData() {
    External::Firebase::Analytics::logEvent("app_data_loading");
    complete(GameData);
}

void InitalizeDataScene::complete(InitStep step) {
    switch (step) {
        case GameData:
            return component<LoadGameData>(kGameData)->load();
        case UserData:
            return component<LoadUserData>(kUserData)->load();
        case Notices:
            if (noticeStep())
                noticeStep()(this);
            else
                complete(Finish);
            return;
        case Finish:
            return finishInitData();
    }
}

void InitalizeDataScene::gotoNextScene() {
    // The server may have called for the maintenance scene with the last reply.
    if (engine::Director::instance().isReplacementPending()) return;
    // The stage begins behind the same picture, which needn't be read again then.
    AtlasManager::getInstance()->addAtlas(LoadingLayer::kSheet);
    engine::Scheduler::instance().postAfter(
        2, [] { AtlasManager::getInstance()->removeAtlas(LoadingLayer::kSheet); });
    TransferScene::handOver(GameController::getInstance()->getPlayPrologue() ? SceneType::Prologue
                                                                             : SceneType::Stage);
}
