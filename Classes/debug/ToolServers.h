#pragma once

#include <functional>
#include <string>

#include "app/ServerAddress.h"
#include "engine/net/HttpClient.h"

// What the tools ask of servers of their own (app/ServerAddress.h), which know the player by his id
// alone: POST "/api/heroes" and its like. Where this build has no such server, the tool says so,
// and no answer comes.
//
//   tool_servers::ask(Method::Get, "/api/score/" + id, [](const engine::HttpResponse& answer) {
namespace tool_servers {

using GameServer::ToolServer;
using Method = engine::HttpRequest::Method;
using Answered = std::function<void(const engine::HttpResponse& answer)>;

// The waiting sign shows until the developers' own server has answered. `json`: of a POST. False
// where there is no server.
bool ask(Method method, const std::string& path, Answered done, const std::string& json = "");
// Any of them, without a sign.
bool send(ToolServer server, Method method, const std::string& path, Answered done,
          const std::string& json = "");
void sayThereIsNone();
std::string playerId();

}  // namespace tool_servers
