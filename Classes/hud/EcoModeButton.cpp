/*
 * Puts one button into the node; a tap plays the push sound and then calls onDirectEcoMode on the
 * shared EcoModeController. The node keeps no state of its own.
 */
#include "hud/EcoModeButton.h"

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "play/EcoModeController.h"
#include "ui/Labels.h"

bool EcoModeButton::init() {
    if (!Node::init()) return false;
    auto* button = engine::Button::create();
    AtlasManager::getInstance()->setButtonTexture(button, 2006, false);
    button->setTouchHandler(onEnded([] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        EcoModeController::getInstance()->onDirectEcoMode();
    }));
    addChild(button, 0, "btn_power_save");
    return true;
}
