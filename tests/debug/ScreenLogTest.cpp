// The log over every scene: how many lines stay, for how long, and where.
#include "debug/ScreenLog.h"

#include <gmock/gmock.h>

#include "support/TestPhone.h"

using namespace engine;

namespace {

class OnScreen : public testing::Test {
protected:
    OnScreen() { log_.setTimeoutSeconds(5); }

    // Counts in frames of a sixtieth of a second: 0.1 seconds are 6 frames.
    void pass(double seconds) const { phone_.frames(static_cast<int>(seconds * 60)); }

    // From the lowest line up.
    std::vector<std::string> lines() const {
        // Sorted by height, whatever the order of the children. Two labels at one height would
        // count as a single line.
        std::map<float, std::string> byHeight;
        for (const Ref<Node>& child : log_.children())
            byHeight[child->position().y] = static_cast<Label&>(*child).text();
        std::vector<std::string> texts;
        for (const auto& [height, text] : byHeight) texts.push_back(text);
        return texts;
    }

    TestPhone phone_;
    ScreenLog& log_ = *ScreenLog::getInstance();
};

TEST_F(OnScreen, ShowsTheNewestLinesEachAboveTheNext) {
    for (int i = 0; i < 40; ++i) log_.log(ScreenLog::White, "line %d", i);
    EXPECT_EQ(log_.log(64, "of no level"), nullptr);
    pass(0.1);
    ASSERT_EQ(lines().size(), 31u);
    EXPECT_EQ(lines().front(), "line 39");
    EXPECT_EQ(lines().back(), "line 9");
}

TEST_F(OnScreen, ALineWhoseTextChangesKeepsItsPlaceAndLivesOn) {
    screenLogMessage* const loading = log_.log(ScreenLog::Green, "loading");
    log_.log(ScreenLog::White, "below");
    pass(4);
    // The new text starts the five seconds again: "below" ends at 5, while this line, changed at
    // 4, lasts until about 9.
    log_.setMessageText(loading, "done");
    pass(0.1);
    EXPECT_THAT(lines(), testing::ElementsAre("below", "done"));
    pass(2);
    EXPECT_THAT(lines(), testing::ElementsAre("done"));
    pass(4);
    // The line has expired by now, yet its old handle must still be accepted and must not bring it
    // back.
    log_.setMessageText(loading, "gone by now");
    pass(0.1);
    EXPECT_THAT(lines(), testing::IsEmpty());
}

TEST_F(OnScreen, ClearedLinesLeaveTheScreen) {
    log_.log(ScreenLog::White, "here");
    pass(0.1);
    // Left alone, the line would stay for five seconds, so its absence after 0.2 comes from the
    // clearing.
    log_.clearEntries();
    pass(0.1);
    EXPECT_THAT(lines(), testing::IsEmpty());
}

}  // namespace
