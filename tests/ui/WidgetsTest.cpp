// Buttons, tabs, gestures, grids and the timed actions that screens are built from.
#include <gmock/gmock.h>

#include "app/Events.h"
#include "app/GameController.h"
#include "engine/draw/Sprite.h"
#include "support/Folder.h"
#include "support/GameFiles.h"
#include "support/TestPhone.h"
#include "ui/BasicButton.h"
#include "ui/CustomActions.h"
#include "ui/Gestures.h"
#include "ui/Grid.h"
#include "ui/PressButtons.h"
#include "ui/ScrollExtras.h"
#include "ui/SmallComponents.h"
#include "ui/SubMenuTabButton.h"
#include "ui/Tips.h"
#include "ui/TorvoButton.h"
#include "ui/UIHelper.h"

using namespace engine;
using namespace testing;

namespace {

// Loads the shared sheets once the game files are open, and starts the phone last. Tests then add
// widgets to the phone's scene and drive them with touches and frames.
class Widgets : public Test {
protected:
    void SetUp() override {
        openGameFiles(folder_.path());
        for (const char* sheet : {"base", "button", "icon"})
            FrameCache::instance().addSheet(std::string("res/dev/ui/common/sheet_common_") + sheet +
                                            ".plist");
        phone_.emplace();
    }
    // Turns seconds into frames of a sixtieth; adding 0.5 rounds to the nearest frame instead of
    // cutting off, so 2.15 seconds are 129 frames.
    void wait(double seconds) { phone_->frames(static_cast<int>(seconds * 60 + 0.5)); }

    Folder folder_;
    std::optional<TestPhone> phone_;
};

MATCHER_P2(Near, x, y, "") {
    return std::abs(arg.x - x) < 0.05f && std::abs(arg.y - y) < 0.05f;
}

}  // namespace

TEST_F(Widgets, ADisabledButtonLeavesTouchesToItsOverlay) {
    auto* button = phone_->add(TorvoButton::create(), {100, 700});
    int pressed = 0, refused = 0;
    // Counts only the Ended phase, so a whole tap adds one, however many phases it reports.
    const auto count = [](int& number) {
        return [&number](Widget*, TouchPhase phase) { number += phase == TouchPhase::Ended; };
    };
    button->addTouchEventListener(count(pressed));
    // The true puts this listener on the overlay that takes the touches while the button is
    // disabled; each tap reaches just one of the two.
    button->addTouchEventListener(count(refused), true);
    phone_->tap({200, 650});
    EXPECT_EQ(std::pair(pressed, refused), std::pair(1, 0));
    button->setEnabledButton(false);
    phone_->tap({200, 650});
    EXPECT_EQ(std::pair(pressed, refused), std::pair(1, 1));
    button->setEnabledButton(true);
    phone_->tap({200, 650});
    EXPECT_EQ(std::pair(pressed, refused), std::pair(2, 1));

    button->setButtonSize({200, 100});
    // Size::ZERO leaves the icon's size to the button. The caption then moves from the button's
    // middle, 100, to 128.5.
    button->setIcon("res/dev/ui/common/icon/img/icon_check.png", Size::ZERO);
    EXPECT_EQ(button->getIcon()->size(), (Size{65, 50}));
    EXPECT_THAT(button->getIcon()->position(), Near(2, 55));
    EXPECT_THAT(button->getText()->position(), Near(128.5f, 55)) << "in the middle of what is left";
}

TEST_F(Widgets, ALayoutButtonIsReplacedInItsPlace) {
    auto* source =
        Button::create("res/dev/ui/common/button/img/img_btn_popup_01.png",
                       "res/dev/ui/common/button/img/img_btn_popup_03.png", "", PictureKind::Frame);
    source->setSize({200, 100});
    auto* caption = Text::create("old", "", 30);
    source->addChild(caption, 0, "lb_text");
    phone_->scene()->addChild(source, 0, "btn_x");
    source->setPosition({300, 300});

    auto* button = ZoomActionButton::replace(source);
    button->setString("new");
    // The new face is found under the old name, with the old size and the child "lb_text", so code
    // that looks parts up by name goes on working after replace.
    auto* face = phone_->scene()->childByName<ZoomButton>("btn_x");
    ASSERT_TRUE(face);
    EXPECT_EQ(face->size(), (Size{200, 100}));
    int pressed = 0;
    button->addTouchEventListener(
        [&](Widget*, TouchPhase phase) { pressed += phase == TouchPhase::Ended; });
    // The scale is added to 1 while the finger is down, hence 1.2, and taken back on lifting. That
    // press and lift is also the one counted press; the tap after setTouchEnabled(false) adds
    // none.
    button->setZoomScale(0.2f);
    phone_->press({300, 300});
    EXPECT_FLOAT_EQ(face->childByName("lb_text")->scale(), 1.2f) << "at once, not by an action";
    phone_->lift({300, 300});
    EXPECT_FLOAT_EQ(face->childByName("lb_text")->scale(), 1);
    button->setTouchEnabled(false);
    phone_->tap({300, 300});
    EXPECT_EQ(pressed, 1);
}

