/*
 * Puts up the splash when the component is added, starts the music and sends the delegate on to
 * the login. The static show also works without a component: it loads the title for the current
 * locale, then adds the background first, so that version and title lie over it.
 */
#include "start/AppSplashComponent.h"

#include <algorithm>

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "engine/app/Application.h"
#include "engine/draw/Sprite.h"
#include "platform/LogManager.h"
#include "ui/Labels.h"

namespace {

constexpr char kPicture[] = "res/local/splash/splash_main1000x1600.png";
constexpr float kSteady = 400;  // so far above the middle a wider picture keeps its place

}  // namespace

void AppSplashComponent::onAdd() {
    Component::onAdd();
    show(owner());
    AudioManager::getInstance()->preloadBGM();
    AudioManager::getInstance()->playBGM("BGM.Scene.Splash01", true);
    // Used without a test, so setDelegate has to be called before the component is added.
    delegate_->nextStep(ReadyDelegate::Login);
    External::Firebase::Analytics::logEvent("app_start");
}

void AppSplashComponent::show(engine::Node* screen) {
    const std::string title = std::string("res/local/splash/splash_title_") +
                              LanguageManager::getInstance()->locale() + ".png";
    AtlasComponent::of(screen)->addSpriteCache(title);
    createBG(screen);
    createHudLayout(screen, title);
}

engine::Node* AppSplashComponent::createBG(engine::Node* screen) {
    AtlasComponent::of(screen)->addSpriteCache(kPicture);
    auto* background = engine::Sprite::createWithFrame(kPicture);
    // A background without a picture is returned but not added to the screen; its size could not
    // serve as a divisor below.
    if (!background->hasPicture()) return background;
    const engine::Size picture = background->size(), covered = screen->size();
    const float scale =
        std::max({1.0f, covered.width / picture.width, covered.height / picture.height});
    background->setScale(scale);
    // On a wide screen a little lower, or its upper edge would cut the title.
    const float hidden = (picture.height * scale - covered.height) / 2;
    // A 1000x1600 picture on a 1500x1600 screen is scaled by 1.5, hides 400 at the top and moves
    // down 200. On a 1000x2000 screen hidden is 0 and it stays in the middle. The min keeps its
    // upper edge from sinking into view.
    const float lower = std::min(hidden, (scale - 1) * kSteady);
    background->setPosition(middleOf(screen) - engine::Vec2{0, lower});
    screen->addChild(background);
    return background;
}

void AppSplashComponent::createHudLayout(engine::Node* screen, const std::string& title) {
    const engine::Size size = screen->size();
    engine::Label* version = makeLabel(engine::device::version(), 24, OUTLINE_GRAY_COLOR);
    version->setAnchor({1, 0});
    version->setPosition({size.width - 5, 5});
    screen->addChild(version);

    auto* picture = engine::Sprite::createWithFrame(title);
    picture->setAnchor({0.5f, 0});
    // Anchored at its lower edge, so a taller title grows upward.
    picture->setPosition({0.5f * size.width, 0.05f * size.height});
    screen->addChild(picture);
}
