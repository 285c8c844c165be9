/*
 * Implements timed actions that move, turn, warp or relabel a node, and a manager that combines
 * stock ones. The create functions only store parameters; start() then reads what it needs from
 * the target, and update() works out the whole state for the current progress instead of adding to
 * the last frame, so start() has to come first. clone() builds a new action from the parameters
 * alone, without any running state. Actions that shift a node only for a while put it back in
 * stop().
 */
#include "ui/CustomActions.h"

#include <cmath>
#include <numbers>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Widgets.h"

namespace {

constexpr float kRadians = 0.017453292f;

// The new action is autoreleased: it lives on only if something retains it, so a caller that keeps
// the pointer needs a reference of its own.
template <class T>
T* fresh() {
    T* action = new T();
    action->autorelease();
    return action;
}

// A start angle within one turn, keeping its sign, and the short way from there to an angle.
void shortWay(float& start, float& sweep, float destination) {
    start = std::fmod(start, 360.0f);
    // From 350 to 10 the difference is -340, which becomes 20. One correction is made, so
    // differences of up to 540 end within half a turn and larger ones stay longer.
    sweep = destination - start;
    if (sweep > 180) sweep -= 360;
    if (sweep < -180) sweep += 360;
}

// Two-dimensional simplex noise, about -1 to 1.
float noise(float x, float y) {
    static constexpr uint8_t kPermutation[256] = {
        151, 160, 137, 91,  90,  15,  131, 13,  201, 95,  96,  53,  194, 233, 7,   225, 140, 36,
        103, 30,  69,  142, 8,   99,  37,  240, 21,  10,  23,  190, 6,   148, 247, 120, 234, 75,
        0,   26,  197, 62,  94,  252, 219, 203, 117, 35,  11,  32,  57,  177, 33,  88,  237, 149,
        56,  87,  174, 20,  125, 136, 171, 168, 68,  175, 74,  165, 71,  134, 139, 48,  27,  166,
        77,  146, 158, 231, 83,  111, 229, 122, 60,  211, 133, 230, 220, 105, 92,  41,  55,  46,
        245, 40,  244, 102, 143, 54,  65,  25,  63,  161, 1,   216, 80,  73,  209, 76,  132, 187,
        208, 89,  18,  169, 200, 196, 135, 130, 116, 188, 159, 86,  164, 100, 109, 198, 173, 186,
        3,   64,  52,  217, 226, 250, 124, 123, 5,   202, 38,  147, 118, 126, 255, 82,  85,  212,
        207, 206, 59,  227, 47,  16,  58,  17,  182, 189, 28,  42,  223, 183, 170, 213, 119, 248,
        152, 2,   44,  154, 163, 70,  221, 153, 101, 155, 167, 43,  172, 9,   129, 22,  39,  253,
        19,  98,  108, 110, 79,  113, 224, 232, 178, 185, 112, 104, 218, 246, 97,  228, 251, 34,
        242, 193, 238, 210, 144, 12,  191, 179, 162, 241, 81,  51,  145, 235, 249, 14,  239, 107,
        49,  192, 214, 31,  181, 199, 106, 157, 184, 84,  204, 176, 115, 121, 50,  45,  127, 4,
        150, 254, 138, 236, 205, 93,  222, 114, 67,  29,  24,  72,  243, 141, 128, 195, 78,  66,
        215, 61,  156, 180};
    static constexpr float kGradients[12][2] = {{1, 1}, {-1, 1}, {1, -1}, {-1, -1},
                                                {1, 0}, {-1, 0}, {1, 0},  {-1, 0},
                                                {0, 1}, {0, -1}, {0, 1},  {0, -1}};
    // These are (√3 - 1) / 2 and (3 - √3) / 6. They skew the plane so that its triangles fall on a
    // square grid, and bring grid points back.
    constexpr float kSkew = 0.3660254f, kUnskew = 0.21132487f, kUnskewTwice = 0.42264974f;

    // Rounds down for negative values too, where a bare cast would go towards zero: -0.3 gives -1.
    const auto cell = [](float v) { return v > 0 ? static_cast<int>(v) : static_cast<int>(v) - 1; };
    // The mask keeps any index, negative ones included, inside the table.
    const auto permutation = [](int i) { return static_cast<int>(kPermutation[i & 255]); };
    const float skew = (x + y) * kSkew;
    const int i = cell(x + skew), j = cell(y + skew);
    const float unskew = static_cast<float>(i + j) * kUnskew;
    const float x0 = x - (static_cast<float>(i) - unskew),
                y0 = y - (static_cast<float>(j) - unskew);
    // The diagonal splits a grid cell into two triangles; the larger coordinate tells whether the
    // middle corner is (1, 0) or (0, 1).
    const int i1 = x0 > y0 ? 1 : 0, j1 = 1 - i1;

    const auto corner = [&](float cx, float cy, int di, int dj) {
        float weight = 0.5f - cx * cx - cy * cy;
        // A corner too far away adds nothing. Nearer ones grow with the fourth power of the
        // weight, so the sum has no visible seams between triangles.
        if (weight <= 0) return 0.0f;
        weight *= weight;
        const float* gradient =
            kGradients[permutation((i & 255) + di + permutation((j & 255) + dj)) % 12];
        return weight * weight * (gradient[0] * cx + gradient[1] * cy);
    };
    return 70.0f * (corner(x0, y0, 0, 0) +
                    corner(x0 - static_cast<float>(i1) + kUnskew,
                           y0 - static_cast<float>(j1) + kUnskew, i1, j1) +
                    corner(x0 - 1 + kUnskewTwice, y0 - 1 + kUnskewTwice, 1, 1));
}

}  // namespace

