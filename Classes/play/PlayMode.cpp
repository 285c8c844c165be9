#include "play/PlayMode.h"

#include <algorithm>
#include <climits>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "app/PlayDataManager.h"
#include "battle/GameObject.h"
#include "battle/SceneBackground.h"
#include "data/ValueHelper.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "skills/Buff.h"
#include "skills/GameBuffController.h"
#include "tables/StageModeData.h"
#include "ui/HUD.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

struct Mode {
    const char* name;
    PlayModeType type;
    bool hudFirst;
    bool buffs;  // the player's timed ones run
};
constexpr Mode kModes[] = {
    {"StageMode", PlayModeType::Stage, true, true},
    {"EventMode", PlayModeType::Event, false, false},
    {"BossMode", PlayModeType::Boss, true, false},
    {"DailyMode", PlayModeType::Daily, true, false},
};

constexpr int kHudZ = INT_MAX - 101;
constexpr float kMusicRises = 3;

std::map<std::string, PlayModeFactory::Maker>& makers() {
    static std::map<std::string, PlayModeFactory::Maker> all;
    return all;
}

bool isRoad(const std::string& mode) {
    return mode.empty() || mode == "StageMode";
}

std::string textOf(const engine::ValueMap& request, const char* key) {
    return ValueHelper::tryGetStr(request, key, "");
}

}  // namespace

void moveDoor(const std::string& animation) {
    static const std::map<std::string, const char*> sounds = {
        {"open", "SE.Scene.Door.Open"},
        {"close", "SE.Scene.Door.Close"},
        {"teleport_open", "SE.Scene.Door.TeleportOpen"},
        {"teleport_close", "SE.Scene.Door.TeleportClose"}};
    events::post(events::doorAnimation,
                 {{"Animation", animation}, {"Audio", sounds.at(animation)}});
}

void PlayMode::onAdd() {
    GameComponent::onAdd();
    stage_ = dynamic_cast<Stage*>(owner());
    removeAllEnemyObject();
    hear(events::startBgm, [this] { playMusic(music_); });
    events::post(events::screenFxReset);  // the one before may have gone in the middle of a colour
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

SceneBackground* PlayMode::background() {
    return dynamic_cast<SceneBackground*>(
        SceneHudManager::getInstance()->getHud(node_name::kSceneBackground));
}

void PlayMode::playMusic(const std::string& name) {
    if (name.empty()) return;
    music_ = name;
    AudioManager* const audio = AudioManager::getInstance();
    engine::audio::stop(audio->getSplashBgmID());
    audio->stopBGM();
    audio->setFade(kMusicRises, audio->getVolume(AudioManager::BGM));
    audio->playBGM(music_, true);
    audio->resume();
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
             if (self && self->owner()) self->change(request);
         })}));
}

void PlayModeMaker::closeDoor(const std::string& mode) {
    if (!owner()->component(component_name::kPlayMode)) return;
    moveDoor(isRoad(mode) ? "teleport_close" : "close");
}

// The mode that was there goes on.
void PlayModeMaker::openDoorAgain(const std::string& mode) {
    engine::log::error("The play mode \"%s\" can't be made", mode.c_str());
    if (owner()->component(component_name::kPlayMode)) {
        moveDoor(isRoad(mode) ? "teleport_open" : "open");
        events::post(events::freeTapAttack);
    }
    GameController::getInstance()->resume();
}

void PlayModeMaker::change(const engine::ValueMap& request) {
    const std::string name = textOf(request, "play.mode");
    const std::string type = textOf(request, "battle.type");
    const auto row = std::find_if(std::begin(kModes), std::end(kModes),
                                  [&name](const Mode& mode) { return name == mode.name; });
    if (row == std::end(kModes)) return openDoorAgain(name);
    GameController* const game = GameController::getInstance();
    const PlayModeType before = game->getPlayModeType();
    game->setPlayModeType(row->type);  // they ask for it as soon as they are made
    const engine::Ref<PlayMode> mode = PlayModeFactory::create(name);
    const engine::Ref<HUD> hud = mode ? HUDFactory::create(name, type) : nullptr;
    if (!hud) {
        game->setPlayModeType(before);
        return openDoorAgain(name);
    }
    mode->setBattleType(type);
    mode->setBattleID(textOf(request, "battle.id"));
    hud->setBattleType(type);
    if (row->hudFirst) changeHUD(hud);
    changePlayMode(mode);
    if (!row->hudFirst) changeHUD(hud);
    game->setBuffState(row->buffs);
    events::post(row->buffs ? events::buffAllLoad : events::buffAllSleep);
    if (row->type == PlayModeType::Stage) events::post(events::openPrevMenu);
}

void PlayModeMaker::changePlayMode(PlayMode* mode) {
    if (engine::Component* old = owner()->component(component_name::kPlayMode))
        owner()->removeComponent(old);
    // The old mode would have heard who has fallen in it. What still lies open holds the new one.
    GameController::getInstance()->resume();
    mode->setName(component_name::kPlayMode);
    owner()->addComponent(mode);
}

void PlayModeMaker::changeHUD(HUD* hud) {
    if (engine::Node* old = owner()->childByName(node_name::kGameHud)) old->removeFromParent();
    owner()->addChild(hud, kHudZ, node_name::kGameHud);
}
