/*
 * Opens the page of a dungeon on the detail layer and supplies what those pages share: a layout
 * with a pane set into it, the back and tip buttons, the notice and log on arrival, and buttons
 * that either act or tell why not. A page calls init() with its layouts, then the base fill()
 * before its own wiring.
 */
#include "modes/pages/DungeonContentContainer.h"

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/FinderLocaleManager.h"
#include "modes/pages/DungeonContentBoss.h"
#include "modes/pages/DungeonContentDaily.h"
#include "modes/pages/DungeonContentTreasure.h"
#include "notices/NoticeUIManager.h"
#include "platform/LogManager.h"
#include "screens/menu/SideMenuController.h"
#include "ui/ContainerTip.h"
#include "ui/LightCSLoader.h"
#include "ui/SimpleNotification.h"

void DungeonContentContainer::open(Dungeon dungeon) {
    DetailContent* page = nullptr;
    switch (dungeon) {
        case Dungeon::Boss:
            page = DungeonContentBoss::create();
            break;
        case Dungeon::Treasure:
            page = DungeonContentTreasure::create();
            break;
        case Dungeon::Daily:
            page = DungeonContentDaily::create();
            break;
    }
    DetailLayerController::getInstance()->addDetailContent(page);
}

bool DungeonContentContainer::init(const char* page, const char* content, const char* tip) {
    // Kept as a bare pointer and later captured by the tap, so the text must outlive the page; the
    // pages pass literals.
    tip_ = tip;
    // The layout has to be loaded before part() can find "content" in it.
    if (!DetailContent::init() || !load(page)) return false;
    engine::Node* const pane = Torvo::LightCSLoader::getInstance()->createNode(content);
    if (!pane) return false;
    engine::Node* const room = part("content");
    pane->setIgnoresAnchor(true);
    pane->setPosition(0, room->size().height);
    room->addChild(pane);
    return true;
}

void DungeonContentContainer::fill() {
    onTap(
        "btn_back", [] { DetailLayerController::getInstance()->removeDetailContent(); },
        "SE.UI.Button.Push02");
    onTip("btn_tip", tip_);
}

void DungeonContentContainer::onTip(std::string_view button, const char* text) {
    auto* const tip = part<engine::Widget>(button);
    onTap(
        tip, [tip, text] { ContainerTip::open()->setText(directText(text), tip); },
        "SE.UI.Menu.ShowUp");
}

void DungeonContentContainer::welcome(Dungeon dungeon) {
    const int id = contentIdOf(dungeon);
    NoticeUIManager::getInstance()->confirmNotice(id);
    if (dungeon != Dungeon::Daily)  // which the analytics don't count
        LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::ViewContent), id, id);
    // A page that wants to know where the player came from must ask before this.
    SideMenuController::getInstance()->initPrevCategory();
}

// The reason is fixed at the time of the call, so callers come here again when keys, runs or
// levels change. An empty one gives the style's own texture, 202 or 102, and any other 302.
void DungeonContentContainer::setWay(const char* name, Style style, std::string closed, Tap go) {
    auto* const button = part<engine::Button>(name);
    // Reads closed before the tap below moves it away.
    AtlasManager::getInstance()->setButtonTexture(button, closed.empty() ? style : Closed, true);
    onTap(
        button,
        [style, closed = std::move(closed), go = std::move(go)] {
            if (!closed.empty()) {
                AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
                return SimpleNotification::getInstance()->showNoti(closed);
            }
            AudioManager::getInstance()->playSe(style == Fight ? "SE.UI.Button.Entrance"
                                                               : "SE.UI.Button.Instance");
            go();
        },
        "");
}
