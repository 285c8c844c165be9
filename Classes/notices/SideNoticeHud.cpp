#include "notices/SideNoticeHud.h"

#include <algorithm>
#include <iterator>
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

// Of the height. Above them hangs the column of icons, which has to stay in reach when it is open.
constexpr float kLowest = 0.25f, kHighest = 0.5f;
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

// They lie below the buttons at the right. Those that find no room wait out of sight.
void SideNoticeHud::resetNoticePosition() {
    float y = size().height * kLowest;
    for (SideNoticeBase* notice : notices_) {
        const bool fits = y <= size().height * kHighest;
        notice->setPosition(size().width, y);
        if (fits && !notice->isVisible()) notice->slideIn();
        notice->setVisible(fits);
        if (!fits) notice->unlock();
        y += notice->getContainerHeight() + kGap;
    }
}

void SideNoticeHud::removePopNotice() {
    const auto top = std::find_if(notices_.rbegin(), notices_.rend(),
                                  [](const SideNoticeBase* notice) { return notice->isVisible(); });
    if (top == notices_.rend()) return;
    SideNoticeBase* const notice = *top;
    notices_.erase(std::next(top).base());
    notice->setRunningRemove(true);
    notice->runAction(actions::sequence(
        {actions::moveBy(kSwipe, {notice->position().x + kAway, 0}), actions::removeSelf()}));
    resetNoticePosition();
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