// --- NoiseShake ---

NoiseShake* NoiseShake::create(float duration, float speed, float strength) {
    auto* shake = fresh<NoiseShake>();
    shake->duration_ = duration;
    shake->speed_ = speed;
    shake->strength_ = strength;
    return shake;
}

void NoiseShake::start(engine::Node* target) {
    Action::start(target);
    // A random place in the noise, from -1000 to 1000, keeps shakes that run together from moving
    // alike.
    offset_ = static_cast<float>(engine::random::real()) * 2000.0f - 1000.0f;
}

void NoiseShake::update(float t) {
    if (!target_) return;
    // The last step clears the shift outright instead of relying on the envelope.
    if (elapsed_ >= duration_) return target_->setAdditionalTranslation({});
    const float late = 2 * t - 1;
    // Up to t = 0.5 the strength is full; at 0.75 late is 0.5 and half is left; at 1 nothing.
    const float envelope = strength_ * (late < 0 ? 1 : late < 1 ? 1 - late : 0);
    // x and y read the noise at swapped coordinates 1000 apart, so the two directions don't follow
    // each other.
    const float a = speed_ * t + offset_, b = a + 1000;
    target_->setAdditionalTranslation({envelope * noise(a, b), envelope * noise(b, a)});
}

void NoiseShake::stop() {
    // An action stopped half-way would otherwise leave the node shifted. It needs target_, so the
    // base class stops afterwards.
    if (target_) target_->setAdditionalTranslation({});
    Action::stop();
}

// --- circles ---

CircleAction* CircleAction::create(Kind kind, float duration, float angle, engine::Vec2 center) {
    auto* circle = fresh<CircleAction>();
    circle->kind_ = kind;
    circle->duration_ = duration;
    circle->angle_ = angle;
    circle->center_ = center;
    return circle;
}

void CircleAction::start(engine::Node* target) {
    Action::start(target);
    startPosition_ = target->position();
    startRotation_ = target->rotation();
    sweep_ = angle_;
    // The "To" kinds measure from the node's own rotation, even MoveTo, which never changes it. A
    // node at 350 with RotateTo 10 sweeps 20 and ends at 370.
    if (kind_ == MoveTo || kind_ == RotateTo) shortWay(startRotation_, sweep_, angle_);
}

void CircleAction::update(float t) {
    if (!target_) return;
    const double angle = sweep_ * t * kRadians;
    const double cosine = std::cos(angle), sine = std::sin(angle);
    const engine::Vec2 arm = startPosition_ - center_;
    // A positive sweep runs clockwise with y pointing up: an arm of (10, 0) turned by 90 becomes
    // (0, -10). The arm is always taken from the start position, so rounding doesn't build up.
    target_->setPosition({static_cast<float>(center_.x + arm.x * cosine + arm.y * sine),
                          static_cast<float>(center_.y - arm.x * sine + arm.y * cosine)});
    if (kind_ == RotateBy || kind_ == RotateTo) target_->setRotation(startRotation_ + sweep_ * t);
}

// --- FakeRotate ---

