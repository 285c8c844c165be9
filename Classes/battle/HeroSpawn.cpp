/*
 * Brings a hero onto the ground and writes his active state to the hero table. Calls to spawn()
 * before ready() are only remembered; ready() then carries out the last of them. HeroAction calls
 * death() and regen() when he falls and rises.
 */
#include "battle/HeroSpawn.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "battle/HeroObject.h"
#include "tables/HeroData.h"

void HeroSpawn::onAdd() {
    GameComponent::onAdd();
    hero_ = dynamic_cast<HeroObject*>(owner());
}

void HeroSpawn::ready() {
    ready_ = true;
    // ready_ must be set first, or spawn() would store the name again. With nothing pending the
    // empty name matches neither case.
    spawn(std::exchange(pending_, ""));
}

void HeroSpawn::spawn(std::string_view how) {
    if (!ready_)
        pending_ = how;
    else if (how == "spawn")
        spawnAlive();
    else if (how == "tomb")
        spawnTomb();
}

void HeroSpawn::spawnAlive() {
    // A hero that the table doesn't know stays away.
    if (GameController::getInstance()->isOnRoad()) {
        if (!DB::HeroData::get()->hero(hero_->getID())) return;
        report(active_type::kAlive);
    }
    setStageSpawn();
}

void HeroSpawn::setStageSpawn() {
    hero_->setActiveType(active_type::kAlive);
    // Healed before the state changes, so he arrives with full health.
    hero_->syncStat();
    hero_->state("spawn");
    if (const auto& show = Links::get().showHero) show(hero_);
    events::post(events::updateHpBar);
}

void HeroSpawn::spawnTomb() {
    // One who is already on the ground is not turned into a tombstone.
    if (hero_->has(object_flag::kInUse)) return;
    hero_->state("tomb");
    hero_->set(object_flag::kClaimed | object_flag::kInUse | object_flag::kDead);
    hero_->setActiveType(active_type::kDead);
    if (const auto& show = Links::get().showHero) show(hero_);
}

void HeroSpawn::death() {
    // In the side modes nobody stays dead.
    if (GameController::getInstance()->isOnRoad()) report(active_type::kDead);
}

void HeroSpawn::regen() {
    report(active_type::kAlive);
}

// Who has left the party, but fights on until the stage is over, is at home already.
void HeroSpawn::report(unsigned activeType) {
    const DB::THeroData* const row = DB::HeroData::get()->hero(hero_->getID());
    // A PositionId of 0 means no place in the party, and then the table keeps its state.
    if (row && row->PositionId > 0)
        DB::HeroData::get()->setState(row->Id, static_cast<int>(activeType));
}
