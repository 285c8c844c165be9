#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>

#include "app/Ledger.h"
#include "data/Singleton.h"
#include "engine/base/Object.h"
#include "engine/base/Value.h"
#include "net/Request.h"

namespace GameServer {
class HttpData;
}

// The one way in which the game calls its server. The callback comes once, in a later frame, with
// the final code; the text of a server's error shows as a toast first. Two codes (10002, 10003) end
// in the maintenance scene and one (3008) in silence: then no callback comes.
//
// Calls leave one after another, in the order in which they were made: no older state overwrites a
// newer one, and what the server says of the purse is true for what was told before. When the way
// to the server is lost, a popup asks the player to try again. While it is open the line stands
// still, and goes on where it was; without it, the caller hears -1.
//
// Reports and claims are written down (app/Ledger.h) until they are answered. Those without an
// answer leave again in their order, before the next report; those that the server had trouble
// with, before the next play begins.
class ServerManager : public Singleton<ServerManager> {
public:
    using Callback = std::function<void(int code)>;

    ServerManager();
    virtual ~ServerManager();

    // `data` is the record that the kind reads or fills. With `ignoresEventState` the reply's event
    // state does not count.
    void sendServer(GameServer::Request::Type kind, Callback callback = {},
                    std::shared_ptr<void> data = nullptr, const engine::ValueMap& parameters = {},
                    bool ignoresEventState = false);
    // A call that pays the player: he gets the goods when the server takes it, and even if the game
    // is killed before it answers. Letters and quests are granted by the screen that called, which
    // shows them; so the goods come by themselves only when it can't hear the answer any more.
    enum class Grants { Itself, Caller };
    void claim(GameServer::Request::Type kind, std::vector<Ledger::Goods> goods, Callback callback,
               std::shared_ptr<void> data = nullptr, const engine::ValueMap& parameters = {},
               Grants who = Grants::Itself);
    // A report that leaves with the next ones.
    void writeDown(GameServer::Request::Type kind, std::shared_ptr<void> data);
    // Everything that has no answer yet; `done` comes when all of it has been tried.
    void sendReports(std::function<void()> done);

    // A report that had to wait for its answer may bring goods which are counted already: the
    // answer to an item's build-up tells all its copies. So the lists of what the player owns come
    // anew.
    void renewGoods();

    // Whether the server has taken or refused something. A session that has ended and the server's
    // own trouble tell nothing of it: who paid by such a call asks for the purse.
    static bool isAnswered(int code);
    static bool isTaken(int code) { return code >= 0 && code < 10; }
    void showResultCode(const std::string& category, int code);
    static const char* getServerCategory(GameServer::Request::Type kind);
    int connectionCheck();

    // Who waits for an answer learns here that it will not come.
    void setWithheldListener(std::function<void(int code)> listener) {
        withheld_ = std::move(listener);
    }
    void onWithheld(int code);

    // --- the line ---
    void join(GameServer::HttpData* call);
    bool step(GameServer::HttpData* call);  // it has its answer; false: it wasn't in the line
    void goOn();                            // the first one leaves, unless it has
    bool isHeld() const;                    // the player is asked to try again
    bool holds(const GameServer::HttpData* call) const;  // until he does
    void giveUp();                                       // nobody asks him any more
    bool isIdle() const { return line_.empty(); }

private:
    using Line = std::deque<engine::Ref<GameServer::HttpData>>;
    static GameServer::HttpData* make(GameServer::Request::Type kind, Callback callback,
                                      std::shared_ptr<void> data);
    bool addReports(bool alsoSetAside);  // false: there are none

    Line line_;
    bool renewsGoods_ = false;
    std::function<void(int)> withheld_;
};
