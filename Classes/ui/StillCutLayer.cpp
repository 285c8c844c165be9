/*
 * Plays a story made of skeleton animations over the HUD and reports its end through a callback.
 * init loads the figure and queues its animation names; onEnter builds the stage, starts the music
 * and schedules the first picture. From then on the animation's events drive the captions and the
 * finger, and a tap leads back to playAnimation, which starts the front of the queue or closes the
 * layer when the queue is empty. The stage, the finger and the skip button are children of the HUD
 * and not of this layer, so end has to remove them itself.
 */
#include "ui/StillCutLayer.h"

#include <utility>

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "engine/draw/Textures.h"
#include "engine/scene/Touches.h"
#include "tables/SceneCartoonData.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

// The order matters for touches: this layer lies over the stage and swallows them, so the skip
// button has to lie higher still to be pressed.
constexpr int kStageZ = 50000, kPlayerZ = 59950, kButtonsZ = 60000;
constexpr engine::Color4 kGround{0, 0, 0};
constexpr engine::Color4 kCaptionOutline{51, 51, 51};
constexpr float kCaptionSize = 30;
constexpr engine::Size kCaptionPlace{570, 68};  // a script with high letters is written smaller

}  // namespace

bool StillCutLayer::init(const DB::TSceneCartoonData& cartoon) {
    if (!Layer::init()) return false;
    textFile_ = cartoon.CartoonText;
    folder_ = cartoon.Cartoon;
    figure_ = engine::Skeleton::create(
        engine::SkeletonData::load(folder_ + "skeleton.skel", folder_ + "skeleton.atlas"));
    if (!figure_) return false;
    for (const std::string& picture : figure_->animations()) playlist_.push(picture);

    AtlasComponent* const sheets = AtlasComponent::of(this);
    events::post(events::showIndicatorLoading);
    sheets->addAtlas("res/dev/tutorial/sheet_tutorial.plist");
    sheets->addAtlas("res/dev/ui/common/sheet_common_icon.plist");
    sheets->addAtlas("res/dev/ui/common/sheet_common_base.plist");
    events::post(events::closeIndicator);

    auto* touches = engine::TouchListener::create();
    touches->setSwallows(true);
    touches->began = [this](const engine::Touch& touch) { return isHit(touch.location); };
    touches->ended = [this](const engine::Touch& touch) { onTouchEnded(touch); };
    engine::Touches::instance().add(touches, this);
    return true;
}

void StillCutLayer::openOnHud() {
    const engine::Size screen = SceneHudManager::getInstance()->getPlayGameHudSize();
    setPosition({(screen.width - size().width) / 2, (screen.height - size().height) / 2});
    SceneHudManager::getInstance()->addChild(this, kPlayerZ);
}

void StillCutLayer::onEnter() {
    Layer::onEnter();
    // A second entry finds the stage standing and must not build it or start the story again.
    if (stage_) return;
    createStage();
    // For the back key. Other popups lower the music; this one has its own.
    events::post<engine::Node>(events::addUi, this);
    // This comes before playBGM, which reads the music's volume for its fade.
    for (const int kind : {AudioManager::BGM, AudioManager::SE})
        AudioManager::getInstance()->setVolume(kind, 1);
    playBGM();
    start();
}

void StillCutLayer::createStage() {
    SceneHudManager* const huds = SceneHudManager::getInstance();
    const engine::Size screen = huds->getPlayGameHudSize();
    const engine::Vec2 middle{screen.width / 2, screen.height / 2};

    const engine::Size window{VisibleRect::width(), VisibleRect::height()};
    stage_ = engine::Node::create();
    stage_->setPosition(middle);
    auto* ground = engine::ColorLayer::create(kGround, window);
    // The stage's origin is the middle of the screen, so the ground is shifted back by half its
    // size: a window of 1280 x 720 gives (-640, -360).
    ground->setPosition(-window.width / 2, -window.height / 2);
    stage_->addChild(ground);
    figure_->setName("spine.motion.stillcut");
    figure_->setVisible(false);
    // The front of the queue stays there while it plays and is popped here, when it has run to its
    // end. Clearing busy_ lets the next tap start the picture after it; this listener starts none
    // itself.
    figure_->setCompleteListener([this](int, const std::string&) {
        if (!playlist_.empty()) playlist_.pop();
        busy_ = false;
    });
    figure_->setEventListener([this](int, const engine::SkeletonEvent& event) { onEvent(event); });
    stage_->addChild(figure_);
    huds->addChild(stage_, kStageZ);

    auto* finger = engine::ImageView::create("res/dev/ui/common/icon/img/icon_finger.png",
                                             engine::PictureKind::Frame);
    finger->setName("icon_next");
    finger->setAnchor({1, 0});
    finger->setPosition(screen.width * 0.95f, screen.height * 0.02f);
    finger->setVisible(false);
    finger_ = finger;
    huds->addChild(finger, kButtonsZ);
}

void StillCutLayer::start() {
    // The figure stays hidden for the first half second, so that it is not seen on the black
    // ground before an animation moves it.
    runAction(actions::sequence({actions::delay(0.5f), actions::call([this] {
                                     figure_->setVisible(true);
                                     playAnimation();
                                 })}));
    runAction(actions::sequence({actions::delay(2), actions::call([this] { createSkip(); })}));
}

// --- the pictures ---

void StillCutLayer::playAnimation() {
    // A call while a picture still runs does nothing, so a tap cannot cut it short. busy_ is set
    // before the queue is checked and therefore stays set once the story closes.
    if (busy_) return;
    busy_ = true;
    if (playlist_.empty()) return close();
    figure_->setAnimation(0, playlist_.front(), false);
}

