#pragma once

#include <functional>
#include <string>

#include "app/InitCompleteDelegate.h"
#include "engine/app/Clock.h"

namespace engine {
class Component;
}
class TorvoPopup;

// The road from the first picture to the stage: the login scene walks five steps, the data scene
// four.

// Told by each step of the login scene which one comes next.
class ReadyDelegate {
public:
    enum SceneStep {
        Quit = -1,
        Language = 1,
        CompanyLogo = 2,
        Splash = 3,
        Login = 4,
        Terms = 5,
        GoOn = 6,
        GoOnToo = 7,
    };
    virtual ~ReadyDelegate() = default;
    virtual void nextStep(SceneStep step) = 0;
};

// Told whether the account's login went through.
class UserLoginDelegate {
public:
    virtual ~UserLoginDelegate() = default;
    virtual void login(bool succeeded) = 0;
};

// The start cannot go on: tells the player why in the device's message box and ends the application
// three seconds later. Only the first reason is told.
void endStart(const std::string& reason);
// The usual reason: the server cannot be reached.
void endStartWithoutServer();

// One lost answer isn't the end of the start: the server is asked again a second later, twice at
// most. Where it took long to see that nobody answers, another try isn't worth the wait.
class SecondChance {
public:
    // Asks again, as long as the step is there, or ends the start.
    void lost(engine::Component* step, std::function<void()> ask);

private:
    int lost_ = 0;
    double asked_ = engine::clock::monotonicSeconds();
};

// A question without which the start can't go on: when the back key takes it away, the player
// leaves the game. The result is to be called once the question is answered.
std::function<void()> quitWithoutAnswer(TorvoPopup* question, engine::Component* step,
                                        ReadyDelegate* delegate);
