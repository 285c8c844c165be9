/*
 * Turns a tap into a blow: the skill takes a burst from the object pool, and the burst picks a
 * random target, deals its damage at once and burns down beside it before it is parked again. Its
 * strength is read from TapItemManager, which keeps a value worked out beforehand instead of
 * asking the heroes at each tap.
 */
#include "skills/Tap.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/SpineManager.h"
#include "battle/DMGManager.h"
#include "battle/GameObjectCache.h"
#include "engine/actions/Action.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "tables/HeroData.h"

namespace {

constexpr float kShortestPause = 0.035f;
constexpr int kPauseTag = 1632919920;  // "aTap"
constexpr int kAboveFighters = 15000;
constexpr engine::Size kSize{30, 30};

}  // namespace

// --- the skill ---

void TapSkill::onSkill(GameObject*) {
    Stage* const stage = getStage();
    // The delay action is itself the lock: as long as the stage runs one with this tag, further
    // taps are dropped. It starts before a target is looked for, so a tap without a monster uses
    // up the pause too.
    if (!stage || stage->actionByTag(kPauseTag)) return;
    engine::Action* const pause = engine::actions::delay(kShortestPause);
    pause->setTag(kPauseTag);
    stage->runAction(pause);
    GameObjectCache::getInstance()->getCacheObject("TapSkillObject")->spawn();
}

// --- the burst ---

bool TapSkillObject::init() {
    if (!GameObject::init()) return false;
    setName("TapSkillObject");
    setClassType(class_type::kTap);
    setIdentityType(IdentityType::Player);
    setObjectType(ObjectType::Tap);
    setAnchor({0.5f, 0.5f});
    setSize(kSize);
    // Without a place on the stage the object fails; without a figure it still strikes, unseen.
    if (!enterStage(kAboveFighters)) return false;
    figure_ =
        SpineManager::getInstance()->getAnimation("res/local/spine/wisp/wisp_fire_explosion/");
    if (figure_) {
        figure_->setPosition(kSize.width / 2, kSize.height / 2);
        figure_->setRotation(315);
        figure_->setCompleteListener([this](int, const std::string&) { reset(); });
        addChild(figure_, 0, "motion");
    }
    reset();
    return true;
}

void TapSkillObject::spawn(std::string_view) {
    target_ = findRandomTarget(getIdentityType());
    if (!target_) return;
    set(object_flag::kInUse | object_flag::kTargetable);
    const auto part = [] { return static_cast<float>(engine::random::real()); };
    const float aside = (2 * part() - 1) * 50, above = part() * 100;
    setPosition(target_->position() + engine::Vec2{aside, above});
    setVisible(true);
    // Set before collision, which hands this object to the damage manager as the striker.
    setBigAD(TapItemManager::getInstance()->getTapAD());
    AudioManager::getInstance()->playSe("SE.Char.Wisp.Hit01");
    const std::string burst = engine::format("attack_%02d", engine::random::pick(3) + 1);
    const bool burns = figure_ && figure_->setAnimation(0, burst, false);
    collision();
    // Without an animation no complete event comes, so the burst has to be put away here.
    if (!burns) reset();
}

void TapSkillObject::collision() {
    if (target_ && target_->has(object_flag::kInUse) && !target_->has(object_flag::kDead))
        DMGManager::getInstance()->damage(this, target_);
}

void TapSkillObject::reset() {
    park();
    setRotation(0);
    target_ = nullptr;
}

// --- its strength ---

void TapItemManager::loadTapAD() {
    BigInteger sum = BigInteger::ONE;
    // The heroes of the formation must already be in the cache, since what it returns is used at
    // once.
    for (const DB::THeroData* hero : DB::HeroData::get()->heroes())
        if (hero->ActiveState > 0 && hero->PositionId > 0)
            sum +=
                GameObjectCache::getInstance()->getCacheObjectFromID(hero->Id)->getStat()->getAD();
    // Strengths of 300 and 500 give 801 / 8 = 100; an empty formation gives 1 / 8 = 0, raised to
    // 1.
    tapAD_ = std::max(sum / 8, BigInteger::ONE);
}
