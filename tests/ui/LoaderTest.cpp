// Single nodes from JSON.
#include <gtest/gtest.h>

#include "data/JsonReader.h"
#include "engine/ui/Widgets.h"
#include "ui/BasicButton.h"
#include "ui/LightCSLoader.h"

// Type and class name must both be known for a button or label; otherwise the loader gives null
// instead of a plain node.
TEST(LightCSLoader, MakesSingleNodesFromJson) {
    const auto make = [](const char* type, const char* json) {
        // The document lives until createNode has returned, so the loader can read from it but
        // must keep nothing that points into it.
        return Torvo::LightCSLoader::getInstance()->createNode(type, JsonDocument(json).root());
    };
    engine::Node* node = make("node",
                              R"({"x": 5, "scaleY": 2, "opacity": 900, "colorG": 7, "tag": 3,
                                  "anchorPointX": 0, "width": 20, "visible": true})");
    ASSERT_TRUE(node);
    // What the JSON leaves out has a default: y and height 0, the other colours 255, the upright
    // anchor 0.5. An opacity of 900 is cut to 255.
    EXPECT_EQ(node->position(), engine::Vec2(5, 0));
    EXPECT_EQ(node->scaleY(), 2);
    EXPECT_EQ(node->opacity(), 255);
    EXPECT_EQ(node->color(), engine::Color3(255, 7, 255));
    EXPECT_EQ(node->anchor(), engine::Vec2(0, 0.5f));
    EXPECT_EQ(node->size(), engine::Size(20, 0));
    EXPECT_EQ(node->tag(), 3);
    EXPECT_TRUE(node->isVisible());

    EXPECT_FALSE(make("sprite", R"({"flipX": true})")->isVisible()) << "unless it says so";
    EXPECT_TRUE(dynamic_cast<BasicButton*>(make("button", R"({"classname": "button"})")));
    auto* text =
        dynamic_cast<engine::Text*>(make("label", R"({"classname": "label", "text": "a"})"));
    ASSERT_TRUE(text);
    EXPECT_EQ(text->text(), "a");

    EXPECT_TRUE(make("subgraph", "{}"));
    // A subgraph without a file name is an empty node; one that names a file can't be made here.
    EXPECT_FALSE(make("subgraph", R"({"fileName": "other.json"})"));
    EXPECT_FALSE(make("button", "{}")) << "no class";
    EXPECT_FALSE(make("button", R"({"classname": "spaceship"})"));
    EXPECT_FALSE(make("spaceship", R"({"classname": "button"})"));
}
