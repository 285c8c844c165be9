#include "ui/SmallComponents.h"

#include <algorithm>

#include "app/Constants.h"
#include "app/GameController.h"
#include "data/StringHelper.h"
#include "engine/app/Scheduler.h"

void ZOrderComponent::onAdd() {
    Component::onAdd();
    node_ = owner();
    fighter_ = dynamic_cast<IDepthSorted*>(node_);
}

void ZOrderComponent::update(float) {
    if (!fighter_ || !GameController::getInstance()->isPlaying() || !fighter_->isDepthSorted())
        return;
    const int z = static_cast<int>(DESIGN_SIZE.height - node_->position().y);
    if (z != node_->z()) node_->setZ(z);
}

namespace custom::module {

bool TextureRemover::serialize(void* texture) {
    if (texture) textures_.push_back(static_cast<engine::Texture*>(texture));
    return GameComponent::serialize(texture);
}

void TextureRemover::onRemove() {
    for (engine::Texture* texture : textures_) engine::TextureCache::instance().remove(texture);
    GameComponent::onRemove();
}

}  // namespace custom::module

namespace UI::Common {

namespace {

constexpr char kTick[] = "time.label";

}  // namespace

void TimeLabel::onEnter() {
    Node::onEnter();
    if (!label_) setLabel(25);
}

void TimeLabel::setLabel(float fontSize) {
    if (label_) label_->removeFromParent();
    label_ = engine::Label::create("", "", fontSize);
    label_->setAnchor({0, 0});
    addChild(label_);
}

const TimeLabel::TimePeriod* TimeLabel::periodOf(const std::vector<TimePeriod>& periods,
                                                 double value) const {
    const auto found = std::find_if(periods.begin(), periods.end(), [&](const TimePeriod& period) {
        return static_cast<double>(period.from) <= value && value <= static_cast<double>(period.to);
    });
    return found == periods.end() ? nullptr : &*found;
}

void TimeLabel::schedule(const TimePeriod& period) {
    period_ = period;
    engine::Scheduler::instance().schedule(this, kTick, period.interval,
                                           [this](float dt) { onUpdate(dt); });
}

void TimeLabel::setData(int64_t seconds, Type type, std::initializer_list<TimePeriod> periods) {
    period_ = {};
    const std::vector<TimePeriod> offered(periods);
    const TimePeriod* first = periodOf(offered, static_cast<double>(seconds));
    if (!first || (first->from == 0 && first->to == 0)) return;
    periods_ = offered;
    type_ = type;
    current_ = type == Down ? static_cast<float>(seconds) : 0;
    target_ = type == Down ? 0 : static_cast<float>(seconds);
    schedule(*first);
    showTime();
}

void TimeLabel::onUpdate(float dt) {
    current_ += type_ == Down ? -dt : dt;
    const bool isOver = type_ == Down ? current_ <= 0 : current_ >= target_;
    if (isOver) {
        engine::Scheduler::instance().unschedule(this, kTick);
        current_ = type_ == Down ? 0 : target_;
        showTime();
        if (const auto call = onComplete_) call();
        return;
    }
    showTime();
    if (current_ >= static_cast<float>(period_.from)) return;
    if (const TimePeriod* next = periodOf(periods_, current_)) schedule(*next);
}

void TimeLabel::showTime() {
    if (label_) label_->setText(StringHelper::getMinimumFormatTime(static_cast<long>(current_)));
}

}  // namespace UI::Common

namespace Torvo {

void UiParam::setData(std::initializer_list<Pair> data) {
    for (const auto& [key, value] : data) values_[key] = value;
}

}  // namespace Torvo
