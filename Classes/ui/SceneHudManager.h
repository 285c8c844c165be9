#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/Singleton.h"
#include "engine/scene/Node.h"

// Knows the screen: the one layer of a scene on which HUDs, popups, toasts and results lie, each in
// its depth band. A scene hands its layer over; without one nothing can be added, and the window's
// size counts. A HUD is a node registered under its name; it leaves the list when it leaves the
// scene.
class SceneHudManager : public Singleton<SceneHudManager> {
public:
    enum DepthType : int {
        Own = 1,  // the node's own z; as a HUD simply 1
        Background = 1000,
        StageGround = 10000,
        Hud = 20000,
        DetailMenu = 25000,
        Popup = 30000,
        Tutorial = 40000,
        Transition = 50000,  // results, loading, doors
        Toast = 60000,
    };

    void initalize();
    void setupHud(engine::Layer* screen);
    engine::Layer* getScreen() const;

    // On top of the HUDs registered before, in the band.
    void addHud(engine::Node* node, DepthType depth, int z = 0);
    void addChild(engine::Node* node, DepthType depth);
    void addChild(engine::Node* node, int z);  // 0 = the node's own z
    void removeHud(std::string_view name);     // the first of that name
    void removeHud(engine::Node* node);
    void removeAllHud();
    engine::Node* getHud(std::string_view name) const;    // the last of that name
    engine::Node* getChild(std::string_view name) const;  // registered or not
    engine::Size getPlayGameHudSize() const;

private:
    struct Entry {
        engine::Weak<engine::Node> node;
        int band;
    };
    void forgetGone();
    engine::Weak<engine::Layer> screen_;
    std::vector<Entry> huds_;
};
