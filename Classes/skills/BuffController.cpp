/*
 * Runs three countdown nodes on the stage and keeps their seconds and switches in step with the
 * game's state and the server. Events drive them: they load and start together, sleep, are held at
 * the server when the app goes to the background, and store what is left before an item adds time.
 * In each node a child timer lowers the seconds, while a separate repeating action counts how far
 * the server has run ahead. Loading must come before starting, because the start goes by the
 * switch and the seconds it finds.
 */
#include "skills/BuffController.h"

#include <algorithm>
#include <utility>

#include "app/Events.h"
#include "app/GameController.h"
#include "battle/ObjectTimer.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "tables/FunctionItemData.h"

namespace actions = engine::actions;

namespace {

constexpr int kAutoSkill = 3;
// Both in seconds: how far the server may get ahead before it is held, and how long the timer may
// stand still before that counts as a rest.
constexpr float kMostAhead = 30, kLongRest = 10;
constexpr int kInStep = 1;  // the action's tag

// Ids begin at 1, so id 3 reads index 2; only 1 to 3 may be passed.
const events::Plain& eventOf(int id) {
    static constexpr events::Plain kEvents[] = {events::buffSpeedUp, events::buffAutoTap,
                                                events::buffAutoSkill};
    return kEvents[id - 1];
}

}  // namespace

bool BuffTimerObject::init(int id) {
    if (!Node::init()) return false;
    id_ = id;
    timer_ = ObjectTimer::create();
    timer_->addListener();
    timer_->setIntervalTime(1);
    timer_->setIntervalEventHandler([this] {
        update();
        events::post(events::buffUpdateState);
    });
    // `keepInStep` adds a second to `ahead_` and this takes it off again, so the two cancel out
    // while the timer runs. If it runs for 4 of 10 seconds, with no hold, `ahead_` grows by 6.
    timer_->setUpdateEventHandler([this](float dt) {
        time_ -= dt;
        ahead_ -= dt;
        rests_ = 0;
    });
    timer_->setTimerEventHandler([this] { end(); });
    addChild(timer_);
    loadBuffData();
    return true;
}

void BuffTimerObject::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    sleep();
    Node::onExit();
}

bool BuffTimerObject::isEndless() const {
    return id_ == kAutoSkill;
}

float BuffTimerObject::getTime() const {
    return isEndless() ? 99999 : time_;
}

std::string BuffTimerObject::getStrTime() const {
    if (isEndless() || time_ < 1) return "";
    const int seconds = static_cast<int>(time_);
    // Days begin only at 100 hours: 359999 seconds give "99h", 360000 give "4d". Units are cut,
    // not rounded.
    if (seconds > 359999) return engine::format("%dd", seconds / 86400);
    if (seconds >= 3600) return engine::format("%dh", seconds / 3600);
    if (seconds >= 60) return engine::format("%dm", seconds / 60);
    return engine::format("%ds", seconds);
}

void BuffTimerObject::loadBuffData() {
    const GameController& game = *GameController::getInstance();
    time_ = static_cast<float>(game.getBuffTime(id_));
    active_ = game.getBuffOnOff(id_) || isEndless();
}

void BuffTimerObject::start() {
    timer_->stop();
    if (!active_) {
        // Off and empty still goes through `end`, which clears what is owed; off with seconds left
        // tells the listeners and changes nothing.
        if (time_ < 1) {
            time_ = 0;
            end();
        }
        events::post(events::buffUpdateState);
        return;
    }
    if (!isEndless()) {
        if (time_ < 1) {
            time_ = 0;
            active_ = false;
            save();
            return;
        }
        timer_->reset();
        timer_->setDuration(time_);
        rests_ = 0;
        // In a side mode it would run out for nothing.
        if (GameController::getInstance()->getBuffState()) timer_->start();
        // A repeated start finds the running watch by its tag. A second one would count `ahead_`
        // twice as fast.
        if (!actionByTag(kInStep)) {
            auto* const watch = actions::repeatForever(
                actions::sequence({actions::delay(1), actions::call([this] { keepInStep(); })}));
            watch->setTag(kInStep);
            runAction(watch);
        }
    }
    save();
    updateBuffMessage();
}

// Who doesn't count has nothing new to tell: the game's state may have more seconds by now.
void BuffTimerObject::sleep() {
    if (timer_->isRunning()) stop();
}

