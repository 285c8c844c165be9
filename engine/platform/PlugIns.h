#pragma once

#include <functional>
#include <string>

// The plug-in kit: play services (sign-in, leaderboard, achievements) and the prompt to review the
// app. On a desk both are stand-ins that remember what was asked and that plays can steer.
namespace engine::plugins {

void configure(const std::string& configuration);  // once
const std::string& configuration();
void setVirtualMachine(void* vm);

namespace play_services {

constexpr int kSignedIn = 1000;
constexpr int kSignedOut = 1001;
constexpr int kFailed = 1002;  // also sent after a repeated sign-in, with its own text

using StatusCall = std::function<void(int status, const std::string& text)>;

bool init();
std::string version();
void setListener(StatusCall call);
void removeListener();
void signIn();
void signOut();
bool isSignedIn();
std::string playerId();
void showLeaderboard(const std::string& name);
void submitScore(const std::string& leaderboard, int64_t score);
void showAchievements();
void unlockAchievement(const std::string& name);
void incrementAchievement(const std::string& name, double by);

// For plays: what the next sign-in answers, and a disconnect in the middle.
void setAnswer(int status, const std::string& playerId);
void disconnect();

}  // namespace play_services

namespace review {

using ReviewCall = std::function<void(const std::string& what)>;

bool init();
void setListener(ReviewCall call);
void removeListener();
void show();
void rate();

}  // namespace review
}  // namespace engine::plugins
