/*
 * Shows one background at a time and releases its pictures when another takes its place. A zone is
 * built from four pictures that are loaded, trimmed to what can be seen and handed to a scrolling
 * node; a side mode gets a single sprite. Stage events only switch the walking on and off, and
 * `update` moves the layers while it is on. The names in `moving_` and `still_` tell which
 * pictures to release, so they change only after the old ones are gone.
 */
#include "battle/SceneBackground.h"

#include <algorithm>

#include "app/AtlasComponent.h"
#include "app/Constants.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "engine/base/Text.h"
#include "ui/CustomActions.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr float kWalk = 600 * 1.5f;  // points a second, of what would lie right before the eyes

// Nothing shows beyond the edges when the ground shakes.
constexpr float kOverscan = 1.025f;

// From the sky to the lane. Far ones hang from the top, near ones stand on the bottom.
struct Depth {
    // Share of the walking speed: at 0.05 a layer passes with 45 points a second, at 0.7 with 630.
    float ratio;
    bool hangs;
    // What can be seen of it at all, in rows from the top of the screen's design. Above, it is
    // clear; below, a nearer one hides it.
    float from, to;
};
constexpr Depth kDepths[] = {{0.05f, true, 0, 526},
                             {0.2f, true, 320, 662},
                             {0.5f, false, 320, 720},
                             {0.7f, false, 0, DESIGN_SIZE.height}};

std::string layerPicture(const std::string& name, int layer) {
    return engine::format("res/local/sprite/bg_scroll/%s/parallax_scroll_%02d.png", name.c_str(),
                          layer);
}

// Leaves out of a loaded picture what is never seen; its size and place stay the same.
void cut(const std::string& picture, const Depth& depth) {
    engine::FrameCache& frames = engine::FrameCache::instance();
    const engine::SpriteFrame* whole = frames.get(picture);
    if (!whole) return;
    const engine::Size size = whole->texture()->sizeInPixels();
    const float rowsPerPoint = size.height / whole->texture()->size().height;
    // The screen row, in the picture's own pixels, at which its top edge lies: 0 if it hangs, else
    // what is left above it when it stands on the bottom.
    const float above = depth.hangs ? 0 : DESIGN_SIZE.height * rowsPerPoint - size.height;
    // A hanging picture of 400 rows, one row a point, seen from 320 to 662, keeps rows 320 to 400.
    // The middle of that strip lies 160 rows below the picture's middle, hence the offset (400 -
    // 320 - 400) / 2 = -160.
    const float top = std::clamp(depth.from * rowsPerPoint - above, 0.f, size.height);
    const float bottom = std::clamp(depth.to * rowsPerPoint - above, top, size.height);
    auto* part = engine::SpriteFrame::create(whole->texture(), {0, top, size.width, bottom - top});
    part->setUntrimmed(size, {0, (size.height - top - bottom) / 2});
    frames.add(picture, part);
}

}  // namespace

void SceneBackground::onEnter() {
    Layer::onEnter();
    // A node can enter more than once; `atlas_` marks that the listeners are already there, so
    // each event is heard once.
    if (atlas_) return;
    atlas_ = AtlasComponent::of(this);
    events::hear(events::stageScroll, this, [this] { scroll(true); });
    events::hear(events::stageStart, this, [this] { scroll(false); });
}

void SceneBackground::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    removeBackground();
    removeScrollBackground();
    stopAllActions();
    Layer::onExit();
}

// The update is shared with the components through `Layer::update`, so the end of a walk stops it
// only if there are none.
void SceneBackground::scroll(bool on) {
    scrolling_ = on;
    if (on)
        scheduleUpdate();
    else if (components().empty())
        unscheduleUpdate();
}

void SceneBackground::update(float dt) {
    Layer::update(dt);
    if (scrolling_ && scrollNode_)
        scrollNode_->updateWithVelocity(-kWalk, dt * GameController::getInstance()->getSpeedRate());
}

void SceneBackground::showScrollBackground(const std::string& name) {
    // Both kinds go first, which also stops the walk. This has to precede the new name, because
    // the removal builds the old pictures' names from `moving_`.
    removeBackground();
    removeScrollBackground();
    moving_ = name;
    createScrollBackground(name);
}

void SceneBackground::createScrollBackground(const std::string& name) {
    const engine::Size screen = SceneHudManager::getInstance()->getPlayGameHudSize();
    // The fighters' places are parts of the screen's height, so the lane has to grow with it.
    const float scale = screen.height / DESIGN_SIZE.height;
    scrollNode_ = ParallaxScrollNode::create();
    scrollNode_->setName("ScrollBackground");
    scrollNode_->setScale(kOverscan);
    int layer = 0;
    for (const Depth& depth : kDepths) {
        const std::string picture = layerPicture(name, ++layer);
        atlas_->addSpriteCache(picture);
        // Works on the loaded frame and replaces it under the same name, so it belongs after the
        // loading and before the node asks for the picture.
        cut(picture, depth);
        const float height = frameSize(picture).height * scale;
        // Layers count from 1 at the back, and that number is also the depth, so nearer ones cover
        // farther ones.
        scrollNode_->addInfiniteScrollXWithZ(layer, depth.ratio,
                                             {0, depth.hangs ? screen.height - height : 0}, picture,
                                             scale, screen.width);
    }
    SceneHudManager::getInstance()->addChild(scrollNode_, SceneHudManager::Background);
}

void SceneBackground::removeScrollBackground() {
    // Comes before the test for a node, so that the walk ends even if no zone shows.
    scroll(false);
    if (!scrollNode_) return;
    scrollNode_->removeFromParent();
    scrollNode_ = nullptr;
    for (int layer = 1; layer <= static_cast<int>(std::size(kDepths)); ++layer)
        atlas_->removeSpriteCache(layerPicture(moving_, layer));
}

void SceneBackground::showBackground(const std::string& picture) {
    removeBackground();
    removeScrollBackground();
    still_ = "res/local/sprite/bg_mode/" + picture;
    atlas_->addSpriteCache(still_);
    const engine::Size screen = SceneHudManager::getInstance()->getPlayGameHudSize();
    stageBackground_ = engine::Sprite::createWithFrame(still_);
    stageBackground_->setName("StageBackground");
    stageBackground_->setPosition(screen.width / 2, screen.height / 2);
    // The larger ratio fills the screen in both directions: at 1.2 times the design's width and
    // 1.0 times its height the scale is 1.2, and what is too high lies beyond the edges.
    stageBackground_->setScale(
        std::max(screen.width / DESIGN_SIZE.width, screen.height / DESIGN_SIZE.height));
    SceneHudManager::getInstance()->addChild(stageBackground_, SceneHudManager::Background);
}

void SceneBackground::removeBackground() {
    if (!stageBackground_) return;
    stageBackground_->removeFromParent();
    stageBackground_ = nullptr;
    atlas_->removeSpriteCache(still_);
}

void SceneBackground::showShake(float duration, float strengthX, float strengthY) {
    // At most one of the two is there, since showing either removes both.
    for (engine::Node* shown : {static_cast<engine::Node*>(scrollNode_.get()),
                                static_cast<engine::Node*>(stageBackground_.get())})
        if (shown) shown->runAction(NoiseShake::create(duration, strengthX, strengthY));
}
