#pragma once

#include <string>

namespace GameServer {

// Where the server of a region is reached, without a slash at the end. The build's settings, unless
// the host has named others.
std::string baseAddress(int region);
void setBaseAddress(int region, const std::string& address);

// Servers that only the developers' tools call; "" where this build has none.
enum class ToolServer { Development, Ranking, Timing };
std::string toolAddress(ToolServer server);
void setToolAddress(ToolServer server, const std::string& address);

}  // namespace GameServer
