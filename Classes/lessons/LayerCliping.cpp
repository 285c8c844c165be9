/*
 * Draws a dark layer with one hole and turns a tap there into a single call of tapped_. show()
 * works out the hole's middle and its touch area, then setMask builds the drawing and lets the
 * hole grow. The touch handlers check a tap against that area, and end() removes the layer and
 * calls back.
 */
#include "lessons/LayerCliping.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "engine/actions/Action.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Touches.h"
#include "ui/Gestures.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

constexpr float kReach = 50, kOpens = 0.1f, kWiden = 1.5f;
constexpr engine::Color4 kDark{0, 0, 0, 200};

const char* getImgPath(int shape) {
    return shape == LayerCliping::BOX ? "res/local/sprite/common/img_cliping_box.png"
                                      : "res/local/sprite/common/circle.png";
}

}  // namespace

bool LayerCliping::init() {
    if (!Layer::init()) return false;
    setSize(SceneHudManager::getInstance()->getPlayGameHudSize());
    auto* touches = engine::TouchListener::create();
    touches->setSwallows(true);
    touches->began = [this](const engine::Touch& touch) { return onTouchBegan(touch); };
    touches->ended = [this](const engine::Touch& touch) { onTouchEnded(touch); };
    engine::Touches::instance().add(touches, this);
    events::hear(events::closeTutorialLayer, this, [this] { runAction(actions::removeSelf()); });
    return true;
}

void LayerCliping::show(int shape, engine::Size size, engine::Vec2 offset,
                        std::function<void()> tapped) {
    tapped_ = std::move(tapped);
    // In a layer of 720 by 1280 an offset of 0, 100 gives 360, 740. This has to come before
    // setMask, which puts the hole there.
    location_ = offset + engine::Vec2{this->size().width / 2, this->size().height / 2};
    // The touch area keeps the given size, though the drawn hole grows to 1.5 times that.
    light_ = {location_ - engine::Vec2{size.width / 2, size.height / 2}, size};
    setMask(shape, size);
}

void LayerCliping::setMask(int shape, engine::Size size) {
    auto* hole = engine::Sprite::create(getImgPath(shape));
    hole->setSize(size);
    hole->setPosition(location_);
    hole->setScale(0);
    auto* clipping = engine::ClippingNode::create(hole);
    clipping->setInverted(true);
    clipping->addChild(engine::ColorLayer::create(kDark, this->size()));
    addChild(clipping);
    hole->runAction(actions::sequence(
        {actions::scaleTo(kOpens, kWiden), actions::call([this] { isOpen_ = true; })}));
}

void LayerCliping::showHandObject() {
    auto* finger = FingerObject::create();
    finger->setObjectPosition(location_);
    addChild(finger);
}

bool LayerCliping::onTouchBegan(const engine::Touch& touch) {
    // Noted at the start of the touch, so a finger that was down before the hole had opened does
    // not count when it lifts.
    counts_ = isOpen_;
    return isHit(touch.location);
}

void LayerCliping::onTouchEnded(const engine::Touch& touch) {
    const engine::Vec2 place = toNodeSpace(touch.location);
    // In a hole of 60 by 40 a tap 45 to the side lies outside the area but still counts, being
    // less than 50 from the middle.
    if (!counts_ || (!light_.contains(place) && place.distance(location_) >= kReach)) return;
    AudioManager::getInstance()->playSe("SE.UI.Button.Push");
    end();
}

void LayerCliping::end() {
    runAction(actions::removeSelf());
    // Emptied before the call, so a further tap finds nothing to call.
    if (const auto tapped = std::exchange(tapped_, nullptr)) tapped();
}
