#pragma once

#include <functional>
#include <vector>

#include "app/GameComponent.h"
#include "tables/StageModeData.h"

class GameObject;
class PlayMode;

// Brings the monsters of each stage and notices when the last one has fallen: then the stage is
// clear, or, after the master of stage 100, the zone. Monsters come from the pools with the
// strength that the stage's rows say.
class AutomationMonster : public GameComponent {
public:
    using Done = std::function<void()>;

    static AutomationMonster* create() { return engine::create<AutomationMonster>(); }
    void onAdd() override;
    void onRemove() override;
    void setPlayMode(PlayMode* mode) { mode_ = mode; }

    void clearStage(Done done);  // the next stage's monsters, after a walk
    void clearZone(Done done);   // the first ones of a zone
    void restart(Done done);     // this stage's again
    // Everyone back to the pools; what was loaded for this stage comes no more.
    void clearMonsters();
    // The master has fallen and the zone is won, though nothing tells so yet.
    bool isZoneWon() const { return clearScheduled_ && stageOfClear_ >= kBossStage; }

private:
    static constexpr int kBossStage = 100;
    struct Kind {
        DB::StageModeData::Mob row;
        const char* pool;
    };
    void loadCache();
    void loadMonsters();
    void load(Kind kind, int generation);
    void prepare(const engine::ValueMap& row, const char* pool);
    void loadingComplete();
    void spwanMonster();
    void clearCheck(GameObject* fallen);
    void sendClearStage();

    PlayMode* mode_ = nullptr;
    int loads_ = 0;       // answers that are still awaited
    int generation_ = 0;  // of the load under way: answers to earlier ones come too late
    std::vector<GameObject*> monsters_;  // of this stage, the pools'
    int normals_ = 0, elites_ = 0, bosses_ = 0;
    bool spawned_ = false;
    bool clearScheduled_ = false;
    int stageOfClear_ = 0;
    engine::Weak<engine::Node> banner_;  // that announces the master
};
