/*
 * Puts a mode's parts on the screen's shared layer and takes them off again when the HUD exits.
 * The HUD keeps only weak references, so a part may vanish earlier, and lookups and removal check
 * for that. A registry of makers by mode name builds the HUDs themselves.
 */
#include "ui/HUD.h"

#include <algorithm>
#include <utility>

#include "app/GameController.h"
#include "data/NameHash.h"
#include "ui/PlayParts.h"
#include "ui/SceneHudManager.h"

namespace {

NameFactory<HUD, const std::string&>& makers() {
    // Built on first use, so makers can register in whatever order start-up runs them.
    static NameFactory<HUD, const std::string&> byMode;
    return byMode;
}

}  // namespace

void HUD::addParts(std::span<const HudPart> parts) {
    for (const HudPart& part : parts) add(part, play_parts::make(part.name));
}

void HUD::add(const HudPart& part, engine::Node* node) {
    if (!node) return;
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    node->setName(part.name);
    node->setIgnoresAnchor(false);
    node->setAnchor(part.anchor);
    // On a width of 1000, a place of 0.5 with an offset of -20 gives x = 480.
    node->setPosition(size.width * part.place.x + part.offset.x,
                      size.height * part.place.y + part.offset.y);
    SceneHudManager::getInstance()->addChild(node, part.z);
    parts_.emplace_back(node);
}

engine::Node* HUD::part(std::string_view name) const {
    const auto found = std::find_if(parts_.begin(), parts_.end(), [name](const auto& part) {
        return part && part->name() == name;
    });
    return found == parts_.end() ? nullptr : found->get();
}

void HUD::onExit() {
    const GameController& game = *GameController::getInstance();
    if (game.isClosing()) return;
    // On the way out of the scene the parts go with it.
    if (game.getConnectionState() <= connection::kMaintenance) {
        // The list is emptied before the loop, so nothing that a removal sets off can change it
        // midway.
        for (const auto& part : std::exchange(parts_, {}))
            if (part) part->removeFromParent();
    }
    Layer::onExit();
}

void HUDFactory::registerMaker(const std::string& modeName, Maker maker) {
    makers().add(modeName, std::move(maker));
}

HUD* HUDFactory::create(const std::string& modeName, const std::string& subName) {
    return modeName.empty() ? nullptr : makers().create(modeName, subName);
}
