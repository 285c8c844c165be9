/*
 * Keeps the number of awaited answers and holds back the end of the application until none is
 * left. Table requests raise it and handlers lower it through removeCallback. Once closing has
 * begun, each lowering checks whether the end is due, and further table requests are no longer
 * counted.
 */
#include "app/CallBackManager.h"

#include "app/GameController.h"
#include "data/DataHelper.h"
#include "engine/app/Director.h"

bool CallBackManager::init() {
    reset();
    return true;
}

void CallBackManager::removeCallbackCount() {
    --count_;
    if (GameController::getInstance()->isClosing()) exit();
}

void CallBackManager::exit() {
    if (count_ <= 0) engine::Director::instance().end();
}

void CallBackManager::closeApp() {
    GameController::getInstance()->pause();
    // Set before exit: with answers pending that call does nothing, and the later
    // removeCallbackCount calls end the application only if they see this flag.
    GameController::getInstance()->setClosing();
    exit();
}

int CallBackManager::callbackData(DB::UnitData::Type type, const std::string& operation,
                                  const engine::ValueMap& parameters,
                                  const ValueMapHandler& callback) {
    if (GameController::getInstance()->isClosing()) return count_;
    DB::table(type)->callbackData(operation, parameters, callback);
    return ++count_;
}

int CallBackManager::callbackList(DB::UnitData::Type type, const std::string& operation,
                                  const engine::ValueMap& parameters,
                                  const ValueMapVectorHaldler& callback) {
    if (GameController::getInstance()->isClosing()) return count_;
    DB::table(type)->callbackList(operation, parameters, callback);
    return ++count_;
}

int CallBackManager::saveData(DB::UnitData::Type, const std::string&, const engine::ValueMap&,
                              const VoidPointHandler&) {
    if (!GameController::getInstance()->isClosing()) ++count_;
    return count_;
}
