#pragma once

#include "battle/ObjectTimer.h"

namespace engine {
class Label;
class ProgressNode;
}  // namespace engine

// How long a hero's skill still rests, on its button: a shade that shrinks, and the whole seconds
// over it. A child of the button, in game seconds: it stands still with the fight.
class SkillButtonCoolTimer : public ObjectTimer {
public:
    static SkillButtonCoolTimer* create() { return engine::create<SkillButtonCoolTimer>(); }
    void onEnter() override;

    // Begins anew; the end of an earlier rest is never told.
    void setTimer(float seconds, std::function<void()> onEnd);
    void clear();
    void enableTimer(bool showsNumber);  // also before it is on its button

private:
    void createTimer(engine::Node& button);
    void endTimer();
    void showRest();

    float total_ = 0, left_ = 0;  // seconds
    bool showsNumber_ = true;
    std::function<void()> onEnd_;
    engine::ProgressNode* bar_ = nullptr;  // children of the button
    engine::Label* seconds_ = nullptr;
};
