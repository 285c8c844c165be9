#include "ui/HUD.h"

#include "data/NameHash.h"

namespace {

NameFactory<HUD, const std::string&>& makers() {
    static NameFactory<HUD, const std::string&> byMode;
    return byMode;
}

}  // namespace

bool HUD::init() {
    if (!Layer::init()) return false;
    addEventListener();
    return true;
}

void HUDFactory::registerMaker(const std::string& modeName, Maker maker) {
    makers().add(modeName, std::move(maker));
}

HUD* HUDFactory::create(const std::string& modeName, const std::string& subName) {
    return modeName.empty() ? nullptr : makers().create(modeName, subName);
}
