#pragma once

#include <functional>
#include <string>

#include "app/GameComponent.h"
#include "battle/Stage.h"

class HUD;
class ModeTimer;
class SceneBackground;

// Moves the scene's door, with its sound: "teleport_open" and "teleport_close" on the road, "open"
// and "close" before a side mode.
void moveDoor(const std::string& animation);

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
    // The countdown of its fight, a new one for each; null = it has none.
    virtual ModeTimer* createModeTimer() { return nullptr; }
    Stage* getStage() const { return stage_; }

protected:
    void removeAllEnemyObject();
    void resetAllGameObject();
    static SceneBackground* background();  // null on the way out of the scene
    // Its music from now on, also when "start.bgm" asks for it again.
    void playMusic(const std::string& name);

private:
    std::string battleId_, battleType_;
    std::string music_;
    int zone_ = 0;
    Stage* stage_ = nullptr;
};

// Makes play modes by name; each names its maker at launch.
class PlayModeFactory {
public:
    using Maker = std::function<PlayMode*()>;
    static void add(const std::string& name, Maker maker);
    static PlayMode* create(const std::string& name);  // null for a name that nobody gave
};

// Changes the play mode when "play.mode" asks: the door closes, and a second later the new mode and
// its HUD are there. Opening the door is the new mode's part. When one of them can't be made, the
// door opens again and all stays as it was.
class PlayModeMaker : public GameComponent {
public:
    static PlayModeMaker* create() { return engine::create<PlayModeMaker>(); }
    void onAdd() override;

private:
    void initBeginStage();
    void makePlayMode(const engine::ValueMap& request);
    void closeDoor(const std::string& mode);
    void change(const engine::ValueMap& request);
    void openDoorAgain(const std::string& mode);
    void changePlayMode(PlayMode* mode);
    void changeHUD(HUD* hud);
};
