#include "ui/HUD.h"

#include <unordered_map>

#include "data/NameHash.h"

namespace {

std::unordered_map<uint32_t, HUDFactory::Maker>& makers() {
    static std::unordered_map<uint32_t, HUDFactory::Maker> byName;
    return byName;
}

}  // namespace

bool HUD::init() {
    if (!Layer::init()) return false;
    addEventListener();
    return true;
}

void HUDFactory::registerMaker(const std::string& modeName, Maker maker) {
    makers()[nameHash(modeName)] = std::move(maker);
}

HUD* HUDFactory::create(const std::string& modeName, const std::string& subName) {
    const auto maker = modeName.empty() ? makers().end() : makers().find(nameHash(modeName));
    return maker == makers().end() ? nullptr : maker->second(subName);
}
