#pragma once

#include "engine/scene/Component.h"
#include "net/ServerManager.h"
#include "start/Steps.h"

// Brings the player's state from the server into the tables: first tells it what the last run had
// yet to report, then asks for one thing after another.
class LoadUserData : public engine::Component {
public:
    static LoadUserData* create() { return engine::create<LoadUserData>(); }
    void setDelegate(InitCompleteDelegate* delegate) { delegate_ = delegate; }

    void load();
    void getRankEvents();  // the rankings' own, shorter chain

private:
    void syncUserGamePlay();
    void sendReports(bool mayTryAgain);
    void reportRest();
    void syncUserData();
    void ask(const GameServer::Request::Type* chain, std::size_t length, std::size_t step,
             int tries = 1);
    void end();

    InitCompleteDelegate* delegate_ = nullptr;
};
