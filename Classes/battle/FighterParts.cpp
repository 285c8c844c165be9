/*
 * Keeps one table of makers by name for the whole program, from which a fighter's optional parts
 * are made, named and attached.
 */
#include "battle/FighterParts.h"

#include <string>

#include "battle/GameObject.h"
#include "data/NameHash.h"

namespace {

NameFactory<engine::Component>& makers() {
    // Built on first use, so a maker can be added however early bring is called.
    static NameFactory<engine::Component> all;
    return all;
}

}  // namespace

void fighterParts::bring(std::string_view name, std::function<engine::Component*()> make) {
    makers().add(name, std::move(make));
}

engine::Component* fighterParts::add(GameObject& fighter, std::string_view name) {
    engine::Component* const part = makers().create(name);
    if (!part) return nullptr;
    part->setName(std::string(name));
    fighter.addComponent(part);
    return part;
}
