/*
 * Gives item rows and a number of rubies to ItemPanel::nextStep and checks the state and the
 * levels it offers. Below the build-up maximum the copies decide, at the maximum the grade and the
 * rubies.
 */
#include "screens/items/ItemPanel.h"

#include <gtest/gtest.h>

// One copy always stays; a tap buys up to ten levels or one, and rubies open the next grade.
TEST(ItemPanel, OffersTheNextStepThatThePlayerCanPay) {
    // With 25 copies at cost 2, 24 can be spent, enough for 12 levels, so ten are offered; with 6
    // copies it is 5, enough for 2, so one. At 97 of 100 the maximum leaves 3. FewCopies still
    // names one level, the one that cannot be paid.
    const struct {
        int copies, built, maximum, cost, grade, rubies;
        ItemPanel::State state;
        int levels;
    } cases[] = {
        {25, 3, 100, 2, 1, 0, ItemPanel::BuildUp, 10},
        {6, 3, 100, 2, 1, 0, ItemPanel::BuildUp, 1},
        {2, 3, 100, 2, 1, 0, ItemPanel::FewCopies, 1},
        {1, 3, 100, 1, 1, 0, ItemPanel::FewCopies, 1},
        {900, 97, 100, 2, 1, 0, ItemPanel::BuildUp, 3},
        {0, 0, 100, 1, 1, 999, ItemPanel::NotOwned, 0},
        {1, 100, 100, 1, 4, 30, ItemPanel::Upgrade, 0},
        {1, 100, 100, 1, 4, 29, ItemPanel::FewRubies, 0},
        {900, 100, 100, 1, 5, 999, ItemPanel::Max, 0},
    };
    for (const auto& [copies, built, maximum, cost, grade, rubies, state, levels] : cases) {
        DB::TItemData item;
        item.Quantity = static_cast<int16_t>(copies);
        item.BuildUp = static_cast<int16_t>(built);
        item.BuildUpMaximum = static_cast<int16_t>(maximum);
        item.BuildUpCost = static_cast<int16_t>(cost);
        item.Grade = static_cast<int16_t>(grade);
        // 30 rubies are just enough and 29 are not; grade 5 is Max even with 999.
        item.UpgradeCost = 30;
        const ItemPanel::Step step = ItemPanel::nextStep(item, rubies);
        EXPECT_EQ(step.state, state) << copies << " copies at " << built << " of " << maximum;
        EXPECT_EQ(step.levels, levels) << copies << " copies at " << built << " of " << maximum;
    }
}
