#pragma once

#include <string_view>

#include "app/GameComponent.h"

class HeroObject;

// How a hero comes onto the ground, alive or as a tombstone, and what his table hears of it. A
// party may be placed while its heroes still load: who is called too early comes when he is ready.
class HeroSpawn : public GameComponent {
public:
    static HeroSpawn* create() { return engine::create<HeroSpawn>(); }
    void onAdd() override;

    void ready();
    void spawn(std::string_view how);  // "spawn" or "tomb"; of two early calls the last one counts
    void death();
    void regen();

private:
    void spawnAlive();
    void setStageSpawn();
    void spawnTomb();
    void report(unsigned activeType);

    HeroObject* hero_ = nullptr;  // the owner
    bool ready_ = false;
    std::string pending_;
};
