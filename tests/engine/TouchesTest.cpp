// Who hears a finger, and in which order.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/TestPhone.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Builds scenes whose listeners write to one shared log, so a test can compare the order of calls
// as a list of strings.
struct TouchesTest : testing::Test {
    TestPhone phone;
    std::vector<std::string> log;

    // Writes down what it hears. Claims by default, and lets the others hear, too.
    TouchListener* listener(const std::string& name, bool claims = true) {
        TouchListener* listener = TouchListener::create();
        // Name and answer are captured by value because the handler runs long after this function
        // has returned.
        listener->began = [=, this](const Touch&) {
            log.push_back(name);
            return claims;
        };
        const auto hear = [=, this](const char* what) {
            return [=, this](const Touch&) { log.push_back(name + what); };
        };
        listener->moved = hear(" moved");
        listener->ended = hear(" ended");
        listener->cancelled = hear(" cancelled");
        return listener;
    }
    Node* node(const std::string& name, Node* parent, int z = 0) {
        Node* node = Node::create();
        parent->addChild(node, z, name);
        // The listener is tied to the node, so its turn follows from where the node is drawn, not
        // from when it was added.
        Touches::instance().add(listener(name), node);
        return node;
    }
};

}  // namespace

// Listeners added with a number below zero come before those of the nodes, those above zero after
// them. Nodes are heard in reverse drawing order: z compares siblings only, so "child of below"
// stays under "middle" despite INT32_MAX, and a child with INT32_MIN still lies above its parent.
// With equal z the later child is on top. A hidden node silences its children, too.
TEST_F(TouchesTest, GoFromTheTopOfWhatIsDrawnToTheBottom) {
    auto& touches = Touches::instance();
    Node* below = node("below", phone.scene(), -5);
    node("child of below", below, INT32_MAX);
    Node* middle = node("middle", phone.scene());
    node("child", middle);
    Node* raised = node("raised", middle, 3);
    node("later child", middle);
    node("under its parent's child", raised, INT32_MIN);
    Node* hidden = node("hidden", phone.scene(), 9);
    node("child of hidden", hidden);
    hidden->setVisible(false);
    touches.add(listener("last"), 1);
    touches.add(listener("first"), -1);

    touches.begin(0, {1, 1});
    EXPECT_THAT(log, ElementsAre("first", "under its parent's child", "raised", "later child",
                                 "child", "middle", "child of below", "below", "last"));
    // The order follows what is drawn now.
    touches.cancelAll();
    // Cancelling writes lines of its own, which must not shift the index below.
    log.clear();
    below->setZ(100);
    touches.begin(0, {1, 1});
    // Index 0 is "first", which has no node. Raising "below" lifts its child along with it, and
    // the child is still heard before its parent.
    EXPECT_EQ(log[1], "child of below");
}

TEST_F(TouchesTest, AClaimThatSwallowsHidesTheFingerFromThoseBelow) {
    auto& touches = Touches::instance();
    node("below", phone.scene());
    Node* top = Node::create();
    phone.add(top, {}, 1);
    TouchListener* declines = listener("declines", false);
    TouchListener* swallows = listener("swallows");
    // Both are set to swallow, but "declines" returns false from began: without a claim nothing is
    // swallowed, and it hears no end either.
    for (TouchListener* each : {declines, swallows}) each->setSwallows(true);
    touches.add(declines, top);
    touches.add(swallows, top);

    touches.begin(0, {1, 1});
    touches.end(0, {1, 1});
    EXPECT_THAT(log, ElementsAre("declines", "swallows", "swallows ended"));
    log.clear();
    swallows->setSwallows(false);
    touches.begin(0, {1, 1});
    EXPECT_THAT(log, ElementsAre("declines", "swallows", "below"));
}

// The loop is stopped when the game is put away: a gesture that never heard the end of its touch
// would refuse every later one.
TEST_F(TouchesTest, StoppingTheLoopCancelsEveryFinger) {
    node("node", phone.scene());
    Touches::instance().begin(0, {1, 1});
    Touches::instance().begin(1, {2, 2});
    log.clear();
    Director::instance().stopLoop();
    EXPECT_THAT(log, ElementsAre("node cancelled", "node cancelled"));
    Touches::instance().end(0, {1, 1});
    // The fingers are already forgotten, so a late end reaches nobody.
    EXPECT_EQ(log.size(), 2u);
}

// The loop stops in the middle of handing out a touch. "below" must then hear nothing, and the
// stopping listener hears one cancel if it claimed the touch and none if it did not.
TEST_F(TouchesTest, WhoStopsTheLoopHearsItsTouchEnd) {
    node("below", phone.scene());
    for (const bool claims : {true, false}) {
        TouchListener* stops = listener("stops");
        stops->began = [claims](const Touch&) {
            Director::instance().stopLoop();
            return claims;
        };
        Touches::instance().add(stops, -1);
        log.clear();
        Touches::instance().begin(0, {1, 1});
        Touches::instance().end(0, {1, 1});
        EXPECT_EQ(
            log, claims ? std::vector<std::string>{"stops cancelled"} : std::vector<std::string>{});
        Touches::instance().remove(stops);
        Director::instance().startLoop();
    }
}

TEST_F(TouchesTest, WhoLeavesTheSceneLosesItsFinger) {
    // The reference keeps the layer alive while it has no parent.
    const Ref<Node> layer = Node::create();
    Touches::instance().add(listener("layer"), layer);  // before it enters: comes back with it
    phone.add(layer.get());
    Touches::instance().begin(0, {1, 1});
    layer->removeFromParent();
    log.clear();
    for (int i = 0; i < 3; ++i) Touches::instance().move(0, {5, 5});
    Touches::instance().end(0, {5, 5});
    // The log was cleared after the removal, so the cancel comes with the next event of the
    // finger. It comes once, although three moves and an end follow.
    EXPECT_THAT(log, ElementsAre("layer cancelled"));
    log.clear();
    phone.add(layer.get());
    Touches::instance().begin(0, {1, 1});
    EXPECT_THAT(log, ElementsAre("layer"));
}

// While began runs, its function object is cleared and its listener removed and released. The
// caller must hold on to both until the call returns, or the captured string would be gone when it
// is logged.
TEST_F(TouchesTest, AHandlerMayReplaceItselfAndTakeItsListenerOff) {
    auto& touches = Touches::instance();
    TouchListener* changing = TouchListener::create();
    const std::string captured(100, 'x');  // on the heap, gone with the handler
    changing->began = [this, changing, captured, &touches](const Touch&) {
        changing->began = nullptr;
        touches.remove(changing);
        pool::drain();
        log.push_back(captured);
        return true;
    };
    touches.add(changing, -1);
    touches.begin(0, {1, 1});
    touches.move(0, {2, 2});
    EXPECT_THAT(log, ElementsAre(captured));
}
