#pragma once

#include <functional>

#include "app/GameComponent.h"

// Fills the pools when the battle's stage is built: one object for each hero, and as many taps,
// numbers and monsters as a fight can need. Nobody is made later. The stage layer adds it before
// its play modes, whose monsters it makes when "object.pooling" asks.
//
// Rooms above the battle bring their classes (`GameObjectFactory`); a kind that nobody has brought
// has no pool.
class GameObjectPoolMaker : public GameComponent {
public:
    static GameObjectPoolMaker* create() { return engine::create<GameObjectPoolMaker>(); }
    // What a room above the battle makes besides, for each new stage.
    static void addFiller(std::function<void()> fill);

    void onAdd() override;
    // Also for heroes that have one: they read their rows anew.
    void makeHeroes();

private:
    void makeCommonObjects();
    void makeObjectPooling();
};
