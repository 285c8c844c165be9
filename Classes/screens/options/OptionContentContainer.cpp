/*
 * Builds the options page from two containers, the account above and the options below, and hands
 * its factory to the menu, which creates the page through it.
 */
#include "screens/options/OptionContentContainer.h"

#include "screens/options/ContainerOptions.h"
#include "screens/options/ContainerUserInfo.h"

void registerOptionScreens() {
    DetailLayerController::addPage(MenuCategory::Option,
                                   [] { return OptionContentContainer::create(); });
}

bool OptionContentContainer::init() {
    return DetailContent::init() && load("res/dev/csb/menu/option/detail_option.csb");
}

void OptionContentContainer::fill() {
    part("container_top")->addChild(ContainerUserInfo::create());
    engine::Node* const room = part("content");
    auto* options = ContainerOptions::create();
    // Its origin goes to the room's upper edge, since y grows upwards from the bottom.
    options->setPosition(0, room->size().height);
    room->addChild(options);
    onTap(
        "btn_back", [] { DetailLayerController::getInstance()->close(); }, "SE.UI.Button.Push02");
}
