// Nodes, components, events, timers and actions: the rules that every screen leans on.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/actions/Action.h"
#include "engine/app/Scheduler.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Component.h"
#include "engine/scene/Events.h"
#include "support/TestPhone.h"

using namespace engine;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

using Log = std::vector<std::string>;

// Nodes may outlive their test.
Log& emptyLog() {
    // One heap vector serves every test that asks for it and is never deleted, so the pointer that
    // a late-dying node holds stays valid. A second call empties the same vector instead of making
    // another.
    static auto* log = new Log();
    log->clear();
    return *log;
}

// Writes down what happens to it.
class Witness : public Node {
public:
    static Witness* create(std::string name, Log& log) {
        return engine::create<Witness>(std::move(name), log);
    }
    bool init(std::string name, Log& log) {
        // say() dereferences log_ without a check, and even the destructor calls it, so init()
        // must set the pointer before anything else can happen to the node.
        log_ = &log;
        setName(name);
        return true;
    }
    using Node::init;
    void onEnter() override {
        // The base goes first because it brings in the children: those already attached write
        // "enter" ahead of this node. By the time whenEntered runs, a child added in it enters at
        // once.
        Node::onEnter();
        say("enter");
        if (whenEntered) whenEntered();
    }
    void onEnterFinished() override {
        Node::onEnterFinished();
        say("entered");
    }
    void onExit() override {
        // Written before the base passes the exit on, so logs of a leaving tree read from the top
        // down. whenLeaving also runs while the children have yet to exit.
        say("exit");
        if (whenLeaving) whenLeaving();
        if (exitsChildren) Node::onExit();
    }
    void update(float dt) override {
        // The components are updated inside the base call, which is why a Part's "update" precedes
        // the "update" of its node.
        Node::update(dt);
        say("update");
    }
    std::function<void()> whenEntered, whenLeaving;
    // When false, onExit() stops short of the base, as a hook does that returns early.
    bool exitsChildren = true;

protected:
    // The Node part is still whole while this body runs, so name() can be used. Children held only
    // by this node go afterwards, in the base destructor, hence "popup gone" before "button gone".
    ~Witness() override { say("gone"); }
    template <class T, class... Arguments>
    friend T* engine::create(Arguments&&...);

private:
    void say(const char* what) { log_->push_back(name() + " " + what); }
    Log* log_ = nullptr;
};

// A component that logs its hooks without a name, so several parts on one node write identical
// lines and tests count them. It keeps only a pointer to the log, which must outlive it.
class Part : public Component {
public:
    static Part* create(Log& log) { return engine::create<Part>(log); }
    bool init(Log& log) {
        log_ = &log;
        return true;
    }
    using Component::init;
    void onAdd() override { log_->push_back("add"); }
    void onRemove() override {
        // The owner must still be set during the hook. If it were cleared first, the other text
        // would appear and the exact comparisons with "remove" would fail.
        log_->push_back(owner() ? "remove" : "remove without an owner");
        if (whenRemoved) whenRemoved();
    }
    void update(float) override { log_->push_back("update"); }
    std::function<void()> whenRemoved;

private:
    Log* log_ = nullptr;
};

}  // namespace

// "child enter" before "built" shows that addChild() does not return until the child has entered.
// The second phase waits: the child's "entered" follows the parent's, although the child was added
// during the parent's first phase.
TEST(Scene, AChildOfARunningNodeEntersInsideTheAdd) {
    TestPhone phone;
    Log& log = emptyLog();
    auto* parent = Witness::create("parent", log);
    // Also from inside the parent's own hook, once the base has run.
    parent->whenEntered = [&] {
        parent->addChild(Witness::create("child", log));
        log.push_back("built");
    };
    phone.scene()->addChild(parent);
    EXPECT_THAT(log, ElementsAre("parent enter", "child enter", "built", "parent entered",
                                 "child entered"));
}

// Removal runs the exit hook immediately but the node lives on until the end of the frame. The
// handler therefore may still use its captured pointer after removeFromParent(), and "node gone"
// comes last.
TEST(Scene, WhatIsRemovedGoesOnUntilTheFrameEnds) {
    TestPhone phone;
    Log& log = emptyLog();
    auto* node = phone.add(Witness::create("node", log));
    // It takes itself off from its own handler, and goes on in it.
    node->runAction(actions::call([node, &log] {
        node->removeFromParent();
        log.push_back(node->name() + " still here");
    }));
    log.clear();
    phone.frames(1);
    EXPECT_THAT(log, ElementsAre("node exit", "node still here", "node gone"));
}

