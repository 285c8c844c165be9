#pragma once

#include <vector>

#include "app/GameComponent.h"
#include "battle/FighterParts.h"
#include "battle/GameObject.h"

// Lays the icons of buffs out in rows, on the node that it is a part of. Buffs find it under the
// name "BuffFrameComponent".
class BuffFrameComponent : public GameComponent, public IBuffFrame {
public:
    void setPosition(engine::Vec2 position) override {
        origin_ = position;
    }  // from the next icon on
    void setVisible(bool visible) override;
    void addBuff(Buff* buff) override;
    void removeBuff(Buff* buff) override;  // it leaves its parent itself
    void updateLayout() override;

protected:
    virtual engine::Vec2 placeOf(int column, int row, engine::Size cell) const = 0;
    BuffFrameComponent(const char* cellPicture, int columns, float scale)
        : cellPicture_(cellPicture), columns_(columns), scale_(scale) {}

    engine::Vec2 origin_;

private:
    const char* const cellPicture_;
    const int columns_;
    const float scale_;
    bool visible_ = true;
    std::vector<Buff*> buffs_;  // children of the owner
};

// Over a hero: three in a row, growing upwards; small, for he stands before others' faces.
class ObjectBuffFrameComponent : public BuffFrameComponent {
public:
    ObjectBuffFrameComponent();
    static ObjectBuffFrameComponent* create() { return engine::create<ObjectBuffFrameComponent>(); }

private:
    engine::Vec2 placeOf(int column, int row, engine::Size cell) const override;
};

// Of the party's own buffs, on the stage: six in a row, growing downwards.
class StageBuffFrameComponent : public BuffFrameComponent {
public:
    StageBuffFrameComponent();
    static StageBuffFrameComponent* create() { return engine::create<StageBuffFrameComponent>(); }

private:
    engine::Vec2 placeOf(int column, int row, engine::Size cell) const override;
};

// Carries the buffs that belong to the whole party. Nobody ever aims at it. It is found by its id
// like a hero.
class SystemObject : public GameObject {
public:
    static constexpr int kID = 1;
    bool init() override;
};
