#pragma once

#include <functional>
#include <string>

#include "app/GameComponent.h"
#include "battle/Stage.h"

class ModeTimer;

// What is played on the stage: its waves, or one of the side modes. The mode under way is a part of
// the stage layer under the name "play.mode.component"; `PlayModeMaker` puts it there.
class PlayMode : public GameComponent {
public:
    void onAdd() override;
    void onRemove() override;

    virtual void start() {}
    virtual void load() {}
    virtual void end() {}

    const std::string& getBattleID() const { return battleId_; }
    void setBattleID(const std::string& id) { battleId_ = id; }
    const std::string& getBattleType() const { return battleType_; }  // "Warp", "dps", "coin" ...
    void setBattleType(const std::string& type) { battleType_ = type; }
    int getZone() const { return zone_; }
    void setZone(int zone) { zone_ = zone; }
    ModeTimer* getModeTimer() const { return timer_; }  // null but in a side mode
    void setModeTimer(ModeTimer* timer) { timer_ = timer; }
    Stage* getStage() const { return stage_; }

protected:
    void removeAllEnemyObject();
    void resetAllGameObject();

private:
    std::string battleId_, battleType_;
    int zone_ = 0;
    Stage* stage_ = nullptr;
    ModeTimer* timer_ = nullptr;
};

// Makes play modes by name; each names its maker at launch.
class PlayModeFactory {
public:
    using Maker = std::function<PlayMode*()>;
    static void add(const std::string& name, Maker maker);
    static PlayMode* create(const std::string& name);  // null for a name that nobody gave
};

// Changes the play mode when "play.mode" asks: the door closes, and a second later the new mode and
// its HUD are there. Opening the door is the new mode's part.
class PlayModeMaker : public GameComponent {
public:
    static PlayModeMaker* create() { return engine::create<PlayModeMaker>(); }
    void onAdd() override;

private:
    void initBeginStage();
    void makePlayMode(const engine::ValueMap& request);
    void closeDoor(const std::string& mode);
    void change(const engine::ValueMap& request);
    void changePlayMode(const std::string& mode, const std::string& type, const std::string& id);
    void changeHUD(const std::string& mode, const std::string& type);
};
