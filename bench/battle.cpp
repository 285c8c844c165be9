// A battle of three heroes against six monsters that never fall: frames a second without a picture,
// what a frame asks of memory while nobody strikes, and the draw calls of a drawn one.
#include <benchmark/benchmark.h>

#include "battle/BasicSkill.h"
#include "battle/Fight.h"
#include "battle/SceneBackground.h"
#include "data/DataHelper.h"
#include "engine/app/Director.h"
#include "engine/draw/gl/Window.h"
#include "skills/GameBuffController.h"
#include "support/Allocations.h"
#include "support/Folder.h"
#include "support/GameContent.h"
#include "tables/SkillData.h"
#include "ui/SceneHudManager.h"

namespace {

void prepare() {
    static bool isReady = false;
    if (std::exchange(isReady, true)) return;
    static const Folder folder;
    if (!openGameContent(CONTENT_DIR, folder.path()) ||
        !DB::DataHelper::getInstance()->initialize(nullptr))
        std::abort();
    Fight::prepare();
}

void begin(Fight& fight) {
    const MobWish monster = mob(BigInteger("1" + std::string(40, '0')), 1);
    const std::vector<HeroWish> party = {hero(10100001, 1000), hero(10100002, 1000),
                                         hero(10100005, 1000)};
    if (!fight.battle(party, std::vector<MobWish>(6, monster))) std::abort();
}

// Nobody strikes or is struck, and no number is in the air.
bool isQuiet(const Fight& fight) {
    const auto strikes = [](const GameObject* each) {
        return each->has(object_flag::kAttacking) || each->actionCount() > 0;
    };
    for (const GameObject* each : GameObjectCache::getInstance()->getObjectList("ScoreObject"))
        if (!each->isFree()) return false;
    return std::none_of(fight.heroes.begin(), fight.heroes.end(), strikes) &&
           std::none_of(fight.mobs.begin(), fight.mobs.end(), strikes);
}

void stepped(benchmark::State& state) {
    prepare();
    Fight fight;
    begin(fight);
    for (auto _ : state) fight.phone.frames(1);
    state.SetItemsProcessed(state.iterations());
    int quiet = 0;
    int64_t most = 0;
    for (int i = 0; i < 60000; ++i) {
        const bool wasQuiet = isQuiet(fight);
        const int64_t before = allocations;
        fight.phone.frames(1);
        const int64_t asked = allocations - before;
        if (!wasQuiet || !isQuiet(fight)) continue;
        ++quiet;
        most = std::max(most, asked);
    }
    state.counters["quiet frames of 60000"] = quiet;
    state.counters["most allocations in one of them"] = static_cast<double>(most);
    fight.leave();
}
BENCHMARK(stepped);

// One big skill after the other, with its buff.
void castNext(const Fight& fight) {
    static std::size_t next = 0;
    HeroObject* const caster = fight.heroes[next % fight.heroes.size()];
    DB::THeroData* const row = DB::HeroData::get()->hero(caster->getID());
    row->SkillSlotNum = static_cast<int>(next / fight.heroes.size() % 2);
    ++next;
    const auto* own = DB::SkillData::get()->heroSkill(row->Id, row->BuildUp, row->SkillSlotNum);
    const auto skill = SkillFactory::create(own->ActiveSkillID);
    skill->setOwner(caster);
    skill->initalize();
    skill->onSkill();
    GameBuffController::getInstance()->turnOn(*caster, own->BuffId, own->BuffBuildUp);
}

// The full pools of a stage on which nobody fights, and for comparison the stage without them.
void parked(benchmark::State& state) {
    prepare();
    Fight fight;
    fight.battle({}, {});
    if (state.range(0) == 0) fight.stage->removeAllChildren();
    state.counters["waiting"] = static_cast<double>(fight.stage->children().size());
    for (auto _ : state) fight.phone.frames(1);
    fight.leave();
}
BENCHMARK(parked)->Arg(0)->Arg(1);

void drawn(benchmark::State& state) {
    prepare();
    const auto window = engine::Window::open("bench", 720, 1280, engine::Window::Place::Memory);
    if (!window) return state.SkipWithError("there is no OpenGL here");
    Fight fight;
    auto* screen = fight.phone.add(engine::Layer::create());
    SceneHudManager::getInstance()->initalize();
    SceneHudManager::getInstance()->setupHud(screen);
    auto* background = SceneBackground::create();
    SceneHudManager::getInstance()->addHud(background, SceneHudManager::Own);
    background->showScrollBackground("stage_01");
    begin(fight);
    int most = 0, frame = 0;
    for (auto _ : state) {
        state.PauseTiming();
        if (++frame % 30 == 0) castNext(fight);
        fight.phone.frames(1);
        state.ResumeTiming();
        window->canvas().beginFrame({720, 1280});
        fight.phone.scene()->visit(window->canvas(), engine::Transform());
        window->canvas().endFrame();
        window->show();
        most = std::max(most, window->canvas().drawCalls());
    }
    state.counters["most draw calls"] = most;
    fight.leave();
}
BENCHMARK(drawn)->Unit(benchmark::kMillisecond)->Iterations(1200);

}  // namespace