TEST_F(Widgets, ATabLocksAndKeepsItsIconInTheMiddle) {
    auto* tab = phone_->add(SubMenuTabButton::create(), {300, 300});
    tab->setButtonSize({200, 100});
    const std::string icon = "res/dev/ui/common/icon/img/icon_check.png";
    ImageView* picture = nullptr;
    // Found before any icon is set: the tab changes this one view on each setIcon, so the pointer
    // holds for the whole loop.
    for (Node* child : tab->getButton()->children())
        if (auto* view = dynamic_cast<ImageView*>(child)) picture = view;
    ASSERT_TRUE(picture);
    tab->setIconPosition({3, 3});
    // Two sizes act as codes: {0, 0} fits the icon to the tab, {1, 1} takes the picture's own
    // size. Others, such as {1, 2}, are used as they are. Each setIcon also centres the picture
    // again, so the {3, 3} set before does not last.
    for (const auto& [asked, got] :
         {std::pair(Size{0, 0}, Size{65, 50}),
          std::pair(Size{1, 1}, FrameCache::instance().get(icon)->size()),
          std::pair(Size{1, 2}, Size{1, 2})}) {
        tab->setIcon(icon, asked);
        EXPECT_EQ(picture->size(), got);
        EXPECT_THAT(picture->position(), Near(100, 54));
    }
    // The argument is a number, not a flag: 1 locks, while 2 unlocks.
    tab->enableLockedButton(1);
    EXPECT_TRUE(tab->isLockedButton());
    tab->enableLockedButton(2);
    EXPECT_FALSE(tab->isLockedButton());
}

TEST_F(Widgets, GesturesTellTapsHoldsAndSwipesApart) {
    std::string seen;
    auto* gestures = EventListenerGesture::create();
    gestures->setSwipeThreshouldDistance(75);
    gestures->setLongTapThreshouldSeconds(0.3f);
    // A zero does not replace the 0.3 set before: touches without a hold still end as taps below.
    gestures->setLongTapThreshouldSeconds(0);
    gestures->onTap = [&](Vec2) { seen += "tap "; };
    gestures->onLongTapBegan = [&](Vec2) { seen += "hold "; };
    gestures->onLongTapEnded = [&](Vec2) { seen += "held "; };
    gestures->onSwipe = [&](EventListenerGesture::SwipeDirection way) {
        seen += std::to_string(way) + " ";
    };
    Touches::instance().add(gestures, phone_->scene());
    const Vec2 from{360, 640};
    struct Case {
        Vec2 way;
        double hold;
        const char* seen;
    };
    // The distance must exceed 75: 75 is still a tap, 76 a swipe. Directions are 1 up, 2 down, 3
    // left and 4 right. The longer axis decides, and a tie goes sideways, so {80, 80} is 4 but
    // {80, 81} is 1. Once a hold has begun, even 200 of movement makes no swipe.
    const Case cases[] = {{{0, 0}, 0, "tap "},         {{75, 0}, 0, "tap "},
                          {{76, 0}, 0, "4 "},          {{-76, 0}, 0, "3 "},
                          {{0, 76}, 0, "1 "},          {{0, -76}, 0, "2 "},
                          {{80, 80}, 0, "4 "},         {{80, 81}, 0, "1 "},
                          {{0, 0}, 0.5, "hold held "}, {{200, 0}, 0.5, "hold held "}};
    for (const Case& c : cases) {
        seen.clear();
        phone_->press(from);
        wait(c.hold);
        phone_->move(from + c.way);
        // The comparison gives 0 or 1. A swipe of 76 goes on to 114 and must still be told just
        // once; a way of 75 or less returns to the start before the finger lifts.
        phone_->move(from + c.way * 1.5f * (c.way.length() > 75.5f));
        phone_->press({10, 10}, 1);  // a second finger does not count
        phone_->lift({10, 10}, 1);
        phone_->lift(from + c.way);
        EXPECT_EQ(seen, c.seen) << c.way.x << ", " << c.way.y << " after " << c.hold;
    }
}

