/*
 * Ties names to functions that make the parts of the HUD; the parts themselves are built when
 * somebody asks for a name. Plain ones go through add, while those that need a singleton, a
 * callback or more setup bring their own lambda. The names are keys, so whoever asks must spell
 * them alike, as the right scroll menu does with "EcoModeButton".
 */
#include "hud/Register.h"

#include "app/Links.h"
#include "app/Names.h"
#include "hud/BossBanners.h"
#include "hud/EcoModeButton.h"
#include "hud/InGameHeroUIController.h"
#include "hud/ResourceBar.h"
#include "hud/ScrollMenu.h"
#include "hud/StageHud.h"
#include "hud/TimerDpsDisplay.h"
#include "hud/ZoneClear.h"
#include "hud/ZoneFail.h"
#include "hud/ZoneNavigator.h"
#include "notices/SideNoticeHud.h"
#include "skills/Spirit.h"
#include "ui/PlayParts.h"
#include "ui/SimpleNotification.h"

namespace {

template <class T>
void add(const char* name) {
    // The maker takes whatever arguments the asker passes and drops them, since create() needs
    // none.
    play_parts::addNode(name, [](auto&&...) { return T::create(); });
}

}  // namespace

void registerHud() {
    HUDFactory::registerMaker("StageMode", [](const std::string&) { return StageHud::create(); });
    add<ContainerUserStatus>("HudUserProperty");
    add<TimerDpsDisplay>("HudTimerDisplay");
    add<WarningNotification>("HudWarning");
    add<ZoneTitle>("HudZoneTitle");
    add<ZoneClear>("HudZoneClear");
    add<ZoneFail>("HudZoneFail");
    add<ZoneNavigator>("ZoneNavigator");
    add<StageNavigatorBar>("StageNavigatorBar");
    add<SideNoticeHud>("SideNoticeHud");
    add<StageBossNoti>("StageBossNoti");
    add<Spirit>("HudSpirit");
    add<EcoModeButton>("EcoModeButton");
    add<LeftScrollMenu>("LeftScrollMenu");
    add<RightScrollMenu>("RightScrollMenu");
    play_parts::addNode(node_name::kSignedLogin, [](auto&&...) {
        return SimpleNotification::getInstance()->createSingedState();
    });
    play_parts::addNode("BottomUI", [](auto&&...) {
        auto* bottom = engine::Node::create();
        // Making this node again turns the controller to the new bar, because make forgets the old
        // slots.
        InGameHeroUIController::getInstance()->make(bottom);
        return bottom;
    });
    // The controller is looked up at each call rather than captured, since it belongs to its
    // battle and this link is set once.
    Links::get().showHero = [](GameObject* hero) {
        InGameHeroUIController::getInstance()->setHero(hero);
    };
    play_parts::addNode("DefeatLayout", [](play_parts::Done done) {
        return StageModeFail::create(std::move(done));
    });
}
