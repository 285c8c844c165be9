#pragma once

#include "app/GameComponent.h"

class GameObject;
class HeroObject;

// Remembers that a hero has grown, and lets him shine for it when the fight gives room: once,
// however many levels it were.
class HeroLevel : public GameComponent {
public:
    static HeroLevel* create() { return engine::create<HeroLevel>(); }
    void onAdd() override;

private:
    void checkTarget(const GameObject* grown);
    void setLevelup();

    HeroObject* hero_ = nullptr;  // the owner
    bool pending_ = false;
};
