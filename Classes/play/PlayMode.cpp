#include "play/PlayMode.h"

#include <climits>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "app/PlayDataManager.h"
#include "battle/GameObject.h"
#include "data/ValueHelper.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "skills/Buff.h"
#include "skills/GameBuffController.h"
#include "tables/StageModeData.h"
#include "ui/HUD.h"

namespace actions = engine::actions;

namespace {

struct Mode {
    const char* name;
    PlayModeType type;
    float speed;
    bool hudFirst;
    bool buffs;  // the player's timed ones run
};
constexpr Mode kModes[] = {
    {"StageMode", PlayModeType::Stage, 1, true, true},
    {"EventMode", PlayModeType::Event, 1, false, false},
    {"BossMode", PlayModeType::Boss, 2, true, false},
    {"DailyMode", PlayModeType::Daily, 2, true, false},
};

constexpr int kHudZ = INT_MAX - 101;

std::map<std::string, PlayModeFactory::Maker>& makers() {
    static std::map<std::string, PlayModeFactory::Maker> all;
    return all;
}

std::string textOf(const engine::ValueMap& request, const char* key) {
    return ValueHelper::tryGetStr(request, key, "");
}

}  // namespace

void PlayMode::onAdd() {
    GameComponent::onAdd();
    stage_ = dynamic_cast<Stage*>(owner());
    removeAllEnemyObject();
}

void PlayMode::onRemove() {
    if (GameController::getInstance()->isClosing()) return;
    resetAllGameObject();
    GameComponent::onRemove();
}

void PlayMode::removeAllEnemyObject() {
    if (!stage_) return;
    const std::vector<GameObject*> objects = stage_->getGameObjectList();  // a reset may leave it
    for (GameObject* object : objects)
        if (object && object->getClassType() & class_type::kMonster) object->reset();
}

void PlayMode::resetAllGameObject() {
    if (!stage_) return;
    const std::vector<GameObject*> objects = stage_->getGameObjectList();
    for (GameObject* object : objects)
        if (object) object->reset();
}

void PlayModeFactory::add(const std::string& name, Maker maker) {
    makers()[name] = std::move(maker);
}

PlayMode* PlayModeFactory::create(const std::string& name) {
    const auto maker = makers().find(name);
    return maker == makers().end() ? nullptr : maker->second();
}

void PlayModeMaker::onAdd() {
    GameComponent::onAdd();
    initBeginStage();
    events::post(events::objectPooling);
    hear(events::playMode, [this](const engine::ValueMap* request) {
        if (request) makePlayMode(*request);
    });
}

void PlayModeMaker::initBeginStage() {
    GameController* const game = GameController::getInstance();
    for (const int property : {property::kCoin, property::kBuildStone, property::kDungeonKey})
        game->resetProperty(property);
    PlayDataManager::getInstance()->reset();
    DB::StageModeData::get()->clear();
    DB::StageModeData::get()->beginPlay([](auto&&...) {});
}

void PlayModeMaker::makePlayMode(const engine::ValueMap& request) {
    GameBuffController::getInstance()->turnOffAllHero();
    GameController::getInstance()->setGamePlayMode(GamePlayMode::Normal);
    GameController::getInstance()->pause();
    closeDoor(textOf(request, "play.mode"));
    engine::Scene* const scene = engine::Director::instance().runningScene();
    if (!scene) return;
    scene->runAction(actions::sequence(
        {actions::delay(1), actions::call([self = engine::Weak<PlayModeMaker>(this), request] {
             GameController::getInstance()->resume();
             if (self && self->owner()) self->change(request);
         })}));
}

void PlayModeMaker::closeDoor(const std::string& mode) {
    if (!owner()->component(component_name::kPlayMode)) return;
    const bool isSideMode = !mode.empty() && mode != "StageMode";
    events::post(events::doorAnimation,
                 {{"Animation", isSideMode ? "close" : "teleport_close"},
                  {"Audio", isSideMode ? "SE.Scene.Door.Close" : "SE.Scene.Door.TeleportClose"}});
}

void PlayModeMaker::change(const engine::ValueMap& request) {
    const std::string name = textOf(request, "play.mode");
    const std::string type = textOf(request, "battle.type");
    for (const Mode& mode : kModes) {
        if (name != mode.name) continue;
        GameController* const game = GameController::getInstance();
        game->setPlayModeType(mode.type);
        game->setSpeedRate(mode.speed);
        if (mode.hudFirst) changeHUD(name, type);
        changePlayMode(name, type, textOf(request, "battle.id"));
        if (!mode.hudFirst) changeHUD(name, type);
        game->setBuffState(mode.buffs);
        events::post(mode.buffs ? events::buffAllLoad : events::buffAllSleep);
        if (mode.type == PlayModeType::Stage) events::post(events::openPrevMenu);
        return;
    }
}

void PlayModeMaker::changePlayMode(const std::string& name, const std::string& type,
                                   const std::string& id) {
    engine::Node* const stage = owner();
    if (engine::Component* old = stage->component(component_name::kPlayMode))
        stage->removeComponent(old);
    PlayMode* const mode = PlayModeFactory::create(name);
    if (!mode) return engine::log::error("There is no play mode %s", name.c_str());
    mode->setName(component_name::kPlayMode);
    mode->setBattleType(type);
    mode->setBattleID(id);
    stage->addComponent(mode);
}

void PlayModeMaker::changeHUD(const std::string& mode, const std::string& type) {
    engine::Node* const stage = owner();
    if (engine::Node* old = stage->childByName(node_name::kGameHud)) old->removeFromParent();
    HUD* const hud = HUDFactory::create(mode, type);
    if (!hud) return engine::log::error("There is no HUD for %s %s", mode.c_str(), type.c_str());
    hud->setBattleType(type);
    stage->addChild(hud, kHudZ, node_name::kGameHud);
}
