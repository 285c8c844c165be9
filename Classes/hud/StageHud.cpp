/*
 * Puts the battle's HUD parts in place and shows or hides them by number. On first entry the table
 * of parts is handed to the base class, a clear touch panel is laid over the screen, and a
 * listener for "hud.state" is set up. Each number that arrives goes through hudState(), which
 * switches all the lesson parts, one of them, or just the panel. The HUD registers itself with the
 * GameController in init() and withdraws in onExit().
 */
#include "hud/StageHud.h"

#include <climits>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "data/VisibleRect.h"

namespace {

constexpr engine::Vec2 kMiddleTop{0.5f, 1};

const HudPart kParts[] = {
    {"HudUserProperty", 25001, {0, 1}, {18, -6}, {0, 1}},
    {"HudTimerDisplay", 20000, {}, {}, {}},
    {"ShopHud", 20000, {0.92f, 1}, {0, -100}, kMiddleTop},
    {"HudWarning", 20000, {}, {}, {}},
    {"HudZoneTitle", 24900, {}, {}, {}},  // a page that opens covers it
    {"HudZoneClear", INT_MAX, {}, {}, {}},
    {"HudZoneFail", INT_MAX, {}, {}, {}},
    {"BottomUI", 20000, {}, {30, 30}, {}},
    {"notice.bottom.menu", 25100, {}, {}, {1, 0}},
    // Over the menu's button, where nothing else stands and the way to the options begins.
    {node_name::kSignedLogin, 20000, {1, 0}, {-88, 148}, {0.5f, 0}},
    {"HudSpirit", 20000, {}, {30, 200}, {}},
    {"ZoneNavigator", 20000, {0.5f, 1}, {0, -122.5f}, kMiddleTop},
    {"StageNavigatorBar", 20000, {0.5f, 0.8f}, {}, kMiddleTop},
    {"LeftScrollMenu", 20000, {0.08f, 1}, {0, -85}, kMiddleTop},
    {"RightScrollMenu", 20000, {0.92f, 1}, {0, -152.5f}, kMiddleTop},
    {"SideNoticeHud", 20000, {}, {}, {}},
};

constexpr HudPart kStageTouch{"HudStageTouch", 21000, {0.5f, 0.5f}, {}, {0.5f, 0.5f}};

// What the states 2 to 13 of "hud.state" show (even) and hide (odd); a lesson hides all of them.
constexpr const char* kHiddenByLessons[] = {"ShopHud",         "notice.bottom.menu",
                                            "HudSpirit",       "LeftScrollMenu",
                                            "RightScrollMenu", "StageNavigatorBar"};

enum State { Stage = 0, Lesson = 1, FirstPart = 2, LastPart = 13, TouchFree = 14, TouchTaken = 15 };

}  // namespace

bool StageHud::init() {
    if (!HUD::init()) return false;
    GameController::getInstance()->setHud(this);
    return true;
}

void StageHud::onEnter() {
    HUD::onEnter();
    // The panel doubles as the mark that everything is built, so entering again doesn't add the
    // parts twice.
    if (stageTouch_) return;
    addParts(kParts);
    createStageTouch();
    listener_ = events::hear(
        events::hudState, events::kAfterNodes, [this](const engine::ValueMap* payload) {
            // Without a payload the iterator is only a placeholder; the test below looks at
            // payload first and never compares it.
            const auto state =
                payload ? payload->find("state") : engine::ValueMap::const_iterator{};
            if (payload && state != payload->end()) hudState(state->second.asInt());
        });
    // Must follow addParts() and createStageTouch(): names that have no part are passed over
    // silently.
    hudState(Stage);
}

void StageHud::createStageTouch() {
    auto* area = engine::Panel::create();
    area->setSize(VisibleRect::getVisibleRect().size);
    area->setSwallowsTouches(true);
    area->setTakesTouches(false);
    add(kStageTouch, area);
    stageTouch_ = area;
}

void StageHud::setHudState(std::string_view name, bool visible) {
    if (engine::Node* const node = part(name)) node->setVisible(visible);
}

void StageHud::showAll(bool visible) {
    if (stageTouch_) stageTouch_->setTakesTouches(!visible);
    for (const char* name : kHiddenByLessons) setHudState(name, visible);
}

// States 2 to 13 go in pairs through kHiddenByLessons: 6 gives (6 - 2) / 2 = 2 and is even, so
// "HudSpirit" is shown; 7 gives the same index and hides it. Numbers outside 0 to 15 do nothing.
void StageHud::hudState(int state) {
    if (state == Stage || state == Lesson) return showAll(state == Stage);
    if (state >= FirstPart && state <= LastPart)
        return setHudState(kHiddenByLessons[(state - FirstPart) / 2], state % 2 == 0);
    if ((state == TouchFree || state == TouchTaken) && stageTouch_)
        stageTouch_->setTakesTouches(state == TouchTaken);
}

void StageHud::onExit() {
    GameController* const game = GameController::getInstance();
    if (game->isClosing()) return;
    if (listener_) engine::Events::instance().remove(listener_);
    listener_ = nullptr;
    // Another HUD may have registered since, and its entry must stay.
    if (game->getHud() == this) game->setHud(nullptr);
    HUD::onExit();
}
