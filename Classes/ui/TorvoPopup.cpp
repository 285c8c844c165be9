/*
 * Runs a popup from layout to removal: it builds the nodes, sizes them inside each other, animates
 * the dialog in and asks for its own removal. init loads the shared sheets; after that createPopup
 * or createPopupToScene goes through build, which stores layout_, looks up root_, area_ and
 * background_ in it and connects the touches. show does nothing without area_, so it belongs after
 * one of those two. Arrival and the wish to leave go out as events carrying the popup, while
 * closing_, shown_, screenClose_ and holdsBattle_ decide which taps and calls still count.
 */
#include "ui/TorvoPopup.h"

#include <algorithm>

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "app/SpineManager.h"
#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

bool TorvoPopup::init() {
    if (!Screen::init()) return false;
    setComponent();
    screenClose_ = true;
    return true;
}

AtlasComponent* TorvoPopup::atlas() const {
    return component<AtlasComponent>(component_name::kAtlas);
}

void TorvoPopup::setComponent() {
    AtlasComponent* sheets = AtlasComponent::of(this);
    events::post(events::showIndicatorLoading);
    sheets->addAtlas("res/dev/ui/popup/sheet_popup.plist");
    sheets->addAtlas("res/dev/ui/common/sheet_common_base.plist");
    sheets->addAtlas("res/dev/ui/common/sheet_common_button.plist");
    events::post(events::closeIndicator);
}

void TorvoPopup::onEnter() {
    Layer::onEnter();
    if (holdsBattle_) GameController::getInstance()->pause();
    addPopup();
    fillOnce();
}

// onExit leaves closing_ set, so it is cleared on each entry; otherwise closePopup would ignore a
// popup that was put on the scene again.
void TorvoPopup::addPopup() {
    closing_ = false;
    events::post<engine::Node>(events::addUi, this);
}

void TorvoPopup::onExit() {
    closing_ = true;  // whatever took it away
    // Balances the pause made in onEnter or holdBattle. If the hold was released earlier, the flag
    // is already false and the battle is not resumed a second time.
    if (holdsBattle_) GameController::getInstance()->resume();
    // Calls a copy, so a callback that sets a new exit event does not destroy the function it is
    // running in.
    if (const auto call = onExitEvent_) call();
    Layer::onExit();
}

// Acts on a change only, so repeated calls cannot stack pauses. Before the popup is running it
// just stores the flag, and onEnter does the pausing.
void TorvoPopup::holdBattle(bool holds) {
    if (std::exchange(holdsBattle_, holds) == holds || !isRunning()) return;
    holds ? GameController::getInstance()->pause() : GameController::getInstance()->resume();
}

// --- building ---

engine::Node* TorvoPopup::build(const std::string& file) {
    // The order matters: setWidget searches layout_ and gives root_ its size, and
    // setBackgroundTouchEvent needs the nodes setWidget found. Callers pass a null result on.
    layout_ = Torvo::LightCSLoader::getInstance()->createNode(file);
    if (!layout_) return nullptr;
    anchorInMiddle(layout_);
    layout_->setSize(size());
    layout_->setPosition(middleOf(this));
    addChild(layout_);
    setWidget();
    setBackgroundTouchEvent();
    return layout_;
}

engine::Node* TorvoPopup::createPopup(const std::string& file, engine::Node* parent, int z) {
    anchorInMiddle(this);
    setSize(DESIGN_SIZE);
    setPosition(VisibleRect::center());
    if (!build(file)) return nullptr;
    if (parent && parent != this) {
        if (z != 0)
            parent->addChild(this, z);
        else
            parent->addChild(this);
    }
    return layout_;
}

engine::Node* TorvoPopup::createPopupToScene(const std::string& file, int z) {
    anchorInMiddle(this);
    setSize(SceneHudManager::getInstance()->getPlayGameHudSize());
    // The popup has just taken the size of the HUD screen, so its own middle is also the middle of
    // that screen.
    setPosition(middleOf(this));
    if (!build(file)) return nullptr;
    if (z == 0)
        SceneHudManager::getInstance()->addChild(this, SceneHudManager::Popup);
    else
        SceneHudManager::getInstance()->addChild(this, z);
    return layout_;
}

void TorvoPopup::setWidget() {
    root_ = layout_->find<engine::Panel>("root");
    area_ = layout_->find("area");
    background_ = layout_->find<engine::Widget>("bg");
    if (root_) {
        root_->setAdaptsToPicture(false);
        anchorInMiddle(root_);
        root_->setSize(layout_->size());
        root_->setPosition(middleOf(layout_));
        root_->setBackgroundOpacity(178);
    }
    // Stays hidden until show, so the texts and sizes can be changed before the dialog appears.
    if (area_) area_->setVisible(false);
}

