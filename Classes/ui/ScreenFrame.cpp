#include "ui/ScreenFrame.h"

#include <climits>

#include "app/AtlasComponent.h"
#include "app/GameController.h"
#include "data/VisibleRect.h"
#include "engine/app/Application.h"
#include "engine/app/Director.h"
#include "engine/draw/Sprite.h"
#include "ui/Labels.h"

namespace {

constexpr char kPicture[] = "res/local/sprite/common/img_screen_frame.png";

}  // namespace

void ScreenFrame::addTo(engine::Scene* scene) {
    ScreenFrame* frame = create();
    if (!frame) return;
    anchorInMiddle(frame);
    frame->setPosition(VisibleRect::center());
    scene->addChild(frame, INT_MAX);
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
    if (frame_) return;
    frame_ = engine::Sprite::createWithFrame(kPicture);
    frame_->setPosition(middleOf(this));
    addChild(frame_);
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
