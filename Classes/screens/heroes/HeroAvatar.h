#pragma once

#include <string>

#include "engine/scene/Node.h"

namespace DB {
struct THeroData;
}
namespace engine {
class Skeleton;
}

// A hero as he stands there, in his clothes and with the best weapon that the player has for him.
// He stands on the node's position.
class HeroAvatar : public engine::Node {
public:
    static HeroAvatar* create(int heroId, float scale) {
        return engine::create<HeroAvatar>(heroId, scale);
    }
    using Node::init;
    bool init(int heroId, float scale);

    void setSkin(const std::string& skin);  // to see him in other clothes

private:
    void setWeaponItem(int heroId);
    engine::Skeleton* figure_ = nullptr;  // none when its files are missing
};
