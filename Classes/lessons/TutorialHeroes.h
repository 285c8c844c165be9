#pragma once

#include "lessons/TutorialBase.h"
#include "tables/HeroKinds.h"

// A hero joins: he is the player's at once, those who fight take their places, and the stage begins
// anew with him. The server hears of him by what is written down (app/Ledger.h), whatever happens
// now.
class TutorialHeroes : public TutorialBase {
public:
    static TutorialHeroes* create(const HeroKind& hero) {
        return engine::create<TutorialHeroes>(hero);
    }
    using TutorialBase::init;
    bool init(const HeroKind& hero);

    // Nobody joins twice.
    bool isDue() const override;

protected:
    void playTutorial() override;
    void reward() override;

private:
    void setHeroesPosition() const;
    void spawnHero() const;
    void showPopupHero() const;

    const HeroKind* row_ = nullptr;
};
