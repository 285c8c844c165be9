// Alerts, item popups, the flare, and what lies in scrolling lists.
#include <gmock/gmock.h>

#include "app/AudioManager.h"
#include "app/Constants.h"
#include "app/Events.h"
#include "app/Names.h"
#include "engine/draw/Textures.h"
#include "support/Folder.h"
#include "support/GameFiles.h"
#include "support/TestPhone.h"
#include "ui/BasicButton.h"
#include "ui/ContainerTip.h"
#include "ui/ExTextField.h"
#include "ui/ModalAlert.h"
#include "ui/SceneHudManager.h"
#include "ui/ScreenEffects.h"
#include "ui/ScreenFrame.h"
#include "ui/ScrollExtras.h"
#include "ui/SimpleLayerPopup.h"
#include "ui/TraySlider.h"
#include "ui/UIManager.h"
#include "ui/UISimpleLoading.h"

using namespace engine;
using namespace testing;

namespace {

// Gives each test a phone with one layer that carries the HUD. There is no loading indicator; the
// test that needs one adds it.
class Popups : public Test {
protected:
    void SetUp() override {
        openGameFiles(folder_.path());
        phone_.emplace();
        screen_ = phone_->add(Layer::create());
        screen_->setSize(DESIGN_SIZE);
        SceneHudManager::getInstance()->setupHud(screen_);
        UIManager::getInstance();
    }
    // Adding a half rounds to the nearest frame instead of dropping a fraction.
    void wait(double seconds) { phone_->frames(static_cast<int>(seconds * 60 + 0.5)); }
    // Where a button with this title is, on the screen.
    static std::optional<Vec2> placeOf(const Node* among, const std::string& title) {
        for (Node* child : among->children()) {
            const auto* button = dynamic_cast<Button*>(child);
            if (button && button->isVisible() && button->titleText() == title)
                return button->toWorldSpace({button->size().width / 2, button->size().height / 2});
            if (const auto found = placeOf(child, title)) return found;
        }
        return std::nullopt;
    }
    // Presses a button by its title. The result tells only that there was one to tap, not that the
    // tap did anything; time passes in either case.
    bool tap(const std::string& title) {
        const auto place = placeOf(phone_->scene(), title);
        if (place) phone_->tap(*place);
        wait(0.1);
        return place.has_value();
    }

    Folder folder_;
    std::optional<TestPhone> phone_;
    Layer* screen_ = nullptr;
};

}  // namespace

TEST_F(Popups, TheNewestMessageLiesOnTop) {
    SceneHudManager* const huds = SceneHudManager::getInstance();
    const auto say = [&] {
        Node* const toast = Node::create();
        huds->addHud(toast, SceneHudManager::Toast);
        return toast;
    };
    Node* const first = say();
    Node* const second = say();
    huds->removeHud(first);
    // One toast is left at this point. Were z taken from the number of toasts, the new one would
    // get the same z as the second.
    EXPECT_GT(say()->z(), second->z());
}

// A screen of the stage's own shape, a taller one, a wider one.
TEST_F(Popups, WhatLiesUnderTheFrameCantBeTapped) {
    for (const Size size : {Size{720, 1280}, Size{720, 1720}, Size{1160, 1280}}) {
        auto& director = Director::instance();
        director.createView("test", size);
        // The design's width is held on the taller screen, its height on the other two, so the
        // extra room lies above and below or at the sides.
        director.setDesign(DESIGN_SIZE, size.height > 1280 ? Director::Fit::FixedWidth
                                                           : Director::Fit::FixedHeight);
        Scene* const scene = phone_->scene();
        // Each size begins with an empty scene, without the panel and frame of the round before.
        scene->removeAllChildren();
        auto* below = phone_->add(Panel::create());
        below->setSize(size);
        below->setTakesTouches(true);
        int taps = 0;
        below->setTouchHandler(
            [&](Widget*, TouchPhase phase) { taps += phase == TouchPhase::Ended; });
        ScreenFrame::addTo(scene);
        // The middle is open on each screen. The two corners are open only where the screen has
        // the stage's shape, which makes 3 taps; elsewhere the frame takes them and it stays at 1.
        phone_->tap({size.width / 2, size.height / 2});
        EXPECT_EQ(taps, 1) << size.width << " x " << size.height;
        phone_->tap({5, 5});
        phone_->tap({size.width - 5, size.height - 5});
        EXPECT_EQ(taps, size == DESIGN_SIZE ? 3 : 1) << size.width << " x " << size.height;
    }
}

