#pragma once

#include "modes/pages/DungeonContentContainer.h"
#include "tables/BossModeData.h"

// The lairs: one master a doorway, with up to nine ranks. The highest that the heroes can dare
// shows first, or the one that he comes back from. A won battle costs keys; who has won in half the
// time may have it done at once, also ten times.
class DungeonContentBoss : public DungeonContentContainer {
public:
    static DungeonContentBoss* create() { return engine::create<DungeonContentBoss>(); }
    bool init() override;

protected:
    void fill() override;

private:
    using Ranks = std::vector<DB::TBossBattleData>;  // the easiest first
    void load(const Ranks& all);
    void choose(int lair);
    const DB::TBossBattleData* rank(int number) const;  // of the chosen lair
    void show(const DB::TBossBattleData& rank);
    void showMaster(const std::string& motion);
    void showSteps();
    void showWays();
    struct Step {
        const char* button;
        int by;
        engine::Skeleton* light = nullptr;  // the button's
    };
    void setStep(const Step& step, const std::string& end);    // why there is none; "" = there is
    std::string needs(const DB::TBossBattleData& rank) const;  // the level that lacks; "" = none
    std::string lacks(int times) const;                        // the level or keys
    void enter();
    void finishAtOnce();

    ContentSelector doors_;
    Step less_{"btn_minus", -1}, more_{"btn_plus", 1};
    std::vector<Ranks> lairs_;
    const Ranks* ranks_ = nullptr;               // of the chosen one
    const DB::TBossBattleData* rank_ = nullptr;  // the chosen one; null without content
    int heroLevel_ = 0, times_ = 1;
    int left_ = 0;  // the rank from whose battle he comes back; 0 = from none
};
