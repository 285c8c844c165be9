#pragma once

#include "debug/DebugLayer.h"

// Tools for what the heroes wear.

// The artifacts, to be added and raised.
class DebugArtifact : public DebugLayer {
public:
    bool init() override { return load("debug_artifact", "Artifact Item Manager"); }

protected:
    void fill() override;
};

// Weapons, by the hero who carries them. A hero can be picked; what follows is yet to come.
class DebugWeapon : public DebugLayer {
public:
    bool init() override { return load("debug_weapon", "Hero Weapon Manager"); }
    void updateItemCell(int weapon);  // shows its row

protected:
    void fill() override;

private:
    int hero_ = 0;  // the picked one
};

// A market for things, which has no wares yet.
class DebugItemMarket : public DebugLayer {
public:
    bool init() override { return load("debug_item_market", "Item Market Manager"); }

protected:
    void fill() override;

private:
    int slots_ = 30;
};
