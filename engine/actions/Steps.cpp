#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/actions/Action.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

template <class T>
T* pooled(T* action) {
    action->autorelease();
    return action;
}

// --- one moment ---

class Instant : public Action {
public:
    explicit Instant(std::function<void(Node*)> function) : function_(std::move(function)) {}
    void update(float) override {
        if (function_) function_(target_);
    }
    Action* clone() const override { return pooled(new Instant(function_)); }
    Action* reverse() const override { return clone(); }

private:
    std::function<void(Node*)> function_;
};

// --- from here to there ---

class Tween : public Action {
public:
    enum Kind { Wait, MoveTo, MoveBy, JumpBy, ScaleTo, ScaleBy, RotateTo, RotateBy, Fade, Tint };

    Tween(Kind kind, float seconds, float x = 0, float y = 0, float z = 0, int jumps = 0)
        : Action(seconds), kind_(kind), jumps_(jumps), to_{x, y, z} {}

    void start(Node* target) override {
        Action::start(target);
        const auto from = [this](float x, float y = 0, float z = 0) {
            from_[0] = x, from_[1] = y, from_[2] = z;
        };
        switch (kind_) {
            case Wait:
                return;
            case MoveTo:
            case MoveBy:
            case JumpBy:
                last_ = target->position();
                return from(last_.x, last_.y);
            case ScaleTo:
            case ScaleBy:
                return from(target->scaleX(), target->scaleY());
            case RotateTo: {
                from(target->rotation());
                way_ = std::fmod(to_[0] - from_[0], 360.f);
                if (way_ > 180) way_ -= 360;
                if (way_ < -180) way_ += 360;
                return;
            }
            case RotateBy:
                way_ = to_[0];
                return from(target->rotation());
            case Fade:
                return from(target->opacity());
            case Tint: {
                const Color3 color = target->color();
                return from(color.r, color.g, color.b);
            }
        }
    }

    void update(float t) override {
        if (!target_) return;
        const auto between = [this, t](int i) {
            return t == 1 ? to_[i] : from_[i] + (to_[i] - from_[i]) * t;
        };
        const auto byte = [&](int i) {
            return static_cast<uint8_t>(std::clamp(std::lround(between(i)), 0L, 255L));
        };
        switch (kind_) {
            case Wait:
                return;
            case MoveTo:
                return target_->setPosition(between(0), between(1));
            case MoveBy:
                return shift({to_[0] * t, to_[1] * t});
            case JumpBy: {
                const float f = std::fmod(t * static_cast<float>(jumps_), 1.f);
                return shift({to_[0] * t, to_[1] * t + (t == 1 ? 0 : 4 * to_[2] * f * (1 - f))});
            }
            case ScaleTo:
                return target_->setScale(between(0), between(1));
            case ScaleBy:
                return target_->setScale(from_[0] * (1 + (to_[0] - 1) * t),
                                         from_[1] * (1 + (to_[0] - 1) * t));
            case RotateTo:
            case RotateBy:
                return target_->setRotation(kind_ == RotateTo && t == 1 ? to_[0]
                                                                        : from_[0] + way_ * t);
            case Fade:
                return target_->setOpacity(byte(0));
            case Tint:
                return target_->setColor({byte(0), byte(1), byte(2)});
        }
    }

    Action* clone() const override {
        return pooled(new Tween(kind_, duration_, to_[0], to_[1], to_[2], jumps_));
    }

    Action* reverse() const override {
        switch (kind_) {
            case Wait:
                return clone();
            case MoveBy:
            case RotateBy:
                return pooled(new Tween(kind_, duration_, -to_[0], -to_[1]));
            case JumpBy:
                return pooled(new Tween(kind_, duration_, -to_[0], -to_[1], to_[2], jumps_));
            case ScaleBy:
                return pooled(new Tween(kind_, duration_, 1 / to_[0]));
            default:
                return nullptr;
        }
    }

private:
    // On top of whatever else moves the node meanwhile: then the start moves along.
    void shift(Vec2 way) {
        const Vec2 now = target_->position();
        if (now != last_) from_[0] += now.x - last_.x, from_[1] += now.y - last_.y;
        target_->setPosition(from_[0] + way.x, from_[1] + way.y);
        last_ = target_->position();
    }

    Kind kind_;
    int jumps_;
    float to_[3], from_[3] = {}, way_ = 0;
    Vec2 last_;
};

