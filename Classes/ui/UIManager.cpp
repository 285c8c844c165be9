#include "ui/UIManager.h"

#include <algorithm>
#include <climits>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "app/Names.h"
#include "engine/app/Director.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"
#include "ui/TorvoPopupBasic.h"
#include "ui/UISimpleLoading.h"

namespace {

constexpr float kLowered = 0.45f;

void setVolumes(float volume) {
    AudioManager::getInstance()->setVolume(AudioManager::BGM, volume);
    AudioManager::getInstance()->setVolume(AudioManager::SE, volume);
}

}  // namespace

UIManager::~UIManager() {
    for (const auto& listener : listeners_)
        engine::Events::instance().remove(static_cast<engine::EventListener*>(listener.get()));
    engine::Touches::instance().removeKeyListener(keys_);
    reset();
}

void UIManager::onMade() {
    reset();
    addEventListener();
    Links::get().isNetworkConnectionError = [] {
        return getInstance()->isNetworkConnectionError();
    };
}

void UIManager::initalize() {
    reset();
    loading_ = nullptr;
}

void UIManager::addEventListener() {
    using events::kAfterNodes;
    listeners_ = {
        events::hearAlways(events::addUi, kAfterNodes, [this](engine::Node* node) { addUI(node); }),
        events::hearAlways(events::removeUi, kAfterNodes,
                           [this](engine::Node* node) {
                               if (!node) return;
                               if (networkConnectionError_)
                                   waiting_.push_back(node);
                               else
                                   removeUI(node);
                           }),
        events::hearAlways(events::removeAllUi, kAfterNodes,
                           [this] {
                               if (!networkConnectionError_) reset();
                           }),
    };
    keys_ = engine::Touches::instance().addKeyListener(
        kAfterNodes, [this](engine::Key key) { onKeyReleased(key); }, true);
}

// --- the stack ---

void UIManager::addUI(engine::Node* node) {
    if (!node || std::find(stack_.begin(), stack_.end(), node) != stack_.end()) return;
    // Below what already lies over it: the back key takes what the player sees on top.
    const auto over = std::find_if(stack_.begin(), stack_.end(), [node](const auto& open) {
        return open->parent() == node->parent() && open->z() > node->z();
    });
    stack_.emplace(over, node);
    setVolumes(kLowered);
}

void UIManager::removeUI(engine::Node* node) {
    if (stack_.empty()) return closeApp();
    if (node)
        removeSelectUI(node);
    else
        removePopUI();
    if (stack_.empty()) setVolumes(1.0f);
    forgetGone();
}

void UIManager::removePopUI() {
    if (stack_.empty()) return;
    const engine::Ref<engine::Node> top = stack_.back();
    stack_.pop_back();
    top->removeFromParent();
}

void UIManager::removeSelectUI(engine::Node* node) {
    const auto entry = std::find(stack_.begin(), stack_.end(), node);
    if (!node || entry == stack_.end()) return;
    const engine::Ref<engine::Node> kept = *entry;
    stack_.erase(entry);
    kept->removeFromParent();
}

void UIManager::reset() {
    waiting_.clear();
    if (stack_.empty()) return;
    while (!stack_.empty()) removePopUI();
    setVolumes(1.0f);
    GameController::getInstance()->resetPlayState();
}

void UIManager::forgetGone() {
    // What went with its scene is no popup to close any more.
    const bool wasOpen = !stack_.empty();
    std::erase_if(stack_, [](const auto& node) { return !node->isRunning(); });
    if (wasOpen && stack_.empty()) setVolumes(1.0f);
}

void UIManager::setNetworkConnectionError(bool error) {
    networkConnectionError_ = error;
    if (loading_) loading_->setVisible(!error);  // it would cover the way to try again
    if (error) return;
    const auto waiting = std::move(waiting_);
    waiting_.clear();
    for (const auto& node : waiting)
        if (std::find(stack_.begin(), stack_.end(), node) != stack_.end()) removeUI(node);
}

void UIManager::addLoadingLayer() {
    forgetGone();
    engine::Scene* scene = engine::Director::instance().runningScene();
    if (auto* loading =
            scene ? scene->childByName<UISimpleLoading>(node_name::kSimpleLoading) : nullptr)
        loading_ = loading;
}

// --- the back key ---

void UIManager::onKeyReleased(engine::Key key) {
    if (networkConnectionError_) return;
    if (GameController::getInstance()->getGamePlayMode() == GamePlayMode::Tutorial) return;
    if (loading_ && loading_->isLoading()) return;
    if (key != engine::Key::Back) return;
    // In the dark the key is the power saving's.
    const engine::Layer* const screen = SceneHudManager::getInstance()->getScreen();
    if (screen && !screen->isVisible()) return;
    forgetGone();
    const engine::Ref<engine::Node> top = stack_.empty() ? nullptr : stack_.back().get();
    if (auto* const popup = dynamic_cast<TorvoPopup*>(top.get()); popup && popup->onBackKey())
        return;
    removeUI(nullptr);
}

void UIManager::closeApp() {
    auto* question = TorvoPopupBasic::create();
    question->createPopupToScene("", INT_MAX);  // also over a door, or a zone's gift
    question->setTitle(directText("ui_0069"));
    question->setString(directText("ui_0018_01"), TorvoPopupBasic::Body);
    question->enabledScreenClose(true);
    question->show(TorvoPopup::InOut);
    question->addTouchEventListener(TorvoPopupBasic::Confirm, onEnded([] {
                                        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
                                        GameController::getInstance()->closeApplication();
                                    }));
    quit_ = question;
}

void UIManager::stayInApp() {
    if (quit_) quit_->closePopup();
}
