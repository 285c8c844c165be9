#include "screens/Register.h"

#include "play/PlayParts.h"
#include "screens/heroes/HeroList.h"
#include "screens/menu/SideMenu.h"

void registerScreens() {
    registerHeroScreens();
    play_parts::addNode("notice.bottom.menu", [](auto&&...) { return BtnSideMenu::create(); });
}
