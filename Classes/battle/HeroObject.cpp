/*
 * Holds a hero's figures, health and stats, and ties his parts together. init() builds the HP bar
 * and the parts, load() fills them from the tables, and only then does HeroSpawn carry out a spawn
 * that was asked for earlier. States go out through state() to HeroAction; the ends of motions and
 * the light's event come back through listeners and become the next state. Damage passes the
 * protections, then the shield, then the health, and may end in "death". Figures may be missing,
 * so what uses them checks for null.
 */
#include "battle/HeroObject.h"

#include "app/Constants.h"
#include "app/Events.h"
#include "app/Links.h"
#include "app/SettingKeys.h"
#include "app/SpineManager.h"
#include "battle/FighterParts.h"
#include "battle/HPBar.h"
#include "battle/HeroAction.h"
#include "battle/HeroLevel.h"
#include "battle/HeroPassiveSkill.h"
#include "battle/HeroSpawn.h"
#include "battle/Motions.h"
#include "battle/PositionManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Label.h"
#include "engine/files/Configuration.h"
#include "engine/files/Settings.h"
#include "stats/StatController.h"
#include "tables/HeroData.h"
#include "tables/ItemSkinData.h"
#include "tables/SkillData.h"
#include "ui/Labels.h"

namespace {

// Stands until load() takes the AggroPoint of the row.
constexpr int kAggroWithoutPlace = 99;

// What shows around a hero besides his body.
struct Effect {
    HeroObject::Figure which;
    const char* name;
    const char* path;
    int z;
};
// The body is not in this table, since loadHeroMotion() builds it; reset() therefore hides what is
// listed here and treats the body apart.
constexpr Effect kEffects[] = {
    {HeroObject::Figure::Spawn, "spawn.motion", "res/local/spine/character/fx/spawn/", 0},
    {HeroObject::Figure::Tombstone, "tombstone.motion", "res/local/spine/character/fx/tombstone/",
     0},
    {HeroObject::Figure::LevelUp, "levelup.motion", "res/local/spine/character/fx/levelup_stage/",
     100},
};

}  // namespace

bool HeroObject::init() {
    if (!GameObject::init()) return false;
    setClassType(class_type::kHero);
    setIdentityType(IdentityType::Player);
    setObjectType(ObjectType::Fighter);
    setAggroPoint(kAggroWithoutPlace);
    // setHP() caps at this value, so it needs one before syncStat() brings the real maximum.
    maxHp_ = BigInteger::ONE;

    setAnchor({0.5f, 0});
    setSize({100, 200});
    setPosition(kParking);
    setVisible(false);
    const float scale = engine::configuration::get("hero.scale").asFloat();
    // A missing or negative setting falls back to 1, which also keeps the division for the bar
    // below from meeting a zero.
    setScale(scale > 0 ? scale : 1);
    if (!enterStage()) return false;
    hpBar_ = HPBar::create();
    hpBar_->setPosition(middleOf(this));
    // At a hero scale of 0.5 the bar gets 2, and 0.5 * 2 draws it at its own size.
    hpBar_->setScale(1 / Node::scale());  // of one size, however small the heroes are drawn
    addChild(hpBar_, 10);
    events::hear(events::equipWeapon, this, [this] { setItemSkin(); });
    // The event reaches each hero, so the one whose ID it carries picks it out.
    events::hear(events::equipSkin, this, [this](const engine::ValueMap* skin) {
        if (skin && skin->at("HeroID").asInt() == getID())
            loadHeroMotion(skin->at("Skin").asString());
    });
    addParts();
    return true;
}

// The names are also keys: HeroAction finds its neighbour by "HeroSpawn". buffFrame_ stays null if
// the part added is no IBuffFrame, hence the checks where it is used.
void HeroObject::addParts() {
    const auto add = [this](auto* part, const char* name) {
        part->setName(name);
        addComponent(part);
        return part;
    };
    action_ = add(HeroAction::create(), "HeroAction");
    passiveSkill_ = add(HeroPassiveSkill::create(), "HeroPassiveSkill");
    add(HeroLevel::create(), "HeroLevel");
    spawn_ = add(HeroSpawn::create(), "HeroSpawn");
    add(ZOrderComponent::create(), "ZOrderComponent");
    buffFrame_ = dynamic_cast<IBuffFrame*>(fighterParts::add(*this, "BuffFrameComponent"));
}

// --- what he is ---