TEST_F(Popups, AnAlertTakesOneAnswerAndCoversTheRest) {
    int below = 0;
    auto* button = phone_->add(Button::create(), {50, 50});
    button->setSize({100, 100});
    button->setClickHandler([&](Widget*) { ++below; });
    std::string answers;
    // Makes a callback that notes one letter. The letter is copied, as the parameter is gone by
    // the time a button is pressed.
    const auto answer = [&](char letter) { return [&answers, letter] { answers += letter; }; };
    ModalAlert::ask("Really?", phone_->scene(), answer('y'), answer('n'));
    wait(0.6);
    // A question has to be answered with one of its buttons; only the custom alert below has an X.
    EXPECT_FALSE(placeOf(phone_->scene(), "X"));
    phone_->tap({50, 50});
    EXPECT_EQ(below, 0);
    EXPECT_TRUE(tap("No"));
    EXPECT_EQ(answers, "n");
    // The same tap as before now arrives, so the alert took its cover away with it.
    phone_->tap({50, 50});
    EXPECT_EQ(below, 1);

    ModalAlert::alert("Done", phone_->scene(), nullptr);
    wait(0.6);
    EXPECT_TRUE(tap("Ok"));
    // No callback was given, yet the button closes the alert.
    EXPECT_FALSE(tap("Ok"));

    ModalAlert::custom(1, "More?", phone_->scene(), "More", answer('m'), "", nullptr);
    wait(0.6);
    // A custom alert's button may be pressed again and again; it stays until the X is tapped.
    EXPECT_TRUE(tap("More"));
    EXPECT_TRUE(tap("More"));
    EXPECT_EQ(answers, "nmm");
    EXPECT_TRUE(tap("X"));
    EXPECT_FALSE(tap("More"));
}

TEST_F(Popups, AnItemPopupWaitsUntilItIsFilled) {
    auto* loading = UISimpleLoading::create();
    // The indicator has to be in the scene under this name before the popup comes, since adding
    // the popup is what starts it.
    phone_->scene()->addChild(loading, INT32_MAX, node_name::kSimpleLoading);
    auto* popup = SimpleLayerPopup::create();
    SceneHudManager::getInstance()->addChild(popup, SceneHudManager::Popup);
    EXPECT_TRUE(loading->isLoading());
    Node* area = popup->find("area");
    ASSERT_TRUE(area);
    EXPECT_FALSE(area->isVisible());

    popup->setMainTitle("A chest", SimpleLayerPopup::AtMiddle);
    // Filled twice, as when new contents arrive: clearing must work on an empty list as well, and
    // the name can be used again.
    for (int round = 0; round < 2; ++round) {
        popup->removeScrollItems();
        Node* item = Node::create();
        item->setName("item");
        popup->addScrollItem(item, {0, 0}, {10, 10});
    }
    int bought = 0;
    BasicButton* buy = popup->getBtn(SimpleLayerPopup::Middle);
    ASSERT_TRUE(buy);
    // Buttons are hidden until someone asks for them, so a popup shows none by accident.
    EXPECT_FALSE(buy->isVisible());
    buy->setVisible(true);
    popup->addButtonEvent(SimpleLayerPopup::Middle,
                          [&](Widget*, TouchPhase phase) { bought += phase == TouchPhase::Ended; });
    // This ends the waiting: the indicator stops and the area appears.
    popup->showPopup();
    wait(0.5);
    EXPECT_FALSE(loading->isLoading());
    EXPECT_TRUE(area->isVisible());
    phone_->tap(buy->toWorldSpace({buy->size().width / 2, buy->size().height / 2}));
    EXPECT_EQ(bought, 1);
    // A position without a button gives null.
    EXPECT_FALSE(popup->getBtn(3));
}

