// Nodes, components, events, timers and actions: the rules that every screen leans on.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/actions/Action.h"
#include "engine/app/Scheduler.h"
#include "engine/scene/Component.h"
#include "engine/scene/Events.h"
#include "support/Stage.h"

using namespace engine;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

using Log = std::vector<std::string>;

// Nodes may outlive their test.
Log& emptyLog() {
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
        log_ = &log;
        setName(name);
        return true;
    }
    using Node::init;
    void onEnter() override {
        Node::onEnter();
        say("enter");
        if (whenEntered) whenEntered();
    }
    void onEnterFinished() override {
        Node::onEnterFinished();
        say("entered");
    }
    void onExit() override {
        say("exit");
        Node::onExit();
    }
    void update(float dt) override {
        Node::update(dt);
        say("update");
    }
    std::function<void()> whenEntered;

protected:
    ~Witness() override { say("gone"); }
    template <class T, class... Arguments>
    friend T* engine::create(Arguments&&...);

private:
    void say(const char* what) { log_->push_back(name() + " " + what); }
    Log* log_ = nullptr;
};

class Part : public Component {
public:
    static Part* create(Log& log) { return engine::create<Part>(log); }
    bool init(Log& log) {
        log_ = &log;
        return true;
    }
    using Component::init;
    void onAdd() override { log_->push_back("add"); }
    void onRemove() override { log_->push_back(owner() ? "remove" : "remove without an owner"); }
    void update(float) override { log_->push_back("update"); }

private:
    Log* log_ = nullptr;
};

}  // namespace

TEST(Scene, AChildOfARunningNodeEntersInsideTheAdd) {
    Stage stage;
    Log& log = emptyLog();
    auto* parent = Witness::create("parent", log);
    // Also from inside the parent's own hook, once the base has run.
    parent->whenEntered = [&] {
        parent->addChild(Witness::create("child", log));
        log.push_back("built");
    };
    stage.scene()->addChild(parent);
    EXPECT_THAT(log, ElementsAre("parent enter", "child enter", "built", "parent entered",
                                 "child entered"));
}

TEST(Scene, WhatIsRemovedGoesOnUntilTheFrameEnds) {
    Stage stage;
    Log& log = emptyLog();
    auto* node = stage.add(Witness::create("node", log));
    // It takes itself off from its own handler, and goes on in it.
    node->runAction(actions::call([node, &log] {
        node->removeFromParent();
        log.push_back(node->name() + " still here");
    }));
    log.clear();
    stage.frames(1);
    EXPECT_THAT(log, ElementsAre("node exit", "node still here", "node gone"));
}

TEST(Scene, ANodeThatComesBackWorksAsBefore) {
    Stage stage;
    int heard = 0, fromInside = 0;
    Ref<Node> node = Node::create();
    Events::instance().listen("call", node, [&](void*) { ++heard; });
    stage.add(node.get());
    Events::instance().listen("call", node, [&](void*) { ++fromInside; });
    node->runAction(actions::repeatForever(actions::delay(1)));
    Events::instance().post("call");
    node->removeFromParent();
    Events::instance().post("call");
    EXPECT_EQ(node->actionCount(), 0);
    stage.add(node.get());
    Events::instance().post("call");
    EXPECT_EQ(heard, 2);       // bound before it entered: stays
    EXPECT_EQ(fromInside, 1);  // bound while it was there: gone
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
    const Ref<Scene> keep(last);
    node->whenEntered = [&] { director.replaceScene(last); };
    director.replaceScene(passing);
    director.frame(0.02f);
    EXPECT_EQ(director.runningScene(), last);
}

TEST(Scene, OnlyRunningAndUnpausedNodesAreUpdated) {
    Stage stage;
    Log& log = emptyLog();
    auto* node = Witness::create("node", log);
    const Ref<Node> keep(node);
    node->addComponent(Part::create(log));  // switches the node's own update on
    stage.frames(1);
    EXPECT_THAT(log, ElementsAre("add"));  // not in the scene yet
    stage.add(node);
    log.clear();
    stage.frames(1);
    EXPECT_THAT(log, ElementsAre("update", "node update"));
    log.clear();
    node->setVisible(false);  // hidden ones go on
    stage.frames(1);
    EXPECT_EQ(log.size(), 2u);
    node->pause();
    log.clear();
    stage.frames(2);
    EXPECT_THAT(log, ElementsAre());
}

TEST(Scene, ChildrenDrawByZAndArrivalOverTheWholeRange) {
    Stage stage;
    const auto child = [&](const char* name, int z) {
        Node* node = stage.add(Node::create(), {}, z);
        node->setName(name);
    };
    child("top", INT32_MAX);
    child("bottom", INT32_MIN);
    child("a", 0);
    child("b", 0);
    Log order;
    for (const Ref<Node>& node : stage.scene()->children()) order.push_back(node->name());
    EXPECT_THAT(order, ElementsAre("bottom", "a", "b", "top"));
    // Raised to a's place, it is the latest there.
    stage.scene()->childByName("bottom")->setZ(0);
    order.clear();
    for (const Ref<Node>& node : stage.scene()->children()) order.push_back(node->name());
    EXPECT_EQ(order.back(), "top");
}

