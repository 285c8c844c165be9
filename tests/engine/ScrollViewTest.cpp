#include "engine/ui/ScrollView.h"

#include <gtest/gtest.h>

#include "engine/app/Scheduler.h"
#include "support/Stage.h"

using namespace engine;

namespace {

// A list of 300 x 400 with rows of 300 x 100 that take touches and note their phases.
struct Rows {
    ListView* list = ListView::create();
    std::string calls;

    explicit Rows(const Stage& stage, int count = 10) {
        list->setSize({300, 400});
        stage.add(list);
        for (int i = 0; i < count; ++i) {
            Button* row = Button::create();
            row->setSize({300, 100});
            row->setTouchHandler(
                [this](Widget*, TouchPhase phase) { calls += "bmec"[static_cast<int>(phase)]; });
            list->append(row);
        }
        list->layOut();
    }
};

}  // namespace

TEST(ScrollView, InnerSizeIsAtLeastItsOwnAndTheTopShows) {
    ScrollView* view = ScrollView::create();
    view->setSize({300, 400});
    const std::pair<Size, Size> cases[] = {
        {{0, 0}, {300, 400}}, {{-9, 900}, {300, 900}}, {{500, 10}, {500, 400}}};
    for (auto [asked, got] : cases) {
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
    Stage stage;
    Rows rows(stage);
    rows.list->setHasInertia(false);
    const float top = rows.list->innerPosition().y;
    stage.drag({150, 150}, {150, 250}, 4);
    EXPECT_EQ(rows.calls, "bmmmmc");
    EXPECT_NEAR(rows.list->innerPosition().y, top + 100, 1);

    stage.frames(200);
    rows.calls.clear();
    stage.drag({150, 150}, {154, 152}, 2);  // a trembling finger
    EXPECT_EQ(rows.calls, "bmme");
}

TEST(ListView, ALongRowIsDraggedByAQuarterOfItsHeight) {
    Stage stage;
    Rows rows(stage);
    rows.list->setDirection(ScrollView::Direction::None);
    stage.drag({150, 150}, {150, 170}, 1);
    stage.drag({150, 150}, {150, 180}, 1);
    EXPECT_EQ(rows.calls, "bmebmc");
}

TEST(ListView, SelectsByTouchAndTellsOfTaps) {
    Stage stage;
    Rows rows(stage);
    std::vector<int> told;
    rows.list->setSelectionHandler([&told](ListView*, int index) { told.push_back(index); });
    EXPECT_EQ(rows.list->selection(), -1);
    stage.drag({150, 350}, {150, 250}, 4);
    EXPECT_EQ(rows.list->selection(), 0);
    EXPECT_TRUE(told.empty());
    stage.frames(200);
    stage.tap({150, 250});
    EXPECT_EQ(told, std::vector<int>{1});

    // Rows that take no touches themselves are selected all the same, and once only when they let
    // the touch through.
    rows.list->row(1)->setTakesTouches(false);
    stage.tap({150, 250});
    rows.list->row(1)->setTakesTouches(true);
    rows.list->row(1)->setSwallowsTouches(false);
    stage.tap({150, 250});
    EXPECT_EQ(told, (std::vector<int>{1, 1, 1}));

    rows.list->removeAllRows();
    EXPECT_EQ(rows.list->selection(), -1);
}

TEST(ListView, KeepsItsPlaceInOrder) {
    Stage stage;
    Rows rows(stage, 6);
    rows.list->setMargin(10);
    rows.list->layOut();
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
    for (const int count : {10, 2}) {
        SCOPED_TRACE(count);
        Stage stage;
        Rows rows(stage, count);
        rows.list->setBounces(true);
        rows.list->jumpToBottom();
        std::string told;
        rows.list->setScrollHandler([&told](ScrollView*, ScrollView::Event event) {
            if (event == ScrollView::Event::ToBottom) told += "bottom ";
            if (event == ScrollView::Event::ToTop) told += "top ";
            if (event == ScrollView::Event::Ended) told += "ended";
        });
        stage.drag({150, 50}, {150, 350});
        stage.frames(300);
        EXPECT_EQ(told, "bottom ended");
        EXPECT_EQ(rows.list->innerPosition().y, 0);
        EXPECT_FALSE(Scheduler::instance().updates(rows.list));
    }
}

// The next page may arrive while the list still moves.
TEST(ListView, TellsOfTheEndThoughRowsArriveOnTheWay) {
    Stage stage;
    Rows rows(stage, 60);
    int ends = 0;
    rows.list->setScrollHandler([&ends](ScrollView*, ScrollView::Event event) {
        ends += event == ScrollView::Event::Ended;
    });
    stage.drag({150, 50}, {150, 350}, 5);
    stage.frames(2);
    EXPECT_EQ(ends, 0);
    Button* row = Button::create();
    row->setSize({300, 100});
    rows.list->append(row);
    stage.frames(300);
    EXPECT_EQ(ends, 1);
}

TEST(ScrollView, AFlickGoesOnAndATouchStopsIt) {
    Stage stage;
    Rows rows(stage, 60);
    stage.drag({150, 50}, {150, 350}, 5);
    const float lifted = rows.list->innerPosition().y;
    stage.frames(10);
    EXPECT_GT(rows.list->innerPosition().y, lifted + 50);
    rows.calls.clear();
    stage.tap({150, 200});
    EXPECT_EQ(rows.calls, "bc");
    const float stopped = rows.list->innerPosition().y;
    stage.frames(10);
    EXPECT_EQ(rows.list->innerPosition().y, stopped);
}

// A screen switches its list off while a finger drags it, or takes it away and brings it back.
TEST(ScrollView, FollowsTheNextFingerAfterItLostOne) {
    const std::function<void(Stage&, ScrollView*)> losses[] = {[](Stage&, ScrollView* view) {
                                                                   view->setTakesTouches(false);
                                                                   view->setTakesTouches(true);
                                                               },
                                                               [](Stage& stage, ScrollView* view) {
                                                                   const Ref<ScrollView> kept(view);
                                                                   view->removeFromParent();
                                                                   stage.add(view);
                                                               }};
    for (const auto& lose : losses) {
        Stage stage;
        ScrollView* view = stage.add(ScrollView::create());
        view->setHasInertia(false);
        view->setSize({300, 400});
        view->setInnerSize({300, 2000});
        stage.press({150, 50});
        stage.move({150, 100});
        lose(stage, view);
        stage.lift({150, 100});
        stage.frames(60);
        const float before = view->innerPosition().y;
        stage.drag({150, 300}, {150, 350}, 5);
        EXPECT_NEAR(view->innerPosition().y, before + 50, 1);

        // Pulled beyond its edge, the content comes back all the same.
        view->setBounces(true);
        view->jumpToBottom();
        stage.press({150, 50});
        stage.move({150, 350});
        EXPECT_GT(view->innerPosition().y, 0);
        lose(stage, view);
        stage.lift({150, 350});
        stage.frames(120);
        EXPECT_EQ(view->innerPosition().y, 0);
    }
}
