#pragma once

#include <vector>

#include "data/Records.h"
#include "ui/Screen.h"

namespace DB {
class ItemTable;
}
namespace engine {
class Skeleton;
}
class ClippedIcon;
class ItemSlot;

// A hero's weapons or the party's artifacts, and the chosen one of them: how far it is built up,
// what it gives, and one button for its next step. Copies build it up, ten levels a tap while they
// last; fully built up it rises a grade for rubies. A button that can't be used says why.
//
// What tells weapons and artifacts apart is a row, and what a subclass adds. A page that shows who
// uses them is told when they have grown.
class ItemPanel : public Screen {
public:
    struct Manner {
        const char* layout;
        DB::ItemTable* (*table)();
        const char* slotLayout;
        void (*upgraded)();  // whom a new grade concerns besides this page
    };

    void select(const DB::TItemData* item);

    // What the button does, or why it does nothing.
    enum State { NotOwned, FewCopies, BuildUp, FewRubies, Upgrade, Max };
    struct Step {
        State state;
        int levels = 0;  // of a build-up
    };
    static Step nextStep(const DB::TItemData& item, int rubies);

protected:
    using Screen::init;
    bool init(const Manner& manner, std::vector<DB::TItemData*> items, std::function<void()> grown);
    void fill() override;
    void languageChanged() override { updateUI(); }
    virtual ItemSlot* createSlot() = 0;

private:
    void updateUI();
    void showStats();
    void setButtonState();
    void press();
    void buildUp();
    void showUpgradePopup();
    void upgrade(int id);
    void sendData();

    const Manner* manner_ = nullptr;
    std::vector<DB::TItemData*> items_;  // the table's
    std::function<void()> grown_;
    std::vector<ItemSlot*> slots_;
    std::vector<engine::Node*> lines_;  // "stat_0" and on
    const DB::TItemData* item_ = nullptr;
    Step step_{NotOwned};
    bool asking_ = false;  // the server, for the next step
    engine::Skeleton* pressLight_ = nullptr;
    engine::Skeleton* upgradeLight_ = nullptr;
};

// One of them on its card: its picture tells the grade, its pill the spare copies. The chosen one
// is larger and shows its stars.
class ItemSlot : public Screen {
public:
    void setData(ItemPanel* panel, const DB::TItemData* item);
    void select(const DB::TItemData* chosen);
    void update();  // its thing has grown
    const DB::TItemData* item() const { return item_; }

protected:
    using Screen::init;
    bool init(const ItemPanel::Manner& manner);
    void fill() override;
    virtual void showCard();
    virtual void tapped();
    bool isChosen() const { return chosen_; }

private:
    void setGradeIcon(int grade);
    void setNotice();

    const ItemPanel::Manner* manner_ = nullptr;
    engine::Weak<ItemPanel> panel_;
    const DB::TItemData* item_ = nullptr;  // the table's
    bool chosen_ = false;
    ClippedIcon* icon_ = nullptr;
    engine::Node* grades_ = nullptr;
    engine::Skeleton* light_ = nullptr;
};
