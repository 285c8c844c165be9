#include "start/Steps.h"

#include <memory>

#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "engine/app/Application.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "ui/TorvoPopup.h"

void endStart(const std::string& reason) {
    // Lives as long as the call below is to come: one that is dropped ends nothing.
    static std::weak_ptr<bool> ending;
    if (!ending.expired() || GameController::getInstance()->isClosing()) return;
    const auto end = std::make_shared<bool>(true);
    ending = end;
    engine::log::warning("the start ends: %s", reason.c_str());
    engine::device::messageBox(reason, "ERROR");
    engine::Scheduler::instance().postAfter(
        3, [end] { GameController::getInstance()->closeApplication(); });
}

void endStartWithoutServer() {
    endStart(directText("ui_0107_01"));
}

void SecondChance::lost(engine::Component* step, std::function<void()> ask) {
    constexpr int kMost = 2;
    constexpr double kPause = 1, kPatience = 5;
    if (lost_++ == kMost || engine::clock::monotonicSeconds() - asked_ > kPatience)
        return endStartWithoutServer();
    engine::Scheduler::instance().postAfter(
        kPause, [this, step = engine::Weak<engine::Component>(step), ask = std::move(ask)] {
            if (!step || !step->owner()) return;
            asked_ = engine::clock::monotonicSeconds();
            ask();
        });
}

std::function<void()> quitWithoutAnswer(TorvoPopup* question, engine::Component* step,
                                        ReadyDelegate* delegate) {
    const auto answered = std::make_shared<bool>(false);
    question->onExitEvent([answered, delegate, step = engine::Weak<engine::Component>(step)] {
        if (*answered) return;
        // A frame later a scene that is going, with the question on it, has gone.
        engine::Scheduler::instance().post([delegate, step] {
            if (step && step->owner()) delegate->nextStep(ReadyDelegate::Quit);
        });
    });
    return [answered] { *answered = true; };
}
