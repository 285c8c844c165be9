/*
 * Fills a gauge with the damage passed to blow() until it reaches weakPoint_, then runs a timed
 * fever in which a second gauge drains. show() must come first, since without its weak point
 * blow() ignores all damage and the timer has no handlers. A full gauge starts the timer; its
 * updates go to burn(), and its end goes to stopFever(), which empties the gauge for the next
 * round. state_ decides whether damage counts, and end() closes it for good.
 */
#include "modes/FeverBar.h"

#include <algorithm>
#include <climits>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "battle/ObjectTimer.h"
#include "battle/PositionManager.h"
#include "engine/actions/Action.h"
#include "ui/CustomActions.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

constexpr engine::Size kSize{300, 100};
// Relative to the bar, so the sign starts 250 below its lower edge.
constexpr engine::Vec2 kSignWaits{kSize.width / 2, -250};

// burn() calls this on each timer update; the tag check keeps jolts from piling up.
void shake(engine::Node* gauge) {
    if (!gauge->actionByTag(kJolt)) gauge->runAction(jolt());
}

void setPercent(engine::ProgressNode* fill, int percent) {
    const auto shown = static_cast<float>(std::clamp(percent, 0, 100));
    // Whole percents often stay the same from one update to the next, and then the fill is left
    // alone.
    if (fill->percent() != shown) fill->setPercent(shown);
}

}  // namespace

bool FeverBar::init() {
    if (!Node::init()) return false;
    setSize(kSize);
    ring_ = addEffect("res/dev/ui/mode/boss/img/fever_fx_light.jpg", middleOf(this), 0);
    ring_->setBlend(engine::Canvas::Blend::Additive);
    gathers_ = addGauge("res/dev/ui/mode/boss/img/fever_normal_bg.png",
                        "res/dev/ui/mode/boss/img/fever_normal_fill.png");
    burns_ = addGauge("res/dev/ui/mode/boss/img/fever_active_bg.png",
                      "res/dev/ui/mode/boss/img/fever_active_fill.png",
                      "res/dev/ui/mode/boss/img/fever_active_light.png");
    burns_.box->setVisible(false);
    sign_ = addEffect("res/dev/ui/mode/boss/img/img_font_fever.png", kSignWaits, INT_MAX);
    timer_ = ObjectTimer::create();
    timer_->setName("WeakTimer");
    addChild(timer_);
    return true;
}

FeverBar::Gauge FeverBar::addGauge(const char* ground, const char* fill, const char* light) {
    Gauge gauge;
    gauge.box = engine::Node::create();
    gauge.box->setPosition(middleOf(this));
    addChild(gauge.box);
    // The light goes in before the ground and the fill, so it is drawn behind both.
    if (light) gauge.box->addChild(gauge.light = engine::Sprite::createWithFrame(light));
    gauge.box->addChild(engine::Sprite::createWithFrame(ground));
    gauge.fill = engine::ProgressNode::createWithFrame(fill);
    // The fill grows from the left edge, and only in width.
    gauge.fill->setMidpoint({0, 0.5f});
    gauge.fill->setChangeRate({1, 0});
    gauge.box->addChild(gauge.fill);
    return gauge;
}

engine::Sprite* FeverBar::addEffect(const char* picture, engine::Vec2 place, int z) {
    auto* const effect = engine::Sprite::createWithFrame(picture);
    effect->setPosition(place);
    effect->setVisible(false);
    addChild(effect, z);
    return effect;
}

void FeverBar::show(const DB::TSideBattleData& battle) {
    weakPoint_ = battle.WeakPoint;
    // At least one second, because burn() divides by it.
    seconds_ = left_ = static_cast<float>(std::max(1, battle.WeakTime));
    timer_->setDuration(seconds_);
    timer_->setUpdateEventHandler([this](float dt) { burn(dt); });
    timer_->setTimerEventHandler([this] { stopFever(); });
}

