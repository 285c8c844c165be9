#pragma once

#include <vector>

#include "hud/HeroUpgradeComponent.h"
#include "notices/NoticeUI.h"
#include "screens/menu/DetailLayer.h"
#include "ui/PowerLabel.h"

namespace DB {
struct THeroData;
}
namespace engine {
class Skeleton;
}
class SlotHero;

std::string heroFace(int heroId);  // his picture in the menus; "" for an unknown one

// All heroes of the game, one a row. How many levels one tap buys is the same for all rows.
class DetailHeroesList : public DetailContent {
public:
    static DetailHeroesList* create() { return engine::create<DetailHeroesList>(); }
    bool init() override;
    void reloadUI() override;

    int selectLevel() const { return selectLevel_; }  // 1, 10 or 100
    void updateSlot(int levels);                      // the same again: back to 1
    void levelup();                                   // the purse has changed

protected:
    void fill() override;

private:
    int selectLevel_ = 1;
    std::vector<SlotHero*> rows_;  // the list's
};

// A hero in the list: who he is, how strong, and his next levels for coins. A button that can't be
// used says why.
class SlotHero : public Screen {
public:
    static SlotHero* create(DetailHeroesList* list, const DB::THeroData* hero) {
        return engine::create<SlotHero>(list, hero);
    }
    using Screen::init;
    bool init(DetailHeroesList* list, const DB::THeroData* hero);
    void onExit() override;

    void updateCost();
    void updateToggles();
    void setNotice();

protected:
    void fill() override;
    void languageChanged() override;

private:
    void setHeroData();
    void setLvUpButton(const std::string& cost, int levels);
    void setButtonDislabed(const char* reason);
    void press();
    void showHero();

    engine::Weak<DetailHeroesList> list_;
    const DB::THeroData* hero_ = nullptr;  // the table's
    int lastLevel_ = 0, levelsGained_ = 0;
    PowerLabel power_;
    BigInteger cost_;
    int offered_ = 0;                                    // levels that a tap buys now
    const char* refusal_ = nullptr;                      // or why it doesn't
    bool locked_ = false;                                // for a moment after a tap
    UI::Hero::HeroUpgradeComponent* upgrade_ = nullptr;  // a part
    NoticeUI* badge_ = nullptr;
    engine::Skeleton* light_ = nullptr;  // of a level-up; none when its files are missing
};

// Brings the heroes' page into the menu; called once at launch.
void registerHeroScreens();