TEST_F(Popups, ATipHangsFromItsPlaceAndGoesWithTheNextTouch) {
    const std::vector<std::string> texts = {"Short.",
                                            "A tip that has a lot to say about weapons, "
                                            "artifacts and the prices of both of them."};
    for (const std::string& text : texts) {
        ContainerTip* const tip = ContainerTip::open();
        tip->setText(text, Vec2{500, 700});
        wait(0.1);
        const Rect bubble = tip->find("bg")->boundingBox();
        // The given point is the bubble's upper right corner. From 500 it has at most 500 units to
        // the left edge, so the long text has to wrap.
        EXPECT_NEAR(bubble.maxX(), 500, 0.01);
        EXPECT_NEAR(bubble.maxY(), 700, 0.01);
        EXPECT_GE(bubble.minX(), 0);
        EXPECT_GT(bubble.size.width, tip->find("label")->size().width);
        EXPECT_EQ(UIManager::getInstance()->getUIStakCount(), 1);
        phone_->tap({360, 100});
        // The second tap finds no tip any more and must not take a second entry off the stack.
        phone_->tap({360, 100});
        wait(0.1);
        EXPECT_EQ(UIManager::getInstance()->getUIStakCount(), 0);
        EXPECT_EQ(SceneHudManager::getInstance()->getChild("ContainerTip"), nullptr);
    }
}

TEST_F(Popups, ATipHangsBelowItsButton) {
    // One button near each edge of the stage, where a centred bubble could stick out.
    for (const float x : {60.0f, 660.0f}) {
        auto* const button = Button::create();
        // Otherwise the button could take its size from its picture, and the edges below count on
        // 70 by 70.
        button->setAdaptsToPicture(false);
        button->setSize({70, 70});
        button->setPosition({x, 1100});
        screen_->addChild(button);
        ContainerTip* const tip = ContainerTip::open();
        tip->setText("It says what the page is for.", button);
        const Rect bubble = tip->find("bg")->boundingBox();
        // The button's lower edge is at 1100 - 35 = 1065. The bubble starts below it, with a gap
        // of less than 35.
        EXPECT_LT(bubble.maxY(), 1065);
        EXPECT_GT(bubble.maxY(), 1030);
        EXPECT_GT(bubble.minX(), 0);
        EXPECT_LT(bubble.maxX(), 720);
        // Though moved in from the edge, the bubble still spans the middle of its button.
        EXPECT_LT(bubble.minX(), x);
        EXPECT_GT(bubble.maxX(), x);
        phone_->tap({360, 100});
        wait(0.1);
    }
}

TEST_F(Popups, TheFlareFlashesOrStays) {
    auto* effect = ScreenFlareEffect::create();
    screen_->addComponent(effect);
    const Sprite* flare = effect->flare();
    ASSERT_TRUE(flare);
    EXPECT_EQ(flare->opacity(), 0);
    events::post(events::screenFxColor, {{"color.r", 200}, {"color.g", 10}, {"color.b", 20}});
    // A flare with a colour stays: a full second later it is as strong as ever.
    wait(1);
    EXPECT_EQ(flare->opacity(), 255);
    EXPECT_EQ(flare->color(), (Color3{200, 10, 20}));
    events::post(events::screenFx);
    // The plain flash drops the colour that was set before and is gone within 0.2 seconds.
    EXPECT_EQ(flare->color(), (Color3{255, 255, 255}));
    wait(0.2);
    EXPECT_EQ(flare->opacity(), 0);
    events::post(events::screenFxColor, {{"color.r", 200}});
    events::post(events::screenFxReset);
    // Checked without a frame in between, so the reset works at once and doesn't fade.
    EXPECT_EQ(flare->opacity(), 0);
    screen_->removeComponent(effect);
    // Nothing is expected of this but that it returns: an effect that has been removed must no
    // longer hear events.
    events::post(events::screenFx);
}