class Blink : public Action {
public:
    Blink(float seconds, int times) : Action(seconds), times_(times) {}
    void start(Node* target) override {
        Action::start(target);
        visible_ = target->isVisible();
    }
    void update(float t) override {
        if (!target_) return;
        const float part = std::fmod(t * static_cast<float>(times_), 1.f);
        target_->setVisible(t >= 1 ? visible_ : part > 0.5f);
    }
    void stop() override {
        if (target_) target_->setVisible(visible_);
        Action::stop();
    }
    Action* clone() const override { return pooled(new Blink(duration_, times_)); }
    Action* reverse() const override { return clone(); }

private:
    int times_;
    bool visible_ = true;
};

class Orbit : public Action {
public:
    Orbit(float seconds, Vec2 center, bool clockwise)
        : Action(seconds), center_(center), clockwise_(clockwise) {}
    void start(Node* target) override {
        Action::start(target);
        arm_ = target->position() - center_;
    }
    void update(float t) override {
        if (!target_) return;
        if (t == 1) return target_->setPosition(center_ + arm_);
        const float angle = t * 6.2831853f * (clockwise_ ? -1.f : 1.f);
        const float cosine = std::cos(angle), sine = std::sin(angle);
        target_->setPosition(
            center_ + Vec2{arm_.x * cosine - arm_.y * sine, arm_.x * sine + arm_.y * cosine});
    }
    Action* clone() const override { return pooled(new Orbit(duration_, center_, clockwise_)); }
    Action* reverse() const override { return pooled(new Orbit(duration_, center_, !clockwise_)); }

private:
    Vec2 center_, arm_;
    bool clockwise_;
};

class Jitter : public Action {
public:
    Jitter(float seconds, Vec2 strength) : Action(seconds), strength_(strength) {}
    void start(Node* target) override {
        Action::start(target);
        start_ = target->position();
    }
    void update(float t) override {
        if (!target_) return;
        const auto any = [] { return static_cast<float>(random::real()) * 2 - 1; };
        const float x = any(), y = any();
        target_->setPosition(start_ + Vec2{strength_.x * x, strength_.y * y} * t);
    }
    void stop() override {
        if (target_) target_->setPosition(start_);
        Action::stop();
    }
    Action* clone() const override { return pooled(new Jitter(duration_, strength_)); }

private:
    Vec2 strength_, start_;
};

class Frames : public Action {
public:
    Frames(std::vector<std::string> names, float secondsEach)
        : Action(secondsEach * static_cast<float>(names.size())), names_(std::move(names)) {}
    void start(Node* target) override {
        Action::start(target);
        shown_ = -1;
    }
    void update(float t) override {
        auto* sprite = dynamic_cast<Sprite*>(target_);
        if (!sprite || names_.empty()) return;
        const int count = static_cast<int>(names_.size());
        const int frame = std::clamp(static_cast<int>(t * static_cast<float>(count)), 0, count - 1);
        if (frame != shown_) sprite->setFrame(names_[static_cast<std::size_t>(frame)]);
        shown_ = frame;
    }
    Action* clone() const override {
        return pooled(
            new Frames(names_, names_.empty() ? 0 : duration_ / static_cast<float>(names_.size())));
    }

private:
    std::vector<std::string> names_;
    int shown_ = -1;
};

// --- made of others ---

// One after another. Progress may run backwards through an ease: then a step that was over is taken
// up again where it stands, while what happened at one moment is not repeated.
class Sequence : public Action {
public:
    explicit Sequence(std::vector<Ref<Action>> parts) : parts_(std::move(parts)) {
        for (const auto& part : parts_) whole_ += part->duration();
        duration_ = static_cast<float>(whole_);
    }

    void start(Node* target) override {
        Action::start(target);
        current_ = begun_ = 0;
        currentStart_ = 0;
    }

    void update(float t) override { seek(static_cast<double>(t) * duration_, t >= 1); }

    void stop() override {
        if (current_ < begun_ && current_ < parts_.size()) parts_[current_]->stop();
        Action::stop();
    }

    Action* clone() const override {
        std::vector<Ref<Action>> copies;
        for (const auto& part : parts_) copies.emplace_back(part->clone());
        return pooled(new Sequence(std::move(copies)));
    }