// Of three posts, the first reaches both listeners, the second finds the node outside the scene
// and reaches neither, and the third reaches only the one bound before entering. That makes 2 and
// 1. The Ref keeps the node alive between removal and return.
TEST(Scene, ANodeThatComesBackWorksAsBefore) {
    TestPhone phone;
    int heard = 0, fromInside = 0;
    Ref<Node> node = Node::create();
    Events::instance().listen("call", node, [&](void*) { ++heard; });
    phone.add(node.get());
    Events::instance().listen("call", node, [&](void*) { ++fromInside; });
    node->runAction(actions::repeatForever(actions::delay(1)));
    Events::instance().post("call");
    node->removeFromParent();
    Events::instance().post("call");
    // Leaving drops running actions for good, so even an endless one does not resume when the node
    // is added again.
    EXPECT_EQ(node->actionCount(), 0);
    phone.add(node.get());
    Events::instance().post("call");
    EXPECT_EQ(heard, 2);       // bound before it entered: stays
    EXPECT_EQ(fromInside, 1);  // bound while it was there: gone
}

// A popup that is taken off runs its owner's exit function, which closes it once more.
TEST(Scene, AnExitHookMayTakeItsOwnNodeOff) {
    TestPhone phone;
    Log& log = emptyLog();
    auto* popup = phone.add(Witness::create("popup", log));
    popup->addChild(Witness::create("button", log));
    popup->whenLeaving = [popup] { popup->removeFromParent(); };
    log.clear();
    popup->removeFromParent();
    // The nested removal must neither send a second exit nor cut short the outer one: the button
    // still exits, once. Nothing is destroyed until the frame below, so popup may be used in the
    // checks.
    EXPECT_THAT(log, ElementsAre("popup exit", "button exit"));
    EXPECT_EQ(popup->parent(), nullptr);
    EXPECT_FALSE(popup->isRunning());
    phone.frames(1);
    EXPECT_THAT(log, ElementsAre("popup exit", "button exit", "popup gone", "button gone"));
}

// The hook of the first child removes a sibling and adds another while the family is being walked.
// "second exit" comes from inside that hook, and the walk must not repeat it. The late child
// enters fully, since the family still counts as running, and so it has to exit too.
TEST(Scene, ExitHooksMayChangeTheFamilyThatLeaves) {
    TestPhone phone;
    Log& log = emptyLog();
    auto* family = phone.add(Witness::create("family", log));
    auto* first = Witness::create("first", log);
    auto* second = Witness::create("second", log);
    for (Node* child : {first, second}) family->addChild(child);
    family->addChild(Witness::create("third", log));
    first->whenLeaving = [&] {
        second->removeFromParent();
        // With z -1 the newcomer sorts ahead of the children already visited. A walk by position
        // over the live list would slip by one here and could repeat or miss a child.
        family->addChild(Witness::create("late", log), -1);  // a banner after the popup
    };
    log.clear();
    family->removeFromParent();
    // Whoever has entered leaves, each once.
    EXPECT_THAT(log, ElementsAre("family exit", "first exit", "second exit", "late enter",
                                 "late entered", "third exit", "late exit"));
}

TEST(Scene, AnExitHookMayMoveItsOwnNodeElsewhere) {
    TestPhone phone;
    Log& log = emptyLog();
    Node* elsewhere = phone.add(Node::create());
    auto* node = phone.add(Witness::create("node", log));
    node->addChild(Witness::create("child", log));
    node->whenLeaving = [=] {
        // The hook runs again when elsewhere itself is taken off below. The condition keeps it
        // from adding the node a second time to the parent it already has.
        if (node->parent() != elsewhere) elsewhere->addChild(node);
    };
    log.clear();
    node->removeFromParent();
    // The child leaves the old place before it enters the new one, so its enters and exits stay
    // paired although the move starts inside the node's own exit hook.
    EXPECT_THAT(log, ElementsAre("node exit", "child exit", "child enter", "node enter",
                                 "node entered", "child entered"));
    // Shows that the outer removal, finishing after the move, has not left the node stopped: a new
    // action still runs to its end.
    node->runAction(actions::moveBy(0.1f, {10, 0}));
    phone.frames(20);
    EXPECT_EQ(node->position().x, 10);
    elsewhere->removeFromParent();
    EXPECT_FALSE(node->isRunning());
}

