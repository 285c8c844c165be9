#include "start/LoginComponent.h"

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/AuthController.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "engine/actions/Action.h"
#include "start/GameVersion.h"
#include "start/UserLogin.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"

namespace {

void screenLog(const char* line) {
    events::post(events::screenLog, engine::Value(line));
}

}  // namespace

void LoginComponent::onAdd() {
    Component::onAdd();
    pending_ = 2;
    AtlasComponent::of(owner())->addAtlas("res/dev/login/sheet_login.plist");
    createLayout();
    addEventListener();
    addModule();
    setButtons();
    show();
}

void LoginComponent::createLayout() {
    layout_ = Torvo::LightCSLoader::getInstance()->createNode("res/dev/login/layer_login.csb");
    if (!layout_) return;
    anchorInMiddle(layout_);
    layout_->setSize(owner()->size());
    layout_->setPosition(middleOf(owner()));
    layout_->setVisible(false);
    if (engine::Node* root = layout_->find("root")) {
        anchorInMiddle(root);
        root->setSize(layout_->size());
        root->setPosition(middleOf(layout_));
    }
    const auto place = [&](const char* name, engine::Vec2 fraction) {
        auto* widget = layout_->find<engine::Widget>(name);
        if (widget) widget->setPlaceFraction(fraction);
        return widget;
    };
    if (auto* title = dynamic_cast<engine::Text*>(place("lb_title", {0.5f, 0.65f}))) {
        title->setFont(languageFont());
        title->setText(directText("ui_0080_09"));
        if (auto* line = dynamic_cast<engine::ImageView*>(place("line", {0.5f, 0.43f}))) {
            line->setSliced(true);
            line->setSize({title->size().width + 20, line->size().height});
        }
    }
    place("btn_platform", {0.5f, 0.35f});
    place("btn_facebook", {0.5f, 0.25f});
    place("btn_guest", {0.5f, 0.15f});
    owner()->addChild(layout_);
}

void LoginComponent::addEventListener() {
    const auto answer = [this](int state) {
        return [this, state] {
            GameController::getInstance()->setConnectionState(state);
            onDelegate();
        };
    };
    using events::kAfterNodes;
    listeners_ = {
        events::hear(events::systemIsOnline, kAfterNodes, answer(connection::kOpen)),
        events::hear(events::updateToTheLatestVersion, kAfterNodes,
                     answer(connection::kNewerVersion)),
        events::hear(events::maintenanceNotice, kAfterNodes, answer(connection::kMaintenance)),
        events::hear(events::loginFailed, kAfterNodes,
                     [this] {
                         if (layout_) layout_->setVisible(!hasAccount_);
                     }),
        events::hear(events::startLogin, kAfterNodes,
                     [this] {
                         screenLog("> start login");
                         hasAccount_ = true;
                         if (layout_) layout_->setVisible(false);
                         onDelegate();
                     }),
    };
}

void LoginComponent::removeEventListener() {
    for (const auto& listener : listeners_) engine::Events::instance().remove(listener);
    listeners_.clear();
}

void LoginComponent::addModule() {
    auto* version = module::GameVersion::create();
    version->setName(component_name::kGameVersion);
    version->setUnanswered(
        [this, version] { version_.lost(this, [version] { version->onRequestAppVersion(); }); });
    owner()->addComponent(version);
    auto* account = UserLogin::create();
    account->setName(component_name::kUserLogin);
    account->setDelegate(this);
    owner()->addComponent(account);
}

void LoginComponent::setButtons() {
    if (!layout_) return;
    const auto onTouch = [&](const char* name, AuthType type, bool hides) {
        auto* button = layout_->find<engine::Button>(name);
        if (!button) return;
        button->setTouchHandler(onEnded([this, type, hides] {
            AudioManager::getInstance()->playSe("SE.UI.Button.Push");
            AuthController::getInstance()->logIn(static_cast<int>(type));
            if (!hides) return;
            layout_->setVisible(false);
            waitForAccount();
        }));
    };
    if (auto* platform = layout_->find<engine::Button>("btn_platform")) {
        constexpr char kPicture[] = "res/dev/login/img/img_btn_google.png";
        platform->loadNormal(kPicture, engine::PictureKind::Frame);
        platform->loadPressed(kPicture, engine::PictureKind::Frame);
        platform->loadDisabled(kPicture, engine::PictureKind::Frame);
    }
    onTouch("btn_platform", AuthType::PlayServicesAsked, true);
    onTouch("btn_facebook", AuthType::Facebook, false);
    onTouch("btn_guest", AuthType::Guest, true);
}

void LoginComponent::show() {
    if (!layout_) return AuthController::getInstance()->logIn();
    if (AuthController::getInstance()->getAuthType() == 0) return layout_->setVisible(true);
    // A returning player goes the way of the last time.
    AuthController::getInstance()->logIn();
    waitForAccount();
}

// A way that leads nowhere doesn't hold him for ever: he may choose anew.
void LoginComponent::waitForAccount() {
    constexpr int kTag = 1;
    constexpr float kPatience = 10;
    engine::Action* const end = engine::actions::sequence(
        {engine::actions::delay(kPatience),
         engine::actions::call([this] { layout_->setVisible(!hasAccount_); })});
    end->setTag(kTag);
    owner()->stopActionByTag(kTag);
    owner()->runAction(end);
}

void LoginComponent::onDelegate() {
    screenLog("> LoginComponent::onDelegate()");
    if (--pending_ > 0) return;
    screenLog("> Next>> Get UserSession");
    account_ = {};
    startAccount();
}

void LoginComponent::startAccount() {
    if (auto* account = owner()->component<UserLogin>(component_name::kUserLogin)) account->start();
}

void LoginComponent::login(bool succeeded) {
    if (!succeeded) return account_.lost(this, [this] { startAccount(); });
    delegate_->nextStep(ReadyDelegate::Terms);
}

void LoginComponent::onRemove() {
    removeEventListener();
    Component::onRemove();
}
