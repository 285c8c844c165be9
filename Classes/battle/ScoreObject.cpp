/*
 * Lets a pooled number appear over its target, jump or rise, and fade. `init` builds the label and
 * the effect once; `showDamage` and `showHeal` then set the look, and `showNumber` marks the
 * object as used and places it. The label's last action calls `reset`, which makes the object free
 * again, so a caller has to take a free one and need not give it back.
 */
#include "battle/ScoreObject.h"

#include <algorithm>

#include "app/Constants.h"
#include "battle/DamageEffect.h"
#include "battle/GameObjectCache.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/draw/Label.h"
#include "ui/Labels.h"

namespace actions = engine::actions;
using engine::Color4;

namespace {

constexpr char kNumberFont[] = "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf";
constexpr int kNumberDepth = 3001;     // until its target's depth is known
constexpr float kBetweenHits = 0.05f;  // of one skill, on one target

constexpr Color4 kHeroHit{255, 67, 67}, kWhite{255, 255, 255}, kRed{255, 0, 0}, kGreen{0, 255, 0},
    kSkill{255, 196, 109}, kTap{186, 133, 225};

// How a hit looks, and in brackets how it looks when the target resisted its element: smaller and
// darker.
struct Style {
    Color4 normal;
    float normalSize, normalResisted;
    Color4 critical;
    float criticalSize, criticalResisted;
};

const Style& styleOf(ScoreObject::ScoreType type) {
    static constexpr Style kStyles[] = {
        {kHeroHit, 32, 28, kRed, 44, 36},  // OnHero
        {kWhite, 32, 28, kRed, 44, 36},    // OnMonster
        {kTap, 28, 28, kTap, 40, 36},      // Tap
        {kSkill, 40, 36, kSkill, 54, 46},  // Skill13
        {kSkill, 28, 28, kSkill, 36, 36},  // Skill14 to Skill16
    };
    // The last three skill types share a row: 5, 6 and 7 all become 5 and pick index 4, while
    // OnHero, which is 1, picks index 0.
    return kStyles[std::min(static_cast<int>(type), 5) - 1];
}

// Parts stop at 0 instead of wrapping round: {255, 67, 67} less 90 gives {165, 0, 0}. Opacity
// stays.
Color4 darker(Color4 color, int by) {
    const auto less = [by](uint8_t part) { return static_cast<uint8_t>(std::max(0, part - by)); };
    return {less(color.r), less(color.g), less(color.b), color.a};
}

}  // namespace

bool ScoreObject::init() {
    if (!GameObject::init() || !enterStage(kNumberDepth)) return false;
    setAnchor({0.5f, 0.5f});
    label_ = engine::Label::create("", kNumberFont, 32);
    label_->setOutline(OUTLINE_GRAY_COLOR, 2);
    addChild(label_);
    effect_ = engine::create<DamageEffect>();
    addChild(effect_);
    reset();
    return true;
}

// Puts back what the actions have changed. Text, colour and font size stay, because each showing
// sets them anew.
void ScoreObject::reset() {
    clearFlags();
    label_->setScale(1);
    label_->setPosition(middleOf(this));
    label_->setOpacity(255);
    setPosition(kParking);
    setVisible(false);
}

void ScoreObject::showDamage(const GameObject& target, const BigInteger& amount, ScoreType type,
                             bool critical, bool resisted) {
    const Style& style = styleOf(type);
    // Critical red 255 becomes 235, or 185 if resisted; a normal hit keeps its colour unless it is
    // resisted.
    const int shade = critical ? (resisted ? 50 : 20) : (resisted ? 90 : 0);
    label_->setTextColor(darker(critical ? style.critical : style.normal, shade));
    label_->setFontSize(critical ? (resisted ? style.criticalResisted : style.criticalSize)
                                 : (resisted ? style.normalResisted : style.normalSize));
    // Hits of one frame on one target follow each other: the third finds two others and waits 0.1
    // seconds.
    const float wait = kBetweenHits * static_cast<float>(showNumber(target, amount));

    const bool onHero = type == ScoreType::OnHero;
    if (type != ScoreType::Tap) {
        effect_->setLook(onHero     ? DamageEffect::Look::Yellow
                         : critical ? DamageEffect::Look::Critical
                                    : DamageEffect::Look::Red);
        effect_->spawn();
    }

    // Away from the party: to the left off heroes, to the right off monsters.
    const float side = onHero ? -1.0f : 1.0f;
    // One arc with its fade. Three of them, each lower and shorter, carry the number 60 + 30 + 15
    // = 105 points aside while its opacity falls from 255 over 150 and 50 to 0.
    const auto hop = [side](float seconds, float way, float height, uint8_t opacity) {
        return std::vector<engine::Action*>{actions::jumpBy(seconds, {way * side, 0}, height, 1),
                                            actions::fadeTo(seconds, opacity)};
    };
    std::vector<engine::Action*> first = hop(0.5f, 60, 100, 150);
    first.push_back(actions::scaleTo(0.5f, 0.8f));
    // The object already counts as used and visible while it waits, so only the label is hidden;
    // the start action brings it back.
    if (wait > 0) label_->setOpacity(0);
    engine::Action* const start =
        wait > 0 ? actions::sequence(
                       {actions::delay(wait), actions::fadeTo(0, 255), actions::scaleTo(0.05f, 1)})
                 : actions::scaleTo(0.05f, 1);
    // Takes 0.05 + 0.15 + 0.5 + 0.3 + 0.1 = 1.1 seconds after the wait. `reset` must stay last,
    // for it parks the object and frees it for the next hit.
    label_->runAction(actions::sequence(
        {start, actions::scaleTo(0.15f, 1.3f), actions::together(first),
         actions::together(hop(0.3f, 30, 50, 50)), actions::together(hop(0.1f, 15, 10, 0)),
         actions::call([this] { reset(); })}));
}

// Starts 125 points above the usual place, rises 60 more and is gone after 0.75 seconds. The count
// from `showNumber` is not used, so heals do not wait for one another.
void ScoreObject::showHeal(const GameObject& target, const BigInteger& amount, bool critical) {
    label_->setTextColor(kGreen);
    label_->setFontSize(critical ? 34 : 40);
    showNumber(target, amount);
    label_->setPosition(label_->position() + engine::Vec2{0, 125});
    label_->setScale(1.3f);
    label_->runAction(actions::sequence(
        {actions::together({actions::scaleTo(0.5f, 1), actions::moveBy(0.15f, {0, 50})}),
         actions::together({actions::moveBy(0.25f, {0, 10}), actions::fadeOut(0.25f)}),
         actions::call([this] { reset(); })}));
}

int ScoreObject::showNumber(const GameObject& target, const BigInteger& amount) {
    target_ = &target;
    frame_ = engine::Director::instance().frameCount();
    int before = 0;
    // A freed number still holds its old target and frame, so `isFree` is asked too. The target is
    // compared by address alone and may be gone by now.
    for (const GameObject* each : GameObjectCache::getInstance()->getObjectList("ScoreObject")) {
        const auto* const other = static_cast<const ScoreObject*>(each);
        before += other != this && !other->isFree() && other->target_ == target_ &&
                  other->frame_ == frame_;
    }
    set(object_flag::kInUse | object_flag::kTargetable);
    setVisible(true);
    label_->setText(amount.to_currency());
    // Where the blow has landed: masters are taller than others.
    setPosition(target.position() + engine::Vec2{0, std::max(50.0f, target.getHeight() / 2)});
    // Just in front of its target, in place of the depth given at `init`.
    setZ(target.z() + 1);
    return before;
}
