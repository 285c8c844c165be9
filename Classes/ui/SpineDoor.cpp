#include "ui/SpineDoor.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "app/TransferScene.h"
#include "engine/actions/Action.h"
#include "net/ServerManager.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

constexpr int kLongestClosed = 45;
constexpr char kIdleSound[] = "SE.Scene.Door.TeleportIdle";

}  // namespace

bool SpineDoor::init() {
    if (!Layer::init()) return false;
    seconds_ = 0;
    timer_ = engine::Node::create();
    addChild(timer_);
    return true;
}

void SpineDoor::onEnter() {
    Layer::onEnter();
    setup();
    addEvenetListener();
}

void SpineDoor::onExit() {
    if (!GameController::getInstance()->isClosing()) Layer::onExit();
}

void SpineDoor::createLayer() {
    if (blocker_) return;
    blocker_ = engine::Panel::create();
    blocker_->setSize(size());
    blocker_->setTakesTouches(true);
    blocker_->setSwallowsTouches(true);
    addChild(blocker_);

    door_ = SpineManager::getInstance()->getAnimation("res/local/spine/door/");
    if (!door_) return;
    door_->setPosition(middleOf(this));
    door_->setName("door.motion");
    door_->setCompleteListener(
        [this](int, const std::string& animation) { onComplete(animation); });
    addChild(door_);
    door_->setAnimation(0, "teleport_close", false);
    door_->advance(1.0f);  // the scene begins behind a closed door
}

void SpineDoor::addEvenetListener() {
    events::hear(events::doorAnimation, this,
                 [this](const engine::ValueMap* payload) { playAnimation(payload); });
}

void SpineDoor::playAnimation(const engine::ValueMap* payload) {
    if (!payload || !payload->contains("Animation") || !payload->contains("Audio")) return;
    if (door_) {
        door_->setAnimation(0, payload->at("Animation").asString(), false);
        door_->setVisible(true);
    }
    blocker_->setVisible(true);
    AudioManager::getInstance()->playSe(payload->at("Audio").asString());
}

void SpineDoor::onComplete(const std::string& animation) {
    if (animation == "open" || animation == "teleport_open") {
        door_->setVisible(false);
        blocker_->setVisible(false);
        stopDelayCount();
    } else if (animation == "close") {
        setDelayCount();
    } else if (animation == "teleport_close") {
        door_->setAnimation(0, "teleport_idle", true);
        AudioManager::getInstance()->playSe(kIdleSound);
        setDelayCount();
    } else if (animation == "teleport_idle") {
        AudioManager::getInstance()->playSe(kIdleSound);
    }
}

void SpineDoor::setDelayCount() {
    if (seconds_ > 0) stopDelayCount();
    ++seconds_;
    const auto count = [this] {
        // A lost connection has a popup of its own, and a call under way its own end.
        const ServerManager& server = *ServerManager::getInstance();
        if (server.isHeld() || !server.isIdle() || ++seconds_ <= kLongestClosed) return;
        stopDelayCount();
        exitApplication();
    };
    timer_->runAction(
        actions::repeatForever(actions::sequence({actions::delay(1), actions::call(count)})));
}

void SpineDoor::stopDelayCount() {
    timer_->stopAllActions();
    seconds_ = 0;
}

void SpineDoor::exitApplication() {
    GameController::getInstance()->setConnectionState(connection::kDoorTimeout);
    TransferScene::handOver(SceneType::Maintenance);
}
