/*
 * Keeps a list of weak references to the HUDs on the current screen, each with the depth band it
 * was added in. setupHud has to come before nodes are added; adding and removing do nothing while
 * there is no living screen. Entries whose node has gone are cleared out on the next change, and
 * lookups skip them.
 */
#include "ui/SceneHudManager.h"

#include <algorithm>

#include "engine/app/Director.h"

void SceneHudManager::initalize() {
    screen_ = nullptr;
    huds_.clear();
}

void SceneHudManager::setupHud(engine::Layer* screen) {
    screen_ = screen;
}

engine::Layer* SceneHudManager::getScreen() const {
    // A screen without a parent has gone with its scene.
    engine::Layer* screen = screen_.get();
    return screen && screen->parent() ? screen : nullptr;
}

// Has to run before code that reads hud.node unchecked, as addHud and removeHud by name do.
void SceneHudManager::forgetGone() {
    std::erase_if(huds_, [](const Entry& hud) { return !hud.node || !hud.node->parent(); });
}

void SceneHudManager::addHud(engine::Node* node, DepthType depth, int z) {
    engine::Layer* screen = getScreen();
    if (!screen || !node) return;
    forgetGone();
    const int band = depth + z;
    // Starts at the band plus the number of HUDs and rises above those of the same band: with
    // three HUDs in band 20000, the highest at 20004, the new one gets 20005 and not 20003.
    int order = band + static_cast<int>(huds_.size());
    for (const Entry& hud : huds_)
        if (hud.band == band) order = std::max(order, hud.node->z() + 1);
    huds_.push_back({node, band});
    screen->addChild(node, order);
}

void SceneHudManager::addChild(engine::Node* node, DepthType depth) {
    // Own becomes 0, which the other overload takes as the node's own z.
    addChild(node, depth == Own ? 0 : static_cast<int>(depth));
}

void SceneHudManager::addChild(engine::Node* node, int z) {
    engine::Layer* screen = getScreen();
    if (!screen || !node) return;
    if (z == 0)
        screen->addChild(node);
    else
        screen->addChild(node, z);
}

void SceneHudManager::removeHud(std::string_view name) {
    if (!getScreen() || name.empty()) return;
    forgetGone();
    const auto hud = std::find_if(huds_.begin(), huds_.end(),
                                  [&](const Entry& h) { return h.node->name() == name; });
    if (hud != huds_.end()) removeHud(hud->node.get());
}

// A null node matches an entry whose node is gone; that entry is erased and there is nothing to
// detach.
void SceneHudManager::removeHud(engine::Node* node) {
    const auto hud = std::find_if(huds_.begin(), huds_.end(),
                                  [&](const Entry& h) { return h.node.get() == node; });
    if (!getScreen() || hud == huds_.end()) return;
    huds_.erase(hud);
    if (node) node->removeFromParent();
}

void SceneHudManager::removeAllHud() {
    if (!getScreen()) return;
    // Moved out first, because detaching a node may run code that changes huds_ during the loop.
    const auto huds = std::move(huds_);
    huds_.clear();
    for (const Entry& hud : huds)
        if (hud.node) hud.node->removeFromParent();
}

engine::Node* SceneHudManager::getHud(std::string_view name) const {
    if (name.empty()) return nullptr;
    const auto hud = std::find_if(huds_.rbegin(), huds_.rend(), [&](const Entry& h) {
        return h.node && h.node->parent() && h.node->name() == name;
    });
    return hud == huds_.rend() ? nullptr : hud->node.get();
}

engine::Node* SceneHudManager::getChild(std::string_view name) const {
    engine::Layer* screen = getScreen();
    return screen ? screen->childByName(name) : nullptr;
}

engine::Size SceneHudManager::getPlayGameHudSize() const {
    engine::Layer* screen = getScreen();
    return screen ? screen->size() : engine::Director::instance().windowSize();
}
