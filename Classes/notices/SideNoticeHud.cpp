#include "notices/SideNoticeHud.h"

#include <algorithm>
#include <utility>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "tables/GameContentData.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

constexpr float kLowest = 0.25f, kRoom = 0.42f;  // of the height
constexpr float kGap = 10;
constexpr float kAway = 200, kSwipe = 0.3f;

}  // namespace

bool SideNoticeHud::init() {
    if (!Layer::init()) return false;
    setSize(SceneHudManager::getInstance()->getPlayGameHudSize());
    return true;
}

void SideNoticeHud::onEnter() {
    Layer::onEnter();
    events::hear(events::contentNotice, this, [this] { checkNotice(); });
    events::hear(events::swipeRight, this, [this] { removePopNotice(); });
}

void SideNoticeHud::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    removeAllNotice();
    Layer::onExit();
}

void SideNoticeHud::checkNotice() {
    const PlayDataManager& play = *PlayDataManager::getInstance();
    const DB::TGameContentData* const content =
        DB::GameContentData::get()->openingAt(play.getCurrentZone(), play.getCurrentStage());
    if (!content) return;
    const std::string key =
        engine::format(setting::kSideNoticeSaved, content->Zone, content->Stage);
    if (engine::settings::getBool(key)) return;
    engine::settings::setBool(key, true);
    showNotice(*content);
}

void SideNoticeHud::showNotice(const DB::TGameContentData& content) {
    SideNoticeBase* const notice = SideNoticeFactory::create(content.ContentId);
    if (!notice) return;
    notice->setDelegate(this);
    addChild(notice);
    notices_.push_back(notice);
    notice->setData(content);
    resetNoticePosition();
}

// Whoever lets many of them wait finds them overlapping like cards, so that they stay beside the
// battle.
void SideNoticeHud::resetNoticePosition() {
    float column = 0;
    for (const SideNoticeBase* notice : notices_) column += notice->getContainerHeight() + kGap;
    const float squeeze = std::min(1.0f, size().height * kRoom / std::max(column, 1.0f));
    float y = size().height * kLowest;
    for (SideNoticeBase* notice : notices_) {
        notice->setPosition(size().width, y);
        y += (notice->getContainerHeight() + kGap) * squeeze;
    }
}

void SideNoticeHud::removePopNotice() {
    if (notices_.empty()) return;
    SideNoticeBase* const notice = notices_.back();
    notices_.pop_back();
    notice->setRunningRemove(true);
    notice->runAction(actions::sequence(
        {actions::moveBy(kSwipe, {notice->position().x + kAway, 0}), actions::removeSelf()}));
}

void SideNoticeHud::removeSideNotice(SideNoticeBase* notice) {
    const auto place = std::find(notices_.begin(), notices_.end(), notice);
    if (place != notices_.end()) {
        notices_.erase(place);
        notice->setRunningRemove(true);
        notice->removeFromParent();
    }
    resetNoticePosition();
}

void SideNoticeHud::removeAllNotice() {
    for (SideNoticeBase* notice : std::exchange(notices_, {})) notice->setRunningRemove(true);
    removeAllChildren();
}