void FeverBar::blow(const BigInteger& damage) {
    // Damage during a fever or after the end is lost, not saved for the next round.
    if (state_ != State::Gathers || weakPoint_ <= BigInteger::ZERO || damage <= BigInteger::ZERO)
        return;
    gathered_ = std::min(gathered_ + damage, weakPoint_);
    // Multiplied before dividing, or the share would be lost: 30 of 400 gives 3000 / 400 = 7
    // percent.
    setPercent(gathers_.fill, (gathered_ * 100 / weakPoint_).to_number());
    // The damage is already counted here; only the jolt and the start of the fever are put off
    // until a later blow.
    if (gathers_.box->actionByTag(kJolt)) return;
    shake(gathers_.box);
    if (gathered_ == weakPoint_) startFever();
}

void FeverBar::startFever() {
    // Set before the events go out, so that a blow struck by one of their listeners no longer
    // counts.
    state_ = State::Burns;
    events::post(events::weakTimeStart);
    playSign();
    const engine::Vec2 ground = PositionManager::getInstance()->getBattleGroundCenter();
    events::post(events::touchMotion,
                 {{"PositionX", ground.x},
                  {"PositionY", ground.y * 0.65f},
                  {"rotation", 0},
                  {"Duration", seconds_ / GameController::getInstance()->getSpeedRate()},
                  {"scale", 1.0f}});
    burns_.box->setVisible(true);
    gathers_.box->setVisible(false);
    timer_->reset();
    timer_->start();
}

// The target slams onto the screen and shrinks into the gauge; a ring of light sweeps over the
// field.
void FeverBar::playSign() {
    sign_->stopAllActions();
    sign_->setPosition(kSignWaits);
    sign_->setScale(5);
    sign_->setOpacity(0);
    sign_->setVisible(true);
    // The sound comes at the landing, 0.01 + 0.2 + 0.1 = 0.31 seconds after the start.
    sign_->runAction(actions::sequence(
        {actions::fadeIn(0.01f), actions::delay(0.2f),
         actions::together({actions::scaleTo(0.1f, 1), actions::moveTo(0.1f, middleOf(this))}),
         actions::call([] { AudioManager::getInstance()->playSe("SE.Mode.Boss.FeverTime"); }),
         actions::fadeOut(0.2f), actions::hide()}));

    ring_->stopAllActions();
    ring_->setScale(0);
    ring_->setOpacity(0);
    ring_->setVisible(true);
    ring_->runAction(
        actions::sequence({actions::delay(0.15f), actions::fadeIn(0.3f), actions::scaleTo(0.3f, 25),
                           actions::fadeOut(0.01f), actions::hide()}));

    // Runs without end, so stopFever() has to stop it.
    burns_.light->runAction(actions::repeatForever(
        actions::sequence({actions::scaleTo(0.5f, 1.05f), actions::scaleTo(0.5f, 1)})));
}

void FeverBar::burn(float dt) {
    left_ -= dt;
    // With 2 of 5 seconds left this shows 40. It only draws; the timer's own event ends the fever.
    setPercent(burns_.fill, static_cast<int>(left_ / seconds_ * 100));
    shake(burns_.box);
}

void FeverBar::stopFever() {
    timer_->stop();
    state_ = State::Gathers;
    gathered_ = BigInteger::ZERO;
    left_ = seconds_;
    setPercent(gathers_.fill, 0);
    gathers_.box->setVisible(true);
    burns_.box->setVisible(false);
    setPercent(burns_.fill, 100);
    for (engine::Sprite* effect : {sign_, ring_, burns_.light}) effect->stopAllActions();
    sign_->setVisible(false);
    ring_->setVisible(false);
    events::post(events::weakTimeEnd);
}

// stopFever() sets the state back to Gathers, so Over has to follow it, or later blows would fill
// the gauge again.
void FeverBar::end(Outcome) {
    stopFever();
    state_ = State::Over;
}
