/*
 * Calls the registrations of the side modes in turn and lets `dungeonGains` ask the event manager
 * for its total cash at each call.
 */
#include "modes/Register.h"

#include "app/Links.h"
#include "modes/EventMode.h"
#include "modes/EventModeManager.h"
#include "modes/SideBattleMode.h"
#include "modes/pages/DungeonList.h"
#include "modes/pages/Rankings.h"

void registerModes() {
    registerSideBattles();
    registerDungeonPages();
    registerRankings();
    Links::get().dungeonGains = [] { return EventModeManager::getInstance()->getTotalCash(); };
    registerTreasures();
}
