#include "start/Steps.h"

#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "engine/app/Application.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"

void endStart(const std::string& reason) {
    static bool isEnding = false;
    if (isEnding || GameController::getInstance()->isClosing()) return;
    isEnding = true;
    engine::log::error("the start ends: %s", reason.c_str());
    engine::device::messageBox(reason, "ERROR");
    engine::Scheduler::instance().postAfter(3, [] {
        isEnding = false;
        GameController::getInstance()->closeApplication();
    });
}

void endStartWithoutServer() {
    endStart(directText("ui_0107_01"));
}
