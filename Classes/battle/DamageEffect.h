#pragma once

#include "battle/GameObject.h"

namespace engine {
class Skeleton;
}

// The flash where a blow lands. Each damage number has one.
class DamageEffect : public GameObject {
public:
    enum class Look { Red, Yellow, Critical };

    bool init() override;
    void onEnter() override;  // builds its pictures
    void setLook(Look look) { look_ = look; }
    void spawn(std::string_view = {}) override;
    void reset() override;

private:
    engine::Node* shown() const;
    engine::Vec2 restPosition() const;  // the middle of its number

    Look look_ = Look::Red;
    engine::Node* flashes_[2] = {};  // children, by Look
    engine::Skeleton* critical_ = nullptr;
};
