#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "battle/Stage.h"
#include "engine/draw/Sprite.h"

// The picture of something that a beaten monster drops. What it stands for is the player's before
// it shows, so nothing is collected from it: it pops out, plays one short action and goes back to
// its pool.
class ItemObject : public engine::Node {
public:
    using Node::init;
    void onExit() override;

    bool isInPlay() const { return inPlay_; }
    virtual void spawn() = 0;  // where it was put
    virtual void reset();      // out of play, off the ground

protected:
    bool init(const char* picture);  // joins the stage
    void start() { inPlay_ = true; }
    void dropFadeOutAction();  // one high arc to either side, then `reset`
    void bounceAction();       // smaller and smaller jumps to one side, then `onBounced`
    virtual void onBounced() { reset(); }
    static float eitherSide();  // 1 or -1

    engine::Sprite* image_ = nullptr;  // a child

private:
    bool inPlay_ = false;
};

// Makes drops by the names of their classes: "CoinObject", "DungeonKeyObject". Null for others.
class ItemObjectFactory {
public:
    static ItemObject* create(std::string_view name);
};

// The pool of drops, filled with the stage; it never grows during a fight.
class ItemObjectCache : public StagePart<ItemObjectCache> {
public:
    ItemObject* make(const std::string& name);
    void initalize() { pools_.clear(); }
    // The first one that is out of play; null when all are in the air.
    ItemObject* getCacheObject(std::string_view name) const;

private:
    std::map<std::string, std::vector<ItemObject*>, std::less<>> pools_;  // the stage's
};
