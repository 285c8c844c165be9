#pragma once

#include <functional>
#include <vector>

#include "app/GameComponent.h"
#include "data/Records.h"

class GameObject;

// Keeps the waves in step with the server and with what is stored: it counts stages and zones on,
// begins and ends the section of stages that one report covers, and knows which stage still holds
// a key. `StageMode` leads it; each operation calls `done` when the next step may come.
class AutomationStage : public GameComponent {
public:
    using Done = std::function<void()>;

    static AutomationStage* create() { return engine::create<AutomationStage>(); }
    void onAdd() override;

    void startStage(Done done);  // the section to go on with, or a new one
    void clearStage(Done done);  // the next stage, and at its end the next section
    void clearZone(Done done);   // the zone's gift, and the next zone
    void restart(Done done);     // from stage 1; only in the stage mode
    void gotoLastStage(Done done);
    void restartThisStage(Done done);
    void beginStagePlay(Done done);
    void endStagePlay(Done done, int result);  // and begins the next

private:
    enum Result { Abandoned = 0, Cleared = 1 };
    void zoneClearEndPlay(Done done);
    void tellNewStage();
    void dropDungeonKey(GameObject* fallen);

    std::vector<DB::TStagePlayData> sections_;  // their keys are counted down here
    bool beginPending_ = false;
    std::vector<Done> waiting_;  // for the begin under way
};
