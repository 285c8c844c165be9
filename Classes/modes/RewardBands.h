#pragma once

#include <vector>

#include "engine/ui/ScrollView.h"
#include "tables/BossModeData.h"
#include "ui/TorvoPopup.h"

class BasicButton;

// What a side mode has brought, on a dark band from edge to edge: a fanfare, the goods, and up to
// three buttons. The battle goes on beneath it.
class SimpleScrollRewardLayer : public TorvoPopup {
public:
    bool init() override;

protected:
    void fill() override;  // all three buttons show; the outer two close it
    // A card for each thing, with all there is of it. What was there goes.
    void showRewards(const std::vector<DB::TRewardItemData>& rewards);
    BasicButton* button(const char* name);
    void hide(std::initializer_list<const char*> buttons);

    engine::ScrollView* list_ = nullptr;
};

// Of a lair, with the way to go again: into the fight, or, for who has been fast enough, at once.
class SimpleRewardBossLayer : public SimpleScrollRewardLayer {
public:
    static SimpleRewardBossLayer* create() { return engine::create<SimpleRewardBossLayer>(); }

protected:
    void fill() override;

private:
    void refresh();
    void again();
    void atOnce();
    void exchange();
    bool isQuick_ = false, isBusy_ = false;
    int price_ = 0;
};

// Of the day's dungeon. A tap anywhere puts it away.
class SimpleRewardDailyDungeon : public SimpleScrollRewardLayer {
public:
    static SimpleRewardDailyDungeon* create() { return engine::create<SimpleRewardDailyDungeon>(); }

protected:
    void fill() override;
};
