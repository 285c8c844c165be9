#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/Singleton.h"
#include "engine/base/Value.h"

namespace engine {
class Button;
class ImageView;
class Sprite;
}  // namespace engine

// Told how far the common pictures have loaded.
class AtlasListener {
public:
    virtual ~AtlasListener() = default;
    virtual void onAtlasProgress(int percent) = 0;
};

// Keeps pictures loaded exactly as long as somebody needs them: sheets (".plist") and single images
// are counted by name. Screens hold theirs through an AtlasComponent. Also knows the pictures that
// go with codes: button styles, elements, ranges, item backgrounds.
class AtlasManager : public Singleton<AtlasManager> {
public:
    bool init();

    void addAtlas(std::string_view sheet);
    void removeAtlas(std::string_view sheet);
    void addSpriteFrame(std::string_view image);  // becomes a frame named by its path
    void removeSpriteFrame(std::string_view image);
    void clearAtlas();
    void clearSpriteFrame();
    void clearResource();  // both

    // Loads and holds what "cache_resource/resource.plist" lists.
    void preload(AtlasListener* listener);
    void load();

    void setResource(engine::ImageView* view, const std::string& frame);
    void setResource(engine::Sprite* sprite, const std::string& frame);
    // The three pictures of a button style; its label "label_value" is put in place unless kept.
    void setButtonTexture(engine::Button* button, int style, bool keepLabel);
    const char* getElementPath(int attack, int defence) const;  // 0 normal, 2 physical, 4 magical
    std::string getSkillRangePath(int type) const;
    std::string getItemBG(int kind) const;

private:
    struct Held {
        std::string name;
        int users;
    };
    std::vector<Held> sheets_, frames_;
    engine::ValueMap resources_;
    AtlasListener* listener_ = nullptr;
    int total_ = 0, loaded_ = 0;
};