    Action* reverse() const override {
        std::vector<Ref<Action>> back;
        for (auto part = parts_.rbegin(); part != parts_.rend(); ++part) {
            Action* reversed = (*part)->reverse();
            if (!reversed) return nullptr;
            back.emplace_back(reversed);
        }
        return pooled(new Sequence(std::move(back)));
    }

protected:
    void seek(double time, bool last) override {
        elapsed_ = time;
        while (currentStart_ > 0 && time + kHair < currentStart_) {
            if (current_ < begun_ && current_ < parts_.size()) {
                if (parts_[current_]->duration() > 0) Action::seek(*parts_[current_], 0, false);
                if (!target_) return;
                parts_[current_]->stop();
            }
            --current_;
            currentStart_ -= parts_[current_]->duration();
            takeUp(*parts_[current_], target_);
        }
        while (current_ < parts_.size()) {
            Action& part = *parts_[current_];
            const double length = part.duration(), end = currentStart_ + length;
            // What happens at the very beginning does so at once, though an ease may go back behind
            // it at first; what ends with the whole sequence waits for its real end.
            const bool over = last || (end + kHair < whole_ && (end <= 0 || time + kHair >= end));
            if (length <= 0 && !over) return;
            const bool again = current_ < begun_;
            if (!again) {
                begun_ = current_ + 1;
                part.start(target_);
                if (!target_) return;
            }
            const double local = time - currentStart_;
            if (length > 0 || !again)
                Action::seek(part, over ? std::max(local, length) : local, over);
            // The step may have stopped everything, this sequence too.
            if (!target_ || !over) return;
            part.stop();
            currentStart_ = end;
            ++current_;
            if (current_ < begun_) takeUp(*parts_[current_], target_);
        }
    }

private:
    std::vector<Ref<Action>> parts_;
    std::size_t current_ = 0, begun_ = 0;
    double currentStart_ = 0, whole_ = 0;
};

class Together : public Action {
public:
    explicit Together(std::vector<Ref<Action>> parts) : parts_(std::move(parts)) {
        for (const auto& part : parts_) duration_ = std::max(duration_, part->duration());
    }

    void start(Node* target) override {
        Action::start(target);
        for (const auto& part : parts_) part->start(target);
    }

    void update(float t) override { seek(static_cast<double>(t) * duration_, t >= 1); }

    void stop() override {
        for (const auto& part : parts_)
            if (part->target()) part->stop();
        Action::stop();
    }

    Action* clone() const override {
        std::vector<Ref<Action>> copies;
        for (const auto& part : parts_) copies.emplace_back(part->clone());
        return pooled(new Together(std::move(copies)));
    }

    Action* reverse() const override {
        std::vector<Ref<Action>> back;
        for (const auto& part : parts_) {
            Action* reversed = part->reverse();
            if (!reversed) return nullptr;
            back.emplace_back(reversed);
        }
        return pooled(new Together(std::move(back)));
    }

protected:
    void seek(double time, bool last) override {
        elapsed_ = time;
        for (const auto& each : parts_) {
            Action& part = *each;
            const double length = part.duration();
            const bool over =
                last || (length < duration_ && (length <= 0 || time + kHair >= length));
            if (!part.target()) {
                if (over || length <= 0) continue;
                takeUp(part, target_);
            }
            Action::seek(part, over ? std::max(time, length) : time, over);
            if (!target_) return;
            if (over) part.stop();
        }
    }

private:
    std::vector<Ref<Action>> parts_;  // those that are over have no target
};

class Forever : public Action {
public:
    explicit Forever(Action* part) : Action(std::numeric_limits<float>::infinity()), part_(part) {}

