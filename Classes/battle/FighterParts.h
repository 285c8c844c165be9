#pragma once

#include <functional>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

class Buff;
class GameObject;

// The icons of a fighter's buffs, over him.
class IBuffFrame {
public:
    virtual ~IBuffFrame() = default;
    virtual void setPosition(engine::Vec2 position) = 0;
    virtual void setVisible(bool visible) = 0;
    virtual void addBuff(Buff* buff) = 0;
    virtual void removeBuff(Buff* buff) = 0;
    virtual void updateLayout() = 0;
};

// Parts of fighters that rooms above the battle bring at launch, such as a hero's
// "BuffFrameComponent" (an IBuffFrame). A fight goes on without those that nobody brings.
namespace fighterParts {

void bring(std::string_view name, std::function<engine::Component*()> make);
// Makes it and adds it under its name; null when nobody brings it.
engine::Component* add(GameObject& fighter, std::string_view name);

}  // namespace fighterParts
