/*
 * Runs one pooled monster from its call to its return to the pool, with a `MobKind` deciding what
 * differs between kinds. `spawn` leads to `comeToGround`, which draws a table row, builds the
 * figure and enters the "spawn" state. The end of a motion comes back through `onMotionEnd`, which
 * goes on to "idle" or, after "death", to `reset`. `damage` only begins the dying; the figure
 * stays until its last motion is over. The flags for being targetable and dead also tell
 * `MonsterSkill` when it may strike.
 */
#include "battle/MobObject.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "app/SpineManager.h"
#include "battle/Drops.h"
#include "battle/HPBar.h"
#include "battle/MonsterAction.h"
#include "battle/MonsterSkill.h"
#include "battle/Motions.h"
#include "battle/PositionManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Random.h"
#include "engine/files/Configuration.h"
#include "tables/MonsterData.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

// The zone alone decides the boss; the parameter is there to fit `MobKind::row`.
const DB::TMonsterData* ofTheZone(const MobObject&) {
    return DB::MonsterData::get()->bossOf(PlayDataManager::getInstance()->getCurrentZone());
}

constexpr unsigned kFighting = class_type::kFighter | class_type::kMonster;

void recordDamage(const BigInteger& amount) {
    PlayDataManager* const record = PlayDataManager::getInstance();
    if (amount > record->getMaxDamage()) record->setMaxDamage(amount);
}

}  // namespace

// The race has to be set before `spawn`, since `load` asks for the row then.
const DB::TMonsterData* mobs::ofItsRace(const MobObject& monster) {
    return DB::MonsterData::get()->random(monster.getRace());
}

const MobKind kNormalMob{.name = "NormalMobObject",
                         .classType = kFighting | class_type::kNormal,
                         .scaleSetting = "normal.monster.scale",
                         .row = mobs::ofItsRace,
                         .skins = "skin_"};
const MobKind kEliteMob{.name = "EliteMobObject",
                        .classType = kFighting | class_type::kElite,
                        .scaleSetting = "elite.monster.scale",
                        .row = mobs::ofItsRace,
                        .skins = "armed_skin_"};
// It names no skins, so `getSkin` takes the row's `BossSkin`. `clears` stays at `Struck`, so its
// defeat is told at the last blow, before the death motion.
const MobKind kStageBoss{.name = "BossObject",
                         .classType = kFighting | class_type::kStageBoss,
                         .scaleSetting = "boss.monster.scale",
                         .row = ofTheZone,
                         .lands = true,
                         .dust = true,
                         .bar = MobKind::Bar::OnceLanded,
                         .barScale = 1.5f};

// Runs once for a pooled monster and makes what outlasts its lives: bar and components. The figure
// waits for `load`. Only a pointer to the kind is kept, so the kind must outlive the monster.
bool MobObject::init(const MobKind& kind) {
    if (!GameObject::init()) return false;
    kind_ = &kind;
    setIdentityType(IdentityType::Monster);
    setObjectType(ObjectType::Fighter);
    setClassType(getClassType() | kind.classType);
    setAnchor({0.5f, 0});
    setSize({50, 50});
    setPosition(kParking);
    setVisible(false);
    const float scale = engine::configuration::get(kind.scaleSetting).asFloat();
    setScale(scale > 0 ? scale : 1);
    if (!enterStage()) return false;

    if (kind.bar != MobKind::Bar::None) {
        hpBar_ = HPBar::create();
        hpBar_->setPosition(middleOf(this));
        hpBar_->setScale(kind.barScale);
        addChild(hpBar_, 10);
    }
    const auto add = [this](auto* part, const char* name) {
        part->setName(name);
        addComponent(part);
        return part;
    };
    action_ = add(component::MonsterAction::create(), "MonsterAction");
    skill_ = add(MonsterSkill::create(), "MonsterSkill");
    drop_ = add(DropItemComponent::create(), "DropItemComponent");
    add(ZOrderComponent::create(), "ZOrderComponent");
    return true;
}

// --- what it is this time ---

