/*
 * Shows a white layer with a background and a random illustration until the close event comes.
 * init() builds the sprites and starts listening; onEnter() then chooses the illustration and puts
 * the motion on it, in this order because the motion is placed by the illustration's width. The
 * motion's frames live in the shared caches under names of their own, and are taken out again when
 * the layer leaves.
 */
#include "ui/LoadingLayer.h"

#include <climits>

#include "app/AtlasComponent.h"
#include "app/AuthController.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "engine/actions/Action.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

constexpr char kMotion[] = "res/local/sprite/sheet_loading.idle.png";
constexpr int kMotionFrames = 10;

std::string motionFrame(int i) {
    return engine::format("loading.idle.%d", i);
}

}  // namespace

bool LoadingLayer::init() {
    if (!ColorLayer::init(engine::Color4{255, 255, 255, 255})) return false;
    // The sheet has to be there before setup() asks for a frame by name.
    setComponent();
    setup();
    setEvent();
    return true;
}

void LoadingLayer::setComponent() {
    AtlasComponent::of(this)->addAtlas(kSheet);
}

void LoadingLayer::setup() {
    backgroundSprite_ = engine::Sprite::createWithFrame("res/dev/loading/img/img_bg_loading.png");
    illustrationSprite_ = engine::Sprite::create();
    for (engine::Sprite* picture : {backgroundSprite_, illustrationSprite_}) {
        picture->setPosition(middleOf(this));
        addChild(picture);
    }
}

void LoadingLayer::setEvent() {
    events::hear(events::closeLoading, this, [this] { close(); });
}

void LoadingLayer::close() {
    // The HUD manager removes the layer by name, so this reaches a layer that was added under
    // kLoadingLayer.
    SceneHudManager::getInstance()->removeHud(node_name::kLoadingLayer);
}

void LoadingLayer::onEnter() {
    ColorLayer::onEnter();
    loadBackground();
    loadMotion();
    displayAppVersion();
    singedNoti();
}

void LoadingLayer::loadBackground() {
    for (int i = 1; i <= 6; ++i)
        illustrationNames_.push_back(engine::format("res/dev/loading/img/img_loading_%02d.png", i));
    // Serves as an index, so with six names it has to be 0 to 5; 0 gives img_loading_01.png.
    const int picked = engine::random::pick(static_cast<int>(illustrationNames_.size()));
    illustrationSprite_->setFrame(illustrationNames_[static_cast<std::size_t>(picked)]);
}

void LoadingLayer::loadMotion() {
    constexpr engine::Size kFrame{276, 130};
    engine::Texture* strip = engine::TextureCache::instance().load(kMotion);
    if (!strip) return;
    std::vector<std::string> names;
    for (int i = 0; i < kMotionFrames; ++i) {
        names.push_back(motionFrame(i));
        // The frames lie side by side in one row: frame 3 starts at x = 828, and all ten need a
        // strip 2760 wide.
        const engine::Rect cut{static_cast<float>(i) * kFrame.width, 0, kFrame.width,
                               kFrame.height};
        engine::FrameCache::instance().add(names.back(), engine::SpriteFrame::create(strip, cut));
    }
    auto* motion = engine::Sprite::createWithFrame(names.front());
    motion->setAnchor({1, 0});
    // The lower right corner is the anchor, 10 inside the illustration's right edge: a width of
    // 640 gives x = 630.
    motion->setPosition({illustrationSprite_->size().width - 10, 50});
    motion->runAction(actions::repeatForever(actions::frames(names, 0.25f)));
    illustrationSprite_->addChild(motion);
}

void LoadingLayer::singedNoti() {
    if (!AuthController::getInstance()->isLoggedInGuest()) return;
    engine::Label* notice = makeLabel(directText("ui_0080_07"), 32, OUTLINE_GRAY_COLOR);
    notice->setPosition({size().width * 0.5f, size().height * 0.2f});
    notice->setAlignment(engine::AlignX::Center, engine::AlignY::Center);
    notice->setTextColor(TEXT_WHITE_COLOR);
    addChild(notice, INT_MAX);
}

void LoadingLayer::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    // The names must match those of loadMotion(), or frames cut from the strip would stay in the
    // cache.
    for (int i = 0; i < kMotionFrames; ++i) engine::FrameCache::instance().remove(motionFrame(i));
    engine::TextureCache::instance().remove(kMotion);
    ColorLayer::onExit();
}
