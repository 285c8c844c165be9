#pragma once

#include <mutex>
#include <string>

#include "data/BigInteger.h"
#include "data/Singleton.h"

// How far the player has come through the stages, and what the play section under way has to
// report.
//
// Stage, zone and last stage (the furthest of this zone) live in memory and in the score table; the
// section's values live in the device's settings, so that the next start can report a play that was
// cut short. The tables' worker makes it, the main thread uses it.
class PlayDataManager : public Singleton<PlayDataManager> {
public:
    static constexpr int kLastZone = 300;
    virtual ~PlayDataManager() = default;

    virtual int getPlayModeResult() const { return playModeResult_; }  // 1 cleared, 0 failed
    virtual void setPlayModeResult(int result) { playModeResult_ = result; }
    virtual int getBossClearTime() const { return bossClearTime_; }
    virtual void setBossClearTime(int time) { bossClearTime_ = time; }
    virtual bool getPlayStillCut() const { return playStillCut_; }
    virtual void setPlayStillCut(bool plays) { playStillCut_ = plays; }

    // --- progress: stage 1 to 100, zone 1 to 300, last stage 1 to 99 ---
    int getCurrentStage() const;
    void setCurrentStage(int stage);  // saves
    void resetCurrentStage();
    void incCurrentStage();
    int getCurrentZone() const;
    void setCurrentZone(int zone);
    void resetCurrentZone() { setCurrentZone(1); }
    void incCurrentZone();
    int getLastStage() const;
    void setLastStage(int stage);
    void checkLastStage();  // raises it to the current stage and tells so
    int getCurrentZoneID() const;
    void setCurrentZoneID(int id);
    void saveStage();
    void saveZone();
    void saveLastStage();
    void loadStage();
    void loadZone();

    // --- the play section ---
    int getStagePlayID() const;  // 0 = none is open
    void setStagePlayID(int id);
    void setEndPlay() { setStagePlayID(0); }
    int getBeginStage() const;
    void setBeginStage(int stage);
    void resetBeginStage() { setBeginStage(1); }
    int getRecentZoneNum() const;
    void setRecentZoneNum(int zone);
    void resetRecentZoneNum() { setRecentZoneNum(1); }
    int getRecentStageNum() const;
    void setRecentStageNum(int stage);
    void resetRecentStageNum() { setRecentStageNum(1); }
    BigInteger getMaxDamage() const;
    void setMaxDamage(const BigInteger& damage);
    void resetMaxDamage() { setMaxDamage(0); }

    // Kills by the class type of what fell.
    int getMonsterScore(unsigned classType) const;
    void addMonsterScore(unsigned classType, int count = 1);
    void resetMonsterScore();
    void reset() { resetMonsterScore(); }
    int getBossModeMonsterScore(unsigned classType) const;
    void addBossModeMonsterScore(unsigned classType, int count = 1);
    void resetBossModeMonsterScore();

private:
    friend Singleton;
    PlayDataManager() = default;
    void onMade();

    mutable std::mutex lock_;  // around each value, never around another call
    int stage_ = 1, zone_ = 1, lastStage_ = 0, zoneId_ = 0;
    int playModeResult_ = 0, bossClearTime_ = 0;
    bool playStillCut_ = false;
};
