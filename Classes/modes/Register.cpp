#include "modes/Register.h"

#include "app/Links.h"
#include "modes/EventModeManager.h"

void registerModes() {
    Links::get().dungeonGains = [] { return EventModeManager::getInstance()->getTotalCash(); };
}
