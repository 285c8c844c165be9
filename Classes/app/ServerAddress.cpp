#include "app/ServerAddress.h"

#include "BuildSettings.h"

namespace GameServer {

namespace {

std::string& address(int region) {
    static std::string addresses[] = {build_settings::kServerRegions[0],
                                      build_settings::kServerRegions[1]};
    return addresses[region == 1 ? 1 : 0];
}

}  // namespace

std::string baseAddress(int region) {
    return address(region);
}
void setBaseAddress(int region, const std::string& where) {
    address(region) = where;
}

}  // namespace GameServer
