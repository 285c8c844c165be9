/*
 * Places figures from SpineManager and loops their animations; a null figure passes through loop()
 * unharmed, so the result of add() can be handed straight on.
 */
#include "modes/ModeFigures.h"

#include "app/SpineManager.h"

namespace mode_figures {

engine::Skeleton* add(engine::Node* parent, const char* directory, engine::Vec2 place, int z) {
    engine::Skeleton* const figure = SpineManager::getInstance()->getAnimation(directory);
    if (!figure) return nullptr;
    figure->setPosition(place);
    parent->addChild(figure, z);
    return figure;
}

void loop(engine::Skeleton* figure, std::string_view animation) {
    if (!figure) return;
    // A listener left by play() would otherwise fire after each round of the loop.
    figure->setCompleteListener({});
    figure->setAnimation(0, animation, true);
}

}  // namespace mode_figures
