#include "play/StageScene.h"

#include <climits>

#include "app/AtlasComponent.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "app/TimeManager.h"
#include "battle/Drops.h"
#include "battle/GameObjectPoolMaker.h"
#include "battle/PositionManager.h"
#include "battle/SceneBackground.h"
#include "battle/StageShake.h"
#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Random.h"
#include "engine/draw/Shapes.h"
#include "engine/ui/Widgets.h"
#include "notices/EmergencyComponent.h"
#include "notices/NoticeUIManager.h"
#include "platform/LogManager.h"
#include "play/BackgroundProcess.h"
#include "play/EcoModeController.h"
#include "play/PlayMode.h"
#include "play/StartContentComponent.h"
#include "skills/BuffController.h"
#include "skills/StageTouch.h"
#include "ui/ErrorPopups.h"
#include "ui/Gestures.h"
#include "ui/Labels.h"
#include "ui/LoadingLayer.h"
#include "ui/PlayParts.h"
#include "ui/SceneHudManager.h"
#include "ui/ScreenEffects.h"
#include "ui/ScreenFrame.h"
#include "ui/SpineDoor.h"
#include "ui/UIManager.h"
#include "ui/UISimpleLoading.h"

namespace actions = engine::actions;

namespace {

// What the whole battle uses, loaded once for all its parts.
constexpr const char* kSheets[] = {"res/dev/ui/common/sheet_common_base.plist",
                                   "res/dev/ui/common/sheet_common_icon.plist",
                                   "res/dev/ui/common/sheet_common_button.plist"};

void addLayer(engine::Node* layer, const char* name, SceneHudManager::DepthType depth) {
    SceneHudManager* const huds = SceneHudManager::getInstance();
    const engine::Size size = huds->getPlayGameHudSize();
    layer->setName(name);
    anchorInMiddle(layer);
    layer->setSize(size);
    layer->setPosition(size.width / 2, size.height / 2);
    huds->addHud(layer, depth);
}

}  // namespace

bool StageScene::init() {
    if (!Scene::init()) return false;
    setName("stage");
    for (const char* sheet : kSheets) AtlasComponent::of(this)->addAtlas(sheet);
    return true;
}

void StageScene::onEnter() {
    Scene::onEnter();
    if (screen_) return;
    engine::Director::instance().setFrameInterval(0.02f);
    compose();
    runAction(actions::sequence({actions::delay(1), actions::call([this] { addStage(); })}));
    External::Firebase::Analytics::logEvent("app_play_begin");
}

void StageScene::compose() {
    auto* errors = ErrorMessageListener::create();
    errors->setName(component_name::kErrorMessageListener);
    addComponent(errors);
    auto* background = BackgroundProcess::create();
    background->setName(component_name::kBackgroundProcess);
    addComponent(background);
    ScreenFrame::addTo(this);
    auto* loading = UISimpleLoading::create();
    anchorInMiddle(loading);
    loading->setPosition(VisibleRect::center());
    addChild(loading, INT_MAX, node_name::kSimpleLoading);

    screen_ = engine::Layer::create();
    anchorInMiddle(screen_);
    screen_->setSize(DESIGN_SIZE);
    screen_->setPosition(VisibleRect::center());
    addChild(screen_);
    SceneHudManager::getInstance()->initalize();
    SceneHudManager::getInstance()->setupHud(screen_);

    addLayer(SceneBackground::create(), node_name::kSceneBackground, SceneHudManager::Own);
    addLayer(LoadingLayer::create(), node_name::kLoadingLayer, SceneHudManager::Transition);
    addLayer(SpineDoor::create(), node_name::kSpineDoor, SceneHudManager::Transition);
}

void StageScene::addStage() {
    SceneHudManager* const huds = SceneHudManager::getInstance();
    const auto add = [huds](engine::Node* node, const char* name,
                            SceneHudManager::DepthType depth) {
        node->setName(name);
        huds->addHud(node, depth);
    };
    add(StageLayer::create(), node_name::kStageLayer, SceneHudManager::StageGround);
    addLayer(GestureEventLayer::create(), node_name::kGestureEventLayer, SceneHudManager::Hud);
    add(PopupMaker::create(), node_name::kPopupMaker, SceneHudManager::Popup);
    if (engine::Node* lessons = play_parts::make(node_name::kTutorialObject))
        add(lessons, node_name::kTutorialObject, SceneHudManager::Popup);
}