void StillCutLayer::onEvent(const engine::SkeletonEvent& event) {
    if (event.name == "open_text") createSpineText(event);
    if (event.name == "close_text") deleteSpineText(event.text);
    if (event.name == "skip") showNext();
}

// event.text serves three times: as the bone's name, as the key of the text in textFile_ and as
// the key in captions_. An unknown bone shows nothing, and a caption that is already open stays as
// it is.
void StillCutLayer::createSpineText(const engine::SkeletonEvent& event) {
    const engine::SkeletonBone* const bone = figure_->bone(event.text);
    if (!bone || captions_.contains(event.text)) return;
    // 0 gives white letters with an outline of 2, any other number black letters without one.
    const bool isBlack = event.number != 0;
    // event.real is the font size, and below 1 it counts as not set: 0 gives 30, while 24 stays
    // 24.
    auto* caption =
        engine::Label::create(FinderLocaleManager().getString(textFile_, event.text),
                              languageFont(), event.real < 1 ? kCaptionSize : event.real);
    caption->setTextColor(isBlack ? engine::Color4{0, 0, 0} : engine::Color4{255, 255, 255});
    caption->setOutline(kCaptionOutline, isBlack ? 0 : 2);
    caption->setAlignment(engine::AlignX::Center, engine::AlignY::Center);
    caption->setLimits(kCaptionPlace);
    caption->setAnchor({0.5f, 0.5f});
    // The bone's place is read once, so the caption does not follow a bone that moves later.
    caption->setPosition(bone->worldPosition());
    figure_->addChild(caption);
    captions_.emplace(event.text, caption);
}

void StillCutLayer::deleteSpineText(const std::string& key) {
    const auto caption = captions_.find(key);
    if (caption == captions_.end()) return;
    caption->second->removeFromParent();
    captions_.erase(caption);
}

void StillCutLayer::clearSpineText() {
    // The map is emptied before the labels go, so it never holds a pointer to a caption that has
    // been removed.
    for (const auto& [key, caption] : std::exchange(captions_, {})) caption->removeFromParent();
}

// --- going on ---

void StillCutLayer::showNext() {
    hintShown_ = true;
    finger_->setVisible(true);
    finger_->runAction(actions::repeatForever(actions::blink(1, 1)));
}

void StillCutLayer::hideNext() {
    hintShown_ = false;
    // Blinking switches the visibility on and off, so it has to stop before the finger is hidden,
    // or it could show it again.
    finger_->stopAllActions();
    finger_->setVisible(false);
}

// Pictures call for the tap when they end: one that comes before only takes the caption away, and
// the finger with it.
void StillCutLayer::onTouchEnded(const engine::Touch&) {
    // hideNext clears hintShown_ again, so a quick second tap does nothing until the next "skip"
    // event.
    if (!hintShown_ || closed_) return;
    AudioManager::getInstance()->playSe("SE.Scene.Cartoon.Next");
    hideNext();
    clearSpineText();
    playAnimation();
}

void StillCutLayer::createSkip() {
    // The layer and its delayed actions live on for a moment after end. A button made then would
    // stay on the HUD, because end has already removed the parts.
    if (closed_) return;
    const engine::Size screen = SceneHudManager::getInstance()->getPlayGameHudSize();
    auto* button = engine::Button::create(kBlankFrame, "", "", engine::PictureKind::Frame);
    button->setName("btn_skip_tale");
    button->setSliced(true);
    button->setAnchor({1, 1});
    button->setSize({200, 100});
    button->setPosition(screen.width, screen.height);
    auto* icon = engine::Sprite::createWithFrame("res/dev/tutorial/img/icon_cartoon_skip.png");
    icon->setAnchor({1, 0.5f});
    // With the size set above this is (190, 50), 10 in from the right edge.
    icon->setPosition(button->size().width - 10, button->size().height / 2);
    button->addChild(icon);
    button->setTouchHandler(onEnded([this] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
        close();
    }));
    skip_ = button;
    SceneHudManager::getInstance()->addChild(button, kButtonsZ);
}

// --- the end ---

void StillCutLayer::close() {
    if (closed_) return;
    // The callback runs and the pictures go at once; only the layer itself stays a little longer.
    end();
    // The finger that ended it must not press what lies below.
    runAction(actions::sequence({actions::delay(0.1f), actions::call([this] {
                                     events::post<engine::Node>(events::removeUi, this);
                                     removeFromParent();
                                 })}));
}

// Both close and onExit come here, and closed_ turns the later call away. The callback is moved
// out before it is called, so nothing is left to call twice.
void StillCutLayer::end() {
    if (std::exchange(closed_, true)) return;
    if (const auto ended = std::exchange(ended_, nullptr)) ended();
    // The labels need no removal of their own: they are children of the figure, which goes with
    // the stage.
    captions_.clear();
    // skip_ is still null when the story ends within its first two seconds.
    for (const auto& part : {stage_, finger_, skip_})
        if (part) part->removeFromParent();
}

void StillCutLayer::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    // After close this does nothing. It matters when the scene goes while the story still runs:
    // the callback is called and the parts leave the HUD all the same.
    end();
    stopBGM();
    engine::TextureCache::instance().remove(folder_ + "skeleton.png");
    Layer::onExit();
}

void StillCutLayer::playBGM() {
    AudioManager& audio = *AudioManager::getInstance();
    audio.stopBGM();
    audio.setFade(1, audio.getVolume(AudioManager::BGM));
    audio.playBGM("BGM.Scene.Cartoon01", true);
    audio.resume();
}

void StillCutLayer::stopBGM() {
    AudioManager::getInstance()->stopBGM();
    events::post(events::startBgm);
}
