#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

// One thing that a HUD shows: who makes it under this name (`play_parts`), its band, and its place,
// a fraction of the screen's layer and points on top of it.
struct HudPart {
    const char* name;
    int z;
    engine::Vec2 place, offset;
    engine::Vec2 anchor;
};

// What a play mode shows in front of its battle. The HUD itself is empty: its parts are children of
// the screen's layer, each in its band, so that menus and popups can lie between them. Which parts
// there are is a table.
//
//   void BossHud::onEnter() {
//       HUD::onEnter();
//       addParts(kParts);
//       add(kExitButton, exitButton());
//   }
class HUD : public engine::Layer {
public:
    static HUD* create() { return engine::create<HUD>(); }
    void onExit() override;  // the parts go with it
    virtual std::string getBattleType() const { return battleType_; }
    virtual void setBattleType(const std::string& type) { battleType_ = type; }

protected:
    void addParts(std::span<const HudPart> parts);  // whoever nobody has brought is left out
    void add(const HudPart& part, engine::Node* node);
    engine::Node* part(std::string_view name) const;  // null when it isn't there

private:
    std::string battleType_;
    std::vector<engine::Weak<engine::Node>> parts_;
};

// Makes the HUD of a mode ("StageMode", "BossMode", ...) and battle type ("dps", "coin", ...); null
// for names that nobody registered. Each mode registers its maker at launch.
class HUDFactory {
public:
    using Maker = std::function<HUD*(const std::string& subName)>;
    static HUD* create(const std::string& modeName, const std::string& subName);
    static void registerMaker(const std::string& modeName, Maker maker);
};
