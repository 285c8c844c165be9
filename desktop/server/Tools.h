#pragma once

#include <string>
#include <vector>

namespace server {

// What the developers' tools ask, beside the game's own calls. They show no session: the address or
// the body names the player by "UserID". So the server inside the game knows them only once he has
// opened the tools. The answer is plain JSON, without the game's envelope.
struct ToolCall {
    std::string method, path;  // "{name}" stands for a value
    std::string script = {};   // SQL on the player's file
    std::string object = {};   // the answer's parts
    std::string members = {};  // a list in it
    enum Account { Stays, Goes, BeginsAnew } account = Stays;
};
const std::vector<ToolCall>& toolCalls();

}  // namespace server