void MobObject::load() {
    // The last life's figure goes first, as another row may be drawn now. If no row or figure is
    // found, `body_` stays null, and `comeToGround` goes by that.
    if (body_) body_->removeFromParent();
    body_ = nullptr;
    const DB::TMonsterData* const row = kind_->row(*this);
    if (!row) return;
    voice_ = row->Audio;
    loadMotion(*row);
    if (kind_->dust) loadSmokeMotion();
    // Must come before `loadSkill`, which makes the skill from `getActiveSkill`.
    setActiveSkill(row->BasicSkill);
    skill_->loadSkill();
}

void MobObject::loadMotion(const DB::TMonsterData& row) {
    offsetY_ = row.OffsetY;
    body_ = SpineManager::getInstance()->getAnimation(row.Motion);
    if (!body_) return;
    body_->setName("monster.motion");
    body_->setPosition(size().width / 2, 0);
    body_->setCompleteListener([this](int, const std::string& motion) { onMotionEnd(motion); });
    body_->setEventListener(
        [this](int, const engine::SkeletonEvent& event) { onMotionEvent(event.name); });
    body_->setSkin(getSkin(row));
    body_->slotsToSetup();
    addChild(body_);
    // The bar is a child and shrinks or grows with the monster, so it takes the bone's height as
    // it is; the monster's own height needs the scale. A bone at 120 with scale 0.5 puts the bar
    // at 120 and makes the height 60.
    if (const engine::SkeletonBone* head = body_->bone("hp_bar")) {
        if (hpBar_) hpBar_->setPositionY(head->worldPosition().y);
        setHeight(head->worldPosition().y * scale());
    }
}

void MobObject::loadSmokeMotion() {
    // Unlike the body, the smoke is the same for every row, so it is made once and kept.
    if (smoke_) return;
    smoke_ = SpineManager::getInstance()->getAnimation("res/local/spine/character/fx/bounce/");
    if (!smoke_) return;
    smoke_->setName("smoke.motion");
    smoke_->setPosition(size().width / 2, 0);
    smoke_->setVisible(false);
    smoke_->setCompleteListener([this](int, const std::string&) { motions::hide(smoke_); });
    addChild(smoke_, 1);
}

std::string MobObject::getSkin(const DB::TMonsterData& row) const {
    if (!kind_->skins) return row.BossSkin;
    // Adds one random letter to the kind's prefix: a draw of 1 turns "armed_skin_" into
    // "armed_skin_b".
    return kind_->skins + std::string(1, "abc"[engine::random::pick(3)]);
}

// --- coming and going ---

void MobObject::spawn(std::string_view) {
    if (!kind_->lands) return comeToGround();
    GameController::getInstance()->setBattleType(1);
    // Scales the random number to a wait of at most half a second: 2^30 * 2^-31 * 0.5 is 0.25 s.
    const float wait = static_cast<float>(engine::random::rand()) * 0x1p-31f * 0.5f;
    runAction(actions::sequence({actions::delay(wait), actions::call([this] { comeToGround(); })}));
}

void MobObject::comeToGround() {
    load();
    if (!body_) {
        // Nothing to fight with: it counts as beaten, so that no stage waits for it.
        set(object_flag::kDead);
        events::post<GameObject>(events::objectClear, this);
        return reset();
    }
    setPosition(getSpawnLocation());
    // Depends on the position set just before.
    setZ(PositionManager::getInstance()->getZOrder(position()));
    // Draws a new first delay for this life; the last one was set to 0 when its first blow came.
    skill_->loadAttackSpeed();
    set(object_flag::kInUse);
    scheduleUpdate();
    // A kind that lands gets this flag in `onMotionEnd`, when "spawn" is over. Until then `damage`
    // ignores blows and the skill doesn't count.
    if (!kind_->lands) set(object_flag::kTargetable);
    setVisible(true);
    setOpacity(255);
    if (hpBar_) hpBar_->updateHPBar();
    showHP();
    // The bar exists here, because `init` makes one for every kind but `None`.
    if (kind_->bar == MobKind::Bar::OnceLanded) hpBar_->setVisible(false);
    // Stays last: without a "spawn" motion, `playSpawn` calls `onMotionEnd` itself, which shows
    // the bar and makes the monster targetable. Hiding the bar after that would leave it hidden.
    state("spawn");
}