// Reached when the timer runs out and from the switch. With a second or more left, `ahead_` is
// kept, so the debt still counts when the buff is turned on again.
void BuffTimerObject::end() {
    active_ = false;
    if (time_ < 1) DB::FunctionItemData::get()->setAhead(id_, ahead_ = 0);  // nothing is owed
    stopActionByTag(kInStep);
    stop();
    updateBuffMessage();
}

void BuffTimerObject::stop() {
    timer_->stop();
    // The last step may overshoot zero, and no negative time may be stored.
    time_ = std::max(time_, 0.0f);
    save();
}

void BuffTimerObject::reverse() {
    if (active_) {
        end();
        return;
    }
    active_ = true;
    start();
}

void BuffTimerObject::update() {
    GameController::getInstance()->setBuffOnOff(id_, active_);
    // The fraction is dropped: 59.9 seconds are stored as 59.
    GameController::getInstance()->setBuffTime(id_, static_cast<int>(time_));
}

void BuffTimerObject::save() {
    update();
    // Forgets the hold, so the next `keepInStep` judges afresh and asks for it again if it is
    // still needed.
    isHeld_ = false;
    GameController::getInstance()->saveBuff(id_);
}

// Each second while it is on.
void BuffTimerObject::keepInStep() {
    if (!active_) return stopActionByTag(kInStep);
    if (!isHeld_) ahead_ += 1;
    rests_ += 1;
    DB::FunctionItemData* const server = DB::FunctionItemData::get();
    server->setAhead(id_, ahead_);
    const bool rests = !GameController::getInstance()->getBuffState() || rests_ > kLongRest;
    // The limit depends on the present state, so that the hold doesn't flicker: it begins above 30
    // seconds ahead and, without a rest, ends only once `ahead_` is back at 0.
    const bool holds = rests || ahead_ > (isHeld_ ? 0 : kMostAhead);
    if (std::exchange(isHeld_, holds) != holds) server->hold(id_, holds);
}

void BuffTimerObject::putAway() {
    // The exchange stands last, so a timer that is off or endless isn't marked as held, and one
    // already held sends nothing twice.
    if (!active_ || isEndless() || std::exchange(isHeld_, true)) return;
    DB::FunctionItemData::get()->hold(id_, true);
}

void BuffTimerObject::updateBuffMessage() const {
    events::post(eventOf(id_));
    events::post(events::buffUpdateState);
}

// --- all three ---

void BuffController::init() {
    Stage* const stage = Stage::current();
    // Without a stage the timers stay null and no listener is registered, so the handlers below
    // can count on timers.
    if (!stage) return;
    for (int id = 1; id <= 3; ++id) {
        timers_[id - 1] = BuffTimerObject::create(id);
        stage->addChild(timers_[id - 1]);
    }
    const auto keep = [this](engine::EventListener* listener) { listeners_.push_back(listener); };
    keep(events::hear(events::buffAllLoad, events::kAfterNodes, [this] { allLoadBuff(); }));
    keep(events::hear(events::buffAllSleep, events::kAfterNodes, [this] { allSleepBuff(); }));
    keep(events::hear(events::appBackground, events::kAfterNodes, [this] {
        for (BuffTimerObject* timer : timers_) timer->putAway();
    }));
    keep(
        events::hear(events::buffAddTime, events::kAfterNodes, [this](DB::TFunctionItemData* item) {
            if (item) addTimeBuff(*item);
        }));
}

BuffController::~BuffController() {
    // The handlers capture `this` and must not outlive it.
    for (const auto& listener : listeners_) engine::Events::instance().remove(listener);
}

BuffTimerObject* BuffController::FinderTimer(int id) const {
    return id >= 1 && id <= 3 ? timers_[id - 1] : nullptr;
}

void BuffController::startBuff(int id) {
    BuffTimerObject* const timer = FinderTimer(id);
    if (!timer) return;
    // `start` does not switch on by itself; with less than a second left it switches off again.
    timer->setActive(true);
    timer->start();
}

void BuffController::allLoadBuff() {
    for (BuffTimerObject* timer : timers_)
        if (timer) timer->loadBuffData(), timer->start();
}

void BuffController::allSleepBuff() {
    for (BuffTimerObject* timer : timers_)
        if (timer) timer->sleep();
}

void BuffController::allStartBuff() {
    for (int id = 1; id <= 3; ++id) startBuff(id);
}

void BuffController::allStopBuff() {
    for (BuffTimerObject* timer : timers_)
        if (timer) timer->end();
}

void BuffController::addTimeBuff(const DB::TFunctionItemData& item) {
    if (BuffTimerObject* timer = FinderTimer(item.FunctionType)) timer->sleep();
    events::post(events::buffUpdateState);
}