TEST_F(Popups, DraggingAListPressesNoPicture) {
    auto* view = phone_->add(ScrollView::create(), {100, 100});
    view->setSize({400, 400});
    view->setInnerSize({400, 2000});
    auto* picture = ScrollableImageView::create();
    picture->setAdaptsToPicture(false);
    picture->setSize({400, 2000});
    picture->setAnchor({0, 0});
    view->addChild(picture);
    int taps = 0;
    picture->setTouchHandler(
        [&](Widget*, TouchPhase phase) { taps += phase == TouchPhase::Ended; });
    // A finger is never quite still, so 9 units still count as a tap. At 12 the list takes the
    // touch over and the picture isn't pressed.
    phone_->drag({300, 300}, {300, 309}, 1);
    EXPECT_EQ(taps, 1);
    phone_->drag({300, 300}, {300, 312}, 1);
    phone_->tap({300, 600});  // the picture goes on there, unseen
    EXPECT_EQ(taps, 1);
}

TEST_F(Popups, AListCoastsSlowerAndSlowerToItsEdge) {
    auto* view = phone_->add(ScrollView::create(), {100, 100});
    view->setSize({400, 400});
    view->setInnerSize({400, 2000});
    // With 2000 units inside 400 the inner position runs from -1600 to 0, so the list starts at
    // one end.
    view->setInnerPosition({0, -1600});
    phone_->add(ScrollViewController::create())->setTarget(view);
    phone_->drag({300, 200}, {300, 360}, 8);
    const float released = view->innerPosition().y;
    EXPECT_GT(released, -1600);
    // No finger is down now; what moves the list on is the speed it was released with.
    wait(0.1);
    const float soon = view->innerPosition().y;
    EXPECT_GT(soon, released);
    wait(10);
    const float rest = view->innerPosition().y;
    EXPECT_GT(rest, soon);
    EXPECT_LE(rest, 0);
    wait(1);
    // Compared exactly: a list at rest must not creep by fractions.
    EXPECT_EQ(view->innerPosition().y, rest);

    Vec2 speed{2, 0};
    int frames = 0;
    // The loop ends only when the speed is exactly 0, so the deceleration has to cut off a small
    // rest instead of shrinking it for ever. From 2 that takes 59 calls.
    for (; speed.x != 0; ++frames) ScrollViewController::defaultDeceleration(speed);
    EXPECT_EQ(frames, 59);
}

TEST_F(Popups, ATrayKeepsTheLastPick) {
    std::vector<Sprite*> choices;
    for (int i = 0; i < 3; ++i) choices.push_back(Sprite::create("res/toggleArrow.png"));
    auto* tray =
        phone_->add(TraySlider::createWithSpritesRectAndColors(choices, {0, 0, 60, 60}, {}));
    // Nothing is picked yet, and asking about a point while the tray is closed picks nothing
    // either.
    EXPECT_EQ(tray->getSelected(), -1);
    EXPECT_FALSE(tray->inBounds({100, 30})) << "closed";
    tray->open();
    EXPECT_TRUE(tray->moving());
    wait(1);
    EXPECT_TRUE(tray->isOpen() && !tray->moving());
    // The tray remembers the point last asked about and picks by it when it closes. 130 lies on
    // choice 1; 10 lies on no other choice, so the pick stays at 1.
    for (const auto& [x, picked] : {std::pair(130.0f, 1), std::pair(10.0f, 1)}) {
        EXPECT_TRUE(tray->inBounds({x, 30}));
        tray->close();
        wait(1);
        EXPECT_EQ(tray->getSelected(), picked);
        tray->open();
        wait(1);
    }
}
