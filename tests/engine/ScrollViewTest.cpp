/*
 * Drives a scroll view and a list of rows with fingers on a simulated phone, and checks where the
 * content comes to lie, which phases the rows get and which events are told. The y of
 * innerPosition() grows upwards: in a view 400 high, 400 minus the inner height shows the top of
 * the content and 0 its bottom. Inertia and bouncing take frames, so the number given to frames()
 * decides how much of a motion a test sees.
 */
#include "engine/ui/ScrollView.h"

#include <gtest/gtest.h>

#include "engine/app/Scheduler.h"
#include "support/TestPhone.h"

using namespace engine;

namespace {

// A list of 300 x 400 with rows of 300 x 100 that take touches and note their phases.
struct Rows {
    ListView* list = ListView::create();
    std::string calls;

    explicit Rows(const TestPhone& phone, int count = 10) {
        list->setSize({300, 400});
        phone.add(list);
        for (int i = 0; i < count; ++i) {
            Button* row = Button::create();
            row->setSize({300, 100});
            // The phase is the index into the four letters: 0 adds b, 1 m, 2 e and 3 c. The
            // handler holds this, so a Rows must stay where it was made for as long as its rows
            // can be touched.
            row->setTouchHandler(
                [this](Widget*, TouchPhase phase) { calls += "bmec"[static_cast<int>(phase)]; });
            list->append(row);
        }
        list->layOut();
    }
};

}  // namespace

// Each axis takes the larger of the asked and the own size: {-9, 900} in a view of {300, 400}
// gives {300, 900}, with y at 400 - 900 = -500.
TEST(ScrollView, InnerSizeIsAtLeastItsOwnAndTheTopShows) {
    ScrollView* view = ScrollView::create();
    view->setSize({300, 400});
    const std::pair<Size, Size> cases[] = {
        {{0, 0}, {300, 400}}, {{-9, 900}, {300, 900}}, {{500, 10}, {500, 400}}};
    for (auto [asked, got] : cases) {
        // Moved away from the top first, so that the position checked below comes from
        // setInnerSize and not from the case before.
        view->jumpToBottom();
        view->setInnerSize(asked);
        EXPECT_EQ(view->innerSize(), got);
        EXPECT_EQ(view->innerPosition(), Vec2(0, 400 - got.height));
    }
    view->setSize({600, 1000});
    EXPECT_EQ(view->innerSize(), Size(600, 1000));
}

TEST(ScrollView, ChildrenAreTheContainers) {
    ScrollView* view = ScrollView::create();
    Node* child = Node::create();
    child->setName("one");
    view->addChild(child);
    EXPECT_EQ(child->parent(), view->innerContainer());
    EXPECT_EQ(view->childCount(), 1);
    EXPECT_EQ(view->find("one"), child);
    view->removeAllChildren();
    EXPECT_TRUE(view->children().empty());
    EXPECT_TRUE(view->innerContainer());
}

TEST(ListView, ADragScrollsAndPressesNothing) {
    TestPhone phone;
    Rows rows(phone);
    rows.list->setHasInertia(false);
    const float top = rows.list->innerPosition().y;
    phone.drag({150, 150}, {150, 250}, 4);
    // One m for each of the four steps, then c and not e: the list has taken the drag over, so the
    // row doesn't count as pressed.
    EXPECT_EQ(rows.calls, "bmmmmc");
    EXPECT_NEAR(rows.list->innerPosition().y, top + 100, 1);

    phone.frames(200);
    rows.calls.clear();
    phone.drag({150, 150}, {154, 152}, 2);  // a trembling finger
    EXPECT_EQ(rows.calls, "bmme");
}

TEST(ListView, ALongRowIsDraggedByAQuarterOfItsHeight) {
    TestPhone phone;
    Rows rows(phone);
    // With no direction the list can't scroll, yet a long drag still cancels the press. A quarter
    // of a row of 100 is 25, so 20 ends with e and 30 with c.
    rows.list->setDirection(ScrollView::Direction::None);
    phone.drag({150, 150}, {150, 170}, 1);
    phone.drag({150, 150}, {150, 180}, 1);
    EXPECT_EQ(rows.calls, "bmebmc");
}

TEST(ListView, SelectsByTouchAndTellsOfTaps) {
    TestPhone phone;
    Rows rows(phone);
    std::vector<int> told;
    rows.list->setSelectionHandler([&told](ListView*, int index) { told.push_back(index); });
    EXPECT_EQ(rows.list->selection(), -1);
    // The finger goes down on row 0, which spans 300 to 400 while the top shows. That selects it,
    // but a drag isn't a tap and the handler stays silent.
    phone.drag({150, 350}, {150, 250}, 4);
    EXPECT_EQ(rows.list->selection(), 0);
    EXPECT_TRUE(told.empty());
    phone.frames(200);
    phone.tap({150, 250});
    EXPECT_EQ(told, std::vector<int>{1});

    // Rows that take no touches themselves are selected all the same, and once only when they let
    // the touch through.
    rows.list->row(1)->setTakesTouches(false);
    phone.tap({150, 250});
    rows.list->row(1)->setTakesTouches(true);
    rows.list->row(1)->setSwallowsTouches(false);
    phone.tap({150, 250});
    EXPECT_EQ(told, (std::vector<int>{1, 1, 1}));

    rows.list->removeAllRows();
    EXPECT_EQ(rows.list->selection(), -1);
}

