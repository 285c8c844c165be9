#pragma once

#include <functional>
#include <vector>

#include "ui/Screen.h"

namespace DB {
struct THeroData;
}
namespace engine {
class Skeleton;
}

// Whether a hero lies on the ground, where nobody can send him anywhere.
bool isDown(const DB::THeroData& hero);
// What he strikes with and what protects him, as one icon that keeps its size.
void showElement(engine::ImageView* icon, const DB::THeroData& hero);

// A hero to choose for the formation: his face and strength, whether he is in the party already,
// and a frame around the chosen one. Heroes that haven't joined yet are shadows.
class SlotSelectHero : public Screen {
public:
    using Picked = std::function<void(const DB::THeroData& hero)>;
    static SlotSelectHero* create(const DB::THeroData& hero, Picked picked) {
        return engine::create<SlotSelectHero>(hero, std::move(picked));
    }
    using Screen::init;
    bool init(const DB::THeroData& hero, Picked picked);

    void selected(const DB::THeroData& hero);            // another one: the frame goes
    void setBattleFormation(const DB::THeroData& hero);  // another one: no change
    void release();                                      // neither chosen nor in the party

protected:
    void fill() override;

private:
    void press();

    const DB::THeroData* hero_ = nullptr;  // the table's
    Picked picked_;
    engine::Skeleton* flash_ = nullptr;  // a child
};

// All heroes of the game side by side, to choose one from.
class FormationHeroes {
public:
    void load(engine::ScrollView* view, SlotSelectHero::Picked picked);
    void releaseSlots();
    // Marks them; who has left keeps his mark until the slots are released.
    void setBattleFormationHeroes(const std::vector<const DB::THeroData*>& heroes);

private:
    std::vector<SlotSelectHero*> cards_;  // the view's
};
