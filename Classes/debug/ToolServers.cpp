/*
 * Sends the tools' requests over HTTP and hands the answer to the caller's callback. ask puts the
 * waiting sign around send, which builds the address and the request. A server without an address
 * ends the call before anything is sent, with a message box and false.
 */
#include "debug/ToolServers.h"

#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/Links.h"
#include "engine/app/Application.h"
#include "net/HttpSession.h"

namespace tool_servers {

bool ask(Method method, const std::string& path, Answered done, const std::string& json) {
    const bool isSent = send(
        ToolServer::Development, method, path,
        [done = std::move(done)](const engine::HttpResponse& answer) {
            // The callback runs first, so the sign still stands while it works; a failed answer
            // closes the sign as well.
            done(answer);
            events::post(events::closeIndicator);
        },
        json);
    if (isSent) events::post(events::showIndicator);
    return isSent;
}

bool send(ToolServer server, Method method, const std::string& path, Answered done,
          const std::string& json) {
    const std::string address = GameServer::toolAddress(server);
    if (address.empty()) {
        sayThereIsNone();
        return false;
    }
    auto* const request = engine::HttpRequest::create();
    request->method = method;
    request->url = address + path;
    if (!json.empty()) request->headers = {"Content-Type: application/json"};
    request->body = json;
    request->completion = [server, done = std::move(done)](const engine::HttpResponse& answer) {
        const auto& say = Links::get().showMessage;
        // The player hears of a failure unless the Timing server was asked. done runs either way,
        // so a caller has to look at succeeded itself.
        if (!answer.succeeded && server != ToolServer::Timing && say) say(directText("ui_0107_01"));
        done(answer);
    };
    engine::HttpClient::instance().send(request);
    return true;
}

void sayThereIsNone() {
    engine::device::messageBox("This build has no address for that server.", "Tools");
}

std::string playerId() {
    return std::to_string(GameServer::HttpSession::getInstance()->getUserPID());
}

}  // namespace tool_servers
