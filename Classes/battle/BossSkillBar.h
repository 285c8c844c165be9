#pragma once

#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace engine {
class ProgressNode;
class ShaderProgram;
}  // namespace engine

// How far a master is with a skill that takes him a while. It shows from "start" to "end", or until
// the time is over. No master has such a skill yet, so nobody shows one.
class BossSkillBar : public engine::Node {
public:
    static BossSkillBar* create() { return engine::create<BossSkillBar>(); }
    bool init() override;
    void update(float dt) override;

    // "Description" is "start" or "end"; "Time" its seconds.
    void receiveEvent(const engine::ValueMap* told);
    void play(float seconds);
    void reset();
    void addShaderEffect();  // its rim glows, brighter and darker
    void removeShaderEffect();

private:
    engine::ProgressNode* bar_ = nullptr;  // a child
    float seconds_ = 0, elapsed_ = 0;
    float glowTime_ = 0;
    engine::Ref<engine::ShaderProgram> glow_;
};
