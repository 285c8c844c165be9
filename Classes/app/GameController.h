#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "app/Ids.h"
#include "data/BigInteger.h"
#include "data/Singleton.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/base/Value.h"

class GameObject;
class BattleGround;
namespace engine {
class Layer;
}

// The state of the running game: where it is, whether the battle runs and how fast, and what the
// player owns. Almost every part reads or writes it.
//
// Pauses are counted: who calls `pause` calls `resume` once. Each change of a currency is stored
// and announced; the server's balances are set without either. Main thread only.
class GameController : public Singleton<GameController> {
public:
    using GamePlayMode = ::GamePlayMode;
    using PlayModeType = ::PlayModeType;

    virtual ~GameController() = default;

    // --- where the game is ---
    virtual GamePlayMode getGamePlayMode() const { return gamePlayMode_; }
    virtual void setGamePlayMode(GamePlayMode mode) { gamePlayMode_ = mode; }
    virtual PlayModeType getPlayModeType() const { return playModeType_; }
    virtual void setPlayModeType(PlayModeType type) { playModeType_ = type; }
    bool isOnRoad() const { return playModeType_ == PlayModeType::Stage; }
    // In a timed fight with masters: the lairs, and the dungeon of the day.
    bool isInLair() const {
        return playModeType_ == PlayModeType::Boss || playModeType_ == PlayModeType::Daily;
    }
    virtual int getConnectionState() const { return connectionState_; }  // see connection::
    virtual void setConnectionState(int state) { connectionState_ = state; }
    virtual SceneType getSceneType() const { return sceneType_; }
    virtual void setSceneType(SceneType type) { sceneType_ = type; }
    virtual GameObject* getSelectedGameObject() const { return selectedGameObject_; }
    virtual void setSelectedGameObject(GameObject* object) { selectedGameObject_ = object; }
    // Both are null as soon as their scene has gone.
    virtual BattleGround* getStageLayer() const { return stageLayer_.get(); }
    virtual void setStageLayer(BattleGround* layer);
    virtual engine::Layer* getHud() const { return hud_.get(); }
    virtual void setHud(engine::Layer* hud);
    virtual bool getPlayPrologue() const { return playPrologue_; }
    virtual void setPlayPrologue(bool play) { playPrologue_ = play; }
    virtual int getRegionIndex() const { return regionIndex_; }
    virtual void setRegionIndex(int index) { regionIndex_ = index; }
    virtual int64_t getMaintainanceTime() const { return maintenanceTime_; }  // epoch seconds
    virtual void setMaintainanceTime(int64_t time) { maintenanceTime_ = time; }

    // --- whether the battle runs ---
    void pause();
    void resume();
    void resetPlayState();
    bool isPlaying() const { return flags_ & game_flag::kPlaying; }
    int getPauseCount() const { return pauseCount_; }
    // Set once, right before the application ends; from then on nothing is tidied up or stored any
    // more.
    void setClosing() { flags_ |= game_flag::kClosing; }
    bool isClosing() const { return flags_ & game_flag::kClosing; }
    // Pauses, marks the end and ends the application at the next frame.
    void closeApplication();

    // --- speed and the three function buffs ---
    // Lairs and lessons are fast, whoever has bought double speed or not.
    bool isFastAnyway() const { return isInLair() || gamePlayMode_ == GamePlayMode::Tutorial; }
    float getSpeedRate() const {
        if (isFastAnyway()) return 2.0f;
        return buffState_ ? speedRate_ : 1.0f;
    }
    void setSpeedRate(float rate);
    bool getBuffState() const { return buffState_; }
    void setBuffState(bool on);
    void initBuff();
    int getBuffTime(int type) const;  // seconds left
    void setBuffTime(int type, int seconds);
    bool getBuffOnOff(int type) const;
    void setBuffOnOff(int type, int state);
    // {"FunctionType", "LimitTime", "FunctionState"} as the server tells it; what is missing
    // changes nothing.
    void setBuff(const engine::ValueMap& buff);
    void saveBuff(int type);