void TorvoPopup::setBackgroundTouchEvent() {
    if (root_) {
        root_->setTakesTouches(true);
        root_->setSwallowsTouches(true);
        root_->setTouchHandler(onEnded([this] {
            // shown_ is raised by the last step of the drop and in-out animations, so a tap while
            // either is still playing is ignored.
            if (!shown_ || !screenClose_) return;
            AudioManager::getInstance()->playSe("SE.UI.Button.Push");
            closePopup();
        }));
    }
    // Keeps taps on the dialog's backdrop from reaching the handler of root_, which would close
    // the popup.
    if (background_) {
        background_->setTakesTouches(true);
        background_->setSwallowsTouches(true);
    }
}

void TorvoPopup::setPopupContentSize(engine::Size size) {
    setSize(size);
    setPosition(middleOf(this));
    // Each node takes the size of the nearest existing one outside it. If root_ is missing, area_
    // is fitted to layout_ instead. background_ is not part of this chain.
    engine::Node* outer = this;
    for (engine::Node* inner : {layout_, static_cast<engine::Node*>(root_), area_}) {
        if (!inner) continue;
        inner->setSize(outer->size());
        inner->setPosition(middleOf(outer));
        outer = inner;
    }
}

void TorvoPopup::setPanelOpacity(float alpha) {
    // The clamp keeps the product within 0 to 255, as converting a float outside the range of
    // uint8_t is undefined. 0.7 becomes 178, the value setWidget starts with.
    if (root_)
        root_->setBackgroundOpacity(static_cast<uint8_t>(std::clamp(alpha, 0.0f, 1.0f) * 255.0f));
}

engine::Skeleton* TorvoPopup::addFigure(engine::Node* parent, const char* directory,
                                        const char* name, engine::Vec2 place, const char* first) {
    engine::Skeleton* const figure = SpineManager::getInstance()->getAnimation(directory);
    if (!figure) return nullptr;
    figure->setName(name);
    figure->setPosition(place);
    // The name check matters because the looping "idle" may report completions too, and those must
    // not restart it. The name is copied into a string, so the caller's pointer need not outlive
    // this call.
    figure->setCompleteListener([figure, first = std::string(first)](int, const std::string& done) {
        if (done == first) figure->setAnimation(0, "idle", true);
    });
    parent->addChild(figure);
    figure->setAnimation(0, first, false);
    return figure;
}

void TorvoPopup::addShine(BasicButton* button) {
    if (engine::Skeleton* shine = SpineManager::getInstance()->addAnimation(
            button, "res/local/spine/ui/btn_collect/", "idle", true)) {
        shine->setName("effect_button");
        shine->setPosition(middleOf(button));
    }
}

// --- opening and closing ---

void TorvoPopup::open() {
    SceneHudManager* huds = SceneHudManager::getInstance();
    const engine::Size screen = huds->getPlayGameHudSize();
    anchorInMiddle(this);
    setPosition(screen.width / 2, screen.height / 2);
    huds->addChild(this, SceneHudManager::Popup);
}

void TorvoPopup::show(int type) {
    if (!area_) return;
    if (type == Drop)
        showDrop();
    else if (type == InOut)
        showInOut();
    else
        showNormal();
}

void TorvoPopup::showNormal() {
    area_->setVisible(true);
}

void TorvoPopup::showDrop() {
    const engine::Vec2 place = area_->position();
    // Starts above the screen and overshoots both ways before resting. With a root 720 high and a
    // resting y of 360, y goes 1440, 310, 380, 360 in 0.2 seconds.
    area_->setPosition({place.x, 2 * (root_ ? root_->size().height : size().height)});
    area_->runAction(actions::sequence({
        actions::show(),
        actions::moveTo(0.1f, place - engine::Vec2{0, 50}),
        actions::moveTo(0.05f, place + engine::Vec2{0, 20}),
        actions::moveTo(0.05f, place),
        actions::call([this] { shown_ = true; }),
    }));
}

void TorvoPopup::showInOut() {
    // The layout's own scale is kept as the target. For a scale of 1 the dialog goes 0.01, 0.5,
    // 1.2, 1 in 0.16 seconds, and it stays transparent through the first step, because the fade
    // belongs to the second.
    const float scale = area_->scale();
    area_->setScale(0.01f);
    area_->setVisible(true);
    area_->setOpacity(0);
    area_->runAction(actions::sequence({
        actions::scaleTo(0.05f, scale * 0.5f),
        actions::together({actions::scaleTo(0.075f, scale * 1.2f), actions::fadeIn(0.075f)}),
        actions::scaleTo(0.035f, scale),
        actions::call([this] { shown_ = true; }),
    }));
}

// Only posts the request; taking the popup off is left to whoever handles the event. closing_
// makes sure that a second call, or one after onExit, posts nothing.
void TorvoPopup::closePopup() {
    if (closing_) return;
    closing_ = true;
    events::post<engine::Node>(events::removeUi, this);
}
