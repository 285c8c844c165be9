/*
 * Turns what is reported to a hero into motions, sounds, flags and events. The owner passes names
 * such as "attack" or "death" to the state table learned in onAdd(), whose rows call the play
 * methods. The way onward comes back through the owner, which reports the end of a body motion and
 * the light's "spawn" event as new states. Where the figure can't play, no such report would come,
 * so playSpawn(), playDeath() and playRegen() then go on by themselves. Holy mode runs beside the
 * states, from the event that grants it to the end of the shine after a rise.
 */
#include "battle/HeroAction.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "battle/HeroObject.h"
#include "battle/HeroSpawn.h"
#include "battle/Motions.h"
#include "engine/actions/Action.h"
#include "tables/HeroKinds.h"

namespace actions = engine::actions;
using Figure = HeroObject::Figure;

namespace {

// A hero without a kind stays silent, as there is no voice to build the sound's name from.
void say(int hero, const char* what) {
    if (const HeroKind* const kind = heroKind(hero))
        AudioManager::getInstance()->playSe("SE.Char.Hero." + std::string(kind->voice) + what);
}

}  // namespace

void HeroAction::onAdd() {
    GameComponent::onAdd();
    hero_ = dynamic_cast<HeroObject*>(owner());
    static constexpr Message kMessages[] = {
        {"spawn", Spawning}, {"attack", Attacking}, {"hit", Struck},
        {"death", Dying},    {"tomb", Tomb},        {"regen", Rising},
        {"run", Running},    {"stop", Stopped},     {"active", Active},
    };
    // Dying, Tomb and Running have no row to Idle, so an "idle" reported meanwhile finds no method
    // here that would stand him up.
    static constexpr Transition kTransitions[] = {
        {Spawning, fsm::kInit, &HeroAction::playSpawn},
        {Spawning, Idle, &HeroAction::playReady},
        {Idle, fsm::kInit, &HeroAction::playIdle},
        {Attacking, fsm::kInit, &HeroAction::playAttack},
        {Attacking, Idle, &HeroAction::playIdle},
        {Struck, fsm::kInit, &HeroAction::playHit},
        {Struck, Idle, &HeroAction::playIdle},
        {Dying, fsm::kInit, &HeroAction::playDeath},
        {Tomb, fsm::kInit, &HeroAction::playTomb},
        {Rising, fsm::kInit, &HeroAction::playRegen},
        {Rising, Idle, &HeroAction::playReady},
        {Running, fsm::kInit, &HeroAction::playRun},
        {Stopped, fsm::kInit, &HeroAction::playStop},
        {Stopped, Idle, &HeroAction::playIdle},
    };
    learn(kMessages, kTransitions);
    // He is protected from this event on, while the glow waits for playRegen(); the flag remembers
    // that it is still to come.
    addComponentEventListener(events::hear(events::heroHolyMode, events::kAfterNodes, [this] {
        holyPending_ = true;
        hero_->setHolyMode(true);
    }));
    // What protects him when a zone begins anew doesn't go with him into a side battle.
    addComponentEventListener(events::hear(events::heroesSpawn, events::kAfterNodes, [this] {
        if (!GameController::getInstance()->isOnRoad()) stopHolyMode();
    }));
}

// --- coming, standing, going ---

void HeroAction::playSpawn() {
    // Ends only the present holy mode. holyPending_ stays, so he still shines at his next rise,
    // which stopHolyMode() would take from him.
    hideHolyMode();
    playTombstone(false);
    playIdle();  // the light finds him on his feet
    hero_->set(object_flag::kClaimed | object_flag::kInUse);
    hero_->setActiveType(active_type::kAlive);
    AudioManager::getInstance()->playSe("SE.Char.Common.Spawn01");
    engine::Skeleton* const light = hero_->figure(Figure::Spawn);
    if (light) light->setScale(1.5f);
    // Its event tells that he is there.
    if (!motions::playOnly(light)) playReady();
}

// HeroPassiveSkill counts no time towards a blow until kTargetable is set.
void HeroAction::playReady() {
    playIdle();
    setVisibleMotion(true);
    hero_->set(object_flag::kTargetable);
}

void HeroAction::playIdle() {
    motions::play(hero_->figure(Figure::Body), "idle", true);
}

void HeroAction::playRun() {
    // A hidden body means that his tombstone stands in its place; it is put away for the run, and
    // playStop() brings it back.
    if (getVisibleMotion())
        motions::play(hero_->figure(Figure::Body), "run", true);
    else
        motions::hide(hero_->figure(Figure::Tombstone));
}

