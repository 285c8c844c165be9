#include "start/LanguageComponent.h"

#include "app/LanguageManager.h"
#include "start/AppSplashComponent.h"
#include "ui/LanguagePopups.h"

void LanguageComponent::onAdd() {
    Component::onAdd();
    start();
}

void LanguageComponent::start() {
    if (LanguageManager::getInstance()->initalizeLanguage())
        return delegate_->nextStep(ReadyDelegate::CompanyLogo);
    auto* popup = PopupLanguageFirst::create();
    if (!popup) return delegate_->nextStep(ReadyDelegate::CompanyLogo);
    // The first thing that a player sees.
    const engine::Weak<engine::Node> picture(AppSplashComponent::createBG(owner()));
    owner()->addChild(popup);
    const auto answered = quitWithoutAnswer(popup, this, delegate_);
    popup->setButtonEvent([this, popup, picture, answered] {
        answered();
        if (picture) picture->removeFromParent();
        delegate_->nextStep(ReadyDelegate::CompanyLogo);
        popup->closePopup();
    });
}
