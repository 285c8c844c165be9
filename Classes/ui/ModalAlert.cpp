/*
 * Puts a dimmed layer with a message box over a parent node and reports the answer through
 * callbacks. The short forms go through custom(), which makes the alert, sets its type and has
 * makeNode() build and attach it, so the alert returned already lies in its parent. A touched
 * answer ends in closeAlert(), which calls the callback and, depending on the type, removes the
 * alert.
 */
#include "ui/ModalAlert.h"

#include <climits>

#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

ModalAlert* ModalAlert::custom(ModalType type, const std::string& text, engine::Node* parent,
                               const std::string& firstLabel, Callback onFirst,
                               const std::string& secondLabel, Callback onSecond) {
    ModalAlert* alert = create();
    // Has to come before makeNode(), which reads the type once to decide whether the "X" shows.
    alert->setModalType(type);
    alert->makeNode(text, parent, firstLabel, std::move(onFirst), secondLabel, std::move(onSecond));
    return alert;
}

ModalAlert* ModalAlert::ask(const std::string& text, engine::Node* parent, Callback onYes,
                            Callback onNo) {
    return custom(0, text, parent, "Yes", std::move(onYes), "No", std::move(onNo));
}
ModalAlert* ModalAlert::confirm(const std::string& text, engine::Node* parent, Callback onOk,
                                Callback onCancel) {
    return custom(0, text, parent, "Ok", std::move(onOk), "Cancel", std::move(onCancel));
}
ModalAlert* ModalAlert::alert(const std::string& text, engine::Node* parent, Callback onOk) {
    return custom(0, text, parent, "Ok", std::move(onOk), "", nullptr);
}

bool ModalAlert::init() {
    if (!Node::init()) return false;
    type_ = 0;
    fontSize_ = 20;
    return true;
}

// Turns fractions of the visible area into a point: with 1280 x 720 and an origin of (0, 40),
// (0.5, 0.5) gives (640, 400).
engine::Vec2 ModalAlert::PerPoint(float x, float y) const {
    return engine::Vec2{size_.width * x, size_.height * y} + origin_;
}

void ModalAlert::makeNode(const std::string& text, engine::Node* parent,
                          const std::string& firstLabel, Callback onFirst,
                          const std::string& secondLabel, Callback onSecond) {
    size_ = {VisibleRect::width(), VisibleRect::height()};
    origin_ = engine::Director::instance().visibleOrigin();

    auto* dim = engine::ColorLayer::create({0, 0, 0, 0}, size_);
    anchorInMiddle(dim);
    dim->setPosition({size_.width / 2, size_.height / 2});
    addChild(dim);
    // The parent must not be null; INT_MAX puts the alert above its other children.
    parent->addChild(this, INT_MAX);

    auto* listener = engine::TouchListener::create();
    listener->setSwallows(true);
    listener->began = [dim](const engine::Touch& touch) {
        // The touch is turned into the layer's own space, so the test holds wherever the parent
        // lies. A true answer claims the touch, and swallowing keeps it from listeners further
        // down.
        return engine::Rect({0, 0}, dim->size()).contains(dim->toNodeSpace(touch.location));
    };
    engine::Touches::instance().add(listener, dim);

    auto* backdrop = engine::Sprite::create("res/_modal.png");
    backdrop->setPosition(PerPoint(0.5f, 0.5f));
    const engine::Size box = backdrop->size();

    auto* message = engine::Label::create(text, "", static_cast<float>(fontSize_));
    message->setAlignment(engine::AlignX::Center, engine::AlignY::Center);
    message->setTextColor({0, 0, 0});
    message->setDimensions({box.width * 0.9f, box.height * 0.55f});
    message->setPosition({box.width * 0.5f, box.height * 0.6f});
    backdrop->addChild(message, 1);

    const auto addButton = [&](const std::string& label, engine::Size size, engine::Vec2 position) {
        auto* button =
            engine::Button::create("res/Default/Button_Normal.png", "res/Default/Button_Press.png",
                                   "res/Default/Button_Disable.png");
        button->setSliced(true);
        button->setSize(size);
        button->setZoomsWhenPressed(true);
        button->setTitleText(label);
        button->setTitleFontSize(20);
        button->setTitleColor({0, 0, 0});
        button->setPosition(position);
        backdrop->addChild(button);
        return button;
    };
    constexpr engine::Size kAnswer{100, 80};
    auto* close = addButton("X", {50, 50}, {box.width - 50, box.height - 50});
    close->setVisible(type_ != 0);
    // Removes the alert without calling either callback.
    close->setTouchHandler(onEnded([this] { removeFromParent(); }));

    if (!secondLabel.empty()) {
        auto* second = addButton(secondLabel, kAnswer, {box.width * 0.73f, box.height * 0.2f});
        // Keeps a copy of the callback, since an alert that stays can be answered more than once.
        second->setTouchHandler(onEnded([this, onSecond] { closeAlert(onSecond); }));
    }
    // A lone answer sits in the middle; with two, a box 600 wide has them at x = 162 and 438.
    auto* first = addButton(firstLabel, kAnswer,
                            {box.width * (secondLabel.empty() ? 0.5f : 0.27f), box.height * 0.2f});
    first->setTouchHandler(onEnded([this, onFirst] { closeAlert(onFirst); }));

    dim->addChild(backdrop, 1);
    dim->runAction(actions::fadeTo(0.5f, 127));
    backdrop->setScale(0);
    backdrop->runAction(actions::easeSineInOut(actions::easeBackOut(actions::scaleTo(0.5f, 1))));
}

void ModalAlert::closeAlert(const Callback& answer) {
    // The callback runs first, while the alert and the handler that holds it still exist. type_ is
    // read afterwards, so the callback must not destroy the alert. An empty callback is allowed
    // and leaves just the closing.
    if (answer) answer();
    if (type_ == 0) removeFromParent();
}