TEST(ListView, KeepsItsPlaceInOrder) {
    TestPhone phone;
    Rows rows(phone, 6);
    rows.list->setMargin(10);
    rows.list->layOut();
    // Six rows of 100 and five gaps of 10 make 650; the first row lies uppermost, at 650 - 100 =
    // 550.
    EXPECT_EQ(rows.list->innerSize().height, 650);
    EXPECT_EQ(rows.list->row(0)->boundingBox(), Rect(0, 550, 300, 100));
    EXPECT_EQ(rows.list->row(5)->boundingBox(), Rect(0, 0, 300, 100));
    rows.list->jumpToRow(5, {0, 0}, {0, 0});
    EXPECT_EQ(rows.list->innerPosition(), Vec2(0, 0));
    Ref<Widget> third(rows.list->row(2));
    third->removeFromParent();
    EXPECT_EQ(rows.list->rowCount(), 5);
    EXPECT_EQ(rows.list->indexOf(third), -1);
}

// The inbox loads its next page when a pull reached the bottom and the list has come to rest.
TEST(ScrollView, TellsOfTheEdgeAndThenOfTheEnd) {
    // Ten rows are 1000 high and overflow the view; two are only 200, so top and bottom fall
    // together and the pull must still be told as bottom alone.
    for (const int count : {10, 2}) {
        SCOPED_TRACE(count);
        TestPhone phone;
        Rows rows(phone, count);
        rows.list->setBounces(true);
        rows.list->jumpToBottom();
        std::string told;
        rows.list->setScrollHandler([&told](ScrollView*, ScrollView::Event event) {
            if (event == ScrollView::Event::ToBottom) told += "bottom ";
            if (event == ScrollView::Event::ToTop) told += "top ";
            if (event == ScrollView::Event::Ended) told += "ended";
        });
        phone.drag({150, 50}, {150, 350});
        phone.frames(300);
        EXPECT_EQ(told, "bottom ended");
        EXPECT_EQ(rows.list->innerPosition().y, 0);
        EXPECT_FALSE(Scheduler::instance().updates(rows.list));
    }
}

// The next page may arrive while the list still moves.
TEST(ListView, TellsOfTheEndThoughRowsArriveOnTheWay) {
    TestPhone phone;
    Rows rows(phone, 60);
    int ends = 0;
    rows.list->setScrollHandler([&ends](ScrollView*, ScrollView::Event event) {
        ends += event == ScrollView::Event::Ended;
    });
    phone.drag({150, 50}, {150, 350}, 5);
    phone.frames(2);
    // Shows that the list is still moving when the row is appended; had it ended before, the test
    // would prove nothing.
    EXPECT_EQ(ends, 0);
    Button* row = Button::create();
    row->setSize({300, 100});
    rows.list->append(row);
    phone.frames(300);
    EXPECT_EQ(ends, 1);
}

TEST(ScrollView, AFlickGoesOnAndATouchStopsIt) {
    TestPhone phone;
    Rows rows(phone, 60);
    phone.drag({150, 50}, {150, 350}, 5);
    const float lifted = rows.list->innerPosition().y;
    phone.frames(10);
    EXPECT_GT(rows.list->innerPosition().y, lifted + 50);
    rows.calls.clear();
    phone.tap({150, 200});
    EXPECT_EQ(rows.calls, "bc");
    const float stopped = rows.list->innerPosition().y;
    phone.frames(10);
    EXPECT_EQ(rows.list->innerPosition().y, stopped);
}

// A screen switches its list off while a finger drags it, or takes it away and brings it back.
TEST(ScrollView, FollowsTheNextFingerAfterItLostOne) {
    const std::function<void(TestPhone&, ScrollView*)> losses[] = {
        [](TestPhone&, ScrollView* view) {
            view->setTakesTouches(false);
            view->setTakesTouches(true);
        },
        [](TestPhone& phone, ScrollView* view) {
            // Holds the view between its two stays on the phone; without it, leaving the parent
            // could free it.
            const Ref<ScrollView> kept(view);
            view->removeFromParent();
            phone.add(view);
        }};
    for (const auto& lose : losses) {
        TestPhone phone;
        ScrollView* view = phone.add(ScrollView::create());
        view->setHasInertia(false);
        view->setSize({300, 400});
        view->setInnerSize({300, 2000});
        phone.press({150, 50});
        phone.move({150, 100});
        // The loss falls between move and lift, so the lift that follows belongs to a finger the
        // view no longer has.
        lose(phone, view);
        phone.lift({150, 100});
        phone.frames(60);
        const float before = view->innerPosition().y;
        phone.drag({150, 300}, {150, 350}, 5);
        EXPECT_NEAR(view->innerPosition().y, before + 50, 1);

        // Pulled beyond its edge, the content comes back all the same.
        view->setBounces(true);
        // At the bottom y is 0, so the upward pull leads beyond the edge, and y must return to 0
        // although the finger was lost midway.
        view->jumpToBottom();
        phone.press({150, 50});
        phone.move({150, 350});
        EXPECT_GT(view->innerPosition().y, 0);
        lose(phone, view);
        phone.lift({150, 350});
        phone.frames(120);
        EXPECT_EQ(view->innerPosition().y, 0);
    }
}
