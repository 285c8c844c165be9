/*
 * Checks the timer that counts a skill button's waiting time down, shows it as a number and calls
 * back at the end. The timer is a child of the button and puts its label beside itself, so
 * number() searches the button's children.
 */
#include "app/Events.h"
#include "engine/draw/Label.h"
#include "skills/Ground.h"
#include "skills/SkillButtonCoolTimer.h"

namespace {

class CoolTime : public Ground {
protected:
    void SetUp() override {
        Ground::SetUp();
        button_ = phone_->add(engine::Node::create());
        timer_ = SkillButtonCoolTimer::create();
        // This early call must have no effect: its callback would raise ends_ after 3 s, but the
        // first test still finds 0 after 9.8 s.
        timer_->setTimer(3, [this] { ++ends_; });  // not on a button yet
        button_->addChild(timer_);
    }
    // An empty text means a visible label with nothing to count, which differs from "hidden" and
    // from "none", where the button has no label.
    std::string number() const {
        for (const auto& child : button_->children())
            if (auto* label = dynamic_cast<engine::Label*>(child.get()))
                return label->isVisible() ? label->text() : "hidden";
        return "none";
    }

    engine::Ref<engine::Node> button_;
    SkillButtonCoolTimer* timer_ = nullptr;
    int ends_ = 0;
};

}  // namespace

TEST_F(CoolTime, CountsTheSecondsDownAndTellsItsEndOnce) {
    EXPECT_EQ(number(), "");
    timer_->setTimer(10, [this] { ++ends_; });
    EXPECT_EQ(number(), "10");
    pass(1.1);
    // Seconds are rounded up: 8.9 s are left and read as 9.
    EXPECT_EQ(number(), "9");
    pass(8.7);
    EXPECT_EQ(ends_, 0);
    pass(5);
    EXPECT_EQ(ends_, 1);
    EXPECT_EQ(number(), "");
}

TEST_F(CoolTime, IsHalfAsLongAtDoubleSpeedAndCanBeForgotten) {
    GameController::getInstance()->setSpeedRate(2);
    // The event follows the new speed and comes before the timer is set, so 10 s are over after 5.
    events::post(events::buffSpeedUp);
    timer_->setTimer(10, [this] { ++ends_; });
    pass(5.1);
    EXPECT_EQ(ends_, 1);
    timer_->setTimer(10, [this] { ++ends_; });
    // clear() drops the callback too, so ends_ stays at 1.
    timer_->clear();
    pass(20);
    EXPECT_EQ(ends_, 1);
}

TEST_F(CoolTime, ItsNumberCanBeHiddenBeforeItIsOnItsButton) {
    auto* quiet = SkillButtonCoolTimer::create();
    quiet->enableTimer(false);
    // The first timer's label has to go, or number() would find it before the quiet one's.
    button_->removeAllChildren();
    button_->addChild(quiet);
    quiet->setTimer(10, {});
    EXPECT_EQ(number(), "hidden");
}
