#pragma once

#include <vector>

#include "engine/ui/ScrollView.h"
#include "ui/Screen.h"

namespace DB {
struct THeroData;
struct TItemSkinData;
}  // namespace DB
namespace engine {
class Skeleton;
}
class ClippedIcon;
class NoticeUI;
class SlotSkin;

// A hero's clothes in a row, and how he looks in the chosen ones. They are bought and put on in
// their cells.
class HeroContentSkin : public Screen {
public:
    static HeroContentSkin* create(const DB::THeroData* hero) {
        return engine::create<HeroContentSkin>(hero);
    }
    using Screen::init;
    bool init(const DB::THeroData* hero);

    void select(const DB::TItemSkinData* skin);
    void updateUI();

protected:
    void fill() override;
    void languageChanged() override { updateUI(); }

private:
    const DB::THeroData* hero_ = nullptr;      // the table's
    const DB::TItemSkinData* skin_ = nullptr;  // chosen; none before the first choice
    std::vector<SlotSkin*> slots_;             // the list's
};

// One suit. The chosen one has a button: to buy it, to put it on, or to learn why neither can be
// done; what he wears has none.
class SlotSkin : public Screen {
public:
    static SlotSkin* create(HeroContentSkin* tab, const DB::THeroData* hero,
                            const DB::TItemSkinData* skin) {
        return engine::create<SlotSkin>(tab, hero, skin);
    }
    using Screen::init;
    bool init(HeroContentSkin* tab, const DB::THeroData* hero, const DB::TItemSkinData* skin);

    void select(const DB::TItemSkinData* chosen);

protected:
    void fill() override;

private:
    void showOwned();
    void setNotice();
    void setAction(int style, const std::string& icon, Tap tap);
    void setDisBuyEvent(const std::string& message, const std::string& icon);
    void setEquipEvent();
    void setBuyEvent();
    void askToBuy();
    void buy();
    void equipSkin();
    void flash();

    engine::Weak<HeroContentSkin> tab_;
    const DB::THeroData* hero_ = nullptr;  // the tables'
    const DB::TItemSkinData* skin_ = nullptr;
    ClippedIcon* icon_ = nullptr;
    engine::Skeleton* light_ = nullptr;  // none when its files are missing
    bool chosen_ = false;
    bool asking_ = false;  // the server
};