TEST_F(Widgets, SwipesCountOnlyWhileTheBattleRuns) {
    GameController& game = *GameController::getInstance();
    auto* layer = phone_->add(GestureEventLayer::create());
    layer->setSize({720, 1280});
    std::string seen;
    const std::pair<events::Plain, const char*> all[] = {
        {events::swipeUp, "up "}, {events::swipeLeft, "left "}, {events::swipeScreen, "screen "}};
    // The name is copied by an init capture because C++17 lambdas cannot capture a structured
    // binding directly.
    for (const auto& [event, name] : all)
        events::hear(event, 1, [&, name = name] { seen += name; });
    const auto swipe = [&](Vec2 way) {
        seen.clear();
        phone_->drag({360, 640}, Vec2{360, 640} + way);
        return seen;
    };
    EXPECT_EQ(swipe({0, 200}), "");
    // Until this call no swipe is passed on. An upward swipe then posts two events, swipeUp before
    // swipeScreen, and a leftward one just swipeLeft.
    game.resetPlayState();
    EXPECT_EQ(swipe({0, 200}), "up screen ");
    EXPECT_EQ(swipe({-200, 0}), "left ");
    game.setPlayModeType(PlayModeType::Boss);
    EXPECT_EQ(swipe({0, 200}), "");
    // Back to Stage, so that the silence after the next line is due to Tutorial alone.
    game.setPlayModeType(PlayModeType::Stage);
    game.setGamePlayMode(GamePlayMode::Tutorial);
    EXPECT_EQ(swipe({0, 200}), "");
}

TEST_F(Widgets, AGridWrapsItsRows) {
    auto* grid = phone_->add(UI::Grid::create());
    grid->setSize({400, 300});
    grid->setSpace({10, 10});
    grid->setColCount(3);
    std::vector<Node*> cells;
    for (int i = 0; i < 5; ++i) {
        cells.push_back(Node::create());
        cells.back()->setSize({50, 40});
        // Anchored at the top left, so positions are top left corners. The third cell is at 2 *
        // (50 + 10) = 120, and the second row at 300 - 40 - 10 = 250.
        cells.back()->setAnchor({0, 1});
        grid->addChild(cells.back());
    }
    EXPECT_THAT(cells[2]->position(), Near(120, 300));
    EXPECT_THAT(cells[3]->position(), Near(0, 250));
    // Removing a child leaves the others where they are until rearrange; then cells[3], now third
    // in order, moves up to the first row.
    grid->removeChild(cells[0]);
    EXPECT_THAT(cells[3]->position(), Near(0, 250));
    grid->rearrange();
    EXPECT_THAT(cells[3]->position(), Near(120, 300));
    // Zero columns means as many as the width holds. The four cells left need 230 of 400, so the
    // last is at 3 * 60 = 180. This setter arranges the cells itself.
    grid->setColCount(0);
    EXPECT_THAT(cells[4]->position(), Near(180, 300));
}

TEST_F(Widgets, ActionsOfTheirOwn) {
    const auto after = [&](engine::Action* action, double seconds, Vec2 from = {100, 0}) {
        auto* node = phone_->add(Node::create(), from);
        node->runAction(action);
        wait(seconds);
        return node;
    };
    // One turn takes 2 seconds, so half a second is a quarter turn: counterclockwise to (0, 100),
    // or clockwise to (0, -100) when the last argument is true.
    EXPECT_THAT(after(RotateAround::create(2, {}, false), 0.5)->position(), Near(0, 100));
    EXPECT_THAT(after(RotateAround::create(2, {}, true), 0.5)->position(), Near(0, -100));
    EXPECT_THAT(after(MoveAroundBy::create(1, 90, {}), 1.1)->position(), Near(0, -100));
    // From 0, 190 degrees is the same heading as -170, which is the smaller turn.
    Node* turned = after(RotateAroundTo::create(1, 190, {}), 1.1);
    EXPECT_NEAR(turned->rotation(), -170, 0.1) << "the short way";

    Node* shaken = after(Shake::create(1, 10), 0.5);
    // Stopped halfway, the shake must put the node back where it began, or every broken-off shake
    // would leave it displaced.
    shaken->stopAllActions();
    EXPECT_THAT(shaken->position(), Near(100, 0));

    auto* label = phone_->add(Label::create("", "", 20));
    // The final value comes before the starting one: this counts from 0 up to 100.
    auto* counter = LabelCounter::create(1, 100, 0);
    counter->setBeforeText("x");
    counter->setAfterText("!");
    label->runAction(counter);
    phone_->frames(1, 1e-4);
    EXPECT_EQ(label->text(), "x0!");
    wait(1.1);
    EXPECT_EQ(label->text(), "x100!");
    label->runAction(LabelTimeCounter::create(1, 360000, 3725));
    // The counter covers 356275 in a second, so even a frame of 1e-4 could add 35 seconds to the
    // text. One of 1e-6 adds less than 1, and the start stays readable.
    phone_->frames(1, 1e-6);
    EXPECT_EQ(label->text(), "01:02:05");
    wait(1.1);
    EXPECT_EQ(label->text(), "100:00:00");
}

