#include <gtest/gtest.h>

#include <deque>

#include "engine/app/Application.h"
#include "net/HttpData.h"
#include "start/GameVersion.h"
#include "start/UserLogin.h"
#include "support/TestPhone.h"
#include "tables/Register.h"

namespace {

using GameServer::Request;

// A game server that answers with the codes it was given, and notes what it was asked.
std::deque<int> answers;
std::vector<int> asked;

class Scripted : public GameServer::HttpData {
public:
    explicit Scripted(int kind) : kind_(kind) {}
    void requestData(const engine::ValueMap&) override {
        asked.push_back(kind_);
        if (answers.empty()) return;
        answer(answers.front());
        answers.pop_front();
    }
    int onParseResponseList(const JsonValue&) override { return 0; }
    int onParseResponseObject(const JsonValue&) override { return 0; }

private:
    int kind_;
};

struct Listener : UserLoginDelegate {
    void login(bool succeeded) override { outcome += succeeded ? "in" : "out"; }
    std::string outcome;
};

class LoginTest : public testing::Test {
protected:
    void SetUp() override {
        registerTables();
        for (const int kind : {3, 4, 6, 8, 9, 36, 46, 50, 51, 91})
            GameServer::HttpFactory::registerMaker(static_cast<Request::Type>(kind), [kind] {
                auto* request = new Scripted(kind);
                request->autorelease();
                return request;
            });
    }

    // A login from its start, with what the server answers. Notes what it is asked and the outcome.
    void logIn(std::deque<int> codes, int starts = 1) {
        answers = std::move(codes);
        asked.clear();
        listener_.outcome.clear();
        auto* login = UserLogin::create();
        login->setDelegate(&listener_);
        phone_.scene()->addComponent(login);
        for (; starts > 0; --starts) login->start();
        phone_.frames(40);
        std::erase(asked, 36);  // the language, reported on the way
    }

    TestPhone phone_;
    Listener listener_;
};

constexpr int kSession = 8, kCreate = 4, kLinks = 9, kSuspend = 51, kInsert = 46, kSwap = 50,
              kLogin = 6, kToken = 91;

TEST_F(LoginTest, TiesTheAccountToTheDevicesUserOrSwitchesToItsOwn) {
    const struct {
        std::deque<int> codes;
        std::vector<int> requests;
        const char* outcome;
    } cases[] = {
        // A new device: its user is made, then the account tied to it.
        {{3, 0, 0, 2, 0, 0, 1, 0},
         {kSession, kCreate, kSession, kLinks, kInsert, kSession, kLinks, kLogin, kToken},
         "in"},
        // The account belongs to another user.
        {{0, 2, 8, 0, 0, 1, 0},
         {kSession, kLinks, kInsert, kSwap, kSession, kLinks, kLogin, kToken},
         "in"},
        // The device's user has another account: it is put aside.
        {{0, 0, 999, -1}, {kSession, kLinks, kSuspend, kSession}, "out"},
        {{0, 0, 7, 3}, {kSession, kLinks, kSuspend, kInsert}, "out"},
        {{0, 2, 8, 7, 0, -1}, {kSession, kLinks, kInsert, kSwap, kSuspend, kSession}, "out"},
        // It can't be had: nobody asks for ever.
        {{0, 2, 8, -1}, {kSession, kLinks, kInsert, kSwap}, "out"},
        {{0, 2, 8, 7, 1, 8, 7},
         {kSession, kLinks, kInsert, kSwap, kSuspend, kInsert, kSwap},
         "out"},
        // Errors log nobody in.
        {{-1}, {kSession}, "out"},
        {{3, 11}, {kSession, kCreate}, "out"},
        {{0, -1}, {kSession, kLinks}, "out"},
        {{0, 1, 500}, {kSession, kLinks, kLogin}, "out"},
    };
    for (const auto& each : cases) {
        logIn(each.codes);
        EXPECT_EQ(asked, each.requests);
        EXPECT_EQ(listener_.outcome, each.outcome);
    }
}

TEST_F(LoginTest, LetsALaterStartTakeOver) {
    logIn({0, 0, 1, 0}, 2);
    EXPECT_EQ(asked, (std::vector{kSession, kSession, kLinks, kLogin, kToken}));
    EXPECT_EQ(listener_.outcome, "in");
}

// Other scenes ask for the version too: only the login ends without it.
TEST_F(LoginTest, AnUnusableVersionIsForItsMakerToJudge) {
    answers = {-1, -1};
    const std::size_t before = engine::device::shownMessages().size();
    int told = 0;
    for (int i = 0; i < 2; ++i) {
        auto* version = module::GameVersion::create();
        if (i == 0) version->setUnanswered([&] { ++told; });
        phone_.scene()->addComponent(version);
    }
    phone_.frames(5);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(engine::device::shownMessages().size(), before);
}

TEST(GameVersion, ComparesUpToFourNumbers) {
    const struct {
        const char *first, *second;
        int order;
    } cases[] = {
        {"1.0.10", "1.0.9", 1}, {"1.2", "1.2.0.0", 0}, {"1.2.0.0.7", "1.2", 0},
        {"", "1.0.0", -1},      {"2", "10", -1},       {"beta", "alpha", 1},
    };
    for (const auto& [first, second, order] : cases) {
        const int found = module::GameVersion::cmpVersion(first, second);
        EXPECT_EQ((found > 0) - (found < 0), order) << first << " and " << second;
    }
}

}  // namespace