// Exit hooks skip the base while the application closes. The node must be as good as new all the
// same.
TEST(Scene, AHookThatSkipsTheBaseExitKeepsItsChildrenFromExiting) {
    TestPhone phone;
    Log& log = emptyLog();
    const Ref<Witness> node = Witness::create("node", log);
    node->addChild(Witness::create("child", log));
    node->exitsChildren = false;
    phone.add(node.get());
    log.clear();
    node->removeFromParent();
    EXPECT_THAT(log, ElementsAre("node exit"));
    // The child got no exit call, yet it must not count as running. Otherwise the next add would
    // take it for one that had already entered and skip its "child enter".
    EXPECT_FALSE(node->childByName("child")->isRunning());
    phone.add(node.get());
    EXPECT_THAT(log, ElementsAre("node exit", "child enter", "node enter", "node entered",
                                 "child entered"));
}

// All exits come first, then components are removed from the top down. The stage's two parts go
// while the monster below still has its own; the last "remove" belongs to "life", which has no
// whenRemoved and so adds no look.
TEST(Scene, ADetachHookFindsEverythingWhole) {
    TestPhone phone;
    Log& log = emptyLog();
    auto* owner = phone.add(Witness::create("stage", log));
    auto* monster = Witness::create("monster", log);
    owner->addChild(monster);
    const auto addPart = [&](Node* node, const char* name) {
        Part* part = Part::create(log);
        part->setName(name);
        node->addComponent(part);
        return part;
    };
    Part* mode = addPart(owner, "mode");
    Part* maker = addPart(owner, "maker");
    addPart(monster, "life");
    // Records which parts can still be found by name. Both looks yield "mode maker life", so a
    // part stays in its owner's list during its own onRemove() and until its siblings have had
    // theirs.
    const auto look = [&] {
        log.push_back(std::string(owner->component("mode") ? "mode " : "") +
                      (owner->component("maker") ? "maker " : "") +
                      (monster->component("life") ? "life" : ""));
    };
    mode->whenRemoved = maker->whenRemoved = look;
    log.clear();
    Director::instance().replaceScene(Scene::create());
    phone.frames(1);
    EXPECT_THAT(log, ElementsAre("stage exit", "monster exit", "remove", "mode maker life",
                                 "remove", "mode maker life", "remove"));
}

// Each part's hook asks for the removal of all parts, so the calls nest. Three lines in the log
// mean that no part is told twice and none is forgotten, whichever call began it.
TEST(Scene, AllPartsMayGoWhileOneIsRemoved) {
    TestPhone phone;
    for (const bool oneByOne : {true, false}) {
        Log& log = emptyLog();
        Node* owner = phone.add(Node::create());
        for (int i = 0; i < 3; ++i) {
            Part* part = Part::create(log);
            part->whenRemoved = [owner] { owner->removeAllComponents(); };
            owner->addComponent(part);
        }
        log.clear();
        if (oneByOne)
            owner->removeComponent(owner->components()[1]);
        else
            owner->removeAllComponents();
        EXPECT_THAT(log, ElementsAre("remove", "remove", "remove"));
        EXPECT_TRUE(owner->components().empty());
    }
}

TEST(Scene, APartEntersOnceThoughItsOwnerIsJustEntering) {
    struct Entering : Component {
        static Entering* create() { return engine::create<Entering>(); }
        void onEnter() override { ++entered; }
        void onExit() override { --entered; }
        // Counts up on entering and down on leaving. A doubled enter would show as 2, and a missed
        // exit as 1 after the owner has gone.
        int entered = 0;
    };
    TestPhone phone;
    Log& log = emptyLog();
    const Ref<Entering> part = Entering::create();
    auto* owner = Witness::create("owner", log);
    auto* child = Witness::create("child", log);
    owner->addChild(child);
    // The child enters during the base onEnter() of its owner, when the owner is halfway in. Both
    // addComponent() and the owner's own pass over its components could then enter the part; only
    // one of them may.
    child->whenEntered = [&] { owner->addComponent(part); };
    phone.add(owner);
    EXPECT_EQ(part->entered, 1);
    owner->removeFromParent();
    EXPECT_EQ(part->entered, 0);
}

