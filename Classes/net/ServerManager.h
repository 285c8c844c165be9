#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Value.h"
#include "net/Request.h"

// The one way in which the game calls its server. The callback comes in a later frame with the
// final code; the text of a server's error shows as a toast first. Two codes (10002, 10003) end in
// the maintenance scene and one (3008) in silence: then no callback comes.
class ServerManager {
public:
    using Callback = std::function<void(int code)>;

    static ServerManager* getInstance();
    static void deleteInstance();
    virtual ~ServerManager() = default;

    // `data` is the record that the kind reads or fills. With `ignoresEventState` the reply's event
    // state does not count.
    void sendServer(GameServer::Request::Type kind, Callback callback = {},
                    std::shared_ptr<void> data = nullptr, const engine::ValueMap& parameters = {},
                    bool ignoresEventState = false);
    void showResultCode(const std::string& category, int code);
    static const char* getServerCategory(GameServer::Request::Type kind);
    int connectionCheck();

    // Who waits for an answer learns here that it will not come.
    void setWithheldListener(std::function<void(int code)> listener) {
        withheld_ = std::move(listener);
    }
    void onWithheld(int code);

private:
    std::function<void(int)> withheld_;
};
