/*
 * Plays, hides and rests skeleton figures that may be null. The other ways of playing go through
 * `play`, which checks the figure and sets its time scale to the game's speed.
 */
#include "battle/Motions.h"

#include "app/GameController.h"

namespace motions {

bool play(engine::Skeleton* figure, std::string_view motion, bool loops) {
    if (!figure) return false;
    figure->setTimeScale(GameController::getInstance()->getSpeedRate());
    return figure->setAnimation(0, motion, loops);
}

bool strike(engine::Skeleton* figure) {
    const bool plays = play(figure, "attack");
    // Has to follow `play`, which has just set the game's speed.
    if (figure) figure->setTimeScale(1);
    return plays;
}

bool playOnly(engine::Skeleton* figure, bool loops) {
    const auto all = figure ? figure->animations() : std::vector<std::string>();
    // Checked first, as `front` needs at least one motion.
    if (all.empty()) return false;
    figure->setVisible(true);
    return play(figure, all.front(), loops);
}

void hide(engine::Skeleton* figure) {
    if (!figure) return;
    figure->setVisible(false);
    figure->clearTracks();
}

void rest(engine::Skeleton* figure) {
    if (!figure) return;
    play(figure, "idle");
    figure->clearTracks();
}

}  // namespace motions
