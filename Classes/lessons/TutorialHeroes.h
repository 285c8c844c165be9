#pragma once

#include "lessons/TutorialBase.h"

// A hero joins: he is the player's at once, those who fight take their places, and the stage begins
// anew with him. The server hears of him by what is written down (app/Ledger.h), whatever happens
// now.
class TutorialHeroes : public TutorialBase {
public:
    struct Row {
        const char* name;
        int number;  // that tells the server how far the player is; 0 = nothing to tell
        int hero;
        int position;  // on the ground; 0 = he rests
    };
    static const std::vector<Row>& rows();
    static TutorialHeroes* create(const Row& row) { return engine::create<TutorialHeroes>(row); }
    using TutorialBase::init;
    bool init(const Row& row);

    // Nobody joins twice.
    bool isDue() const override;

protected:
    void playTutorial() override;
    void reward() override;

private:
    void setHeroesPosition() const;
    void spawnHero() const;
    void showPopupHero() const;

    const Row* row_ = nullptr;
};