TEST_F(Widgets, TheTickerShowsEachTipForItsTimeEvenAfterALanguageChange) {
    auto* viewer = phone_->add(UI::TipViewer::create(), {0, 500});
    auto* label = viewer->find<Text>("label");
    ASSERT_TRUE(label);
    const std::string first = label->text();
    EXPECT_NE(first, "");
    wait(2);
    // Reloading starts the tip's time anew. The tip rests for about 3 seconds: 2.9 after the
    // reload it has not moved, 3.2 after it has. Counted from the first showing, it would have
    // left during the wait of 2.9.
    events::post(events::reloadTip);
    EXPECT_EQ(label->text(), first);
    wait(2.9);
    EXPECT_EQ(label->position().x, 0) << "the old tip's time must not end this one's";
    wait(0.3);
    EXPECT_LT(label->position().x, 0);
    // The tip slides out at 0.01 seconds per unit of its width, so the wait depends on the text.
    wait(label->size().width * 0.01 + 0.1);
    const std::string second = label->text();
    EXPECT_NE(second, first);
    wait(2.5);
    EXPECT_EQ(label->text(), second);
}

TEST_F(Widgets, ACountdownTicksFasterAtItsEnd) {
    auto* label = phone_->add(UI::Common::TimeLabel::create());
    int done = 0;
    label->addCompleteEventHandler([&] { ++done; });
    // Each period is a tick length with the lowest and highest time it serves. 5000 lies above
    // both, so the label stays at 0 and does not report completion.
    label->setData(5000, UI::Common::TimeLabel::Down, {{1, 61, 3600}, {0.1f, 0, 60}});
    wait(2);
    EXPECT_EQ(label->current(), 0) << "no period holds this time";
    // From 62 the first two ticks take a second each, to 61 and 60. From 60 on the ticks last 0.1,
    // so after 3.05 seconds about 59 is left.
    label->setData(62, UI::Common::TimeLabel::Down, {{1, 61, 3600}, {0.1f, 0, 60}});
    wait(0.9);
    EXPECT_EQ(label->current(), 62);
    wait(2.15);
    EXPECT_NEAR(label->current(), 59, 0.15);
    wait(60);
    EXPECT_EQ(done, 1);
}

TEST_F(Widgets, SizesAndSheetsByTheHelper) {
    auto* view = phone_->add(ScrollView::create());
    view->setSize({200, 200});
    // Seven items at three a row make three rows, and 3 * 100 + 2 * 10 = 320 both ways. With no
    // items the inner size falls back to the view's own 200 by 200.
    UIHelper::setScrollViewInnerSize(view, 7, 3, {100, 100}, {10, 10});
    EXPECT_EQ(view->innerSize(), (Size{320, 320}));
    UIHelper::setScrollViewInnerSize(view, 0, 0, {100, 100}, {10, 10});
    EXPECT_EQ(view->innerSize(), (Size{200, 200}));
    auto* node = phone_->add(Node::create());
    node->setSize({720, 1280});
    // The flags measure from the right and top edges: 720 * 0.9 = 648 and 1280 * 0.8 = 1024.
    EXPECT_THAT(UIHelper::getPercentPos(node, {0.1f, 0.2f}, UIHelper::Right | UIHelper::Top),
                Near(648, 1024));

    const std::string sheet = "res/dev/ui/popup/sheet_popup.plist";
    const auto isLoaded = [] {
        return FrameCache::instance().get("res/dev/ui/popup/img/img_check_01.png") != nullptr;
    };
    {
        // Both objects hold the same sheet. The end of the inner one must not unload it while the
        // outer lives; it goes when the outer scope closes.
        UIHelper::SmartSpriteFrameCache outer({sheet}, true);
        { UIHelper::SmartSpriteFrameCache inner({sheet}, true); }
        EXPECT_TRUE(isLoaded());
    }
    EXPECT_FALSE(isLoaded());
}
