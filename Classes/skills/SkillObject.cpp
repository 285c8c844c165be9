/*
 * Plays a skill's figure and turns the marks in its animation into effects on the stored targets.
 * While the animation runs, the listener from init hands its marks to onMark, which works out the
 * strength and passes on to apply. When the animation completes, reset empties the targets and
 * hides the figure, so targets must be given anew for the next showing.
 */
#include "skills/SkillObject.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "battle/DMGManager.h"
#include "battle/PositionManager.h"

SkillObject::Effect SkillObject::effectOf(std::string_view kind) {
    if (kind == "heal") return Effect::Heal;
    return kind == "shield" ? Effect::Shield : Effect::Damage;
}

bool SkillObject::init(const std::string& motion, Effect effect) {
    if (!GameObject::init()) return false;
    effect_ = effect;
    setObjectType(ObjectType::Effect);
    figure_ = SpineManager::getInstance()->getAnimation(motion);
    if (!figure_) return false;
    figure_->setSkin("defualt");
    figure_->slotsToSetup();
    figure_->setEventListener(
        [this](int, const engine::SkeletonEvent& event) { onMark(event.name, event.real); });
    figure_->setCompleteListener([this](int, const std::string&) { reset(); });
    addChild(figure_);
    reset();
    return true;
}

void SkillObject::setTarget(GameObject* target) {
    if (target) targets_.push_back(target);
}

void SkillObject::setTarget(const std::vector<GameObject*>& targets) {
    if (!targets.empty()) targets_ = targets;
}

void SkillObject::spawn(engine::Vec2 place, const std::string& animation) {
    // If the animation can't be set the object stays hidden, as no complete event would come to
    // put it away.
    if (!figure_->setAnimation(0, animation, false)) return;
    setPosition(place);
    setZ(PositionManager::getInstance()->getZOrder(place - engine::Vec2{0, 10}));
    setVisible(true);
}

void SkillObject::reset() {
    targets_.clear();
    setPosition(kParking);
    setVisible(false);
}

void SkillObject::onMark(const std::string& name, float share) {
    // The mark "damage" stands for the effect chosen at init; "heal" and "shield" name their own.
    const bool isOwn = name == "damage";
    if (!isOwn && name != "heal" && name != "shield") return;
    // A mark of 0.4 on a base of 500 gives 200; one without a positive share counts as 100
    // percent.
    const int percent = share > 0 ? static_cast<int>(share * 100) : 100;
    setAD(baseDamage_ * percent / 100);
    apply(isOwn ? effect_ : effectOf(name));
}

void SkillObject::apply(Effect effect) {
    const bool strikes = effect == Effect::Damage;
    // Blows are dropped while the game isn't playing; heals and shields still land.
    if (strikes && !GameController::getInstance()->isPlaying()) return;
    // By index: who falls may change the list.
    for (std::size_t i = 0; i < targets_.size(); ++i) {
        if (strikes) DMGManager::getInstance()->damage(this, targets_[i]);
        if (effect == Effect::Heal) DMGManager::getInstance()->heal(this, targets_[i]);
        if (effect == Effect::Shield) targets_[i]->shield(*this);
    }
    if (strikes) flareStage();
}

void SkillObject::flareStage() const {
    events::post(events::screenFx, {{"color.r", 255}, {"color.g", 0}, {"color.b", 0}});
}
