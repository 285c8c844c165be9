/*
 * Leads an animator through its states by changing two plain variables. It holds their addresses,
 * so an assignment and a few frames are enough, and conditions name them by the order they were
 * given in: 0 is speed, 1 is tired.
 */
#include "battle/Animator.h"

#include <gtest/gtest.h>

#include "support/TestPhone.h"

namespace {

TEST(Animator, GoesToTheFirstLinkedStateWhoseConditionsHold) {
    TestPhone phone;
    int speed = 0;
    bool tired = false;
    auto* cat = phone.add(Animator::create());
    cat->setMainParameterAtOnce(&speed);
    cat->setMainParameterAtOnce(&tired);
    Mecanim* const sits = cat->add("sits", {{"sits_1", "sits_2"}, 0.5f, true});
    Mecanim* const runs = cat->add("runs", {{"runs_1", "runs_2", "runs_3"}, 0.1f, true});
    Mecanim* const sleeps = cat->add("sleeps", {{"sleeps_1"}, 1, false});
    EXPECT_EQ(cat->add("sits", {{"other"}, 1, false}), nullptr);
    runs->setCondition(0, Mecanim::Compare::Above, 3);
    runs->setCondition(1, Mecanim::Compare::Equal, false);
    sleeps->setCondition(1, Mecanim::Compare::Equal, true);  // none for the speed: never
    sits->addLinkAtOnce(sleeps);
    sits->addLinkAtOnce(runs);
    int steps = 0;
    runs->animation().setFunction(
        AnimateMecanim::CallFuncType::Once, [&](float) { ++steps; }, 2);

    cat->setCursor(sits);
    // At 0.5 s a picture, 0.6 s shows the second, and 1.1 s the first again.
    phone.frames(36);
    EXPECT_EQ(cat->pictureName(), "sits_2");
    phone.frames(30);
    EXPECT_EQ(cat->pictureName(), "sits_1") << "it loops";
    speed = 3, tired = true;
    phone.frames(2);
    EXPECT_EQ(cat->cursor(), sits);
    speed = 4, tired = false;
    phone.frames(2);
    EXPECT_EQ(cat->cursor(), runs);
    phone.frames(60);
    // A pass takes 0.3 s, so the second has room for three whole ones.
    EXPECT_EQ(steps, 3) << "once in each pass";
}

}  // namespace