void HeroAction::playStop() {
    if (getVisibleMotion()) {
        playIdle();
        // Without this damage() would go on ignoring hits after he has arrived.
        hero_->enableSkipDamage(false);
    } else {
        motions::playOnly(hero_->figure(Figure::Tombstone));
    }
    hero_->set(object_flag::kTargetable);
}

// --- fighting ---

void HeroAction::playAttack() {
    // Stays set until the owner's onMotionEnd() sees "attack" end.
    hero_->set(object_flag::kAttacking);
    say(hero_->getID(), ".Attack01");
    motions::strike(hero_->figure(Figure::Body));
}

void HeroAction::playHit() {
    AudioManager::getInstance()->playSe("SE.Char.Common.Hit01");
    // A hit during a blow is heard but not shown, so that the attack motion can reach the end that
    // clears kAttacking.
    if (!hero_->has(object_flag::kAttacking)) motions::play(hero_->figure(Figure::Body), "hit");
}

// --- falling and rising ---

void HeroAction::playDeath() {
    // The flags change before heroDeath is posted, so that its listeners find him dead and no
    // longer targetable.
    hero_->clear(object_flag::kTargetable);
    hero_->set(object_flag::kDead);
    hero_->setActiveType(active_type::kDead);
    events::post<GameObject>(events::heroDeath, hero_);
    say(hero_->getID(), ".Death01");
    hero_->component<HeroSpawn>("HeroSpawn")->death();
    // The end of "death" leads to the tomb through the owner; without the motion there is no such
    // end to wait for.
    if (!motions::play(hero_->figure(Figure::Body), "death")) enter(Tomb);
}

void HeroAction::playRegen() {
    playTombstone(false);
    playIdle();
    // Comes before kDead is cleared: either of the two makes damage() return, so a pending shine
    // takes over without a gap.
    playHolyMode();
    hero_->clear(object_flag::kDead);
    hero_->setActiveType(active_type::kAlive);
    hero_->syncStat();
    hero_->component<HeroSpawn>("HeroSpawn")->regen();
    events::post<GameObject>(events::heroRegen, hero_);
    AudioManager::getInstance()->playSe("SE.Char.Common.Spawn01");
    if (!motions::playOnly(hero_->figure(Figure::Spawn))) playReady();
}

void HeroAction::playTombstone(bool show) {
    if (show)
        motions::playOnly(hero_->figure(Figure::Tombstone));
    else
        motions::hide(hero_->figure(Figure::Tombstone));
    setVisibleMotion(!show);
}

void HeroAction::setVisibleMotion(bool visible) {
    if (engine::Skeleton* body = hero_->figure(Figure::Body)) body->setVisible(visible);
    hero_->setVisibleHP(visible);
}

bool HeroAction::getVisibleMotion() const {
    const engine::Skeleton* const body = hero_->figure(Figure::Body);
    return body && body->isVisible();
}

void HeroAction::hideHolyMode() {
    hero_->setHolyMode(false);
    // Otherwise the running sequence would still reach its last call and end a holy mode granted
    // in the meantime.
    if (holy_) holy_->stopAllActions();
    motions::hide(holy_);
}

void HeroAction::stopHolyMode() {
    holyPending_ = false;
    hideHolyMode();
}

void HeroAction::playHolyMode() {
    // One grant gives one shine: a second rise without a new event returns here.
    if (!std::exchange(holyPending_, false)) return;
    if (!holy_) {
        holy_ = SpineManager::getInstance()->getAnimation("res/local/spine/character/fx/holy/");
        // Without the figure there is no sequence to end the protection later, so it ends at once.
        if (!holy_) return hero_->setHolyMode(false);
        holy_->setName("holy");
        holy_->setPosition(hero_->size().width / 2, 0);
        hero_->addChild(holy_);
    }
    hero_->setHolyMode(true);  // also when he was placed anew in between
    constexpr float kGrow = 0.2f, kShine = 5;
    holy_->stopAllActions();
    holy_->setScale(0.3f);
    holy_->setOpacity(0);
    holy_->setVisible(true);
    holy_->setAnimation(0, "animation", true);
    // Grows for 0.2 seconds, shines for 5 and shrinks for 0.2, so he is holy for about 5.4 seconds
    // from the start of his rise.
    holy_->runAction(actions::sequence(
        {actions::together({actions::scaleTo(kGrow, 1.5f), actions::fadeIn(kGrow)}),
         actions::delay(kShine),
         actions::together({actions::scaleTo(kGrow, 0.3f), actions::fadeOut(kGrow)}),
         actions::call([this] {
             motions::hide(holy_);
             hero_->setHolyMode(false);
         })}));
}