// Who waits in the pool costs nothing.
void MobObject::onEnter() {
    GameObject::onEnter();
    if (!has(object_flag::kInUse)) unscheduleUpdate();
}

// Also reached from `comeToGround` when there is no figure, so `body_` may be null;
// `motions::rest` accepts that.
void MobObject::reset() {
    park();
    unscheduleUpdate();
    getStat()->reset();
    state("empty");
    motions::rest(body_);
    if (smoke_) motions::hide(smoke_);
}

void MobObject::onMotionEnd(const std::string& motion) {
    // "idle" loops and reports each round; going on would start it again every time.
    if (motion == "idle") return;
    if (motion == "attack") say(".Attack01");
    if (motion == "death") {
        say(".Death01");
        tellClear(MobKind::Clears::Fallen);
        // Leaves before the "idle" below, which would set a monster in the pool moving again.
        return reset();
    }
    if (motion == "spawn") {
        if (kind_->lands) set(object_flag::kTargetable);
        if (hpBar_) hpBar_->setVisible(true);
        // The root lies `OffsetY` above the feet: at y 200 with an offset of 30 it is 230.
        setRootLocation(position() + engine::Vec2{0, static_cast<float>(offsetY_)});
    }
    state("idle");
}

void MobObject::onMotionEvent(const std::string& event) {
    if (event == "shake") shakeStage(0.3f, 10, 10);
    if (event == "smoke") state("smoke");
}

void MobObject::say(const char* what) const {
    if (!voice_.empty()) AudioManager::getInstance()->playSe(voice_ + what);
}

void MobObject::state(std::string_view name) {
    action_->state(name);
}

// --- what happens to it ---

void MobObject::damage(const BigInteger& amount) {
    // The dead take no more blows, so the steps of dying below run once in a life.
    if (hasAny(object_flag::kDead | object_flag::kUntouchable)) return;
    // A blow that was meant for the one before would keep it from ever landing.
    if (kind_->lands && !has(object_flag::kTargetable)) return;
    // A kind with `onBlow` takes the whole blow. For others the shield comes first, and if it
    // leaves nothing, neither the bar nor the motion changes.
    const BigInteger left = kind_->onBlow ? amount : onShield(amount);
    if (left.is_zero()) return;
    // Health never falls below zero. If a blow of 500 leaves 400 after the shield and 120 health
    // remain, 120 are taken, but the bar and the record still get 500.
    const BigInteger taken = std::min(left, getHP());
    setHP(getHP() - taken);
    showHP();
    if (kind_->onBlow) kind_->onBlow(amount, taken);
    if (hpBar_) hpBar_->setTotalDamage(amount);
    if (!kind_->onBlow) recordDamage(amount);
    state("hit");
    if (getHP() > BigInteger::ZERO) return;

    // The skill stops and the flag is set before anyone hears of the death, so a blow that follows
    // from the event or the coins ends at the top of this method.
    skill_->stop();
    set(object_flag::kDead);
    tellClear(MobKind::Clears::Struck);
    drop_->dropCoin(*this);
    state("death");
}

void MobObject::tellClear(MobKind::Clears when) {
    // Both moments of dying call this, each with its own name; only the one that the kind has
    // chosen posts the event.
    if (kind_->clears == when) events::post<GameObject>(events::objectClear, this);
}

void MobObject::showHP() {
    if (hpBar_) hpBar_->setHPBar(getHP(), getStat()->getHP());
}

void MobObject::heal(const BigInteger& amount) {
    // Health alone wouldn't bring it back: the dead flag would stay while the death motion runs.
    if (has(object_flag::kDead)) return;
    // Stops at full health: 90 of 100 healed by 30 gives 100.
    setHP(std::min(getHP() + amount, getStat()->getHP()));
    showHP();
}

void MobObject::shield(GameObject& source) {
    if (!has(object_flag::kDead)) addShield(source);
}