// --- events
// -------------------------------------------------------------------------------------------------------

TEST(SceneEvents, ComeInOrderAndToThoseWhoListenedBefore) {
    Stage stage;
    Log& log = emptyLog();
    Events& events = Events::instance();
    Node* node = stage.add(Node::create());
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

// --- timers
// -------------------------------------------------------------------------------------------------------

TEST(SceneTimers, KeepTheirPaceWhateverTheFrames) {
    Stage stage;
    int calls = 0;
    Node* node = stage.add(Node::create());
    Scheduler::instance().schedule(node, "tap", 0.075f, [&](float) { ++calls; });
    stage.frames(500, 0.02);  // ten seconds
    EXPECT_NEAR(calls, 133, 1);
    // A long frame makes up for nothing.
    calls = 0;
    stage.frames(1, 5);
    EXPECT_EQ(calls, 1);
}

TEST(SceneTimers, PostedFunctionsRunOnceAndTheNextOnesAFrameLater) {
    Stage stage;
    Log& log = emptyLog();
    Scheduler::instance().post([&] {
        log.push_back("first");
        Scheduler::instance().post([&] { log.push_back("third"); });
    });
    Scheduler::instance().post([&] { log.push_back("second"); });
    EXPECT_THAT(log, ElementsAre());
    stage.frames(1);
    EXPECT_THAT(log, ElementsAre("first", "second"));
    stage.frames(1);
    EXPECT_EQ(log.size(), 3u);
}

// --- actions
// ------------------------------------------------------------------------------------------------------

TEST(SceneActions, OpenEvenAfterALongFrame) {
    Stage stage;
    Director::instance().setFrameInterval(0.02f);
    Node* node = stage.add(Node::create());
    node->runAction(actions::moveBy(0.1f, {100, 0}));
    stage.frames(1, 2.5);  // the frame in which the popup was built
    EXPECT_THAT(node->position().x, FloatNear(20, 0.1f));
    stage.frames(4, 0.02);
    EXPECT_FLOAT_EQ(node->position().x, 100);
}

TEST(SceneActions, AreDeafOnlyOutsideTheSceneAndWhenPaused) {
    Stage stage;
    const Ref<Node> node = Node::create();
    node->runAction(actions::moveBy(1, {100, 0}));
    stage.frames(30);
    EXPECT_EQ(node->position().x, 0);
    stage.add(node.get());
    stage.frames(30);
    EXPECT_NEAR(node->position().x, 50, 3);
    node->pause();
    stage.frames(30);
    EXPECT_NEAR(node->position().x, 50, 3);
    node->resume();
    stage.frames(40);
    EXPECT_EQ(node->position().x, 100);
}

TEST(SceneActions, StopAllStopsThisNodeOnly) {
    Stage stage;
    Node* node = stage.add(Node::create());
    Node* child = Node::create();
    node->addChild(child);
    bool called = false;
    node->runAction(actions::sequence(
        {actions::call([&] { node->stopAllActions(); }), actions::call([&] { called = true; })}));
    child->runAction(actions::moveBy(0.1f, {10, 0}));
    stage.frames(20);
    EXPECT_FALSE(called);  // what was still to come never comes
    EXPECT_EQ(child->position().x, 10);
}

TEST(SceneActions, SequencesAreExactUnderEasesThatOvershoot) {
    Stage stage;
    using namespace actions;
    struct Case {
        const char* name;
        std::function<Action*(Action*)> ease;
    } const cases[] = {{"back out", [](Action* a) { return easeBackOut(a); }},
                       {"elastic", [](Action* a) { return easeElasticInOut(a); }},
                       {"bounce", [](Action* a) { return easeBounceOut(a); }},
                       {"in", [](Action* a) { return easeIn(a, 2); }}};
    for (const Case& each : cases) {
        Node* node = stage.add(Node::create());
        int ends = 0;
        node->runAction(each.ease(
            sequence({moveBy(0.3f, {100, 0}), moveBy(0.2f, {0, 50}), call([&] { ++ends; })})));
        stage.frames(60);
        EXPECT_EQ(node->position(), Vec2(100, 50)) << each.name;
        EXPECT_EQ(ends, 1) << each.name;
    }
}

TEST(SceneActions, ShakesThatOverlapEndWhereTheyBegan) {
    Stage stage;
    Node* node = stage.add(Node::create(), {30, 40});
    for (int i = 0; i < 3; ++i)
        node->runAction(actions::sequence({actions::delay(0.05f * static_cast<float>(i)),
                                           actions::moveBy(0.1f, {20, -10}),
                                           actions::moveBy(0.1f, {-20, 10})}));
    stage.frames(40);
    EXPECT_NEAR(node->position().x, 30, 1e-3);
    EXPECT_NEAR(node->position().y, 40, 1e-3);
}