void HeroObject::load() {
    const DB::THeroData* const row = DB::HeroData::get()->hero(getID());
    // Without a row ready() is not reached, and a spawn that was asked for keeps waiting.
    if (!row) return;
    DB::SkillData* const skills = DB::SkillData::get();
    const DB::THeroActiveSkill* skill = skills->heroSkill(row->Id, row->BuildUp, row->SkillSlotNum);
    // When the chosen slot yields no skill, slot 0 is asked for instead, and the slot of the skill
    // found is written back to the table.
    if (!skill && (skill = skills->heroSkill(row->Id, row->BuildUp, 0)))
        DB::HeroData::get()->setSkillSlot(skill->Hero, skill->SlotNum, {});
    const DB::TItemSkinData* skin = DB::ItemSkinData::get()->worn(row->Id, row->SkinNum);

    const PositionManager& places = *PositionManager::getInstance();
    setActiveType(static_cast<unsigned>(row->ActiveState));
    setMotionPath(row->Motion);
    setPositionID(row->PositionId);
    setHorizontalLineNum(places.getHeroHorizontalLine(row->PositionId));
    setVerticalLineNum(places.getHeroVerticalLine(row->PositionId));
    setAggroPoint(row->AggroPoint);
    if (skill) setActiveSkill(skill->ActiveSkillID);
    setPassiveSkill(row->BasicSkill);
    setSpawnLocation(places.getHeroPositionByIndex(row->PositionId));

    // The motion path must be set by now, and the body must exist before setItemSkin() can put the
    // weapon on it.
    loadHeroMotion(skin ? skin->Skin : "");
    loadEffects();
    setItemSkin();
    loadStat(*row);
    passiveSkill_->load();
    if (const auto& show = Links::get().showHero) show(this);
    // Comes last, because a waiting spawn runs inside this call and needs the figures, stats and
    // places set above.
    spawn_->ready();
}

void HeroObject::loadStat(const DB::THeroData& row) {
    // Levels and build-ups count together: level 30 with build 2 is passed as 32. This precedes
    // syncStat(), which reads the final stats.
    StatController::getInstance()->updateContainerBuild(row.Id, row.Lv + row.BuildUp);
    StatController::getInstance()->applyToTarget(row.Id);
    setLevel(row.Lv);
    setBuild(row.BuildUp);
    setAT(static_cast<ElementType>(row.HeroAT));
    setDT(static_cast<ElementType>(row.HeroDT));
    syncStat();
}

// maxHp_ stays as it was, so the cap on his health changes only with syncStat().
void HeroObject::quickSyncStat() {
    *getStat() = StatController::getInstance()->getFinalStat(getID());
    setAD(getStat()->getAD());
    combatPower_ = StatController::getCombatPower(*getStat());
    passiveSkill_->loadInterval();
}

void HeroObject::syncRest() {
    Stat stats = StatController::getInstance()->getFinalStat(getID());
    // The present attack and health are carried over into the new stats before these replace the
    // old ones.
    stats.setAD(getStat()->getAD());
    stats.setHP(getStat()->getHP());
    *getStat() = stats;
    passiveSkill_->loadInterval();
}

void HeroObject::syncStat() {
    quickSyncStat();
    // The maximum goes first because setHP() caps at it: growing from 100 to 150 the other way
    // round would leave him at 100.
    maxHp_ = getStat()->getHP();
    setHP(maxHp_);
}

// --- what he looks like ---

void HeroObject::loadHeroMotion(const std::string& skin) {
    auto& body = figures_[static_cast<int>(Figure::Body)];
    // The body is built once, and later calls only change its skin.
    if (!body) {
        body = SpineManager::getInstance()->getAnimation(getMotionPath());
        if (!body) return;
        body->setName("hero.motion");
        body->setPosition(size().width / 2, 0);
        body->setCompleteListener([this](int, const std::string& motion) { onMotionEnd(motion); });
        addChild(body);
        if (const engine::SkeletonBone* head = body->bone("hp_bar")) {
            hpBar_->setPositionY(head->worldPosition().y);
            // The bar is a child and takes the bone's height unscaled, while his own height is
            // scaled: a bone at 180 with scale 0.5 gives 180 for the bar and 90 for him.
            setHeight(head->worldPosition().y * scale());
        }
        if (buffFrame_) buffFrame_->setPosition(hpBar_->position());
    }
    body->setSkin(skin);
}

