/*
 * Drives the column of side notices through the events the game itself posts. Reaching a stage
 * sets the current zone and stage and posts contentNotice, on which the column adds a notice if
 * that stage opens something. The tests then read the column's children: their number, height and
 * visibility. A swipe or a removal takes notices away again, and a swipe needs some frames to
 * finish.
 */
#include <gtest/gtest.h>

#include "app/Events.h"
#include "app/PlayDataManager.h"
#include "notices/SideNoticeHud.h"
#include "support/TestPhone.h"
#include "tables/Content.h"
#include "tables/GameContentData.h"
#include "ui/SceneHudManager.h"

namespace {

// The column of notices, with the stages at which the game really opens something.
class SideNotices : public Content {
protected:
    void SetUp() override {
        Content::SetUp();
        phone_.emplace();
        auto* screen = phone_->add(engine::Layer::create());
        SceneHudManager::getInstance()->setupHud(screen);
        hud_ = SideNoticeHud::create();
        screen->addChild(hud_);
    }

    static void reach(int stage) {
        PlayDataManager::getInstance()->setCurrentZone(1);
        PlayDataManager::getInstance()->setCurrentStage(stage);
        events::post(events::contentNotice);
    }
    SideNoticeBase* notice(int number) const {
        // The cast isn't checked, so the column may hold nothing but notices, and the number must
        // be below its count of children.
        return static_cast<SideNoticeBase*>(hud_->children()[number].get());
    }
    std::vector<float> heights() const {
        std::vector<float> heights;
        for (const auto& notice : hud_->children()) heights.push_back(notice->position().y);
        return heights;
    }

    std::optional<TestPhone> phone_;
    engine::Ref<SideNoticeHud> hud_;
};

TEST_F(SideNotices, ShowOncePerStageAndLieAboveEachOther) {
    for (const int stage : {6, 7, 7, 8, 9, 7}) reach(stage);
    const float step = notice(0)->getContainerHeight() + 10;
    // Six calls leave three notices, for stages 7, 8 and 9, as the repeats of 7 add none. The
    // lowest lies at 320 and each next one a notice's height plus 10 above it.
    EXPECT_EQ(heights(), (std::vector<float>{320, 320 + step, 320 + 2 * step}));

    hud_->removeSideNotice(notice(1));
    EXPECT_EQ(heights(), (std::vector<float>{320, 320 + step}));

    events::post(events::swipeRight);
    phone_->frames(30);
    EXPECT_EQ(heights(), (std::vector<float>{320}));
}

TEST_F(SideNotices, ThatFindNoRoomWaitForIt) {
    for (const int stage : {7, 8, 9, 10, 14, 18, 22, 26}) reach(stage);
    const auto shown = [this] {
        int count = 0;
        for (const auto& notice : hud_->children()) count += notice->isVisible();
        return count;
    };
    EXPECT_EQ(shown(), 4);
    events::post(events::swipeRight);
    phone_->frames(30);
    EXPECT_EQ(shown(), 4);
    // All eight notices are children from the start, but just four are visible. The swipe took one
    // away, and a waiting one has filled its place.
    EXPECT_EQ(hud_->children().size(), 7u);
    hud_->removeSideNotice(notice(0));
    EXPECT_EQ(shown(), 4);
}

TEST_F(SideNotices, OpenTheirPartOfTheGameWhenTheyLeave) {
    GameContentStateController& parts = *GameContentStateController::getInstance();
    for (const bool isSwiped : {true, false}) {
        // A notice shows once per stage, so the second round needs a stage and a content of its
        // own.
        const int content = isSwiped ? 10000 : 11000;
        parts.setState(content, GameContentStateController::Locked);
        reach(isSwiped ? 7 : 8);
        EXPECT_EQ(parts.getState(content), GameContentStateController::Locked);
        if (isSwiped)
            events::post(events::swipeRight);
        else
            hud_->removeFromParent();  // the scene goes
        phone_->frames(30);
        EXPECT_EQ(parts.getState(content), GameContentStateController::New);
    }
}

}  // namespace
