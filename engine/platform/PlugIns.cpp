/*
 * Answers for play services and the review prompt with no service behind them: requests are
 * logged, and the sign-in answer comes from values that setAnswer can change. One shared Kit holds
 * the configuration, the listeners and that answer. What a listener is to hear is posted to the
 * Scheduler, and the listener is looked up when its turn comes, so signIn leaves isSignedIn
 * unchanged until the posted status has run.
 */
#include "engine/platform/PlugIns.h"

#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"

namespace engine::plugins {

namespace {

struct Kit {
    std::string configuration;
    bool configured = false;
    void* vm = nullptr;

    play_services::StatusCall status;
    int answer = play_services::kSignedIn;
    std::string answerId = "desk-player";
    bool signedIn = false;

    review::ReviewCall reviewed;
};

Kit& kit() {
    static Kit shared;
    return shared;
}

// Never inside the call that asked; to whoever listens by then.
void tellStatus(int status, const char* text) {
    // Only the pointer to the text is captured, so it must point to something lasting; the callers
    // pass literals.
    Scheduler::instance().post([status, text] {
        kit().signedIn = status == play_services::kSignedIn;
        // A copy, since the listener may replace or remove itself while it runs.
        const play_services::StatusCall call = kit().status;
        if (call) call(status, text);
    });
}

void tellReview(const char* what) {
    Scheduler::instance().post([what] {
        const review::ReviewCall call = kit().reviewed;
        if (call) call(what);
    });
}

}  // namespace

void configure(const std::string& configuration) {
    if (kit().configured) {
        log::warning("The plug-in kit is configured already");
        return;
    }
    kit().configured = true;
    kit().configuration = configuration;
}
const std::string& configuration() {
    return kit().configuration;
}
void setVirtualMachine(void* vm) {
    kit().vm = vm;
    // The desk's player would be one account for all phones: there they play as guests.
    if (vm) play_services::setAnswer(play_services::kFailed, "");
}

namespace play_services {

bool init() {
    return true;
}
std::string version() {
    return "desk";
}
void setListener(StatusCall call) {
    kit().status = std::move(call);
}
void removeListener() {
    kit().status = nullptr;
}

void signIn() {
    static constexpr const char* kTexts[] = {"signed in", "signed out", "sign-in refused"};
    const int answer = kit().answer;
    // 1002 - 1000 = 2 picks the third text. setAnswer takes any status; one outside 1000 to 1002
    // goes out with an empty text instead of reading past the array.
    tellStatus(answer, answer >= kSignedIn && answer <= kFailed ? kTexts[answer - kSignedIn] : "");
}
void signOut() {
    // At once and without a word to the listener, whereas disconnect posts a status.
    kit().signedIn = false;
}
bool isSignedIn() {
    return kit().signedIn;
}
std::string playerId() {
    return kit().signedIn ? kit().answerId : "";
}

void showLeaderboard(const std::string& name) {
    log::info("The leaderboard %s would show now", name.c_str());
}
void submitScore(const std::string& leaderboard, int64_t score) {
    log::info("Score %lld for the leaderboard %s", static_cast<long long>(score),
              leaderboard.c_str());
}
void showAchievements() {
    log::info("The achievements would show now");
}
void unlockAchievement(const std::string& name) {
    log::info("Achievement %s unlocked", name.c_str());
}
void incrementAchievement(const std::string& name, double by) {
    log::info("Achievement %s advanced by %g", name.c_str(), by);
}

// signIn reads the status when it is called, so an answer already posted keeps the old one, while
// playerId shows the new id at once if the player is signed in.
void setAnswer(int status, const std::string& playerId) {
    kit().answer = status;
    kit().answerId = playerId;
}
void disconnect() {
    tellStatus(kSignedOut, "disconnected");
}

}  // namespace play_services

namespace review {

bool init() {
    return true;
}
void setListener(ReviewCall call) {
    kit().reviewed = std::move(call);
}
void removeListener() {
    kit().reviewed = nullptr;
}
void show() {
    log::info("The prompt to rate the app would show now");
    tellReview("shown");
}
void rate() {
    log::info("The store's page would open now");
    tellReview("rated");
}

}  // namespace review
}  // namespace engine::plugins
