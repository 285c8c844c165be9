/*
 * Builds engine nodes in two ways: whole layout files through engine::layout, and single nodes
 * from JSON objects. For JSON, a table maps a type name to a builder, which makes the node, fills
 * in its picture or text and passes it to initNode() for the shared properties. Both ways take
 * their widgets from the same engine registry, which the constructor changes, so a button comes
 * out as a BasicButton in either.
 */
#include "ui/LightCSLoader.h"

#include <algorithm>

#include "app/LanguageManager.h"
#include "data/JsonReader.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/ui/Widgets.h"
#include "ui/BasicButton.h"

namespace Torvo {

namespace {

// The widgets that a JSON object may name, some by an older name, and their kinds in layouts.
const std::map<std::string, const char*, std::less<>>& widgetKinds() {
    static const std::map<std::string, const char*, std::less<>> kinds = {
        {"labelatlas", "textatlas"},  {"labelbmfont", "bitmaptext"}, {"label", "text"},
        {"layout", "panel"},          {"widget", "panel"},           {"panel", "panel"},
        {"button", "button"},         {"checkbox", "checkbox"},      {"image", "image"},
        {"textatlas", "textatlas"},   {"bitmaptext", "bitmaptext"},  {"text", "text"},
        {"loadingbar", "loadingbar"}, {"textfield", "textfield"},    {"slider", "slider"},
        {"scrollview", "scrollview"}, {"listview", "listview"},      {"pageview", "pageview"},
    };
    return kinds;
}

}  // namespace

LightCSLoader::LightCSLoader() {
    const auto makeButton = [] { return BasicButton::create(); };
    // Both names lead to the same maker, so a layout gets a BasicButton whether it says "button"
    // or "BasicButton". JSON objects reach the replacement through engine::layout::make().
    engine::layout::replaceKind("button", makeButton);
    engine::layout::registerKind("BasicButton", makeButton);
    init();
}

engine::Node* LightCSLoader::createNode(const std::string& file) {
    // The font is asked for at each call, so a layout loaded after a change of language gets the
    // new one.
    return engine::layout::createNode(file, LanguageManager::getInstance()->getFont());
}

// --- single nodes from JSON ---

void LightCSLoader::init() {
    builders_ = {{"node", loadSimpleNode}, {"sprite", loadSprite}, {"subgraph", loadSubGraph}};
    for (const auto& [name, kind] : widgetKinds()) builders_.emplace(name, loadWidget);
}

engine::Node* LightCSLoader::createNode(const std::string& type, const JsonValue& object) const {
    const auto builder = builders_.find(type);
    return builder == builders_.end() ? nullptr : builder->second(object);
}

// Skips size, position, scale, anchor, opacity and color where they equal the defaults given here,
// so a sprite without width and height keeps the size its picture gave it. Size and position count
// as pairs: width 100 without a height sets {100, 0}.
void LightCSLoader::initNode(engine::Node* node, const JsonValue& object) {
    const auto real = [&](const char* key, float otherwise) {
        return static_cast<float>(object[key].real(otherwise));
    };
    const auto byte = [&](const char* key) {
        // Clamped before the cast, which would otherwise wrap: 300 becomes 255, not 44, and -5
        // becomes 0.
        return static_cast<uint8_t>(std::clamp(object[key].integer(255), 0, 255));
    };
    const engine::Size size{real("width", 0), real("height", 0)};
    if (size != engine::Size::ZERO) node->setSize(size);
    const engine::Vec2 position{real("x", 0), real("y", 0)};
    if (position != engine::Vec2::ZERO) node->setPosition(position);
    if (const float scale = real("scaleX", 1); scale != 1) node->setScaleX(scale);
    if (const float scale = real("scaleY", 1); scale != 1) node->setScaleY(scale);
    const engine::Vec2 anchor{real("anchorPointX", 0.5f), real("anchorPointY", 0.5f)};
    if (anchor != engine::Vec2(0.5f, 0.5f)) node->setAnchor(anchor);
    if (const uint8_t opacity = byte("opacity"); opacity != 255) node->setOpacity(opacity);
    const engine::Color3 color{byte("colorR"), byte("colorG"), byte("colorB")};
    if (color != engine::Color3(255, 255, 255)) node->setColor(color);
    node->setTag(object["tag"].integer());
    if (!object["visible"].boolean()) node->setVisible(false);
}

engine::Node* LightCSLoader::loadSimpleNode(const JsonValue& object) {
    engine::Node* node = engine::Node::create();
    initNode(node, object);
    return node;
}

engine::Node* LightCSLoader::loadSprite(const JsonValue& object) {
    const std::string picture = object["fileName"].text();
    // A frame of a loaded sheet goes first; a name that the cache doesn't know is taken as a
    // picture file.
    engine::Sprite* sprite = engine::FrameCache::instance().get(picture)
                                 ? engine::Sprite::createWithFrame(picture)
                                 : engine::Sprite::create(picture);
    initNode(sprite, object);
    sprite->setFlippedX(object["flipX"].boolean());
    sprite->setFlippedY(object["flipY"].boolean());
    return sprite;
}

// Files inside of files are for layouts only.
engine::Node* LightCSLoader::loadSubGraph(const JsonValue& object) {
    return object["fileName"].view().empty() ? loadSimpleNode(object) : nullptr;
}

engine::Node* LightCSLoader::loadWidget(const JsonValue& object) {
    // The widget's kind comes from "classname", not from the type given to createNode(): type
    // "button" with classname "label" makes a text.
    const auto kind = widgetKinds().find(object["classname"].view());
    engine::Node* widget =
        kind == widgetKinds().end() ? nullptr : engine::layout::make(kind->second);
    if (!widget) return nullptr;
    if (auto* text = dynamic_cast<engine::Text*>(widget)) text->setText(object["text"].view());
    const std::string picture = object["fileName"].text();
    if (auto* image = dynamic_cast<engine::ImageView*>(widget); image && !picture.empty())
        image->load(picture);
    if (auto* button = dynamic_cast<engine::Button*>(widget); button && !picture.empty())
        button->loadNormal(picture);
    // Comes after the text and the picture, so that a size written in the object is set last and
    // not replaced by theirs.
    initNode(widget, object);
    return widget;
}

}  // namespace Torvo