FakeRotate* FakeRotate::create(Axis axis, float duration, float startAngle, float endAngle,
                               float depth) {
    auto* turn = fresh<FakeRotate>();
    turn->axis_ = axis;
    turn->duration_ = duration;
    turn->startAngle_ = startAngle;
    turn->endAngle_ = endAngle;
    turn->depth_ = depth;
    return turn;
}

void FakeRotate::start(engine::Node* target) {
    Action::start(target);
    // Half the side that seems to swing: the height when turning about X, the width about Y.
    radius_ = (axis_ == X ? target->size().height : target->size().width) / 2;
    from_ = startAngle_;
    // The short way applies here too: from 0 to 270 turns by -90. The angles are the given ones,
    // not the node's rotation.
    shortWay(from_, sweep_, endAngle_);
}

void FakeRotate::update(float t) {
    auto* sprite = dynamic_cast<engine::Sprite*>(target_);
    // Only a sprite has corners to move; on other nodes the action runs without effect.
    if (!sprite) return;
    const float angle = (from_ + sweep_ * t) * kRadians, pi = std::numbers::pi_v<float>;
    const float r = radius_, w = sprite->size().width, h = sprite->size().height;
    // near and far are opposite numbers that make one edge shorter and the other longer. Turning
    // about X with height 100, depth 5 and angle 90, near is 10: the lower edge runs from 10 to w
    // - 10, the upper from -10 to w + 10. A larger depth_ flattens the effect, and it must not be
    // zero.
    const float near = r * std::sin(angle) / depth_, far = r * std::sin(angle + pi) / depth_;
    // These are where the two edges stand. At angle 0 they are at 2r and 0, the picture's normal
    // size; at 90 both are at r, so it shrinks to a line; at 180 they have changed places.
    const float forth = r + r * std::cos(angle), back = r + r * std::cos(angle + pi);
    // Lower left, lower right, upper left, upper right.
    if (axis_ == X)
        sprite->setCorners({{{near, back}, {w + far, back}, {-near, forth}, {w + near, forth}}});
    else
        sprite->setCorners({{{back, near}, {forth, -near}, {back, h + far}, {forth, h + near}}});
}

// --- counters ---

void LabelCounter::setup(float duration, int endValue, int startValue) {
    duration_ = duration;
    endValue_ = endValue;
    startValue_ = startValue;
}

LabelCounter* LabelCounter::create(float duration, int endValue, int startValue) {
    auto* counter = fresh<LabelCounter>();
    counter->setup(duration, endValue, startValue);
    return counter;
}

engine::Action* LabelCounter::clone() const {
    LabelCounter* copy = create(duration_, endValue_, startValue_);
    // The texts before and after aren't parameters of create, so they are copied by hand.
    copy->before_ = before_;
    copy->after_ = after_;
    return copy;
}

void LabelCounter::start(engine::Node* target) {
    Action::start(target);
    label_ = dynamic_cast<engine::Label*>(target);
    // A Text is unwrapped to the label inside it. With any other kind of node label_ stays null
    // and show() does nothing.
    if (auto* text = dynamic_cast<engine::Text*>(target)) label_ = text->label();
    setValue(startValue_);
}

void LabelCounter::update(float t) {
    // The cast drops the fraction: from 0 to 10 at t = 0.55 the label says 5, and 10 appears only
    // at the end.
    setValue(static_cast<int>(static_cast<float>(startValue_) +
                              static_cast<float>(endValue_ - startValue_) * t));
}

void LabelCounter::show(const std::string& text) {
    if (label_) label_->setText(before_ + text + after_);
}

void LabelCounter::setValue(int value) {
    // start() and update() both come through this virtual method, so a subclass changes the format
    // by overriding it alone.
    show(std::to_string(value));
}

LabelTimeCounter* LabelTimeCounter::create(float duration, int endValue, int startValue) {
    auto* counter = fresh<LabelTimeCounter>();
    counter->setup(duration, endValue, startValue);
    return counter;
}

engine::Action* LabelTimeCounter::clone() const {
    // Needs its own clone: the inherited one would make a plain LabelCounter that shows bare
    // seconds.
    LabelTimeCounter* copy = create(duration_, endValue_, startValue_);
    copy->before_ = before_;
    copy->after_ = after_;
    return copy;
}

void LabelTimeCounter::setValue(int value) {
    // 3725 becomes 01:02:05. Hours aren't wrapped into days, so from 100 on they take more digits.
    show(engine::format("%02i:%02i:%02i", value / 3600, value % 3600 / 60, value % 60));
}

