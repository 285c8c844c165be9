/*
 * Checks how NoticeUIManager counts news for a key and which buttons it tells. Button stands in
 * for a part of the screen and writes down each state it is told, in order, so a test can compare
 * the whole sequence as one text. The manager is a single instance shared by the tests, while the
 * settings are opened in the fixture's folder before each one. A button is handed over as a plain
 * pointer, so the test keeps its own reference while it is registered.
 */
#include <gtest/gtest.h>

#include "engine/files/Settings.h"
#include "notices/NoticeUIManager.h"
#include "support/Folder.h"

namespace {

class Button : public NoticeDelegate {
public:
    static engine::Ref<Button> create(int tag, const char* name) {
        const engine::Ref<Button> button(new Button());
        button->release();  // the maker's own reference
        button->setTag(tag);
        button->setName(name);
        return button;
    }
    void onNotice(Notice::State state) override {
        told += " " + std::to_string(static_cast<int>(state));
    }
    std::string told;
};

class RedDots : public testing::Test {
protected:
    static constexpr int kState = NoticeUIManager::kState, kCounter = NoticeUIManager::kCounter;
    void SetUp() override { engine::settings::open(folder_ / "settings"); }

    Folder folder_;
    NoticeUIManager& dots_ = *NoticeUIManager::getInstance();
};

TEST_F(RedDots, CountWhatCameSinceTheLastLook) {
    const engine::Ref<Button> sword = Button::create(30210101, "sword");
    dots_.addNoticeUI(sword.get());
    const struct {
        int amount;  // 0: the player looks
        // The rows build on each other: 3, then 3 + 2 = 5, then a look that sets the counter to 0.
        // What comes after the look counts from 1 again, but the state stays at -1.
        int state, counter;
        const char* told;
    } cases[] = {{3, 1, 3, " 1 2"}, {2, 1, 5, " 2"}, {0, -1, 0, " -1"}, {1, -1, 1, " 2"}};
    for (const auto& each : cases) {
        sword->told.clear();
        if (each.amount)
            dots_.setNotice(kCounter, 30210101, each.amount);
        else
            dots_.confirmNotice("sword");
        EXPECT_EQ(dots_.getNotice(kState, 30210101), each.state);
        EXPECT_EQ(dots_.getNotice(kCounter, 30210101), each.counter);
        EXPECT_EQ(sword->told, each.told);
    }
    // One is already counted, so the true sum would be 4,000,000,001. The counter stops at the
    // largest int instead of turning negative.
    for (int i = 0; i < 2; ++i) dots_.setNotice(kCounter, 30210101, 2'000'000'000);
    EXPECT_EQ(dots_.getNotice(kCounter, 30210101), 2'147'483'647);
    EXPECT_EQ(dots_.setNotice(kCounter, 30210101, 0), -1);
    EXPECT_EQ(dots_.setNotice(3, 30210101, 1), -1);
    dots_.removeNoticeUI(sword.get());
}

TEST_F(RedDots, OfASideMenuAlsoShowBelow) {
    const auto below = Button::create(120000, "notice.bottom.menu"),
               twin = Button::create(120000, "another"), stranger = Button::create(7, "stranger");
    dots_.addNoticeUI(below.get());
    dots_.addNoticeUI(twin.get());
    for (const int key : {50000, 70000, 31000}) dots_.onMenuNotice(key);
    EXPECT_EQ(below->told, "");
    // Each of these five keys tells the lower button once, where the three before told it nothing.
    // The twin has the same tag and still hears nothing.
    for (const int key : {10000, 20000, 30000, 40000, 110000}) dots_.onMenuNotice(key);
    EXPECT_EQ(below->told, " 1 1 1 1 1");
    EXPECT_EQ(twin->told, "");
    EXPECT_EQ(dots_.confirmNotice(stranger.get()), -1);
    dots_.removeNoticeUI(below.get());
}

}  // namespace
