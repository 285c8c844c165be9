/*
 * Opens the quests and makes their icon shine at news. From onEnter to onExit the icon is
 * registered with NoticeUIManager; onNotice turns news into the shine and tells the column. A tap
 * ends the shine and confirms the notice, and confirmNoticeQuests, which QuestLayer posts as it
 * leaves, confirms it again.
 */
#include "screens/quests/QuestButton.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/SpineManager.h"
#include "screens/quests/QuestLayer.h"

namespace {

constexpr char kShine[] = "quest_notice";

}  // namespace

bool QuestButton::init() {
    if (!InterfaceIconMenu::init(content_id::kQuestButton, "notice.mission", 2007)) return false;
    SpineManager* const figures = SpineManager::getInstance();
    press_ = figures->addAnimation(button(), "res/local/spine/ui/btn_main/");
    shine_ = figures->addAnimation(button(), "res/local/spine/ui/btn_quest/");
    events::hear(events::confirmNoticeQuests, this,
                 [this] { NoticeUIManager::getInstance()->confirmNotice(this); });
    return true;
}

void QuestButton::onEnter() {
    InterfaceIconMenu::onEnter();
    NoticeUIManager::getInstance()->addNoticeUI(this);
}

void QuestButton::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    NoticeUIManager::getInstance()->removeNoticeUI(this);
    InterfaceIconMenu::onExit();
}

void QuestButton::onNotice(Notice::State state) {
    InterfaceIconMenu::onNotice(state);
    // A locked icon passes the state to the base class but neither shines nor tells the column.
    if (isLocked() || !Notice::isNews(state)) return;
    // It comes again with all that is done beyond a goal.
    if (shine_ && shine_->currentAnimation() != kShine) shine_->setAnimation(0, kShine, true);
    tellColumn();
}

void QuestButton::open() {
    if (shine_) {
        // Clearing the track stops the loop but leaves the figure in its last pose, so the setup
        // pose is restored too. With the track empty, the next news can start the shine again.
        shine_->clearTrack(0);
        shine_->poseToSetup();
    }
    if (press_) press_->setAnimation(0, "btn_main_press", false);
    AudioManager::getInstance()->playSe("SE.UI.Button.Push");
    openPopup<QuestLayer>();
    NoticeUIManager::getInstance()->confirmNotice(this);
}
