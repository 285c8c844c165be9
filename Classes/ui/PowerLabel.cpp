#include "ui/PowerLabel.h"

#include "engine/actions/Action.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

PowerLabel::PowerLabel(engine::Text* value, engine::Text* effect, Tells tells)
    : value_(value), effect_(effect), tells_(tells) {
    effect_->setText("");
}

void PowerLabel::show(const BigInteger& power) {
    value_->setText(power.to_currency());
    if (!last_.is_zero() && power > last_) rise("+" + (power - last_).to_currency());
    if (tells_ == Tells::Changes && power < last_) rise("-" + (last_ - power).to_currency());
    if (tells_ == Tells::Changes || power > last_) last_ = power;
}

void PowerLabel::rise(const std::string& difference) {
    value_->stopAllActions();
    value_->setColor({166, 166, 166});
    value_->runAction(actions::tintTo(0.5f, {255, 255, 255}));
    effect_->stopAllActions();
    effect_->setPosition(effect_->parent()->toNodeSpace(value_->toWorldSpace(middleOf(value_))));
    effect_->setOpacity(255);
    effect_->setText(difference);
    const float height = 0.7f * value_->size().height;
    effect_->runAction(
        actions::sequence({actions::show(), actions::moveBy(0.15f, {0, height}), actions::delay(1),
                           actions::fadeOut(0.2f), actions::hide()}));
}
