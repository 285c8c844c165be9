/*
 * Works out where heroes and monsters stand and which lines they belong to. `init` turns shares of
 * the HUD's size into points and must run before places are asked for; it has to run again if that
 * size changes. The monsters' places and lines depend on `ground`, which reads the play mode and
 * stage anew at each call.
 */
#include "battle/PositionManager.h"

#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "engine/app/Director.h"
#include "engine/files/Configuration.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr int kBossStage = 100;

// Indexed by slot - 1. Horizontal lines are 1 centre, 2 bottom and 3 top, the order of `rows_`;
// vertical lines count away from the other side, 1 being the foremost. They must be changed
// together with the places in `init`.
struct LinesOfSlots {
    int horizontal[6], vertical[6];
};
// Slots 5 and 6 are left at 0, which means no line.
constexpr LinesOfSlots kHeroLines{{1, 2, 3, 1}, {1, 2, 2, 3}};
constexpr LinesOfSlots kStageLines{{1, 1, 2, 2, 3, 3}, {2, 3, 2, 3, 2, 3}};
constexpr LinesOfSlots kBossLines{{2, 2, 3, 3, 2, 3}, {2, 3, 2, 3, 1, 1}};

int lineOf(const int (&lines)[6], int slot) {
    return slot >= 1 && slot <= 6 ? lines[slot - 1] : 0;
}

}  // namespace

void PositionManager::init() {
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    const float w = size.width, h = size.height;
    const auto setting = [](const char* key) { return engine::configuration::get(key).asFloat(); };
    const float centre = setting("battle.ground.center.y") * h;
    const float bottom = setting("battle.ground.bottom.y") * h;
    const float top = setting("battle.ground.top.y") * h;
    const float x = setting("battle.ground.center.x") * w;
    rows_ = {{{x, centre}, {x, bottom}, {x, top}}};
    heroes_ = {{{0.32f * w, centre}, {0.15f * w, bottom}, {0.15f * w, top}}};
    places_[StageGround] = {{{0.673f * w, centre},
                             {0.885f * w, centre},
                             {0.613f * w, bottom},
                             {0.875f * w, bottom},
                             {0.613f * w, top},
                             {0.875f * w, top}}};
    places_[StageBossGround] = {{{0.703f * w, bottom},
                                 {0.885f * w, bottom},
                                 {0.703f * w, top},
                                 {0.885f * w, top},
                                 {0.495f * w, bottom},
                                 {0.495f * w, top}}};
    // On this ground the places share one x and differ only in height.
    places_[EventGround] = {{{0.5f * w, 0.421f * h},
                             {0.5f * w, 0.402f * h},
                             {0.5f * w, 0.351f * h},
                             {0.5f * w, 0.417f * h},
                             {0.5f * w, 0.312f * h},
                             {0.5f * w, 0.273f * h}}};
    bossPlace_ = {0.791f * w, 0.351f * h};
}

// Boss mode and stage 100 of the normal mode share the boss ground: stage 99 still gives
// `StageGround`, as does a mode not named here.
PositionManager::Ground PositionManager::ground() {
    const PlayModeType mode = GameController::getInstance()->getPlayModeType();
    if (mode == PlayModeType::Event) return EventGround;
    if (mode == PlayModeType::Boss) return StageBossGround;
    const bool isBossStage = mode == PlayModeType::Stage &&
                             PlayDataManager::getInstance()->getCurrentStage() == kBossStage;
    return isBossStage ? StageBossGround : StageGround;
}

engine::Vec2 PositionManager::getBattleGroundLine(int line) const {
    // An unknown line gives the origin, whereas unknown slots and indexes below give the centre of
    // the ground.
    return line >= 1 && line <= 3 ? rows_[line - 1] : engine::Vec2{};
}

engine::Vec2 PositionManager::getHeroPositionByIndex(int slot) const {
    // There are places for three heroes; slot 4 has lines but stands at the centre.
    return slot >= 1 && slot <= 3 ? heroes_[slot - 1] : getBattleGroundCenter();
}

int PositionManager::getHeroHorizontalLine(int slot) const {
    return lineOf(kHeroLines.horizontal, slot);
}

int PositionManager::getHeroVerticalLine(int slot) const {
    return lineOf(kHeroLines.vertical, slot);
}

engine::Vec2 PositionManager::getPositionByIndex(int index) const {
    return index >= 0 && index < 6 ? places_[ground()][index] : getBattleGroundCenter();
}

int PositionManager::getMobHorizontalLine(int slot) const {
    const PlayModeType mode = GameController::getInstance()->getPlayModeType();
    // Other modes have places but no lines, so skills that go by lines get 0.
    if (mode != PlayModeType::Stage && mode != PlayModeType::Boss) return 0;
    return lineOf((ground() == StageBossGround ? kBossLines : kStageLines).horizontal, slot);
}

int PositionManager::getMobVerticalLine(int slot) const {
    const PlayModeType mode = GameController::getInstance()->getPlayModeType();
    if (mode != PlayModeType::Stage && mode != PlayModeType::Boss) return 0;
    return lineOf((ground() == StageBossGround ? kBossLines : kStageLines).vertical, slot);
}

int PositionManager::getZOrder(engine::Vec2 place) const {
    // The lower the place, the higher the order, so who stands nearer covers who stands behind: in
    // a window 720 high, y 200 gives 520 and y 300 gives 420.
    return static_cast<int>(engine::Director::instance().windowSize().height - place.y);
}
