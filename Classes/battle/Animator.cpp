#include "battle/Animator.h"

#include <algorithm>

// --- the frames of a state ---

void AnimateMecanim::setFunction(CallFuncType type, std::function<void(float)> function,
                                 int frame) {
    callType_ = type;
    function_ = std::move(function);
    callFrame_ = frame;
}

void AnimateMecanim::rewind() {
    elapsed_ = 0;
    shown_ = -1;
    called_ = false;
}

void AnimateMecanim::step(engine::Sprite& sprite, float dt) {
    const int count = static_cast<int>(frames_.size());
    if (count == 0 || seconds_ <= 0) return;
    elapsed_ += dt;
    if (elapsed_ >= seconds_ * static_cast<float>(count) && loops_) rewind();
    const int frame = std::min(static_cast<int>(elapsed_ / seconds_), count - 1);
    if (frame != shown_) {
        shown_ = frame;
        sprite.setFrame(frames_[static_cast<std::size_t>(frame)]);
    }
    if (frame != callFrame_ || !function_ || (called_ && callType_ == CallFuncType::Once)) return;
    called_ = true;
    function_(dt);
}

// --- a state ---

Mecanim* Mecanim::create(Animator& animator, AnimateMecanim animation) {
    auto* state = new Mecanim(animator, std::move(animation));
    state->autorelease();
    return state;
}

void Mecanim::setCondition(int parameter, Compare compare, double value) {
    const auto index = static_cast<std::size_t>(parameter);
    if (index >= conditions_.size()) conditions_.resize(index + 1);
    conditions_[index] = {compare, value};
}

bool Mecanim::isMet() const {
    for (int i = 0; i < animator_.parameterCount(); ++i) {
        const auto index = static_cast<std::size_t>(i);
        const Condition condition = index < conditions_.size() ? conditions_[index] : Condition();
        const double now = animator_.parameter(i), wanted = condition.value;
        const bool holds = condition.compare == Compare::AtLeast  ? now >= wanted
                           : condition.compare == Compare::AtMost ? now <= wanted
                           : condition.compare == Compare::Above  ? now > wanted
                           : condition.compare == Compare::Below  ? now < wanted
                           : condition.compare == Compare::Equal  ? now == wanted
                                                                  : false;
        if (!holds) return false;
    }
    return true;
}

void Mecanim::start(engine::Node* target) {
    Action::start(target);
    animation_.rewind();
}

void Mecanim::step(float dt) {
    for (Mecanim* next : links_)
        if (next->isMet()) return animator_.setCursor(next);
    animation_.step(animator_, dt);
}

// --- the sprite ---

Mecanim* Animator::add(const std::string& name, AnimateMecanim animation) {
    if (find(name)) return nullptr;
    Mecanim* const state = Mecanim::create(*this, std::move(animation));
    states_.emplace(name, state);
    return state;
}

Mecanim* Animator::find(const std::string& name) const {
    const auto state = states_.find(name);
    return state == states_.end() ? nullptr : state->second.get();
}

double Animator::parameter(int index) const {
    return std::visit([](const auto* value) { return static_cast<double>(*value); },
                      parameters_[static_cast<std::size_t>(index)]);
}

void Animator::setCursor(Mecanim* state) {
    stopAllActions();
    cursor_ = state;
    if (state) runAction(state);
}

void Animator::onExit() {
    stopAllActions();
    cursor_ = nullptr;
    states_.clear();
    parameters_.clear();
    Sprite::onExit();
}
