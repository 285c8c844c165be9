/*
 * Covers the play area with a touch panel that shows a finger and blinking text. The first touch
 * goes to begin(), which hides the text, calls the start handler and lets the panel remove itself
 * a little later.
 */
#include "modes/ModeStartContainer.h"

#include "engine/actions/Action.h"
#include "modes/ModeFigures.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

bool ModeStartContainer::init(std::function<void()> start) {
    if (!Panel::init()) return false;
    start_ = std::move(start);
    setName("container.start");
    const engine::Size screen = SceneHudManager::getInstance()->getPlayGameHudSize();
    setSize(screen);
    setTakesTouches(true);
    setTouchHandler([this](engine::Widget*, engine::TouchPhase phase) {
        if (phase == engine::TouchPhase::Began) begin();
    });
    // It hangs from its finger's tip, and ends above the text.
    mode_figures::loop(mode_figures::add(this, "res/local/spine/finger/", {screen.width / 2, 190}),
                       "animation");
    text_ = engine::Text::create(directText("ui_0111"), languageFont(), 40);
    text_->setOutline({51, 51, 51, 255}, 2);
    text_->setLimits({screen.width - 40, 0});
    text_->setAnchor({0.5f, 0});
    text_->setPosition(screen.width / 2, 50);
    addChild(text_);
    text_->runAction(actions::repeatForever(
        actions::sequence({actions::fadeOut(0.75f), actions::fadeIn(0.75f)})));
    return true;
}

void ModeStartContainer::begin() {
    // The panel stays for another 1.5 seconds, and a second touch in that time must not start the
    // run again.
    setTakesTouches(false);
    text_->stopAllActions();
    text_->setVisible(false);
    runAction(actions::sequence({actions::delay(1.5f), actions::removeSelf()}));
    start_();
}
