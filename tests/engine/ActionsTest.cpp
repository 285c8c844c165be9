// Steps, sequences and eases: when things happen, how often, and where they end.
#include "engine/actions/Action.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "support/TestPhone.h"

using namespace engine;
using namespace engine::actions;

namespace {

// What it says, when it is called, in frames since the start.
struct Moment {
    // A first of -1 means that the call never came.
    int count = 0, first = -1;
    // The action keeps this object and the frame counter by reference, so both have to outlive it.
    // The counter is read at the moment of the call, not when the action is made.
    Action* action(const int& frame) {
        return call([this, &frame] {
            if (count++ == 0) first = frame;
        });
    }
};

}  // namespace

TEST(Actions, LastAWholeNumberOfFramesWhenTheirTimeDoes) {
    struct Case {
        // The lengths are floats and the frames doubles, so sums rarely meet exactly. Rounding
        // must neither add nor drop a frame: 0.1 seconds at 0.02 are 5 frames, not 6.
        float seconds;
        double frame;
        int frames;
    } const cases[] = {
        {0.1f, 0.02, 5}, {1, 0.02, 50}, {1, 1.0 / 60, 60}, {0.06f, 0.02, 3}, {20, 0.02, 1000}};
    for (const Case& each : cases) {
        SCOPED_TRACE(testing::Message() << each.seconds << " s at " << each.frame);
        TestPhone phone;
        Director::instance().setFrameInterval(0.02f);
        int frame = 0;
        Moment whole, parts;
        Node* node = phone.add(Node::create());
        node->runAction(sequence({delay(each.seconds), whole.action(frame)}));
        // Ten parts last exactly as long as one.
        node->runAction(sequence({repeat(delay(each.seconds / 10), 10), parts.action(frame)}));
        // The loop variable is the counter that the moments read, so the first frame is 1. Three
        // frames more than expected let a late call show its real number instead of -1.
        for (frame = 1; frame <= each.frames + 3; ++frame) phone.frames(1, each.frame);
        EXPECT_EQ(whole.first, each.frames);
        // For the first case each part lasts 0.01 seconds, half a frame, so what is left of a
        // frame has to carry over into the next part.
        EXPECT_EQ(parts.first, each.frames);
    }
}

TEST(Actions, ForeverKeepsItsPaceAndCallsOnceAFrameAtMost) {
    struct Case {
        const char* name;
        std::function<Action*(Action*)> round;
        double frame;
        // 150 frames of 0.02 seconds. A round of 0.075 fits 40 times into 3 seconds, though it is
        // no whole number of frames. Rounds shorter than a frame are held to one call in each,
        // hence 150, and a round without any length must not loop forever within one frame.
        int expected;  // in 3 seconds
    } const cases[] = {
        {"taps",
         [](Action* tap) {
             return sequence({delay(0.075f), tap});
         },
         0.02, 40},
        {"shorter than a frame",
         [](Action* tap) {
             return sequence({delay(0.01f), tap});
         },
         0.02, 150},
        {"first, then a wait",
         [](Action* tap) {
             return sequence({tap, delay(0.01f)});
         },
         0.02, 150},
        {"in the middle",
         [](Action* tap) {
             return sequence({delay(0.002f), tap, delay(0.01f)});
         },
         0.02, 150},
        {"no time at all", [](Action* tap) { return tap; }, 0.02, 150},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        TestPhone phone;
        Director::instance().setFrameInterval(0.02f);
        Node* node = phone.add(Node::create());
        int calls = 0, most = 0, before = 0;
        node->runAction(repeatForever(each.round(call([&] { ++calls; }))));
        for (int i = 0; i < 150; ++i) {
            phone.frames(1, each.frame);
            most = std::max(most, calls - before);
            before = calls;
        }
        EXPECT_EQ(calls, each.expected);
        EXPECT_EQ(most, 1);
        // A single frame of ten seconds would hold some 133 rounds of 0.075. One call is made and
        // the rest are dropped, not caught up on.
        phone.frames(1, 10);  // the loop stood still
        EXPECT_EQ(calls, each.expected + 1);
    }
}

