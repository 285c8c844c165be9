/*
 * Runs timed or lasting changes to a fighter's stats and shows them as icons. BuffFactory picks
 * the class from the row, and turnOn attaches the buff to its owner and applies its level. update
 * then adds up the time and calls onTimeOver at the end. turnOff and onExit both take the stats
 * back, with isOn_ making sure that it happens once.
 */
#include "skills/Buff.h"

#include <algorithm>
#include <utility>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "battle/FighterParts.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "skills/GameBuffController.h"
#include "stats/StatController.h"
#include "tables/BuffData.h"

namespace {

// Null for an owner without that component; turnOn then hangs the buff on the owner itself.
IBuffFrame* frameOf(const GameObject& owner) {
    return owner.component<IBuffFrame>("BuffFrameComponent");
}

}  // namespace

bool Buff::init(const DB::TBuffData* row) {
    if (!row || !Node::init()) return false;
    row_ = row;
    // A negative time becomes 0, which turnOn treats as no time limit.
    duration_ = static_cast<float>(std::max(row->TimeLeft, 0));
    return true;
}

int Buff::getBuffID() const {
    return row_->Id;
}

void Buff::addIcon(const char* background) {
    auto* plate = engine::Sprite::createWithFrame(background);
    auto* icon = engine::Sprite::createWithFrame("res/dev/ui/common/icon/img/" + row_->Icon);
    icon->setPositionFraction({0.5f, 0.5f});
    addChild(plate, 0, "plate");
    icon->setPosition(plate->size().width / 2, plate->size().height / 2);
    plate->addChild(icon);
}

void Buff::turnOn(GameObject* owner, int level) {
    // A buff that is already on ignores a further call, so its level doesn't change this way.
    if (isOn_ || !owner) return;
    isOn_ = true;
    owner_ = owner;
    level_ = level;
    if (IBuffFrame* frame = frameOf(*owner))
        frame->addBuff(this);
    else
        owner->addChild(this);  // it must live somewhere
    // Without a duration update is never scheduled, and the buff lasts until turnOff or until it
    // leaves the scene.
    if (duration_ > 0) scheduleUpdate();
    applyStats(level);
}

void Buff::turnOff() {
    if (!isOn_) return;
    // Cleared first, because taking the node out below can bring on onExit, which would otherwise
    // take the stats back a second time.
    isOn_ = false;
    unscheduleUpdate();
    applyStats(0);
    if (IBuffFrame* frame = frameOf(*owner_)) frame->removeBuff(this);
    removeFromParent();
}

void Buff::onExit() {
    // Covers a buff that leaves without turnOff, for instance along with its owner.
    if (std::exchange(isOn_, false)) applyStats(0);
    Node::onExit();
}

void Buff::update(float dt) {
    Node::update(dt);
    if (!isOn_ || isHeld()) return;
    // Counts battle time: at a speed rate of 2, a buff of 10 seconds is over after 5 real ones.
    elapsed_ += dt * GameController::getInstance()->getSpeedRate();
    if (elapsed_ >= duration_) onTimeOver();
}

// A build of 0 takes the effect away. The container must be updated before its values are applied
// to the owner, and listeners hear of it last.
void Buff::applyStats(int build) {
    StatController& stats = *StatController::getInstance();
    stats.updateContainerBuild(row_->Id, build);
    stats.applyToTarget(owner_->getID());
    if (const auto& tell = Links::get().heroStatsChanged) tell(owner_->getID(), false);
}

// --- a hero's ---

bool HeroBuff::init(const DB::TBuffData* row) {
    if (!Buff::init(row)) return false;
    setName("HeroBuff");
    addIcon("res/dev/ui/common/base/img/icon_bg_buff.png");
    mask_ = engine::ProgressNode::createWithFrame("res/dev/ui/common/icon/img/icon_buff_mask.png");
    mask_->setRotation(180);
    mask_->setMidpoint({0.5f, 0});
    mask_->setChangeRate({0, 1});
    // The plate is made by addIcon, which must have run before this.
    engine::Node* const plate = childByName("plate");
    mask_->setPosition(plate->size().width / 2, plate->size().height / 2);
    plate->addChild(mask_, 0, "mask");
    events::hear(events::stageScroll, this, [this] { isWalking_ = true; });
    events::hear(events::stageStart, this, [this] { isWalking_ = false; });
    return true;
}

void HeroBuff::update(float dt) {
    Buff::update(dt);
    // 3 of 12 seconds give 25 percent. The division holds because update is scheduled only for a
    // duration above 0.
    mask_->setPercent(getElapsed() / getDuration() * 100);
}

// Time stands still from stageScroll to stageStart and whenever the game isn't playing.
bool HeroBuff::isHeld() const {
    return isWalking_ || !GameController::getInstance()->isPlaying();
}

void HeroBuff::onTimeOver() {
    // Only the buff on the fighter it came from ends it, through the controller; on others,
    // running out does nothing here.
    if (getGameObject()->getID() == getFromID())
        GameBuffController::getInstance()->turnOff(getFromID());
}

// --- the others ---

bool SystemBuff::init(const DB::TBuffData* row) {
    if (!Buff::init(row)) return false;
    setName("SystemBuff");
    addIcon("res/dev/ui/common/base/img/img_bg_function_icons.png");
    return true;
}

bool DefaultBuff::init(const DB::TBuffData* row) {
    if (!Buff::init(row)) return false;
    setName("DefaultBuff");
    // Replaces the row's time: a draw of 0.5 gives 4.75 seconds.
    duration_ = 3.0f + 3.5f * static_cast<float>(engine::random::real());
    addChild(engine::Sprite::create("res/Default/Sprite.png"));
    return true;
}

// Null for an unknown id. Any type besides System and Hero becomes a DefaultBuff.
Buff* BuffFactory::create(int buffId) {
    const DB::TBuffData* row = DB::BuffData::get()->buff(buffId);
    if (!row) return nullptr;
    if (row->Type == Buff::System) return SystemBuff::create(row);
    if (row->Type == Buff::Hero) return HeroBuff::create(row);
    return DefaultBuff::create(row);
}
