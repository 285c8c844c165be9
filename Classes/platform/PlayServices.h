#pragma once

#include <string>
#include <vector>

#include "app/Events.h"
#include "data/Singleton.h"

namespace External::SdkboxModule {

// Play services: the sign-in, its id, one leaderboard and the achievements. Nothing is kept for
// later: what is asked for while the player is not signed in is dropped.
class GameCenter : public Singleton<GameCenter> {
public:
    ~GameCenter() { removeEventListener(); }
    bool init() const { return connected_; }
    void connect();
    void signIn();
    bool isSignedIn();
    void signOut();
    void close();
    std::string getPlayerID() const;
    void showLeaderboard();
    void submitLeaderboardScore();  // the current zone
    void showAchievements();
    void unlockAchievement(const std::string& id);
    void incrementalAchievement(const std::string& id, double steps);
    void workAchievement(int, int) {}

    void onConnectionStatusChanged(int status);

private:
    void addEventListener();
    void removeEventListener();

    bool connected_ = false;
    std::vector<engine::Ref<engine::EventListener>> listeners_;
};

// The prompt that asks for a review in the store.
class Review : public Singleton<Review> {
public:
    bool init();
    void show();
    void rate();
    void close();

private:
    bool initialised_ = false;
};

}  // namespace External::SdkboxModule
