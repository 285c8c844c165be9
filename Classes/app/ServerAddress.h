#pragma once

#include <string>

namespace GameServer {

// Where the server of a region is reached, without a slash at the end. The build's settings, unless
// the host has named others.
std::string baseAddress(int region);
void setBaseAddress(int region, const std::string& address);

}  // namespace GameServer
