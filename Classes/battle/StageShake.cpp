/*
 * Turns a shake event into two shakes of equal length and strength, one for the background and one
 * for the owner. `busy_` is set when a shake starts and cleared by the action that follows the
 * owner's shake, so events between the two are ignored.
 */
#include "battle/StageShake.h"

#include "app/Names.h"
#include "battle/SceneBackground.h"
#include "engine/actions/Action.h"
#include "engine/scene/Node.h"
#include "ui/CustomActions.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

void StageShake::onAdd() {
    GameComponent::onAdd();
    addComponentEventListener(
        events::hear(events::stageShake, events::kAfterNodes,
                     [this](const engine::ValueMap* strength) { action(strength); }));
}

void StageShake::action(const engine::ValueMap* strength) {
    if (std::exchange(busy_, true)) return;
    // An event without values, or without one of them, falls back: 0.3 seconds, 1 sideways and 6
    // upwards.
    const auto read = [strength](const char* key, float otherwise) {
        if (!strength) return otherwise;
        const auto value = strength->find(key);
        return value == strength->end() ? otherwise : value->second.asFloat();
    };
    const float seconds = read("Duration", 0.3f);
    const float x = read("strangth.x", 1), y = read("strangth.y", 6);
    if (auto* background = dynamic_cast<SceneBackground*>(
            SceneHudManager::getInstance()->getHud(node_name::kSceneBackground)))
        background->showShake(seconds, x, y);
    owner()->runAction(actions::sequence(
        {NoiseShake::create(seconds, x, y), actions::call([this] { busy_ = false; })}));
}
