#pragma once

#include <functional>
#include <map>
#include <string>

#include "data/Singleton.h"
#include "engine/scene/Node.h"

class JsonValue;

namespace Torvo {

// The one way in which screens load their layout files. It names the game's own widgets to the
// engine's loader: every button of a layout is a BasicButton.
class LightCSLoader : public Singleton<LightCSLoader> {
public:
    // Null for anything but a ".csb" file, and for a missing or damaged one. Its texts are in the
    // font of the player's language.
    engine::Node* createNode(const std::string& file);

    // A single node from a JSON object: "node", "sprite", "subgraph", or the type of a widget. Null
    // for other types. What the object doesn't call visible is hidden.
    engine::Node* createNode(const std::string& type, const JsonValue& object) const;

private:
    friend Singleton;
    using Builder = engine::Node* (*)(const JsonValue& object);

    LightCSLoader();
    void init();
    static void initNode(engine::Node* node, const JsonValue& object);
    static engine::Node* loadSimpleNode(const JsonValue& object);
    static engine::Node* loadSprite(const JsonValue& object);
    static engine::Node* loadSubGraph(const JsonValue& object);
    static engine::Node* loadWidget(const JsonValue& object);

    std::map<std::string, Builder, std::less<>> builders_;
};

}  // namespace Torvo
