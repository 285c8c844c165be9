#pragma once

#include <string>
#include <vector>

#include "app/GameComponent.h"

// Holds the pictures of the screen that it is attached to, each once, and lets them go with it.
class AtlasComponent : public GameComponent {
public:
    static AtlasComponent* create() { return engine::create<AtlasComponent>(); }
    // Finds the node's own one, or adds it.
    static AtlasComponent* of(engine::Node* node);

    void addAtlas(const std::string& sheet);
    void addSpriteCache(const std::string& image);
    void removeSpriteCache(const std::string& image);
    void clear();
    // "res/dev/ui/item/normal/img/x.png" lies as "res/local/sprite/item/normal/img/x.png".
    std::string getLocalItemSprite(const std::string& path) const;

    void onRemove() override;

private:
    std::vector<std::string> sheets_, frames_;
};
