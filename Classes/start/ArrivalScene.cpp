#include "start/ArrivalScene.h"

#include <climits>

#include "app/AtlasComponent.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "notices/EmergencyComponent.h"
#include "notices/NoticeUIManager.h"
#include "tables/UserServiceData.h"
#include "ui/ErrorPopups.h"
#include "ui/Gestures.h"
#include "ui/Labels.h"
#include "ui/LoadingLayer.h"
#include "ui/SceneHudManager.h"
#include "ui/ScreenFrame.h"
#include "ui/SimpleNotification.h"
#include "ui/SpineDoor.h"
#include "ui/UIManager.h"
#include "ui/UISimpleLoading.h"

namespace actions = engine::actions;

engine::Scene* ArrivalScene::createScene() {
    return engine::create<ArrivalScene>();
}

bool ArrivalScene::init() {
    if (!Scene::init()) return false;
    setName("stage");
    AtlasComponent* pictures = AtlasComponent::of(this);
    pictures->addAtlas("res/dev/ui/common/sheet_common_base.plist");
    pictures->addAtlas("res/dev/ui/common/sheet_common_icon.plist");
    return true;
}

void ArrivalScene::onEnter() {
    Scene::onEnter();
    createHudScreen();
    createStage();
    showPlayer();
    SimpleNotification::getInstance()->showSingedState(this);
    ScreenFrame::addTo(this);
    auto* errors = ErrorMessageListener::create();
    errors->setName(component_name::kErrorMessageListener);
    addComponent(errors);
    addComponent(EmergencyComponent::create());
    NoticeUIManager::getInstance()->addEventListener();
    GameController::getInstance()->setPlayModeType(PlayModeType::Stage);
    GameController::getInstance()->resetPlayState();
    runAction(actions::sequence({
        actions::delay(1),
        actions::call([] {
            auto* maker = PopupMaker::create();
            maker->setName(node_name::kPopupMaker);
            SceneHudManager::getInstance()->addHud(maker, SceneHudManager::Popup);
            events::post(events::closeLoading);
            events::post(events::doorAnimation,
                         {{"Animation", "teleport_open"}, {"Audio", "SE.Scene.Door.TeleportOpen"}});
        }),
    }));
}

void ArrivalScene::createHudScreen() {
    screen_ = engine::Layer::create();
    screen_->setSize(DESIGN_SIZE);
    anchorInMiddle(screen_);
    screen_->setPosition(VisibleRect::center());
    addChild(screen_);
    SceneHudManager::getInstance()->initalize();
    SceneHudManager::getInstance()->setupHud(screen_);
}

void ArrivalScene::createStage() {
    SceneHudManager* hud = SceneHudManager::getInstance();
    const auto add = [&](engine::Layer* layer, const char* name, SceneHudManager::DepthType depth) {
        layer->setName(name);
        layer->setSize(screen_->size());
        anchorInMiddle(layer);
        layer->setPosition(middleOf(screen_));
        hud->addHud(layer, depth);
    };
    add(LoadingLayer::create(), node_name::kLoadingLayer, SceneHudManager::Transition);
    add(SpineDoor::create(), node_name::kSpineDoor, SceneHudManager::Transition);
    add(GestureEventLayer::create(), node_name::kGestureEventLayer, SceneHudManager::Hud);

    auto* loading = UISimpleLoading::create();
    anchorInMiddle(loading);
    loading->setPosition(VisibleRect::center());
    addChild(loading, INT_MAX, node_name::kSimpleLoading);
    UIManager::getInstance()->addLoadingLayer();
}

void ArrivalScene::showPlayer() {
    const engine::Size size = screen_->size();
    auto* ground = engine::ColorLayer::create({38, 50, 84}, size);
    SceneHudManager::getInstance()->addChild(ground, SceneHudManager::Background);

    name_ = makeLabel("", 44);
    name_->setName("player.name");
    name_->setPosition({size.width / 2, size.height * 0.62f});
    screen_->addChild(name_, SceneHudManager::Hud);
    for (int i = 0; i < 4; ++i) {
        const float y = size.height * 0.52f - 64.0f * static_cast<float>(i);
        auto* icon = engine::Sprite::createWithFrame(
            GameController::getPropertyIcon(property::kCoin + i, false));
        icon->setPosition({size.width * 0.4f, y});
        screen_->addChild(icon, SceneHudManager::Hud);
        currencies_[i] = makeLabel("", 32);
        currencies_[i]->setName("currency." + std::to_string(property::kCoin + i));
        currencies_[i]->setAnchor({0, 0.5f});
        currencies_[i]->setPosition({size.width * 0.47f, y});
        screen_->addChild(currencies_[i], SceneHudManager::Hud);
    }
    refresh();
    for (const auto& event : {events::updateCoin, events::updateGem, events::updateKey,
                              events::updateStone, events::updateAllProperty})
        events::hear(event, this, [this] { refresh(); });
}

void ArrivalScene::refresh() {
    const GameController& game = *GameController::getInstance();
    const DB::TUserInfoData& user = DB::UserServiceData::get()->user();
    name_->setText(user.Nickname.empty() ? user.KeyID : user.Nickname);
    for (int i = 0; i < 4; ++i)
        currencies_[i]->setText(game.getPropertyToBigInt(property::kCoin + i).to_currency());
}