    void start(Node* target) override {
        Action::start(target);
        begin_ = played_ = 0;
        waits_ = false;
        part_->start(target);
    }
    void update(float) override {}
    void stop() override {
        if (target_ && !waits_) part_->stop();
        Action::stop();
    }
    Action* clone() const override { return pooled(new Forever(part_->clone())); }
    Action* reverse() const override {
        Action* back = part_->reverse();
        return back ? pooled(new Forever(back)) : nullptr;
    }

protected:
    // At most one round ends in a frame; the surplus carries over, whole missed rounds are dropped.
    // The next round begins at once, unless the frame was as long as a round: then it would reach
    // what this frame has already done.
    void seek(double time, bool) override {
        elapsed_ = time;
        if (waits_) {
            waits_ = false;
            part_->start(target_);
            if (!target_) return;
        }
        const double length = part_->duration(), local = time - begin_;
        const bool longFrame = time - played_ + kHair >= length;
        played_ = time;
        if (local + kHair < length) return Action::seek(*part_, local, false);
        Action::seek(*part_, std::max(local, length), true);
        if (!target_) return;
        part_->stop();
        const double surplus =
            length > 0 ? std::max(0.0, std::fmod(local + kHair, length) - kHair) : 0;
        begin_ = time - surplus;
        waits_ = longFrame;
        if (longFrame) {
            played_ = begin_;
            return;
        }
        part_->start(target_);
        if (target_) Action::seek(*part_, surplus, false);
    }

private:
    Ref<Action> part_;
    double begin_ = 0;    // of the round under way
    double played_ = 0;   // up to here
    bool waits_ = false;  // for the next frame, to begin a round
};

// --- eases ---

using Curve = float (*)(float t, float parameter);

class Ease : public Action {
public:
    Ease(Action* part, Curve curve, float parameter)
        : Action(part->duration()), part_(part), curve_(curve), parameter_(parameter) {}

    void start(Node* target) override {
        Action::start(target);
        part_->start(target);
    }
    void update(float t) override { seek(static_cast<double>(t) * duration_, t >= 1); }
    void stop() override {
        if (target_) part_->stop();
        Action::stop();
    }
    Action* clone() const override { return pooled(new Ease(part_->clone(), curve_, parameter_)); }
    Action* reverse() const override {
        Action* back = part_->reverse();
        return back ? pooled(new Ease(back, curve_, parameter_)) : nullptr;
    }

protected:
    void seek(double time, bool last) override {
        elapsed_ = time;
        if (last || duration_ <= 0) return Action::seek(*part_, duration_, true);
        if (std::isinf(duration_)) return Action::seek(*part_, time, false);
        // An ease around this one may ask for more than the curve has.
        const float t = std::clamp(static_cast<float>(time / duration_), 0.f, 1.f);
        Action::seek(*part_, static_cast<double>(curve_(t, parameter_)) * duration_, false);
    }

private:
    Ref<Action> part_;
    Curve curve_;
    float parameter_;
};

Action* ease(Action* action, Curve curve, float parameter = 0) {
    return action ? pooled(new Ease(action, curve, parameter)) : nullptr;
}

constexpr float kPi = 3.14159265f;
constexpr float kBack = 1.70158f;

float bounce(float t) {
    constexpr float n = 7.5625f, d = 2.75f;
    if (t < 1 / d) return n * t * t;
    if (t < 2 / d) return t -= 1.5f / d, n * t * t + 0.75f;
    if (t < 2.5f / d) return t -= 2.25f / d, n * t * t + 0.9375f;
    return t -= 2.625f / d, n * t * t + 0.984375f;
}

std::vector<Ref<Action>> without(const std::vector<Action*>& actions) {
    std::vector<Ref<Action>> kept;
    kept.reserve(actions.size());
    for (Action* action : actions)
        if (action) kept.emplace_back(action);
    return kept;
}

}  // namespace