void HeroObject::loadEffects() {
    for (const Effect& effect : kEffects) {
        auto& figure = figures_[static_cast<int>(effect.which)];
        // load() may run again, and figures that exist are kept.
        if (figure) continue;
        figure = SpineManager::getInstance()->getAnimation(effect.path);
        if (!figure) continue;
        figure->setName(effect.name);
        figure->setPosition(size().width / 2, 0);
        figure->setVisible(false);
        // The lights vanish when their motion ends; the tombstone must stay until it is hidden on
        // purpose.
        if (effect.which != Figure::Tombstone)
            figure->setCompleteListener(
                [figure](int, const std::string&) { motions::hide(figure); });
        addChild(figure, effect.z);
        if (effect.which == Figure::Tombstone) addRebornLabel(*figure);
    }
    if (engine::Skeleton* light = figure(Figure::Spawn))
        light->setEventListener([this](int, const engine::SkeletonEvent& event) {
            // This is the moment he counts as arrived: "idle" leads from Spawning or Rising to
            // playReady(). The buffs that damage() hid at his death show again.
            if (event.name != "spawn") return;
            state("idle");
            setBuffVisible(true);
        });
}

void HeroObject::addRebornLabel(engine::Skeleton& tombstone) {
    rebornLabel_ =
        engine::Label::create("", "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf", 32);
    rebornLabel_->setName("txt_rebornTime");
    rebornLabel_->setOutline(OUTLINE_GRAY_COLOR, 2);
    rebornLabel_->setPosition(0, tombstone.data()->size().height);
    tombstone.addChild(rebornLabel_);
}

void HeroObject::updateRebornTimer() {
    --rebornSeconds_;
    if (rebornLabel_) rebornLabel_->setText(std::to_string(rebornSeconds_ % 60));
}

void HeroObject::setItemSkin() {
    engine::Skeleton* const body = figure(Figure::Body);
    if (!body) return;
    const std::string weapon =
        engine::settings::getText(engine::format(setting::kHeroEquipWeapon, getID()).c_str(), "11");
    // With no weapon stored the attachments are "tier_a_11" and "tier_b_11".
    for (const std::string slot : {"tier_a", "tier_b"})
        body->setAttachment(slot, slot + "_" + weapon);
}

void HeroObject::setVisibleHP(bool visible) {
    hpBar_->setVisible(visible);
}

void HeroObject::setBuffVisible(bool visible) {
    if (buffFrame_) buffFrame_->setVisible(visible);
}

// --- what happens to him ---

void HeroObject::state(std::string_view name) {
    action_->state(name);
}

void HeroObject::onMotionEnd(const std::string& motion) {
    // A looping motion reports each round, and "idle" must not start itself anew every time.
    if (motion == "idle") return;
    // Only the end of "attack" clears the flag, so a hero whose blow is cut short would go on
    // counting as attacking.
    if (motion == "attack") clear(object_flag::kAttacking);
    state(motion == "death" ? "tomb" : "idle");
}

void HeroObject::spawn(std::string_view how) {
    setPosition(getSpawnLocation());
    setVisible(true);
    setGroundZOrder();
    spawn_->spawn(how);
}

void HeroObject::reset() {
    park();
    setPositionID(0);
    setHorizontalLineNum(0);
    setVerticalLineNum(0);
    // Also the light in which he may just arrive: it would call him ready.
    for (const Effect& effect : kEffects) motions::hide(figure(effect.which));
    motions::rest(figure(Figure::Body));
}

void HeroObject::setHP(const BigInteger& hp) {
    // Only the upper end is limited here; damage() sees to it that health doesn't fall below zero.
    GameObject::setHP(std::min(hp, maxHp_));
    hpBar_->setHPBar(getHP(), maxHp_);
}

void HeroObject::damage(const BigInteger& amount) {
    if (has(object_flag::kDead) || getHolyMode() || skipsDamage_) return;
    const BigInteger left = onShield(amount);
    // A hit that the shield takes whole shows no motion and leaves the bar as it is.
    if (left.is_zero()) return;
    // With 50 left, a hit of 80 gives 0 and not -30; "hit" is then followed by "death" in the same
    // call.
    setHP(std::max(getHP() - left, BigInteger::ZERO));
    hpBar_->setTotalDamage(amount);
    state("hit");
    if (getHP() > BigInteger::ZERO) return;
    state("death");
    setBuffVisible(false);
}

void HeroObject::heal(const BigInteger& amount) {
    // Only regen raises the dead. Healing 30 at 90 of 100 ends at 100 through setHP().
    if (!has(object_flag::kDead)) setHP(getHP() + amount);
}

void HeroObject::shield(GameObject& source) {
    if (!has(object_flag::kDead)) addShield(source);
}
