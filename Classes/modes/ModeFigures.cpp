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
    figure->setCompleteListener({});
    figure->setAnimation(0, animation, true);
}

void play(engine::Skeleton* figure, std::string_view animation, std::function<void()> done) {
    if (figure) {
        const auto call =
            done ? [done](int, const std::string&) { done(); } : engine::Skeleton::Call();
        figure->setCompleteListener(call);
        if (figure->setAnimation(0, animation, false)) return;
        figure->setCompleteListener({});
    }
    if (done) done();
}

}  // namespace mode_figures
