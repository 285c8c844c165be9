#pragma once

#include <array>
#include <vector>

#include "data/BigInteger.h"
#include "ui/Screen.h"

namespace DB {
struct THeroData;
}

// A hero, small: his face, his strength and his skill. Without one a plus waits for somebody.
class SlotDailyHero : public Screen {
public:
    static SlotDailyHero* create(Tap tapped) { return engine::create<SlotDailyHero>(tapped); }
    using Screen::init;
    bool init(Tap tapped);

    void setData(const DB::THeroData* hero);  // null = nobody
    const DB::THeroData* hero() const { return hero_; }
    void setFrame(bool framed) { part("sp_select")->setVisible(framed); }
    // The band across his card says that he is in the party, or that he hasn't joined yet.
    void setInParty(bool inParty);

protected:
    void fill() override;

private:
    Tap tapped_;
    const DB::THeroData* hero_ = nullptr;  // the table's
};

// Who fights in the day's dungeon; each weekday has a party of its own, which is saved with each
// change. The player picks a hero and touches one of the framed places; touching a place with
// nobody picked empties it.
class DungeonDailyFormation : public Screen {
public:
    static DungeonDailyFormation* create(int weekday) {
        return engine::create<DungeonDailyFormation>(weekday);
    }
    using Screen::init;
    bool init(int weekday);
    bool hasHero() const;

protected:
    void fill() override;

private:
    void loadHeroes();
    void loadFormation();
    void pick(const DB::THeroData& hero);
    void place(std::size_t place);
    void show();
    void save() const;

    int weekday_ = 0;
    std::vector<SlotDailyHero*> places_, cards_;  // children
    const DB::THeroData* picked_ = nullptr;
};
