#include "start/TermsComponent.h"

#include "net/HttpSession.h"
#include "net/ServerManager.h"
#include "ui/Labels.h"
#include "ui/PopupService.h"

void TermsComponent::onAdd() {
    Component::onAdd();
    start();
}

void TermsComponent::start() {
    if (GameServer::HttpSession::getInstance()->getUserTerms() == 1)
        delegate_->nextStep(ReadyDelegate::GoOn);
    else
        startGameTermsAndConditions();
}

void TermsComponent::startGameTermsAndConditions() {
    open("ui_0000_01", 1, 804, [this] { startPrivacyPolicy(); });
}

void TermsComponent::startPrivacyPolicy() {
    open("ui_0000_02", 901, 959, [this] {
        chance_ = {};
        onDelegate();
    });
}

void TermsComponent::open(const char* title, int first, int end, std::function<void()> onAgree) {
    auto* popup = PopupService::create();
    if (!popup) return delegate_->nextStep(ReadyDelegate::Quit);
    owner()->addChild(popup);
    popup->setPopupTitle(directText(title));
    popup->setPopupValue(first, end);
    popup->enabledScreenClose(false);
    popup->show(TorvoPopup::InOut);
    const auto answered = quitWithoutAnswer(popup, this, delegate_);
    popup->setAgreeEvent([popup, answered, onAgree = std::move(onAgree)] {
        answered();
        onAgree();
        popup->closePopup();
    });
    popup->setCancelEvent([this] { delegate_->nextStep(ReadyDelegate::Quit); });
}

void TermsComponent::onDelegate() {
    ServerManager::getInstance()->sendServer(
        GameServer::Request::DoUserTermsAgreed,
        [component = engine::Weak<TermsComponent>(this)](int code) {
            if (!component || !component->owner()) return;
            TermsComponent* const self = component.get();
            if (code != 0) return self->chance_.lost(self, [self] { self->onDelegate(); });
            self->delegate_->nextStep(ReadyDelegate::GoOn);
        },
        nullptr, {}, true);
}
