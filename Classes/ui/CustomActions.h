#pragma once

#include <string>

#include "data/Singleton.h"
#include "engine/actions/Action.h"
#include "engine/draw/Label.h"

// Timed actions of the game's own.

// Shakes a node by smooth random offsets on top of wherever it is; full strength in the first half,
// then fading to nothing.
class NoiseShake : public engine::Action {
public:
    static NoiseShake* create(float duration, float speed, float strength);
    void start(engine::Node* target) override;
    void update(float t) override;
    void stop() override;
    engine::Action* clone() const override { return create(duration_, speed_, strength_); }

private:
    float speed_ = 0, strength_ = 0, offset_ = 0;
};

// Along a circle about a centre, by or to an angle (the short way), with or without turning the
// node.
class CircleAction : public engine::Action {
public:
    enum Kind { MoveBy, RotateBy, MoveTo, RotateTo };
    static CircleAction* create(Kind kind, float duration, float angle, engine::Vec2 center);
    void start(engine::Node* target) override;
    void update(float t) override;
    engine::Action* clone() const override { return create(kind_, duration_, angle_, center_); }

private:
    Kind kind_ = MoveBy;
    float angle_ = 0, startRotation_ = 0, sweep_ = 0;
    engine::Vec2 center_, startPosition_;
};

template <CircleAction::Kind kKind>
struct CircleActionOf {
    static CircleAction* create(float duration, float angle, engine::Vec2 center) {
        return CircleAction::create(kKind, duration, angle, center);
    }
};
using MoveAroundBy = CircleActionOf<CircleAction::MoveBy>;
using MoveAroundTo = CircleActionOf<CircleAction::MoveTo>;
using RotateAroundBy = CircleActionOf<CircleAction::RotateBy>;
using RotateAroundTo = CircleActionOf<CircleAction::RotateTo>;

// Looks like turning a sprite about its horizontal (x) or vertical (y) middle line, by moving its
// corners.
class FakeRotate : public engine::Action {
public:
    enum Axis { X, Y };
    static FakeRotate* create(Axis axis, float duration, float startAngle, float endAngle,
                              float depth);
    void start(engine::Node* target) override;
    void update(float t) override;
    engine::Action* clone() const override {
        return create(axis_, duration_, startAngle_, endAngle_, depth_);
    }

private:
    Axis axis_ = X;
    float startAngle_ = 0, endAngle_ = 0, depth_ = 1;
    float from_ = 0, sweep_ = 0, radius_ = 0;
};

struct FakeRotateX {
    static FakeRotate* create(float duration, float startAngle, float endAngle, float depth) {
        return FakeRotate::create(FakeRotate::X, duration, startAngle, endAngle, depth);
    }
};
struct FakeRotateY {
    static FakeRotate* create(float duration, float startAngle, float endAngle, float depth) {
        return FakeRotate::create(FakeRotate::Y, duration, startAngle, endAngle, depth);
    }
};

// Counts the number on a label up or down.
class LabelCounter : public engine::Action {
public:
    static LabelCounter* create(float duration, int endValue, int startValue);
    virtual void setBeforeText(const std::string& text) { before_ = text; }
    virtual void setAfterText(const std::string& text) { after_ = text; }
    virtual void setValue(int value);
    void start(engine::Node* target) override;
    void update(float t) override;
    engine::Action* clone() const override;

protected:
    void show(const std::string& text);
    void setup(float duration, int endValue, int startValue);
    std::string before_, after_;
    int endValue_ = 0, startValue_ = 0;

private:
    engine::Label* label_ = nullptr;
};

// The same as hours, minutes and seconds.
class LabelTimeCounter : public LabelCounter {
public:
    static LabelTimeCounter* create(float duration, int endValue, int startValue);
    void setValue(int value) override;
    engine::Action* clone() const override;
};

// Once around a point, over the duration.
class RotateAround : public engine::Action {
public:
    static RotateAround* create(float duration, engine::Vec2 center, bool clockwise);
    void start(engine::Node* target) override;
    void update(float t) override;
    engine::Action* clone() const override { return create(duration_, center_, clockwise_); }
    engine::Action* reverse() const override { return create(duration_, center_, true); }

private:
    engine::Vec2 center_;
    bool clockwise_ = false;
    float radius_ = 0, startAngle_ = 0;
};

// Jitters a node about its place, further and further, and puts it back.
class Shake : public engine::Action {
public:
    static Shake* create(float duration, float strength) {
        return createWithStrength(duration, strength, strength);
    }
    static Shake* createWithStrength(float duration, float strengthX, float strengthY);
    void start(engine::Node* target) override;
    void update(float t) override;
    void stop() override;
    engine::Action* clone() const override {
        return createWithStrength(duration_, strength_.x, strength_.y);
    }

private:
    engine::Vec2 strength_, startPosition_;
};

// A gauge jumps a little when it changes. Its tag tells whether it does so already.
constexpr int kJolt = 110022;
engine::Action* jolt();

// Ready-made combinations.
class CustomActionManager : public Singleton<CustomActionManager> {
public:
    bool init() { return true; }
    void reset() {}

    engine::Action* createMoveToAction(float duration, engine::Vec2 point) const;
    engine::Action* createMoveByAction(float duration, engine::Vec2 offset) const;
    engine::Action* createScaleToAction(float duration, float scale) const;
    engine::Action* createFadeIn(float duration) const;
    engine::Action* createFadeOut(float duration) const;
    engine::Action* createScaleInOutAction(float firstTime, float firstScale, float secondTime,
                                           float secondScale) const;
    engine::Action* createEaseElasticInoutAction(engine::Action* sequence) const;
    engine::Action* createScaleByBigToResetAction(float duration, float scale) const;
};
