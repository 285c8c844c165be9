#include "modes/TouchMotion.h"

#include "app/Events.h"
#include "app/SpineManager.h"
#include "battle/GameObject.h"
#include "data/ValueHelper.h"
#include "engine/actions/Action.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

bool TouchMotion::init() {
    if (!Node::init()) return false;
    setVisible(false);
    events::hear(events::touchMotion, this, [this](const engine::ValueMap* hint) {
        if (hint) play(*hint);
    });
    events::hear(events::stopTouchMotion, this, [this] { reset(); });
    return true;
}

void TouchMotion::onEnter() {
    Node::onEnter();
    if (finger_) return;
    finger_ = SpineManager::getInstance()->getAnimation("res/local/spine/finger/");
    if (!finger_) return;
    finger_->setName("spine.touch.motion");
    finger_->setPosition(middleOf(this));
    finger_->setAnimation(0, "animation", true);
    finger_->pause();
    addChild(finger_);
}

// Whole seconds and points, whatever was asked for.
void TouchMotion::play(const engine::ValueMap& hint) {
    const auto whole = [&hint](const char* key) {
        const auto value = hint.find(key);
        return value == hint.end() ? 0 : value->second.asInt();
    };
    const auto scale = hint.find("scale");
    setVisible(true);
    setPosition(static_cast<float>(whole("PositionX")), static_cast<float>(whole("PositionY")));
    setRotation(static_cast<float>(whole("rotation")));
    setScale(scale == hint.end() ? 1 : scale->second.asFloat());
    if (finger_) finger_->resume();
    runAction(actions::sequence({actions::delay(static_cast<float>(whole("Duration"))),
                                 actions::call([this] { reset(); })}));
}

void TouchMotion::reset() {
    stopAllActions();
    if (finger_) finger_->pause();
    setVisible(false);
    setPosition(kParking);
    setRotation(0);
}
