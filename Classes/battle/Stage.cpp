/*
 * Keeps the list of those who fight, the battle's services and the pointer to the current stage. A
 * stage becomes current in `init` and stays so until its children and then its services are gone,
 * because both may still look it up while they leave.
 */
#include "battle/Stage.h"

#include <algorithm>

#include "app/GameController.h"
#include "battle/GameObject.h"

Stage* Stage::current_ = nullptr;

Stage* Stage::current() {
    return current_;
}

bool Stage::init() {
    if (!Layer::init()) return false;
    current_ = this;
    return true;
}

Stage::~Stage() {
    // Whoever still stands here may ask for the battle's services while he leaves.
    removeAllChildren();
    while (!parts_.empty()) parts_.pop_back();
    // Another stage may have become current in the meantime, and its pointer must stay.
    if (current_ == this) current_ = nullptr;
}

void Stage::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    Layer::onExit();
}

void Stage::clearGameObjectList() {
    if (!GameController::getInstance()->isClosing()) objects_.clear();
}

void Stage::clearGameObject(GameObject* object) {
    if (!GameController::getInstance()->isClosing()) std::erase(objects_, object);
}

// True while at least one fighter who is not the player's can still be hit; empty entries are
// passed over.
bool Stage::isStageMonster() const {
    return std::any_of(objects_.begin(), objects_.end(), [](const GameObject* object) {
        return object && object->getObjectType() == ObjectType::Fighter &&
               object->getIdentityType() != IdentityType::Player && object->canBeHit();
    });
}

void Stage::pause() {
    ++pauseCount_;
    Layer::pause();
    for (const auto& child : children()) child->pause();
}

void Stage::resume() {
    if (pauseCount_ > 0) --pauseCount_;
    Layer::resume();
    for (const auto& child : children()) child->resume();
}
