#pragma once

#include <functional>
#include <string>

#include "engine/scene/Node.h"

// What a play mode shows in front of its battle.
class HUD : public engine::Layer {
public:
    static HUD* create() { return engine::create<HUD>(); }
    bool init() override;
    void addEventListener() {}
    void showCountdown(void*) {}
    virtual std::string getBattleType() const { return battleType_; }
    virtual void setBattleType(const std::string& type) { battleType_ = type; }

private:
    std::string battleType_;
};

// Makes the HUD of a mode ("StageMode", "BossMode", ...) and battle type ("dps", "coin", ...); null
// for names that nobody registered. Each mode registers its maker at launch.
class HUDFactory {
public:
    using Maker = std::function<HUD*(const std::string& subName)>;
    static HUD* create(const std::string& modeName, const std::string& subName);
    static void registerMaker(const std::string& modeName, Maker maker);
};
