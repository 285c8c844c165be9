#include "hud/Register.h"

#include "hud/BossBanners.h"
#include "hud/StageHud.h"
#include "hud/TimerDpsDisplay.h"
#include "hud/ZoneClear.h"
#include "hud/ZoneFail.h"
#include "hud/ZoneNavigator.h"
#include "play/PlayParts.h"

namespace {

template <class T>
void add(const char* name) {
    play_parts::addNode(name, [](auto&&...) { return T::create(); });
}

}  // namespace

void registerHud() {
    HUDFactory::registerMaker("StageMode", [](const std::string&) { return StageHud::create(); });
    add<TimerDpsDisplay>("HudTimerDisplay");
    add<WarningNotification>("HudWarning");
    add<ZoneTitle>("HudZoneTitle");
    add<ZoneClear>("HudZoneClear");
    add<ZoneFail>("HudZoneFail");
    add<ZoneNavigator>("ZoneNavigator");
    add<StageNavigatorBar>("StageNavigatorBar");
    add<StageBossNoti>("StageBossNoti");
    play_parts::addNode("StageModeFail", [](play_parts::Done done) {
        return StageModeFail::create(std::move(done));
    });
}
