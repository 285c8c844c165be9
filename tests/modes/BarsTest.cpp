// What blows feed in the side battles.
#include "app/Events.h"
#include "battle/Battle.h"
#include "engine/ui/Widgets.h"
#include "modes/ClearBar.h"
#include "modes/FeverBar.h"

namespace {

class Bars : public Battle {
protected:
    void SetUp() override {
        Battle::SetUp();
        battle({}, {});
    }
    template <class Bar>
    Bar& add() {
        Bar* const bar = Bar::create();
        stage->addChild(bar);
        return *bar;
    }
};

TEST_F(Bars, EverybodysHealthIsTenLengths) {
    ClearBar& bar = add<ClearBar>();
    const auto shown = [&bar] {
        return bar.find<engine::Text>("label_bar_count")->text() + ", " +
               std::to_string(static_cast<int>(bar.find<engine::LoadingBar>("bar")->percent()));
    };
    bar.count(1005);
    EXPECT_EQ(shown(), "X 10, 100");
    bar.blow(3);  // what ten lengths don't hold goes first
    EXPECT_EQ(shown(), "X 10, 100");
    for (const auto& [damage, after] : {std::pair{10, "X 10, 92"},
                                        {91, "X 10, 1"},
                                        {1, "X 9, 100"},
                                        {593, "X 4, 8"},  // 7 of 100: the last bit of a double
                                        {7 + 200, ", 100"}}) {
        bar.blow(damage);
        EXPECT_EQ(shown(), after);
    }
    EXPECT_FALSE(bar.isEmptied());
    bar.blow(100);
    EXPECT_TRUE(bar.isEmptied());
}

TEST_F(Bars, FewHaveLengthsOfOne) {
    ClearBar& bar = add<ClearBar>();
    bar.count(4);
    for (int left = 3; left > 0; --left) {
        bar.blow(1);
        EXPECT_FALSE(bar.isEmptied());
    }
    bar.blow(1);
    EXPECT_TRUE(bar.isEmptied());
}

TEST_F(Bars, AWeakPointOpensWithABlowThatFindsTheGaugeStill) {
    FeverBar& bar = add<FeverBar>();
    int opened = 0, closed = 0;
    events::hear(events::weakTimeStart, stage, [&opened] { ++opened; });
    events::hear(events::weakTimeEnd, stage, [&closed] { ++closed; });
    DB::TSideBattleData lair;
    bar.show(lair);
    bar.blow(1000);  // he has none
    EXPECT_EQ(opened, 0);

    lair.WeakPoint = 100;
    lair.WeakTime = 6;
    bar.show(lair);
    bar.blow(60);
    bar.blow(60);  // full, but it still shakes
    EXPECT_EQ(opened, 0);
    pass(0.5);
    bar.blow(1);
    EXPECT_EQ(opened, 1);
    pass(5.8);
    bar.blow(1000);  // he is open: nothing gathers
    EXPECT_EQ(closed, 0);
    pass(0.5);
    EXPECT_EQ(closed, 1);
    bar.blow(99);
    pass(0.5);
    EXPECT_EQ(opened, 1);
    bar.blow(1);
    EXPECT_EQ(opened, 2);
    bar.end(Outcome::Won);
    EXPECT_EQ(closed, 2);
    bar.blow(1000);
    EXPECT_EQ(opened, 2);
}

}  // namespace
