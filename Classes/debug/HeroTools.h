#pragma once

#include "data/Records.h"
#include "debug/DebugLayer.h"
#include "hud/HeroUpgradeComponent.h"

// Tools for heroes, and for what makes them strong.

// Levels and build-ups for the heroes whom the player has. Levels are given, build-ups are paid.
class DebugCharacterUpgrade : public DebugLayer {
public:
    bool init() override;

protected:
    void fill() override;

private:
    void reload();
    void levelUp(int hero, int levels);
    void buildUp(int hero, int steps);
    UI::Hero::HeroUpgradeComponent* upgrade_ = nullptr;  // a part of this
};

// All heroes, as empty rows until one is asked for.
class DebugCharacterBuildup : public DebugLayer {
public:
    bool init() override { return load("debug_character_upgrade", "Character Upgrade Manager"); }
    void updateHeroCell(int hero);

protected:
    void fill() override;

private:
    int hero_ = 0;  // whose row tells something
};

// All heroes, to be activated: first with the server, then here.
class DebugHeroActive : public DebugLayer {
public:
    bool init() override { return load("debug_hero_active", "Hero Active Manager"); }

protected:
    void fill() override;

private:
    void addHero2Server(int hero);
};

// A page with all heroes on its left, to choose one.
class DebugHeroes : public DebugLayer {
protected:
    void listHeroes(std::function<void(const DB::THeroData&)> chosen);
};

// A hero's skills. What they do isn't told yet.
class DebugHeroSkill : public DebugHeroes {
public:
    bool init() override { return load("debug_hero_skill", "Hero Skill Manager"); }

protected:
    void fill() override;

private:
    int hero_ = 0;  // the chosen one
};

// A hero as he stands in the battle.
class DebugHeroStat : public DebugHeroes {
public:
    bool init() override { return load("debug_hero_stat", "Hero Stat"); }

protected:
    void fill() override;
};

// All sources of stats.
class DebugStat : public DebugLayer {
public:
    bool init() override { return load("debug_stat", "Stat List"); }

protected:
    void fill() override;

private:
    void loadContainerList(const std::string& name);
};

// The buffs, and the stats that each of them brings now.
class DebugBuff : public DebugLayer {
public:
    bool init() override { return load("debug_buff", "Buff"); }

protected:
    void fill() override;

private:
    void loadList(int type);
    void loadStatList(int buff);
};

// Icons of buffs, in rows of four from the lower left corner up: on the buffs' page, and in the
// test scene.
class BuffSlots : public engine::Node {
public:
    static constexpr char kName[] = "buff.slots";
    static BuffSlots* create() { return engine::create<BuffSlots>(); }
    bool init() override;
    void addBuff(int id);
    void removeBuff(int id);
    void reset() { removeAllChildren(); }

private:
    void updateBuffSlot();
};