    // --- small state ---
    // Where collected goods fly to.
    engine::Vec2 coinTarget;
    int getBattleType() const { return battleType_; }
    void setBattleType(int type) { battleType_ = type; }
    bool isStageMonster() const;
    int getChallengeCount() const;
    void addChallengeCount(int n);
    void resetChallenge();
    std::string getCurrentMode() const;
    void setCurrentMode(const std::string& mode);
    void flushUserDefault();
    void loadAllGameData();
    void saveAllGameData() {}
    void loadGameMoneyData() {}
    void loadStageList() { stageList_.clear(); }

    // --- currencies (app/Currencies.cpp), by property id ---
    // Other ids do nothing, or give 0. Set is what the server has booked; what it has yet to book
    // (app/Ledger.h) comes on top.
    void setProperty(int id, const BigInteger& value);
    void addProperty(int id, const BigInteger& amount, int logReason);
    void subProperty(int id, const BigInteger& amount);
    // A play begins. What was earned before it and is in no report yet stays for the next one.
    void resetProperty(int) {}
    void loadProperty(int id) {
        if (id == property::kRuby) loadCash();
    }
    void saveProperty(int id);
    int getPropertyToInt(int id) const;
    BigInteger getPropertyToBigInt(int id) const;
    static std::string getPropertyIcon(int id, bool itemStyle);

    // The same by name.
    const BigInteger& getCoin() const { return balance(property::kCoin); }
    const BigInteger& getPlayCoin() const;  // earned since the last report
    void setCoin(const BigInteger& value) { setProperty(property::kCoin, value); }
    void addCoin(const BigInteger& amount) { addProperty(property::kCoin, amount, 0); }
    void addPlainCoin(const BigInteger& amount);  // the server has booked them already
    void subCoin(const BigInteger& amount) { subProperty(property::kCoin, amount); }

    int getCash() const { return balance(property::kRuby).to_number(); }  // rubies
    void setCash(int value) { setProperty(property::kRuby, value); }
    void addCash(int amount, int logReason) { addProperty(property::kRuby, amount, logReason); }
    void subCash(int amount) { subProperty(property::kRuby, amount); }
    void subPlainCash(int amount);  // the server has booked it already
    void loadCash();

    int getDungeonKey() const { return balance(property::kDungeonKey).to_number(); }
    int getPlayDungeonKey() const;
    void setDungeonKey(int value) { setProperty(property::kDungeonKey, value); }
    void addDungeonKey(int amount) { addProperty(property::kDungeonKey, amount, 0); }
    void subDungeonKey(int amount) { subProperty(property::kDungeonKey, amount); }

    int getBuildStone() const { return balance(property::kBuildStone).to_number(); }
    void setBuildStone(int value) { setProperty(property::kBuildStone, value); }
    void addBuildStone(int amount) { addProperty(property::kBuildStone, amount, 0); }
    void subBuildStone(int amount) { subProperty(property::kBuildStone, amount); }

private:
    friend Singleton;
    GameController() = default;
    void onMade();
    const BigInteger& balance(int id) const;
    void refresh(int id);

    uint64_t flags_ = 0;
    GamePlayMode gamePlayMode_ = GamePlayMode::Normal;
    PlayModeType playModeType_ = PlayModeType::None;
    int pauseCount_ = 0;
    int battleType_ = 0;
    bool buffState_ = true;
    float speedRate_ = 1.0f;
    struct Buff {
        int limitTime = 0;
        int state = 0;
    };
    std::map<int, Buff> buffs_;
    int connectionState_ = 0;
    SceneType sceneType_ = SceneType::Login;
    GameObject* selectedGameObject_ = nullptr;
    engine::Weak<BattleGround> stageLayer_;
    engine::Weak<engine::Layer> hud_;
    bool playPrologue_ = false;
    int regionIndex_ = 0;
    int64_t maintenanceTime_ = 0;
    std::function<void()> loadCallback_;
    std::map<int, engine::ValueMap> stageList_;

    BigInteger balances_[4];  // as the ledger has them; from coins on, by property id
};

// The four balances at one moment.
struct UserStatus {
    BigInteger coin;
    int buildStone = 0;
    int cash = 0;
    int dungeonKey = 0;

    static UserStatus getAllProperty();
};
