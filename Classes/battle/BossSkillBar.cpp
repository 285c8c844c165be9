/*
 * Fills a bar over a given number of seconds and hides it when they are over. Orders come in
 * through `receiveEvent`, which hands them on to `play` or `reset`; between those two, `update`
 * runs each frame and moves the bar. A glow can be laid over it, and its pulse moves on only while
 * the bar is playing.
 */
#include "battle/BossSkillBar.h"

#include <cmath>

#include "data/ValueHelper.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Textures.h"

bool BossSkillBar::init() {
    if (!Node::init()) return false;
    bar_ = engine::ProgressNode::createWithFrame("res/dev/ui/common/base/img/img_hpbar_yellow.png");
    bar_->setMidpoint({0, 0.5f});
    bar_->setChangeRate({1, 0});
    addChild(bar_);
    setVisible(false);
    return true;
}

void BossSkillBar::receiveEvent(const engine::ValueMap* told) {
    if (!told) return;
    const std::string what = ValueHelper::tryGetStr(*told, "Description", "");
    const auto time = told->find("Time");
    if (what == "start" && time != told->end()) play(time->second.asFloat());
    if (what == "end") reset();
}

void BossSkillBar::play(float seconds) {
    seconds_ = seconds;
    elapsed_ = 0;
    bar_->setPercent(0);
    setVisible(true);
    scheduleUpdate();
}

void BossSkillBar::reset() {
    setVisible(false);
    unscheduleUpdate();
}

void BossSkillBar::update(float dt) {
    Node::update(dt);
    elapsed_ += dt;
    // Leaves before the division below: with a length of 0 the first frame hides the bar and
    // nothing is divided by zero.
    if (elapsed_ >= seconds_) return reset();
    bar_->setPercent(elapsed_ / seconds_ * 100);
    if (!glow_) return;
    glowTime_ += 0.5f;
    // The sine is brought from -1..1 into 0..1: a `glowTime_` of 0.6 gives (0.56 + 1) / 2 = 0.78.
    glow_->setUniform("u_ctime", (std::sin(glowTime_) + 1) / 2);
}

void BossSkillBar::addShaderEffect() {
    glow_ = engine::ShaderProgram::load("shader/sprite.vsh", "shader/glow.fsh");
    if (!glow_) return;
    glowTime_ = 0.1f;
    glow_->setUniform("u_outlineColor", engine::Color4{128, 128, 128});
    glow_->setUniform("u_ctime", glowTime_);
    glow_->setUniform("u_threshold", 1.0f);
    glow_->setUniform("u_radius", 10.0f);
    bar_->setShader(glow_);
}

void BossSkillBar::removeShaderEffect() {
    glow_ = nullptr;
    bar_->setShader(nullptr);
}
