/*
 * Records which sheets and single images one node has asked for and passes each first request on
 * to AtlasManager, which counts the users of all nodes together. A repeated request stops at the
 * local list, so this component holds at most one use of each name, and clear gives back just that
 * one. Removal from the node runs clear.
 */
#include "app/AtlasComponent.h"

#include <algorithm>

#include "app/AtlasManager.h"
#include "app/Names.h"

namespace {

bool holds(const std::vector<std::string>& names, const std::string& name) {
    return std::find(names.begin(), names.end(), name) != names.end();
}

}  // namespace

AtlasComponent* AtlasComponent::of(engine::Node* node) {
    if (auto* present = node->component<AtlasComponent>(component_name::kAtlas)) return present;
    AtlasComponent* component = create();
    component->setName(component_name::kAtlas);
    node->addComponent(component);
    return component;
}

void AtlasComponent::addAtlas(const std::string& sheet) {
    if (holds(sheets_, sheet)) return;
    AtlasManager::getInstance()->addAtlas(sheet);
    sheets_.push_back(sheet);
}

void AtlasComponent::addSpriteCache(const std::string& image) {
    if (holds(frames_, image)) return;
    AtlasManager::getInstance()->addSpriteFrame(image);
    frames_.push_back(image);
}

void AtlasComponent::removeSpriteCache(const std::string& image) {
    if (!holds(frames_, image)) return;
    AtlasManager::getInstance()->removeSpriteFrame(image);
    std::erase(frames_, image);
}

void AtlasComponent::clear() {
    for (const std::string& sheet : sheets_) AtlasManager::getInstance()->removeAtlas(sheet);
    for (const std::string& image : frames_) AtlasManager::getInstance()->removeSpriteFrame(image);
    sheets_.clear();
    frames_.clear();
}

// Drops the first three path parts and puts the rest under "res/local/sprite": in
// "res/dev/ui/item" the counter reaches 4 at "item", the first part to be appended. Runs of
// slashes count as one, and a path without parts gives an empty string.
std::string AtlasComponent::getLocalItemSprite(const std::string& path) const {
    std::string local;
    int parts = 0;
    for (std::size_t at = 0; (at = path.find_first_not_of('/', at)) != std::string::npos;) {
        const std::size_t end = std::min(path.find('/', at), path.size());
        if (parts++ == 0) local = "res/local/sprite";
        if (parts > 3) local += "/" + path.substr(at, end - at);
        at = end;
    }
    return local;
}

void AtlasComponent::onRemove() {
    clear();
    GameComponent::onRemove();
}
