#include "start/LanguageComponent.h"

#include "app/LanguageManager.h"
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
    owner()->addChild(popup);
    const auto answered = quitWithoutAnswer(popup, this, delegate_);
    popup->setButtonEvent([this, popup, answered] {
        answered();
        delegate_->nextStep(ReadyDelegate::CompanyLogo);
        popup->closePopup();
    });
}
