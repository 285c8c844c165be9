#pragma once

#include <functional>
#include <vector>

#include "app/GameComponent.h"

class HeroObject;
namespace DB {
struct THeroData;
}

// Keeps the player's party on the ground: brings the formation in, lets it walk between the stages,
// raises the fallen, and gives the zone up when nobody stands any more. A changed formation counts
// from the next stage on.
class AutomationHero : public GameComponent {
public:
    using Done = std::function<void()>;

    static AutomationHero* create() { return engine::create<AutomationHero>(); }
    void onAdd() override;

    void clearStage(Done done);
    void clearZone(Done done);
    void restart(Done done);
    void restartThisStage(Done done);
    void gotoLastStage(Done done);

    void spawnHeroes();
    void deployHeroes();  // takes everyone off and brings the formation in

private:
    void spawnHero(const DB::THeroData& row);
    void regenHero();
    void resetHero();
    void updateHero();
    std::vector<HeroObject*> getSpawnHeroes() const;
    void tellAll(const char* state) const;
    bool isAnyoneStanding() const;
    void onDeath();

    bool restartPending_ = false;  // the defeat is told, and nobody has risen since
    bool formationChanged_ = false;
};