TEST(Scene, ASwitchCleansUpTheOldSceneBeforeTheNewOneEnters) {
    clock::startStepped(1'700'000'000);
    auto& director = Director::instance();
    Log& log = emptyLog();
    auto* first = Witness::create("first", log);
    auto* scene = Scene::create();
    scene->addChild(first);
    first->addComponent(Part::create(log));
    first->addChild(Witness::create("below", log));
    director.replaceScene(scene);
    // A replacement waits for the next frame, so this one is needed to make the first scene the
    // running one.
    director.frame(0.02f);

    auto* second = Scene::create();
    second->addChild(Witness::create("second", log));
    log.clear();
    director.replaceScene(second);
    EXPECT_THAT(log, ElementsAre());  // never inside the call
    EXPECT_TRUE(director.isReplacementPending());
    director.frame(0.02f);
    EXPECT_EQ(director.runningScene(), second);
    // Top down: a component leaves while everything below it is still whole.
    EXPECT_THAT(log, ElementsAre("first exit", "below exit", "remove", "first gone", "below gone",
                                 "second enter", "second entered"));
}

TEST(Scene, AReplacementAskedForInAnEnterHookIsNeverDrawn) {
    clock::startStepped(1'700'000'000);
    auto& director = Director::instance();
    Log& log = emptyLog();
    director.replaceScene(Scene::create());
    auto* passing = Scene::create();
    auto* node = Witness::create("passing", log);
    passing->addChild(node);
    auto* last = Scene::create();
    // Nothing else owns this scene until the hook requests it during the frame, so the Ref has to
    // carry it that far.
    const Ref<Scene> keep(last);
    node->whenEntered = [&] { director.replaceScene(last); };
    director.replaceScene(passing);
    // One frame must carry out both switches: entering "passing" asks for "last", and that request
    // is served before the frame is over.
    director.frame(0.02f);
    EXPECT_EQ(director.runningScene(), last);
}

// What runs in a switch adds nodes to the running scene, so there always is one.
TEST(Scene, TheOldSceneRunsUntilItsCleanUpIsDone) {
    // Notes the running scene at three moments of one switch: the node's exit, the part's removal
    // and the guest's entry. The first two must still see the old scene and the third the new one.
    TestPhone phone;
    Log& log = emptyLog();
    auto& director = Director::instance();
    const Ref<Scene> next = Scene::create(), elsewhere = Scene::create();
    std::vector<Scene*> running;
    const auto see = [&] { running.push_back(director.runningScene()); };
    auto* node = phone.add(Witness::create("node", log));
    Part* part = Part::create(log);
    node->addComponent(part);
    node->whenLeaving = [&] {
        see();
        EXPECT_TRUE(director.isReplacementPending());
        // Asked for in the middle of the switch to next, while its old scene is still leaving. The
        // target is chosen only after the clean-up, so next never enters.
        director.replaceScene(elsewhere);  // the last request wins
    };
    part->whenRemoved = see;
    auto* guest = Witness::create("guest", log);
    guest->whenEntered = see;
    elsewhere->addChild(guest);
    director.replaceScene(next);
    phone.frames(1);
    EXPECT_THAT(running, ElementsAre(phone.scene(), phone.scene(), elsewhere.get()));
    EXPECT_FALSE(next->isRunning());
}

// Static objects die after the last frame, when nothing that their nodes' hooks use is left.
TEST(Scene, AfterTheEndNodesDieQuietly) {
    Log& log = emptyLog();
    Ref<Node> kept = Witness::create("kept", log);
    kept->addComponent(Part::create(log));
    Scene* scene = Scene::create();
    scene->addChild(kept);
    Director::instance().replaceScene(scene);
    Director::instance().frame(0.02f);
    int heard = 0;
    Events::instance().listenAlways("bye", 1, [&](void*) { ++heard; });
    Scheduler::instance().post([&] { ++heard; });
    log.clear();
    Director::instance().shutDown();
    // The last reference is dropped after shutDown(), as a static Ref would do it. Only the
    // destructor writes: neither "kept exit" nor "remove" may appear.
    kept = nullptr;
    Events::instance().post("bye");
    Scheduler::instance().advance(0.02f);
    EXPECT_THAT(log, ElementsAre("kept gone"));
    // After the shutdown neither a process-wide listener nor a function posted beforehand may run,
    // even if someone still posts an event or advances the scheduler.
    EXPECT_EQ(heard, 0);
}

namespace {

// Swallows all drawing, so a scene can be visited without graphics. sees() answers true for every
// rectangle, so no node is left out for lying outside the view.
struct NoCanvas : Canvas {
    void beginFrame(Size) override {}
    void endFrame() override {}
    void quad(Texture*, const Corner (&)[4], Blend, ShaderProgram*) override {}
    void triangles(Texture*, const Corner*, int, Blend, ShaderProgram*) override {}
    void pushClip(const Rect&) override {}
    void popClip() override {}
    void beginMask(bool, float) override {}
    void useMask() override {}
    void endMask() override {}
    int drawCalls() const override { return 0; }
    bool sees(const Rect&) const override { return true; }
};

}  // namespace

// A tool's buttons are pressed while they are drawn.
TEST(Scene, DrawingMayChangeTheScene) {
    struct Drawn : Node {
        static Drawn* create(std::function<void()> whenDrawn) {
            auto* node = engine::create<Drawn>();
            node->whenDrawn = std::move(whenDrawn);
            return node;
        }
        void draw(Canvas&, const Transform&) override { whenDrawn(); }
        std::function<void()> whenDrawn;
    };
    TestPhone phone;
    Log& log = emptyLog();
    std::vector<Node*> others;
    // The tool is added first and at z 0, so it draws before its siblings and changes the child
    // list in the middle of the visit. It captures others by reference because that list is filled
    // only afterwards.
    phone.add(Drawn::create([&] {
        log.push_back("tool");
        for (Node* other : others) other->removeFromParent();
        for (int i = 0; i < 100; ++i) phone.add(Node::create(), {}, -i);
        // The tool, the last node and 100 new ones make 102, the 100 removed ones being gone from
        // the list at once. The newcomers have z from 0 down to -99, so the list is resorted
        // during the walk too.
        EXPECT_EQ(phone.scene()->childCount(), 102);
        EXPECT_EQ(phone.scene()->children().front()->z(), -99);
    }));
    for (int i = 0; i < 100; ++i)
        others.push_back(phone.add(Drawn::create([&] { log.push_back("removed"); })));
    phone.add(Drawn::create([&] { log.push_back("last"); }));
    NoCanvas canvas;
    phone.scene()->visit(canvas, {});
    // Removed nodes are skipped although the visit had begun before they went, and "last" is drawn
    // exactly once despite the shifted list.
    EXPECT_THAT(log, ElementsAre("tool", "last"));
}

TEST(Scene, OnlyRunningAndUnpausedNodesAreUpdated) {
    TestPhone phone;
    Log& log = emptyLog();
    auto* node = Witness::create("node", log);
    // The node spends a frame outside the scene with no parent to own it; this Ref keeps it alive
    // until it is added.
    const Ref<Node> keep(node);
    node->addComponent(Part::create(log));  // switches the node's own update on
    phone.frames(1);
    EXPECT_THAT(log, ElementsAre("add"));  // not in the scene yet
    phone.add(node);
    log.clear();
    phone.frames(1);
    EXPECT_THAT(log, ElementsAre("update", "node update"));
    log.clear();
    node->setVisible(false);  // hidden ones go on
    phone.frames(1);
    EXPECT_EQ(log.size(), 2u);
    node->pause();
    log.clear();
    phone.frames(2);
    EXPECT_THAT(log, ElementsAre());
}

TEST(Scene, ChildrenDrawByZAndArrivalOverTheWholeRange) {
    TestPhone phone;
    const auto child = [&](const char* name, int z) {
        Node* node = phone.add(Node::create(), {}, z);
        node->setName(name);
    };
    // The extremes catch an order worked out by subtraction, since INT32_MAX minus INT32_MIN
    // overflows an int. Equal z falls back to arrival, so "a" stays before "b".
    child("top", INT32_MAX);
    child("bottom", INT32_MIN);
    child("a", 0);
    child("b", 0);
    Log order;
    for (const Ref<Node>& node : phone.scene()->children()) order.push_back(node->name());
    EXPECT_THAT(order, ElementsAre("bottom", "a", "b", "top"));
    // Raised to a's place, it is the latest there.
    phone.scene()->childByName("bottom")->setZ(0);
    order.clear();
    for (const Ref<Node>& node : phone.scene()->children()) order.push_back(node->name());
    EXPECT_EQ(order.back(), "top");
}

// --- events ---

TEST(SceneEvents, ComeInOrderAndToThoseWhoListenedBefore) {
    TestPhone phone;
    Log& log = emptyLog();
    Events& events = Events::instance();
    Node* node = phone.add(Node::create());
    // Declared ahead of the callback that uses it and filled in further down, once listen() has
    // returned the listener. The callback captures the variable by reference, so it sees the later
    // value.
    EventListener* removed = nullptr;
    events.listen("e", 1, [&](void*) { log.push_back("after"); });
    events.listen("e", node, [&](void*) {
        log.push_back("node");
        events.remove(removed);
        events.listen("e", 1, [&](void*) { log.push_back("late"); });
    });
    events.listen("e", -1, [&](void*) { log.push_back("before"); });
    removed = events.listen("e", 1, [&](void*) { log.push_back("removed"); });
    events.post("e");
    // Negative numbers come before the node's listener and positive ones after it. Changes made
    // during a post take effect as follows: a removed listener is silent at once, and a new one
    // waits for the next post.
    EXPECT_THAT(log, ElementsAre("before", "node", "after"));
}

TEST(SceneEvents, ProcessWideListenersSurviveTheSweep) {
    Log& log = emptyLog();
    Events& events = Events::instance();
    events.listen("e", 1, [&](void*) { log.push_back("battle"); });
    events.listenAlways("e", 1, [&](void*) { log.push_back("always"); });
    events.removeAll();
    events.post("e");
    EXPECT_THAT(log, ElementsAre("always"));
}

// --- timers ---

TEST(SceneTimers, KeepTheirPaceWhateverTheFrames) {
    TestPhone phone;
    int calls = 0;
    Node* node = phone.add(Node::create());
    Scheduler::instance().schedule(node, "tap", 0.075f, [&](float) { ++calls; });
    phone.frames(500, 0.02);  // ten seconds
    // Ten seconds at 0.075 give 133.3 calls. The time left over after a call must carry into the
    // next interval: starting from zero each time would fire every fourth frame, at 0.08, and give
    // only 125.
    EXPECT_NEAR(calls, 133, 1);
    // A long frame makes up for nothing.
    calls = 0;
    phone.frames(1, 5);
    // Five seconds hold about 66 intervals, but one frame makes at most one call.
    EXPECT_EQ(calls, 1);
}

TEST(SceneTimers, PostedFunctionsRunOnceAndTheNextOnesAFrameLater) {
    TestPhone phone;
    Log& log = emptyLog();
    Scheduler::instance().post([&] {
        log.push_back("first");
        Scheduler::instance().post([&] { log.push_back("third"); });
    });
    Scheduler::instance().post([&] { log.push_back("second"); });
    EXPECT_THAT(log, ElementsAre());
    phone.frames(1);
    // "third" was posted while the queue was being run and waits for the next frame. Otherwise a
    // function that posts itself would keep the frame from ending.
    EXPECT_THAT(log, ElementsAre("first", "second"));
    phone.frames(1);
    EXPECT_EQ(log.size(), 3u);
}

TEST(SceneTimers, AreSafeToChangeFromWithin) {
    TestPhone phone;
    Log& log = emptyLog();
    auto& scheduler = Scheduler::instance();
    Node* node = phone.add(Node::create());
    // Takes itself off and comes back as another one, which begins anew.
    scheduler.schedule(node, "timer", 0.1f, [&](float) {
        log.push_back("first");
        // The function goes on using its captures after unscheduling itself, so it must stay alive
        // until it returns.
        scheduler.unschedule(node, "timer");
        scheduler.schedule(
            node, "timer", 0.1f, [&](float) { log.push_back("second"); }, 0);
    });
    // Nine frames are 0.18 seconds. The first timer fires at about 0.1 and its successor is due
    // 0.1 later, near 0.2. Inheriting elapsed time would make it fire too early. Its final
    // argument 0 means no repeats, so it is unscheduled after one call.
    phone.frames(9, 0.02);
    EXPECT_THAT(log, ElementsAre("first"));
    phone.frames(50, 0.02);
    EXPECT_THAT(log, ElementsAre("first", "second"));
    EXPECT_FALSE(scheduler.isScheduled(node, "timer"));
}

TEST(SceneTimers, GoWithTheirTarget) {
    TestPhone phone;
    int calls = 0;
    Ref<Object> part = Component::create();
    // Interval 0 means a call every frame. The scheduler does not keep its target alive: dropping
    // this Ref destroys the part and ends the timer with it.
    Scheduler::instance().schedule(part, "hold", 0, [&](float) { ++calls; });
    phone.frames(2);
    EXPECT_EQ(calls, 2);
    part = nullptr;
    phone.frames(2);
    EXPECT_EQ(calls, 2);
}

TEST(SceneTimers, StandStillWithTheLoopButDelaysGoOn) {
    TestPhone phone;
    Log& log = emptyLog();
    auto& director = Director::instance();
    auto* node = phone.add(Node::create());
    Scheduler::instance().schedule(node, "second", 1, [&](float) { log.push_back("second"); });
    Scheduler::instance().postAfter(30, [&] { log.push_back("alarm"); });
    director.stopLoop();
    phone.frames(60, 1);
    EXPECT_THAT(log, ElementsAre());
    director.startLoop();
    // The frame reports a length of 0, so the one-second timer gains nothing from the pause. The
    // delay of 30 does count the time spent stopped, so "alarm" is due at once.
    phone.frames(1, 60);  // the time away does not count
    EXPECT_EQ(director.lastFrameTime(), 0);
    EXPECT_THAT(log, ElementsAre("alarm"));
}

// --- actions ---

TEST(SceneActions, OpenEvenAfterALongFrame) {
    TestPhone phone;
    Director::instance().setFrameInterval(0.02f);
    Node* node = phone.add(Node::create());
    node->runAction(actions::moveBy(0.1f, {100, 0}));
    phone.frames(1, 2.5);  // the frame in which the popup was built
    // An action's first step is limited to the frame interval: 0.02 of 0.1 seconds is a fifth of
    // the way, 20 of 100. Counting the full 2.5 seconds would end the move before anyone saw it.
    // Four more frames complete it.
    EXPECT_THAT(node->position().x, FloatNear(20, 0.1f));
    phone.frames(4, 0.02);
    EXPECT_FLOAT_EQ(node->position().x, 100);
}

// A tap locks the next one out for a moment. At every pace of frames the lock must be open again
// when the next tap comes.
TEST(SceneActions, AShortLockIsOpenAtTheNextTap) {
    // In the last case a lock of 0.05 takes three frames of 1/60, while taps 0.06 apart come after
    // three or four. One frame lost when the action starts would leave the lock shut at some taps.
    TestPhone phone;
    struct Case {
        float frame, lock, taps;
    } const cases[] = {
        {0.02f, 0.035f, 0.075f}, {1 / 15.f, 0.035f, 0.075f}, {1 / 60.f, 0.05f, 0.06f}};
    for (const Case& each : cases) {
        Director::instance().setFrameInterval(each.frame);
        Node* node = phone.add(Node::create());
        bool locked = false;
        int taps = 0, refused = 0;
        const auto tap = [&](float) {
            ++taps;
            if (locked) ++refused;
            locked = true;
            node->runAction(actions::sequence(
                {actions::delay(each.lock), actions::call([&] { locked = false; })}));
        };
        Scheduler::instance().schedule(node, "tap", each.taps, tap);
        phone.frames(static_cast<int>(3 / each.frame), each.frame);
        // Three seconds hold about 40 to 50 taps. This bound keeps the check for refusals from
        // passing merely because hardly any taps came.
        EXPECT_GT(taps, 30) << each.frame;
        EXPECT_EQ(refused, 0) << each.frame;
        // The timer and the actions refer to locals of this iteration, so the node goes before
        // they do.
        node->removeFromParent();
    }
}

// An action that starts itself again, with no duration at all, takes a turn a frame.
TEST(SceneActions, AChainThatRestartsItselfEndsThePass) {
    TestPhone phone;
    Node* node = phone.add(Node::create());
    int turns = 0;
    std::function<void()> again = [&] {
        ++turns;
        node->runAction(actions::call(again));
    };
    again();
    phone.frames(10);
    EXPECT_GE(turns, 10);
    // One turn from the direct call and at most two per frame give 21. If a restarted action ran
    // again in the same pass without limit, frames() would never return.
    EXPECT_LE(turns, 21);
    node->stopAllActions();
}

TEST(SceneActions, AreDeafOnlyOutsideTheSceneAndWhenPaused) {
    TestPhone phone;
    const Ref<Node> node = Node::create();
    node->runAction(actions::moveBy(1, {100, 0}));
    phone.frames(30);
    EXPECT_EQ(node->position().x, 0);
    phone.add(node.get());
    phone.frames(30);
    // Thirty frames are about half of the one-second move. The tolerance of 3 covers roughly a
    // frame and a half, and shows that the 30 frames spent outside the scene did not count.
    EXPECT_NEAR(node->position().x, 50, 3);
    node->pause();
    phone.frames(30);
    EXPECT_NEAR(node->position().x, 50, 3);
    node->resume();
    phone.frames(40);
    // Forty frames exceed the half second that remains, so the move must stop exactly at its end.
    EXPECT_EQ(node->position().x, 100);
}

TEST(SceneActions, StopAllStopsThisNodeOnly) {
    TestPhone phone;
    Node* node = phone.add(Node::create());
    Node* child = Node::create();
    node->addChild(child);
    bool called = false;
    // The sequence stops its own node from within its first step. The second step must not follow
    // in the same pass, and the child's move, a separate node's action, must finish.
    node->runAction(actions::sequence(
        {actions::call([&] { node->stopAllActions(); }), actions::call([&] { called = true; })}));
    child->runAction(actions::moveBy(0.1f, {10, 0}));
    phone.frames(20);
    EXPECT_FALSE(called);  // what was still to come never comes
    EXPECT_EQ(child->position().x, 10);
}

// Such curves pass the end or run backwards on the way, so the sequence inside is moved back and
// forth across its steps. The final position must still be exact, and the call must run once
// however often its place is crossed.
TEST(SceneActions, SequencesAreExactUnderEasesThatOvershoot) {
    TestPhone phone;
    using namespace actions;
    struct Case {
        const char* name;
        std::function<Action*(Action*)> ease;
    } const cases[] = {{"back out", [](Action* a) { return easeBackOut(a); }},
                       {"elastic", [](Action* a) { return easeElasticInOut(a); }},
                       {"bounce", [](Action* a) { return easeBounceOut(a); }},
                       {"in", [](Action* a) { return easeIn(a, 2); }}};
    for (const Case& each : cases) {
        Node* node = phone.add(Node::create());
        int ends = 0;
        node->runAction(each.ease(
            sequence({moveBy(0.3f, {100, 0}), moveBy(0.2f, {0, 50}), call([&] { ++ends; })})));
        phone.frames(60);
        EXPECT_EQ(node->position(), Vec2(100, 50)) << each.name;
        EXPECT_EQ(ends, 1) << each.name;
    }
}

// The shakes start at 0, 0.05 and 0.1 and last 0.2 each, so later ones begin on a displaced node.
// Moves must add their differences: writing positions worked out from the start would bring the
// node back to a shifted place. The small tolerance allows for float rounding.
TEST(SceneActions, ShakesThatOverlapEndWhereTheyBegan) {
    TestPhone phone;
    Node* node = phone.add(Node::create(), {30, 40});
    for (int i = 0; i < 3; ++i)
        node->runAction(actions::sequence({actions::delay(0.05f * static_cast<float>(i)),
                                           actions::moveBy(0.1f, {20, -10}),
                                           actions::moveBy(0.1f, {-20, 10})}));
    phone.frames(40);
    EXPECT_NEAR(node->position().x, 30, 1e-3);
    EXPECT_NEAR(node->position().y, 40, 1e-3);
}
