#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "app/Ids.h"
#include "data/BigInteger.h"
#include "engine/base/Geometry.h"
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
class GameController {
public:
    using GamePlayMode = ::GamePlayMode;
    using PlayModeType = ::PlayModeType;

    static GameController* getInstance();
    static void deleteInstance();
    GameController(const GameController&) = delete;
    GameController& operator=(const GameController&) = delete;
    virtual ~GameController() = default;

    // --- where the game is ---
    virtual GamePlayMode getGamePlayMode() const { return gamePlayMode_; }
    virtual void setGamePlayMode(GamePlayMode mode) { gamePlayMode_ = mode; }
    virtual PlayModeType getPlayModeType() const { return playModeType_; }
    virtual void setPlayModeType(PlayModeType type) { playModeType_ = type; }
    virtual int getConnectionState() const { return connectionState_; }  // see connection::
    virtual void setConnectionState(int state) { connectionState_ = state; }
    virtual SceneType getSceneType() const { return sceneType_; }
    virtual void setSceneType(SceneType type) { sceneType_ = type; }
    virtual GameObject* getSelectedGameObject() const { return selectedGameObject_; }
    virtual void setSelectedGameObject(GameObject* object) { selectedGameObject_ = object; }
    virtual BattleGround* getStageLayer() const { return stageLayer_; }
    virtual void setStageLayer(BattleGround* layer) { stageLayer_ = layer; }
    virtual engine::Layer* getHud() const { return hud_; }
    virtual void setHud(engine::Layer* hud) { hud_ = hud; }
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
    float getSpeedRate() const {
        if (playModeType_ == PlayModeType::Boss || playModeType_ == PlayModeType::Daily)
            return 2.0f;
        if (gamePlayMode_ == GamePlayMode::Tutorial) return 2.0f;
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

    // --- currencies (app/Currencies.cpp) ---
    const BigInteger& getCoin() const { return coin_; }
    const BigInteger& getPlayCoin() const { return playCoin_; }  // gained since the last report
    void setCoin(const BigInteger& value);
    void addCoin(const BigInteger& amount);
    void addPlainCoin(const BigInteger& amount);  // not gained in play
    void subCoin(const BigInteger& amount);
    void resetCoin();
    void loadCoin();
    void saveCoin();

    int getCash() const { return cash_; }  // rubies
    void setCash(int value);
    void addCash(int amount, int logReason);
    void subCash(int amount);
    void loadCash();
    void saveCash();

    int getDungeonKey() const { return dungeonKey_; }
    int getPlayDungeonKey() const { return playDungeonKey_; }
    void setDungeonKey(int value);
    void addDungeonKey(int amount);
    void subDungeonKey(int amount);
    void resetDungeonKey();
    void loadDungeonKey();
    void saveDungeonKey();

    int getBuildStone() const { return buildStone_; }
    int getPlayBuildStone() const { return playBuildStone_; }
    void setBuildStone(int value);
    void addBuildStone(int amount);
    void subBuildStone(int amount);
    void resetBuildStone();
    void loadBuildStone() {}
    void saveBuildStone();

    // What was gained in play leaves with a report. Until the server has taken it, it stays saved
    // with the player; refused, it counts for the next report.
    struct PlayGains {
        BigInteger coin;
        int key = 0;
    };
    // The balances as the server knows them: what it has yet to hear of comes on top.
    void setServerCoin(const BigInteger& value) { coin_ = value + playCoin_; }
    void setServerDungeonKey(int value);
    PlayGains takePlayGains(bool withKeys);
    PlayGains takePlayCoin(const BigInteger& most);  // what an earlier report already told
    void settlePlayGains(const PlayGains& gains, bool wasTaken);

    // The same by property id; other ids do nothing, or give 0.
    void setProperty(int id, int value);
    void setProperty(int id, const BigInteger& value);
    void setProperty(int id, const std::string& text);
    void addProperty(int id, int amount, int logReason);
    void addProperty(int id, const BigInteger& amount, int logReason);
    void addProperty(int id, const std::string& text, int logReason);
    void subProperty(int id, int amount);
    void subProperty(int id, const BigInteger& amount);
    void resetProperty(int id);
    void loadProperty(int id);
    void saveProperty(int id);
    int getPropertyToInt(int id) const;
    BigInteger getPropertyToBigInt(int id) const;
    static std::string getPropertyIcon(int id, bool itemStyle);

private:
    GameController() = default;
    bool init();

    static GameController* instance_;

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
    BattleGround* stageLayer_ = nullptr;
    engine::Layer* hud_ = nullptr;
    bool playPrologue_ = false;
    int regionIndex_ = 0;
    int64_t maintenanceTime_ = 0;
    std::function<void()> loadCallback_;
    std::map<int, engine::ValueMap> stageList_;

    BigInteger coin_, playCoin_;
    int cash_ = 0;
    int dungeonKey_ = 0, playDungeonKey_ = 0;
    PlayGains reported_;  // on their way to the server
    int buildStone_ = 0, playBuildStone_ = 0;
};

// The four balances at one moment.
struct UserStatus {
    BigInteger coin;
    int buildStone = 0;
    int cash = 0;
    int dungeonKey = 0;

    static UserStatus getAllProperty();
};
