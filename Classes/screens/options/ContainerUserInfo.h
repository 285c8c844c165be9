#pragma once

#include "app/TimerEventController.h"
#include "ui/Screen.h"

// The player: his number, his name, since when he plays, and how he has logged in. He can take
// another name once in 24 hours, and log out, which ends the game.
class ContainerUserInfo : public Screen, public TimerDelegate {
public:
    enum NickChangeState { Changed = 0, NotChanged = 1 };

    static ContainerUserInfo* create() { return engine::create<ContainerUserInfo>(); }
    bool init() override;
    void onExit() override;
    void onTimer(int timerId, int secondsLeft) override;

protected:
    void fill() override;
    void languageChanged() override;

private:
    void onNickNameChangeState(bool editing);
    void showNickname(const std::string& nickname);
    void onChangeNickName();
    void showNotification(NickChangeState state);
    // Until the next change is allowed, the time left stands in the button's place.
    void checkCooltime();
    void removeTimer();
    void askLogout();

    engine::TextField* name_ = nullptr;  // parts
    engine::Text* timeLeft_ = nullptr;
    engine::Widget* change_ = nullptr;
};