void StageScene::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    for (const char* name :
         {node_name::kSceneBackground, node_name::kLoadingLayer, node_name::kSpineDoor,
          node_name::kStageLayer, node_name::kGestureEventLayer, node_name::kPopupMaker,
          node_name::kTutorialObject}) {
        engine::Node* const layer = SceneHudManager::getInstance()->getHud(name);
        if (!layer) continue;
        SceneHudManager::getInstance()->removeHud(name);
        layer->removeFromParent();
    }
    Scene::onExit();
}

void StageLayer::onEnter() {
    Stage::onEnter();
    GameController::getInstance()->resetPlayState();  // whatever held an earlier scene
    engine::random::seedRand(static_cast<uint32_t>(TimeManager::getInstance()->getTimeStamp()));
    GameController::getInstance()->setStageLayer(this);
    UIManager::getInstance()->addLoadingLayer();
    EcoModeController::getInstance();
    NoticeUIManager::getInstance()->addEventListener();
    BuffController::getInstance();
    addParts();
    events::hear(events::saveData, this,
                 [](auto&&...) { GameController::getInstance()->saveAllGameData(); });
    events::hear(events::debugTest, this, [this](const engine::Value* what) {
        if (what && what->asString() == "guide.line") _showDebugLine();
    });
    addTapArea();
    events::post(events::playMode, {{"play.mode", "StageMode"}, {"battle.type", ""}});
    scheduleUpdate();
}

// The pools come first: the play modes ask for their monsters while they are added.
void StageLayer::addParts() {
    const auto add = [this](engine::Component* part, const char* name) {
        part->setName(name);
        addComponent(part);
    };
    add(GameObjectPoolMaker::create(), "GameObjectPoolMaker");
    add(ItemMaker::create(), "ItemMaker");
    add(StageTouch::create(), "StageTouch");
    add(CoinSpawner::create(), "CoinSpawner");
    add(DungeonKeySpawner::create(), "DungeonKeySpawner");
    add(StageShake::create(), "StageShake");
    add(ScreenFlareEffect::create(), "ScreenFlareEffect");
    add(PlayModeMaker::create(), "PlayModeMaker");
    add(StartContentComponent::create(), "StartContentComponent");
    add(EmergencyComponent::create(), "EmergencyComponent");
    add(ScreenTouchEffect::create(), "ScreenTouchEffect");
}

void StageLayer::addTapArea() {
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    auto* area = engine::Panel::create();
    area->setName("stage.touch");
    area->setAnchor({0.5f, 0.5f});
    area->setSize(size);
    area->setPosition(size.width / 2, size.height / 2);
    area->setTakesTouches(true);
    area->setSwallowsTouches(true);
    area->setTouchHandler([this](engine::Widget*, engine::TouchPhase phase) {
        if (phase == engine::TouchPhase::Began) tapSkill();
    });
    addChild(area);
}

// For who places things: the middle of the screen, and of the ground, and the ground's lower edge.
void StageLayer::_showDebugLine() {
    constexpr char kLines[] = "guide.line";
    if (childByName(kLines)) return removeChildByName(kLines);
    constexpr float kWidth = 2;
    constexpr engine::Color4 kGrey{166, 166, 166};
    const engine::Rect seen = VisibleRect::getVisibleRect();
    const engine::Vec2 from = toNodeSpace(seen.origin),
                       to = toNodeSpace({seen.maxX(), seen.maxY()});
    const float middle = (from.x + to.x) / 2;
    auto* lines = engine::DrawNode::create();
    lines->line({middle, from.y}, {middle, to.y}, kWidth, kGrey);
    const PositionManager& ground = *PositionManager::getInstance();
    for (const float y : {ground.getBattleGroundCenter().y, ground.getBattleGroundBottom().y})
        lines->line({from.x, y}, {to.x, y}, kWidth, kGrey);
    addChild(lines, INT_MAX, kLines);
}

void StageLayer::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    unscheduleUpdate();
    Stage::onExit();
}

void StageLayer::tapSkill() {
    if (GameController::getInstance()->isPlaying()) events::post(events::stageTouch);
}

// The stage's parts need no frames of their own, so the base, which would hand them out, stays out
// of it.
void StageLayer::update(float dt) {
    elapsed_ += dt;
    if (elapsed_ < 1) return;
    elapsed_ = 0;
    TimeManager::getInstance()->update(1);
}
