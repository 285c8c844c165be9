/*
 * Keeps server addresses that start from the build's settings and can be replaced while the
 * program runs. Getters copy and setters assign through the same internal references. There is no
 * lock, so a change must not overlap with a read on another thread.
 */
#include "app/ServerAddress.h"

#include "BuildSettings.h"

namespace GameServer {

namespace {

std::string& address(int region) {
    static std::string addresses[] = {build_settings::kServerRegions[0],
                                      build_settings::kServerRegions[1]};
    // Every region other than 1, even a negative one, uses the first entry.
    return addresses[region == 1 ? 1 : 0];
}

std::string at(const char* scheme, const std::string& host, const char* port) {
    // Without a host the whole address is empty, not a bare scheme and port.
    return host.empty() ? "" : scheme + host + port;
}

std::string& address(ToolServer server) {
    static std::string addresses[] = {at("http://", build_settings::kDevelopmentHost, ":8253"),
                                      at("https://", build_settings::kRankingHost, ""),
                                      at("https://", build_settings::kTimingHost, ":8080")};
    // The enum's value is the index, so the table has to keep the enum's order.
    return addresses[static_cast<int>(server)];
}

}  // namespace

std::string baseAddress(int region) {
    return address(region);
}
void setBaseAddress(int region, const std::string& where) {
    address(region) = where;
}

std::string toolAddress(ToolServer server) {
    return address(server);
}
void setToolAddress(ToolServer server, const std::string& where) {
    address(server) = where;
}

}  // namespace GameServer
