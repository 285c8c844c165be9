/*
 * Plays the flash and the rising difference; both first stop what still runs, so quick repeats
 * start afresh.
 */
#include "ui/Growth.h"

#include "engine/actions/Action.h"

namespace actions = engine::actions;

void flashGrown(engine::Node* number) {
    number->stopAllActions();
    number->setColor({166, 166, 166});
    number->runAction(actions::tintTo(0.5f, {255, 255, 255}));
}

void showGrowth(engine::Text* number, engine::Text* difference, const std::string& text,
                float height) {
    flashGrown(number);
    difference->stopAllActions();
    // The number's anchor point goes through world space because the two texts may have different
    // parents. Setting the place anew also keeps repeated rises from adding up.
    const engine::Vec2 place{number->size().width * number->anchor().x,
                             number->size().height * number->anchor().y};
    difference->setPosition(difference->parent()->toNodeSpace(number->toWorldSpace(place)));
    // The last run may have left it faded out.
    difference->setOpacity(255);
    difference->setText(text);
    difference->runAction(
        actions::sequence({actions::show(), actions::moveBy(0.15f, {0, height}), actions::delay(1),
                           actions::fadeOut(0.2f), actions::hide()}));
}
