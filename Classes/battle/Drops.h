#pragma once

#include "app/GameComponent.h"
#include "battle/ItemObject.h"

class GameObject;

// What falls when a monster dies: coins that fly to the player's purse, keys that jump out and
// fade.

class CoinObject : public ItemObject {
public:
    using ItemObject::init;
    bool init() override;
    void spawn() override;  // bounces, then flies
    void pour();            // falls from the sky instead

private:
    void onBounced() override { moveAction(); }
    void moveAction();
};

class DungeonKeyObject : public ItemObject {
public:
    using ItemObject::init;
    bool init() override;
    void spawn() override;
    void reset() override;  // fades first
};

// A glowing key that bounces. No monster drops it yet.
class GemObject : public ItemObject {
public:
    using ItemObject::init;
    bool init() override;
    void spawn() override;
};

// Parts of the stage that show the drops, named like their classes.
class CoinSpawner : public GameComponent {
public:
    static CoinSpawner* create() { return engine::create<CoinSpawner>(); }
    void onAdd() override;
};
class DungeonKeySpawner : public GameComponent {
public:
    static DungeonKeySpawner* create() { return engine::create<DungeonKeySpawner>(); }
    void onAdd() override;
};

// A part of each monster: when it dies, its coins are the player's. The side dungeons pay in their
// own way.
class DropItemComponent : public engine::Component {
public:
    static DropItemComponent* create() { return engine::create<DropItemComponent>(); }
    bool serialize(void* monster) override;  // the GameObject that dies
    void dropCoin(GameObject& monster);
};

// Keeps the name "ItemMaker" on the stage; goods are granted elsewhere (`ItemFactory`).
class ItemMaker : public GameComponent {
public:
    static ItemMaker* create() { return engine::create<ItemMaker>(); }
};
