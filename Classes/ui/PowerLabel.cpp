/*
 * Writes a power into a label and shows its change against the last kept value beside it.
 */
#include "ui/PowerLabel.h"

#include "ui/Growth.h"

PowerLabel::PowerLabel(engine::Text* value, engine::Text* effect, Tells tells, float rise)
    : value_(value), effect_(effect), tells_(tells), rise_(rise) {
    effect_->setText("");
}

void PowerLabel::tell(const std::string& difference) {
    showGrowth(value_, effect_, difference, rise_ > 0 ? rise_ : 0.7f * value_->size().height);
}

void PowerLabel::show(const BigInteger& power) {
    value_->setText(power.to_currency());
    if (!last_.is_zero() && power > last_) tell("+" + (power - last_).to_currency());
    if (tells_ == Tells::Changes && power < last_) tell("-" + (last_ - power).to_currency());
    // Without Tells::Changes the highest power is kept: after 150, a fall to 120 and a rise to 140
    // tell nothing.
    if (tells_ == Tells::Changes || power > last_) last_ = power;
}
