#pragma once

#include "debug/DebugLayer.h"
#include "tables/BossModeData.h"

// Tools for the battle, and for what is won in it.

// The lairs' masters, and the way into any battle against one of them that the heroes are up to.
class DebugBossBattle : public DebugLayer {
public:
    bool init() override { return load("debug_boss_battle", "Event Battle"); }

protected:
    void fill() override;

private:
    void loadBattleList(int lair);
    void beginBossBattle(const DB::TBossBattleData& battle);
};

// What masters drop, and the rewards that wait to be shown.
class DebugDropItem : public DebugLayer {
public:
    bool init() override { return load("debug_drop_item", "Drop Item Manager"); }
    void updateStageLabel(int stage);

protected:
    void fill() override;

private:
    void loadDropItemList();
};

// The treasure dungeons, and the levels of one of them.
class DebugDungeonList : public DebugLayer {
public:
    bool init() override { return load("debug_dungeon", "Dungeon.List"); }

protected:
    void fill() override;

private:
    void loadLevelData(int dungeon);
};

// The workshops at work, second by second.
class DebugFactoryList : public DebugLayer {
public:
    bool init() override { return load("debug_auto_factory", "Resource Factory"); }

protected:
    void fill() override;

private:
    void loadItemList();
    void reloadItemList(int category);  // 0 = all
    void collectTheProduct(int category);
    void update();
};

// To another stage, of any zone.
class DebugGotoStage : public DebugLayer {
public:
    bool init() override { return load("debug_goto_stage", "Goto specific stage."); }

protected:
    void fill() override;

private:
    void gotoStage();
    engine::TextField* zone_ = nullptr;  // parts
    engine::TextField* stage_ = nullptr;
};

// The lessons.
class DebugScenario : public DebugLayer {
public:
    bool init() override { return load("debug_scenario", "Scenario Manager"); }

protected:
    void fill() override;

private:
    static void skipAllTutorial();
};

// Three tests beside the running battle.
class DebugMini : public Screen {
public:
    bool init() override { return Screen::init() && load("res/a_debug/debug_mini.csb"); }
    static void testStageBuff();
    static void testHeroBuff();
    static void killHeroes();
    static void beginPlay();  // of a treasure, for the server alone
    static void endPlay();

protected:
    void fill() override;
};
