#include "app/FinderLocaleManager.h"
#include "app/Links.h"
#include "data/Singleton.h"

// The next test finds the game as in a new process.
void endGame() {
    singletons::deleteAll();
    FinderLocaleManager::forget();
    Links::get() = {};
}
