#include "hud/StageHud.h"

#include <climits>

#include "app/Events.h"
#include "app/GameController.h"
#include "data/VisibleRect.h"
#include "play/PlayParts.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr engine::Vec2 kMiddleTop{0.5f, 1};

// Places are a fraction of the screen's layer, and points on top of it.
struct Part {
    const char* name;
    int z;
    engine::Vec2 place, offset;
    engine::Vec2 anchor;
};
const Part kParts[] = {
    {"HudUserProperty", 25001, {0, 1}, {18, -6}, {0, 1}},
    {"HudTimerDisplay", 20000, {}, {}, {}},
    {"ShopHud", 20000, {0.92f, 1}, {0, -100}, kMiddleTop},
    {"HudWarning", 20000, {}, {}, {}},
    {"HudZoneTitle", 49900, {}, {}, {}},
    {"HudZoneClear", INT_MAX, {}, {}, {}},
    {"HudZoneFail", INT_MAX, {}, {}, {}},
    {"BottomUI", 20000, {}, {30, 30}, {}},
    {"notice.bottom.menu", 25100, {}, {}, {1, 0}},
    {"HudSpirit", 20000, {}, {30, 200}, {}},
    {"ZoneNavigator", 20000, {0.5f, 1}, {0, -122.5f}, kMiddleTop},
    {"StageNavigatorBar", 20000, {0.5f, 0.8f}, {}, kMiddleTop},
    {"LeftScrollMenu", 20000, {0.08f, 1}, {0, -85}, kMiddleTop},
    {"RightScrollMenu", 20000, {0.92f, 1}, {0, -152.5f}, kMiddleTop},
    {"SideNoticeHud", 20000, {}, {}, {}},
};

constexpr int kStageTouchZ = 21000;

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
    if (!parts_.empty()) return;
    addHUD();
    createStageTouch();
    listener_ = events::hear(
        events::hudState, events::kAfterNodes, [this](const engine::ValueMap* payload) {
            const auto state =
                payload ? payload->find("state") : engine::ValueMap::const_iterator{};
            if (payload && state != payload->end()) hudState(state->second.asInt());
        });
    hudState(Stage);
}

void StageHud::addHUD() {
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    for (const Part& part : kParts) {
        engine::Node* const node = play_parts::make(part.name);
        if (!node) continue;
        node->setIgnoresAnchor(false);
        node->setAnchor(part.anchor);
        node->setPosition(size.width * part.place.x + part.offset.x,
                          size.height * part.place.y + part.offset.y);
        SceneHudManager::getInstance()->addChild(node, part.z);
        parts_.emplace_back(node);
    }
}

void StageHud::createStageTouch() {
    auto* area = engine::Panel::create();
    area->setName("HudStageTouch");
    area->setSize(VisibleRect::getVisibleRect().size);
    anchorInMiddle(area);
    area->setPosition(middleOf(SceneHudManager::getInstance()->getScreen()));
    area->setSwallowsTouches(true);
    area->setTakesTouches(false);
    SceneHudManager::getInstance()->addChild(area, kStageTouchZ);
    stageTouch_ = area;
    parts_.emplace_back(area);
}

void StageHud::setHudState(std::string_view name, bool visible) {
    for (const auto& part : parts_)
        if (part && part->name() == name) return part->setVisible(visible);
}

void StageHud::showAll(bool visible) {
    if (stageTouch_) stageTouch_->setTakesTouches(!visible);
    for (const char* name : kHiddenByLessons) setHudState(name, visible);
}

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
    // On the way out of the scene the parts go with it.
    if (game->getConnectionState() <= connection::kMaintenance) {
        for (const auto& part : std::exchange(parts_, {}))
            if (part) part->removeFromParent();
    }
    if (listener_) engine::Events::instance().remove(listener_);
    listener_ = nullptr;
    if (game->getHud() == this) game->setHud(nullptr);
    HUD::onExit();
}
