// What moves: a thousand actions and a battle's figures, frame by frame. A frame must allocate
// nothing. Beside them what one would take instead: a list of functions that move nodes by hand,
// and figures read from their JSON.
#include <benchmark/benchmark.h>

#include <functional>

#include "engine/actions/Action.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/files/Files.h"
#include "engine/scene/Node.h"
#include "engine/skeleton/Skeleton.h"
#include "support/Allocations.h"

using namespace engine;

namespace {

constexpr float kFrame = 1.0f / 60;
constexpr int kNodes = 1000;

Scene* openScene() {
    if (!clock::isStepped()) clock::startStepped(1'741'341'600);
    files::setAssetRoot(CONTENT_DIR);
    Scene* scene = Scene::create();
    Director::instance().replaceScene(scene);
    Director::instance().frame(kFrame);
    return scene;
}

void frames(benchmark::State& state, const std::function<void()>& each = nullptr) {
    const auto frame = [&] {
        clock::advance(kFrame);
        if (each) each();
        Director::instance().frame(kFrame);
    };
    for (int i = 0; i < 120; ++i) frame();  // what is made once has been made
    const int64_t before = allocations;
    for (auto _ : state) frame();
    state.counters["allocations/frame"] = benchmark::Counter(
        static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}

// --- actions ---

void AThousandMovesByHand(benchmark::State& state) {
    Scene* scene = openScene();
    std::vector<std::function<void(float)>> moves;
    for (int i = 0; i < kNodes; ++i) {
        Node* node = Node::create();
        scene->addChild(node);
        moves.push_back([node, elapsed = 0.0f](float dt) mutable {
            elapsed += dt;
            node->setPosition(elapsed * 10, 0);
        });
    }
    frames(state, [&] {
        for (const auto& move : moves) move(kFrame);
    });
}
BENCHMARK(AThousandMovesByHand);

void AThousandMoves(benchmark::State& state) {
    Scene* scene = openScene();
    for (int i = 0; i < kNodes; ++i) {
        Node* node = Node::create();
        scene->addChild(node);
        node->runAction(actions::moveBy(1e6f, {1e7f, 0}));
    }
    frames(state);
}
BENCHMARK(AThousandMoves);

// As icons do that draw the eye: up and down in an ease, again and again.
void AThousandEasedSequencesForever(benchmark::State& state) {
    using namespace actions;
    Scene* scene = openScene();
    for (int i = 0; i < kNodes; ++i) {
        Node* node = Node::create();
        scene->addChild(node);
        node->runAction(repeatForever(
            easeSineInOut(sequence({moveBy(0.3f, {0, 9}), delay(0.1f), moveBy(0.3f, {0, -9})}))));
    }
    frames(state);
}
BENCHMARK(AThousandEasedSequencesForever);

void FindAnActionByItsTag(benchmark::State& state) {
    Scene* scene = openScene();
    Node* last = nullptr;
    for (int64_t i = 0; i < state.range(0); ++i) {
        scene->addChild(last = Node::create());
        last->runAction(actions::delay(1e6f))->setTag(110022);
    }
    for (auto _ : state) benchmark::DoNotOptimize(last->actionByTag(110022));
}
BENCHMARK(FindAnActionByItsTag)->Arg(10)->Arg(10'000);

// --- figures ---

constexpr char kKnight[] = "res/local/spine/character/hero/knight/skeleton";

SkeletonData* knight() {
    return SkeletonData::load(std::string(kKnight) + ".skel", std::string(kKnight) + ".atlas");
}

void ABattleOfFigures(benchmark::State& state) {
    Scene* scene = openScene();
    const Ref<SkeletonData> data = knight();
    for (int64_t i = 0; i < state.range(0); ++i) {
        Skeleton* figure = Skeleton::create(data);
        scene->addChild(figure);
        figure->setAnimation(0, i % 2 ? "attack" : "run", true);
    }
    frames(state);
}
BENCHMARK(ABattleOfFigures)->Arg(12)->Arg(100);

void ANewFigureOfLoadedData(benchmark::State& state) {
    openScene();
    const Ref<SkeletonData> data = knight();
    for (auto _ : state) {
        benchmark::DoNotOptimize(Skeleton::create(data));
        pool::drain();
    }
}
BENCHMARK(ANewFigureOfLoadedData);

// Its picture stays in the cache.
void ReadAPackedFigure(benchmark::State& state) {
    openScene();
    for (auto _ : state) {
        benchmark::DoNotOptimize(knight());
        pool::drain();
    }
}
BENCHMARK(ReadAPackedFigure);

void ReadTheSameFigureFromJson(benchmark::State& state) {
    openScene();
    for (auto _ : state) {
        benchmark::DoNotOptimize(SkeletonData::loadJson(
            std::string(FILLED_DIR "/") + kKnight + ".json", std::string(kKnight) + ".atlas"));
        pool::drain();
    }
}
BENCHMARK(ReadTheSameFigureFromJson);

}  // namespace
