#pragma once

#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/actions/Action.h"
#include "engine/draw/Sprite.h"

class Animator;

// Plays the frames of one state, over and over when it loops, and can call a function on one of
// them.
class AnimateMecanim {
public:
    enum class CallFuncType { Always = 0, Once = 1 };  // in each frame that shows it; in each pass

    AnimateMecanim(std::vector<std::string> frames, float secondsEach, bool loops)
        : frames_(std::move(frames)), seconds_(secondsEach), loops_(loops) {}
    void setFunction(CallFuncType type, std::function<void(float dt)> function, int frame);
    void rewind();
    void step(engine::Sprite& sprite, float dt);

private:
    std::vector<std::string> frames_;
    float seconds_, elapsed_ = 0;
    bool loops_, called_ = false;
    int shown_ = -1;
    CallFuncType callType_ = CallFuncType::Always;
    std::function<void(float)> function_;
    int callFrame_ = -1;
};

// A state of an animator. It runs until another one that it is linked with meets its own
// conditions: one for each parameter of the animator. The first such link is taken.
class Mecanim : public engine::Action {
public:
    enum class Compare { Never = 0, AtLeast = 1, AtMost = 2, Above = 3, Below = 4, Equal = 5 };

    static Mecanim* create(Animator& animator, AnimateMecanim animation);
    void addLinkAtOnce(Mecanim* state) { links_.push_back(state); }
    // For this state to begin; a parameter without one keeps it from it.
    void setCondition(int parameter, Compare compare, double value);
    AnimateMecanim& animation() { return animation_; }

    void start(engine::Node* target) override;
    void update(float) override {}
    void step(float dt) override;
    bool isDone() const override { return false; }
    engine::Action* clone() const override { return nullptr; }

private:
    struct Condition {
        Compare compare = Compare::Never;
        double value = 0;
    };
    Mecanim(Animator& animator, AnimateMecanim animation)
        : animator_(animator), animation_(std::move(animation)) {}
    bool isMet() const;

    Animator& animator_;  // owns it
    AnimateMecanim animation_;
    std::vector<Mecanim*> links_;  // the animator's
    std::vector<Condition> conditions_;
};

// A sprite whose pictures follow from states and values:
//
//   Animator* cat = Animator::create();
//   Mecanim* sits = cat->add("sits", {{"cat_01", "cat_02"}, 0.25f, true});
//   Mecanim* runs = cat->add("runs", {{"cat_03", "cat_04"}, 0.1f, true});
//   cat->setMainParameterAtOnce(&speed_);  // the owner's, who changes it
//   runs->setCondition(0, Mecanim::Compare::Above, 0);
//   sits->addLinkAtOnce(runs);
//   cat->setCursor(sits);
class Animator : public engine::Sprite {
public:
    using Parameter = std::variant<const bool*, const int*, const float*, const double*>;

    static Animator* create() { return engine::create<Animator>(); }
    void onExit() override;

    Mecanim* add(const std::string& name, AnimateMecanim animation);  // null when there is one
    Mecanim* find(const std::string& name) const;
    void setMainParameterAtOnce(Parameter value) { parameters_.push_back(value); }
    int parameterCount() const { return static_cast<int>(parameters_.size()); }
    double parameter(int index) const;
    void setCursor(Mecanim* state);  // begins it, in the place of the one that runs
    Mecanim* cursor() const { return cursor_; }

private:
    std::map<std::string, engine::Ref<Mecanim>> states_;
    std::vector<Parameter> parameters_;
    Mecanim* cursor_ = nullptr;
};
