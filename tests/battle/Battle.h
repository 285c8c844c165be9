/*
 * Makes a Fight into a test fixture: each test gets a new one, starts it with battle(), and leaves
 * it in TearDown even if it never began.
 */
#pragma once

#include "battle/Fight.h"
#include "tables/Content.h"

// A fight on real content:
//
//   battle({hero()}, {mob(500)});
//   pass(10);
//   EXPECT_LT(monster().getHP(), BigInteger(500));
class Battle : public Content {
protected:
    void SetUp() override {
        // The tables have to be loaded before Fight::prepare.
        Content::SetUp();
        Fight::prepare();
        fight = std::make_unique<Fight>();
    }
    void TearDown() override { leave(); }

    void battle(const std::vector<HeroWish>& party, const std::vector<MobWish>& wave) {
        EXPECT_TRUE(fight->battle(party, wave)) << "somebody never arrives";
        stage = fight->stage;
    }
    void leave() {
        // This reference has to go first, or it would keep the stage alive past the end of the
        // fight.
        stage = nullptr;
        fight->leave();
    }
    MobObject& come(const MobWish& wish) { return fight->come(wish); }
    HeroObject& knight() { return *fight->heroes.front(); }
    MobObject& monster() { return *fight->mobs.front(); }
    void pass(double seconds) { fight->pass(seconds); }
    bool until(const std::function<bool()>& holds, double within = 60) {
        return fight->until(holds, within);
    }
    static void strike(GameObject& by, GameObject& target, int ad) {
        Fight::strike(by, target, ad);
    }

    std::unique_ptr<Fight> fight;
    engine::Ref<Stage> stage;
};
