#include "modes/ExitButton.h"

#include "app/AudioManager.h"
#include "ui/Labels.h"
#include "ui/TorvoPopupBasic.h"
#include "ui/UIManager.h"

bool ExitButton::init(const char* question, std::function<void()> giveUp) {
    if (!Button::init()) return false;
    question_ = question;
    giveUp_ = std::move(giveUp);
    setName("btn_exit");
    loadNormal("res/dev/ui/common/icon/img/icon_exit.png", engine::PictureKind::Frame);
    setZoomsWhenPressed(true);
    setZoomScale(-0.1f);
    setTouchHandler(onEnded([this] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        ask();
    }));
    setTakesTouches(false);
    return true;
}

void ExitButton::setRunning(bool running) {
    setTakesTouches(running);
    if (running) return;
    // Fingers that still fight would answer them.
    if (asked_) asked_->closePopup();
    UIManager::getInstance()->stayInApp();
}

void ExitButton::ask() {
    if (asked_ && asked_->isRunning()) return;
    auto* question = TorvoPopupBasic::create();
    question->createPopupToScene("", 0);
    question->setTitle(directText(question_));
    question->setString(directText("ui_0018_01"), TorvoPopupBasic::Body);
    question->enabledScreenClose(true);
    question->show(TorvoPopup::InOut);
    question->addTouchEventListener(TorvoPopupBasic::Confirm,
                                    onEnded([this, self = engine::Weak<ExitButton>(this)] {
                                        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
                                        if (!self) return;
                                        if (asked_) asked_->closePopup();
                                        giveUp_();
                                    }));
    asked_ = question;
}
