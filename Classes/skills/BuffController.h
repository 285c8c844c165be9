#pragma once

#include <array>

#include "battle/Stage.h"
#include "engine/base/Object.h"
#include "engine/scene/Events.h"

class ObjectTimer;
namespace DB {
struct TFunctionItemData;
}

// Counts down one of the player's three timed buffs: 1 double speed, 2 automatic taps, 3 automatic
// skills (without an end). It can be switched off and keeps its seconds for later.
//
// The game's state and the server hold the seconds and the switch; they hear of each start and
// stop, the game's state each second. Real seconds count, while the party fights its way along the
// road. The server counts on by itself. So the buff is off there in side modes, after ten seconds
// behind a popup, and whenever many walks have put it half a minute ahead, until both say the same.
class BuffTimerObject : public engine::Node {
public:
    static BuffTimerObject* create(int id) { return engine::create<BuffTimerObject>(id); }
    using Node::init;
    bool init(int id);
    void onExit() override;

    bool getActive() const { return active_; }
    void setActive(bool on) { active_ = on; }
    float getTime() const;           // seconds left
    std::string getStrTime() const;  // its largest unit: "4d", "99h", "59m", "59s", or nothing
    void loadBuffData();             // as the game's state has it
    void start();
    void sleep();    // stopped and saved
    void end();      // switched off
    void reverse();  // the player's switch
    // Off at the server until he is back, who may find the game ended by then.
    void putAway();

private:
    bool isEndless() const;
    void stop();
    void update();
    void save();
    void updateBuffMessage() const;
    void keepInStep();

    int id_ = 0;
    bool active_ = false;
    float time_ = 0;
    float ahead_ = 0;               // seconds that the server has counted, and the party hasn't had
    float rests_ = 0;               // seconds since it counted
    bool isHeld_ = false;           // it is off there only for that
    ObjectTimer* timer_ = nullptr;  // a child
};

// The three timers of the stage: they run while its waves are played, and sleep in the side modes
// and while time is added to them.
class BuffController : public StagePart<BuffController> {
public:
    ~BuffController() override;
    void init();

    BuffTimerObject* FinderTimer(int id) const;  // null for others, and without a stage
    void startBuff(int id);
    void allLoadBuff();
    void allSleepBuff();
    void allStartBuff();
    void allStopBuff();
    // Before an item adds its seconds: what is left is stored first.
    void addTimeBuff(const DB::TFunctionItemData& item);

private:
    std::array<BuffTimerObject*, 3> timers_{};  // children of the stage
    std::vector<engine::Ref<engine::EventListener>> listeners_;
};
