#include "ui/ScreenFrame.h"

#include <algorithm>
#include <climits>

#include "app/AtlasComponent.h"
#include "app/GameController.h"
#include "data/VisibleRect.h"
#include "engine/app/Application.h"
#include "engine/app/Director.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Widgets.h"
#include "ui/Labels.h"

namespace {

constexpr char kPicture[] = "res/local/sprite/common/img_screen_frame.png";
constexpr engine::Color3 kGround{0x20, 0x3a, 0x50};  // the picture's darkest colour

}  // namespace

void ScreenFrame::addTo(engine::Scene* scene) {
    ScreenFrame* frame = create();
    if (!frame) return;
    anchorInMiddle(frame);
    frame->setPosition(VisibleRect::center());
    scene->addChild(frame, INT_MAX - 2);  // under our tools, which lie under the indicator
}

void ScreenFrame::onEnter() {
    Layer::onEnter();
    setup();
}

void ScreenFrame::setup() {
    setComponent();
    setScreenFrame();
}

void ScreenFrame::setComponent() {
    AtlasComponent::of(this)->addSpriteCache(kPicture);
}

void ScreenFrame::setScreenFrame() {
    if (childCount() > 0) return;
    const engine::Size screen = size();
    const engine::Vec2 low{(screen.width - DESIGN_SIZE.width) / 2,
                           (screen.height - DESIGN_SIZE.height) / 2};
    const engine::Vec2 high{screen.width - low.x, screen.height - low.y};
    addSide({{0, 0}, {screen.width, low.y}});
    addSide({{0, high.y}, {screen.width, low.y}});
    addSide({{0, low.y}, {low.x, DESIGN_SIZE.height}});
    addSide({{high.x, low.y}, {low.x, DESIGN_SIZE.height}});
}

// A side takes the touches, too: what it hides can't be tapped.
void ScreenFrame::addSide(const engine::Rect& side) {
    const engine::SpriteFrame* const picture = engine::FrameCache::instance().get(kPicture);
    if (!picture || side.size.width <= 0 || side.size.height <= 0) return;
    auto* const panel = engine::Panel::create();
    panel->setSize(side.size);
    panel->setPosition(side.origin);
    panel->setTakesTouches(true);
    panel->setSwallowsTouches(true);
    addChild(panel);

    // The picture lies in the screen's middle. Where it ends, its ground goes on.
    const engine::Size whole = picture->size();
    const engine::Rect place({(size().width - whole.width) / 2, (size().height - whole.height) / 2},
                             whole);
    const engine::Vec2 low{std::max(side.minX(), place.minX()),
                           std::max(side.minY(), place.minY())};
    const engine::Vec2 high{std::min(side.maxX(), place.maxX()),
                            std::min(side.maxY(), place.maxY())};
    if (low.x > side.minX() || high.x < side.maxX() || low.y > side.minY() || high.y < side.maxY())
        panel->setBackgroundColor(kGround), panel->setBackgroundOpacity(255);
    const float pixels = picture->pixels().size.width / whole.width;
    auto* const hedge = engine::Sprite::createWithTexture(
        picture->texture(), {{picture->pixels().minX() + (low.x - place.minX()) * pixels,
                              picture->pixels().minY() + (place.maxY() - high.y) * pixels},
                             {(high.x - low.x) * pixels, (high.y - low.y) * pixels}});
    hedge->setPosition((low + high) * 0.5f - side.origin);
    panel->addChild(hedge);
}

void ScreenFrame::onExit() {
    if (!GameController::getInstance()->isClosing()) Layer::onExit();
}

void ScreenFrame::showDevelopmentEnvironment() {
    const engine::Size visible = engine::Director::instance().visibleSize();
    const engine::Vec2 offset{(visible.width - DESIGN_SIZE.width) * 0.5f,
                              (visible.height - DESIGN_SIZE.height) * 0.5f};
    auto* label =
        engine::Label::create("Development Version: " + engine::device::version() + " ", "", 21);
    label->setAnchor({1, 0});
    label->setTextColor({0, 255, 0});
    label->setPosition({VisibleRect::width() + offset.x, offset.y});
    addChild(label);
}