// --- RotateAround and Shake ---

RotateAround* RotateAround::create(float duration, engine::Vec2 center, bool clockwise) {
    auto* orbit = fresh<RotateAround>();
    orbit->duration_ = duration;
    orbit->center_ = center;
    orbit->clockwise_ = clockwise;
    return orbit;
}

void RotateAround::start(engine::Node* target) {
    Action::start(target);
    const engine::Vec2 arm = target->position() - center_;
    radius_ = arm.length();
    // Radians to degrees, as update() adds the turn in degrees.
    startAngle_ = std::atan2(arm.y, arm.x) * 57.29578f;
}

void RotateAround::update(float) {
    if (!target_) return;
    // Progress comes from elapsed_, not from the argument: 1 of 4 seconds is 90 degrees. A zero
    // duration counts as the full turn and avoids the division.
    const float turn = duration_ > 0 ? elapsed_ / duration_ * 360 : 360;
    const float angle = ((clockwise_ ? -turn : turn) + startAngle_) * kRadians;
    target_->setPosition(
        {center_.x + radius_ * std::cos(angle), center_.y + radius_ * std::sin(angle)});
}

Shake* Shake::createWithStrength(float duration, float strengthX, float strengthY) {
    auto* shake = fresh<Shake>();
    shake->duration_ = duration;
    shake->strength_ = {strengthX, strengthY};
    return shake;
}

void Shake::start(engine::Node* target) {
    Action::start(target);
    startPosition_ = target->position();
}

void Shake::update(float t) {
    if (!target_) return;
    const auto reach = [](float strength) {
        // 0x1p-31 brings a 31-bit random number to between 0 and 1, so strength 8 gives an offset
        // from -8 to 8.
        return 2 * strength * (static_cast<float>(engine::random::rand()) * 0x1p-31f) - strength;
    };
    const float x = reach(strength_.x), y = reach(strength_.y);
    // Sets the position from the remembered one, so other movement of the node during the shake is
    // overwritten. At t = 0.5 the reach is half the strength.
    target_->setPosition(startPosition_ + engine::Vec2{x, y} * t);
}

void Shake::stop() {
    if (target_) target_->setPosition(startPosition_);
    Action::stop();
}

// --- CustomActionManager ---

using namespace engine::actions;

engine::Action* jolt() {
    // The three offsets add up to zero, so a jolt that runs to its end leaves the gauge where it
    // was.
    engine::Action* const jump = easeElasticInOut(
        sequence({moveBy(0.1f, {3, 3}), moveBy(0.1f, {-6, -6}), moveBy(0.1f, {3, 3})}));
    jump->setTag(kJolt);
    return jump;
}

engine::Action* CustomActionManager::createMoveToAction(float duration, engine::Vec2 point) const {
    return moveTo(duration, point);
}
engine::Action* CustomActionManager::createMoveByAction(float duration, engine::Vec2 offset) const {
    return moveBy(duration, offset);
}
engine::Action* CustomActionManager::createScaleToAction(float duration, float scale) const {
    return scaleTo(duration, scale);
}
engine::Action* CustomActionManager::createFadeIn(float duration) const {
    // Made transparent before it is shown, or the node would flash up for a moment.
    return sequence({fadeOut(0), show(), fadeIn(duration)});
}
engine::Action* CustomActionManager::createFadeOut(float duration) const {
    // Starts from full opacity whatever it was before. Afterwards the node is transparent but
    // still counts as visible.
    return sequence({fadeIn(0), show(), fadeOut(duration)});
}
engine::Action* CustomActionManager::createScaleInOutAction(float firstTime, float firstScale,
                                                            float secondTime,
                                                            float secondScale) const {
    // The first step sets scale 1 at once, so a repeated run doesn't start from the last one's
    // result.
    return sequence(
        {scaleTo(0, 1), scaleTo(firstTime, firstScale), scaleTo(secondTime, secondScale)});
}
engine::Action* CustomActionManager::createEaseElasticInoutAction(engine::Action* steps) const {
    return easeElasticInOut(steps, 0.3f);
}
engine::Action* CustomActionManager::createScaleByBigToResetAction(float duration,
                                                                   float scale) const {
    // The starting scale is set before show(), so the node is never seen at its old size; it ends
    // at 1.
    return easeElasticInOut(sequence({scaleTo(0, scale), show(), scaleTo(duration, 1)}), 0.3f);
}
