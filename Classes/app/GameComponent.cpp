#include "app/GameComponent.h"

#include "app/GameController.h"

GameComponent::~GameComponent() {
    dropListeners();
}

void GameComponent::addComponentEventListener(engine::EventListener* listener) {
    listeners_.push_back(listener);
}

void GameComponent::onRemove() {
    // While the application ends, scenes stay as they are until the last frame is over.
    if (GameController::getInstance()->isClosing()) return;
    dropListeners();
    engine::Component::onRemove();
}

void GameComponent::dropListeners() {
    for (auto& listener : listeners_) engine::Events::instance().remove(listener);
    listeners_.clear();
}