TEST(Actions, EasesLeaveWhatHappensAtTheEdgesInItsPlace) {
    struct Case {
        const char* name;
        std::function<Action*(Action*)> ease;
    } const cases[] = {{"back in", [](Action* a) { return easeBackIn(a); }},
                       {"back out", [](Action* a) { return easeBackOut(a); }},
                       {"elastic", [](Action* a) { return easeElasticInOut(a); }},
                       {"in-out", [](Action* a) { return easeInOut(a, 0.65f); }},
                       {"one in another", [](Action* a) {
                            return easeElasticOut(easeInOut(easeBackOut(a), 0.65f));
                        }}};
    for (const Case& each : cases) {
        // The opening call sits either before the moves or beside them, since sequence and
        // together each have to keep it at the start.
        for (const bool side : {false, true}) {
            SCOPED_TRACE(testing::Message() << each.name << (side ? ", side by side" : ""));
            TestPhone phone;
            Node* node = phone.add(Node::create());
            int frame = 0;
            Moment begin, end;
            Action* move = sequence({moveBy(0.1f, {10, 0}), moveBy(0.2f, {20, 0}),
                                     moveBy(0.3f, {30, 0}), end.action(frame)});
            node->runAction(each.ease(side ? together({begin.action(frame), move})
                                           : sequence({begin.action(frame), move})));
            for (frame = 1; frame < 60; ++frame) {
                phone.frames(1);
                // Checked in every frame, because a division by a length of zero, such as that of
                // a call, would show up here as an infinite or undefined position.
                ASSERT_TRUE(std::isfinite(node->position().x)) << frame;
            }
            EXPECT_EQ(begin.first, 1);
            EXPECT_EQ(begin.count, 1);
            // The moves last 0.1, 0.2 and 0.3 seconds, together 36 frames. Back and elastic curves
            // leave the range from start to end on their way, which must not trigger the last call
            // early or twice.
            EXPECT_EQ(end.first, 36);
            EXPECT_EQ(end.count, 1);
            EXPECT_FLOAT_EQ(node->position().x, 60);
        }
    }
}

// The way back that an ease takes at first shows, whatever came before it at one moment.
TEST(Actions, AnEaseDrawsBackBehindAStepAtTheBeginning) {
    TestPhone phone;
    Node* node = phone.add(Node::create());
    node->runAction(easeBackIn(sequence({show(), moveBy(1, {100, 0})})));
    float least = 0;
    for (int i = 0; i < 60; ++i) {
        phone.frames(1);
        least = std::min(least, node->position().x);
    }
    // The curve dips by about a tenth of the way, here 10 of 100 points. The tolerance is there
    // because frames only sample the curve.
    EXPECT_NEAR(least, -10, 1);
    EXPECT_EQ(node->position().x, 100);
}

TEST(Actions, BeginInTheSamePassUnlessAChainRestartsItself) {
    TestPhone phone;
    Node* node = phone.add(Node::create());
    int links = 0;
    // Named and captured by reference so that it can start itself again. Each new link waits for
    // the next pass; if it began in the same one, the first frame would never end.
    std::function<void()> link = [&] {
        ++links;
        node->runAction(call(link));
    };
    node->runAction(call(link));
    phone.frames(1);
    EXPECT_EQ(links, 1);
    phone.frames(3);
    EXPECT_EQ(links, 4);
    // The chain has no end of its own and would go on beside the next check.
    node->stopAllActions();

    bool begun = false;
    node->runAction(
        sequence({delay(0.1f), call([&] { node->runAction(call([&] { begun = true; })); })}));
    // The delay ends in the sixth frame, and the action started there has to run in that same
    // frame for the flag to be set.
    phone.frames(6);
    EXPECT_TRUE(begun);  // by an action that was under way: no frame is lost
}

// What a stopped action held may be the last to hold a node, whose end starts something new.
TEST(Actions, AStoppedOneLetsGoOfWhatItHeldWithTheFrame) {
    struct Loud : Node {
        // Has to be set before the node dies, since the destructor calls it unconditionally.
        std::function<void()> gone;
        ~Loud() override { gone(); }
        static Loud* create() { return engine::create<Loud>(); }
    };
    TestPhone phone;
    Node* node = phone.add(Node::create());
    int gone = 0;
    for (int i = 0; i < 20; ++i) {
        Ref<Loud> held = Loud::create();
        held->gone = [&] {
            ++gone;
            // Runs from within the destructor and adds an action to the very node whose actions
            // are being let go.
            node->runAction(delay(1));
        };
        node->runAction(sequence({delay(1), call([held] {})}))->setTag(i);
    }
    // Lets go of what the pool still holds, so that the captured references in the actions are the
    // last ones.
    pool::drain();
    node->stopAllActions();
    pool::drain();
    EXPECT_EQ(gone, 20);
    // The twenty old actions are gone, and the twenty that the dying nodes started have survived
    // the stop.
    EXPECT_EQ(node->actionCount(), 20);
}

TEST(Actions, AnEndlessOneUnderAnEaseGoesOnPlainly) {
    TestPhone phone;
    Node* node = phone.add(Node::create());
    node->runAction(easeSineInOut(repeatForever(moveBy(0.5f, {50, 0}))));
    phone.frames(60);
    // An endless action has no length for the curve to spread over, so it keeps its even pace: 50
    // points each half second make 100 after 60 frames.
    EXPECT_NEAR(node->position().x, 100, 0.01);
}
