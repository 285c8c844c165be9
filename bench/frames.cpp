// What a frame costs. Idle things must cost nothing: 50 moving nodes take the same time beside 100
// idle ones and beside 20,000.
#include <benchmark/benchmark.h>

#include "engine/actions/Action.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/scene/Events.h"
#include "engine/scene/Node.h"
#include "engine/scene/Touches.h"

using namespace engine;

namespace {

constexpr float kFrame = 1.0f / 60;

Scene* openScene() {
    if (!clock::isStepped()) clock::startStepped(1'741'341'600);
    Scene* scene = Scene::create();
    Director::instance().replaceScene(scene);
    Director::instance().frame(kFrame);
    return scene;
}

void frames(benchmark::State& state) {
    for (auto _ : state) {
        clock::advance(kFrame);
        Director::instance().frame(kFrame);
    }
    state.SetItemsProcessed(state.iterations());
}

void EmptyScene(benchmark::State& state) {
    openScene();
    frames(state);
}
BENCHMARK(EmptyScene);

void FiftyMovingNodesBesideIdleOnes(benchmark::State& state) {
    Scene* scene = openScene();
    for (int64_t i = 0; i < state.range(0); ++i) scene->addChild(Node::create());
    for (int i = 0; i < 50; ++i) {
        Node* node = Node::create();
        scene->addChild(node);
        node->runAction(actions::moveBy(1e6f, {1e6f, 0}));
    }
    frames(state);
}
BENCHMARK(FiftyMovingNodesBesideIdleOnes)->Arg(100)->Arg(20'000);

void AnEventThatNobodyHears(benchmark::State& state) {
    for (auto _ : state) Events::instance().post("stage.touch");
}
BENCHMARK(AnEventThatNobodyHears);

void AddSortAndRemoveChildren(benchmark::State& state) {
    Scene* scene = openScene();
    for (auto _ : state) {
        Node* parent = Node::create();
        scene->addChild(parent);
        for (int64_t i = 0; i < state.range(0); ++i)
            parent->addChild(Node::create(), static_cast<int>(i * 7919 % 1000));
        benchmark::DoNotOptimize(parent->children());
        const auto children = parent->children();
        for (const Ref<Node>& child : children) child->removeFromParent();
        parent->removeFromParent();
        pool::drain();
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(AddSortAndRemoveChildren)->Arg(1'000)->Arg(10'000);

// A battle's worth of things that come and go while somebody holds a list of listeners.
void ManyListenersOfOneEvent(benchmark::State& state) {
    Scene* scene = openScene();
    for (auto _ : state) {
        std::vector<Node*> nodes;
        for (int64_t i = 0; i < state.range(0); ++i) {
            nodes.push_back(Node::create());
            scene->addChild(nodes.back());
            Events::instance().listen("stage.start", nodes.back(), [](void*) {});
        }
        Events::instance().post("stage.start");
        for (Node* node : nodes) node->removeFromParent();
        pool::drain();
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(ManyListenersOfOneEvent)->Arg(1'000)->Arg(10'000);

// Screens of a thousand nodes, a name in the last one.
void FindByName(benchmark::State& state) {
    Scene* scene = openScene();
    for (int i = 0; i < 50; ++i) {
        Node* screen = Node::create();
        scene->addChild(screen, 0, "screen_" + std::to_string(i));
        for (int j = 0; j < 20; ++j) {
            Node* row = Node::create();
            screen->addChild(row, 0, "row_" + std::to_string(j));
            row->addChild(Node::create(), 0, "label_" + std::to_string(i * 20 + j));
        }
    }
    for (auto _ : state) benchmark::DoNotOptimize(scene->find("label_999"));
}
BENCHMARK(FindByName);

// A tap goes through those who listen, however many nodes there are.
void ATapBesideIdleNodes(benchmark::State& state) {
    Scene* scene = openScene();
    for (int64_t i = 0; i < state.range(0); ++i) scene->addChild(Node::create());
    for (int64_t i = 0; i < state.range(1); ++i) {
        Node* row = Node::create();
        scene->addChild(row);
        Node* button = Node::create();
        row->addChild(button);
        TouchListener* listener = TouchListener::create();
        listener->began = [](const Touch&) { return false; };
        Touches::instance().add(listener, button);
    }
    for (auto _ : state) {
        Touches::instance().begin(0, {1, 1});
        Touches::instance().end(0, {1, 1});
        pool::drain();
    }
}
BENCHMARK(ATapBesideIdleNodes)->Args({100, 100})->Args({20'000, 100})->Args({100, 2'000});

}  // namespace
