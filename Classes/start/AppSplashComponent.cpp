#include "start/AppSplashComponent.h"

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "engine/app/Application.h"
#include "engine/draw/Sprite.h"
#include "platform/LogManager.h"
#include "ui/Labels.h"

namespace {

constexpr char kPicture[] = "res/local/splash/splash_main1000x1600.png";

}  // namespace

void AppSplashComponent::onAdd() {
    Component::onAdd();
    const std::string title = std::string("res/local/splash/splash_title_") +
                              LanguageManager::getInstance()->locale() + ".png";
    AtlasComponent* pictures = AtlasComponent::of(owner());
    pictures->addSpriteCache(kPicture);
    pictures->addSpriteCache(title);

    createBG();
    createHudLayout(title);
    AudioManager::getInstance()->preloadBGM();
    AudioManager::getInstance()->playBGM("BGM.Scene.Splash01", true);
    background_->setVisible(true);
    overlay_->setVisible(true);
    delegate_->nextStep(ReadyDelegate::Login);
    External::Firebase::Analytics::logEvent("app_start");
}

void AppSplashComponent::createBG() {
    background_ = engine::Sprite::createWithFrame(kPicture);
    background_->setPosition(middleOf(owner()));
    background_->setVisible(false);
    owner()->addChild(background_);
}

void AppSplashComponent::createHudLayout(const std::string& title) {
    overlay_ = engine::Panel::create();
    anchorInMiddle(overlay_);
    overlay_->setSize(owner()->size());
    overlay_->setPosition(middleOf(owner()));
    overlay_->setVisible(false);
    owner()->addChild(overlay_);

    const engine::Size size = overlay_->size();
    engine::Label* version = makeLabel(engine::device::version(), 24, OUTLINE_GRAY_COLOR);
    version->setAnchor({1, 0});
    version->setPosition({size.width - 5, 5});
    overlay_->addChild(version);

    auto* picture = engine::Sprite::createWithFrame(title);
    picture->setAnchor({0.5f, 0});
    picture->setPosition({0.5f * size.width, 0.05f * size.height});
    overlay_->addChild(picture);
}