namespace actions {

Action* delay(float seconds) {
    return pooled(new Tween(Tween::Wait, seconds));
}
Action* call(std::function<void()> function) {
    return pooled(new Instant([function = std::move(function)](Node*) {
        if (function) function();
    }));
}
Action* show() {
    return pooled(new Instant([](Node* node) { node->setVisible(true); }));
}
Action* hide() {
    return pooled(new Instant([](Node* node) { node->setVisible(false); }));
}
Action* removeSelf() {
    return pooled(new Instant([](Node* node) { node->removeFromParent(); }));
}
Action* sequence(std::vector<Action*> steps) {
    return pooled(new Sequence(without(steps)));
}
Action* together(std::vector<Action*> actions) {
    return pooled(new Together(without(actions)));
}
Action* repeat(Action* action, int times) {
    std::vector<Ref<Action>> rounds;
    if (action && times > 0) rounds.emplace_back(action);
    for (int i = 1; action && i < times; ++i) rounds.emplace_back(action->clone());
    return pooled(new Sequence(std::move(rounds)));
}
Action* repeatForever(Action* action) {
    return action ? pooled(new Forever(action)) : nullptr;
}

Action* moveTo(float seconds, Vec2 position) {
    return pooled(new Tween(Tween::MoveTo, seconds, position.x, position.y));
}
Action* moveBy(float seconds, Vec2 delta) {
    return pooled(new Tween(Tween::MoveBy, seconds, delta.x, delta.y));
}
Action* scaleTo(float seconds, float scale) {
    return scaleTo(seconds, scale, scale);
}
Action* scaleTo(float seconds, float x, float y) {
    return pooled(new Tween(Tween::ScaleTo, seconds, x, y));
}
Action* scaleBy(float seconds, float factor) {
    return pooled(new Tween(Tween::ScaleBy, seconds, factor));
}
Action* jumpBy(float seconds, Vec2 delta, float height, int jumps) {
    return pooled(new Tween(Tween::JumpBy, seconds, delta.x, delta.y, height, jumps));
}
Action* rotateTo(float seconds, float degrees) {
    return pooled(new Tween(Tween::RotateTo, seconds, degrees));
}
Action* rotateBy(float seconds, float degrees) {
    return pooled(new Tween(Tween::RotateBy, seconds, degrees));
}
Action* fadeIn(float seconds) {
    return fadeTo(seconds, 255);
}
Action* fadeOut(float seconds) {
    return fadeTo(seconds, 0);
}
Action* fadeTo(float seconds, uint8_t opacity) {
    return pooled(new Tween(Tween::Fade, seconds, opacity));
}
Action* tintTo(float seconds, Color3 color) {
    return pooled(new Tween(Tween::Tint, seconds, color.r, color.g, color.b));
}
Action* blink(float seconds, int times) {
    return pooled(new Blink(seconds, times));
}
Action* orbit(float seconds, Vec2 center, bool clockwise) {
    return pooled(new Orbit(seconds, center, clockwise));
}
Action* shake(float seconds, Vec2 strength) {
    return pooled(new Jitter(seconds, strength));
}
Action* frames(const std::vector<std::string>& names, float secondsEach) {
    return pooled(new Frames(names, secondsEach));
}

Action* easeIn(Action* action, float rate) {
    return ease(
        action, [](float t, float r) { return std::pow(t, r); }, rate);
}
Action* easeInOut(Action* action, float rate) {
    return ease(
        action,
        [](float t, float r) {
            t *= 2;
            return t < 1 ? std::pow(t, r) / 2 : 1 - std::pow(2 - t, r) / 2;
        },
        rate);
}
Action* easeBackIn(Action* action) {
    return ease(action, [](float t, float) { return t * t * ((kBack + 1) * t - kBack); });
}
Action* easeBackOut(Action* action) {
    return ease(action, [](float t, float) {
        t -= 1;
        return t * t * ((kBack + 1) * t + kBack) + 1;
    });
}
Action* easeElasticInOut(Action* action, float period) {
    return ease(
        action,
        [](float t, float p) {
            if (t == 0 || t == 1) return t;
            const float u = 2 * t - 1, wave = std::sin((u - p / 4) * 2 * kPi / p);
            return u < 0 ? -0.5f * std::exp2(10 * u) * wave : 0.5f * std::exp2(-10 * u) * wave + 1;
        },
        period);
}
Action* easeElasticOut(Action* action, float period) {
    return ease(
        action,
        [](float t, float p) {
            if (t == 0 || t == 1) return t;
            return std::exp2(-10 * t) * std::sin((t - p / 4) * 2 * kPi / p) + 1;
        },
        period);
}
Action* easeQuarticInOut(Action* action) {
    return ease(action, [](float t, float) {
        t *= 2;
        if (t < 1) return t * t * t * t / 2;
        t -= 2;
        return 1 - t * t * t * t / 2;
    });
}
Action* easeQuinticOut(Action* action) {
    return ease(action, [](float t, float) {
        t -= 1;
        return t * t * t * t * t + 1;
    });
}
Action* easeSineOut(Action* action) {
    return ease(action, [](float t, float) { return std::sin(t * kPi / 2); });
}
Action* easeSineInOut(Action* action) {
    return ease(action, [](float t, float) { return (1 - std::cos(t * kPi)) / 2; });
}
Action* easeBounceOut(Action* action) {
    return ease(action, [](float t, float) { return bounce(t); });
}

}  // namespace actions
}  // namespace engine
