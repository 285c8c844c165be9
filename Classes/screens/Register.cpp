#include "screens/Register.h"

#include "play/PlayParts.h"
#include "screens/heroes/HeroList.h"
#include "screens/menu/SideMenu.h"
#include "screens/options/OptionContentContainer.h"
#include "screens/stage/NavigatorInfoPopup.h"
#include "screens/stage/WarpPopup.h"

void registerScreens() {
    registerHeroScreens();
    registerOptionScreens();
    play_parts::addNode("NaviInfoPopup", [](auto&&...) { return openPopup<NavigatorInfoPopup>(); });
    play_parts::addNode("WarpPopup", [](auto&&...) {
        auto* warp = WarpPopup::create();
        warp->openOnStage();
        return warp;
    });
    play_parts::addNode("notice.bottom.menu", [](auto&&...) { return BtnSideMenu::create(); });
}
