/*
 * Shows daily quests and achievements as two tabs of one popup. fill() builds the tabs and calls
 * initalize, which on a new day first settles the old one with the server. From there setQuestType
 * chooses the tab, loadList confirms its notice and asks for its rewards, and setList fills the
 * rows and shows the popup the first time. Events and a change of language enter again at
 * loadList. kind_ says throughout which tab is meant.
 */
#include "screens/quests/QuestLayer.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "net/ServerManager.h"
#include "notices/NoticeUI.h"
#include "notices/NoticeUIManager.h"
#include "platform/LogManager.h"
#include "quests/QuestManager.h"
#include "screens/quests/QuestSlots.h"
#include "tables/GameContentData.h"
#include "tables/QuestData.h"
#include "ui/ContainerTip.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"
#include "ui/SimpleNotification.h"
#include "ui/SubMenuTabButton.h"

using engine::PictureKind;

namespace {

constexpr float kGap = 10;

}  // namespace

bool QuestLayer::init() {
    holdBattle();
    return TorvoPopup::init() && createPopup("res/dev/csb/popup/quest/popup_quest.csb", this, 0);
}

void QuestLayer::onEnter() {
    TorvoPopup::onEnter();
    LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::ViewContent),
                                       content_id::kQuestButton, content_id::kQuestButton);
}

void QuestLayer::onExit() {
    // The timer controller was given this popup as a delegate, so it must let go before the popup
    // leaves.
    removeTimer();
    // The quest icon hears this and confirms its notice once more, for what came while the popup
    // was open.
    events::post(events::confirmNoticeQuests);
    TorvoPopup::onExit();
}

void QuestLayer::fill() {
    part<engine::Text>("label_timer")->setText("");
    for (Tab& tab : tabs_) addTab(tab);
    onTap(
        "btn_tip",
        [this] {
            const engine::Size screen = SceneHudManager::getInstance()->getPlayGameHudSize();
            // The tip is looked up at the tap, so it is that of the tab open then.
            ContainerTip::open()->setText(directText(tab().tip),
                                          {screen.width * 0.92f, screen.height * 0.76f});
        },
        "");
    onTap(
        "btn_back", [this] { closePopup(); }, "SE.UI.Button.Push02");
    events::hear(events::updateQuestList, this, [this] { loadList(); });
    // The stage, which hears it first, has made them new by now.
    events::hear(events::changeGamePlayDate, this, [this] {
        loadList();
        say("ui_0055_04");
    });
    initalize();
}

// Takes the place and the pictures of the layout's button.
void QuestLayer::addTab(Tab& tab) {
    auto* const source = part<engine::Button>(tab.place);
    source->setVisible(false);
    GameContentStateController* const contents = GameContentStateController::getInstance();
    tab.button = SubMenuTabButton::create();
    tab.button->setTag(tab.content);
    tab.button->setPosition(source->position());
    tab.button->setButtonSize(source->size());
    tab.button->enableLockedButton(contents->askFor(tab.content));
    tab.button->setLockedNoticeMessage(contents->getContentLockedMessage(tab.content));
    source->parent()->addChild(tab.button, 0, std::string("tab.") + tab.icon);
    tab.badge = NoticeUI::addTo(tab.button->getButton());
    // tab is an element of the member tabs_, so the reference stays good as long as this layer
    // does.
    tab.button->addTouchEventListener(onEnded([this, &tab] {
        // A locked tab must not become the open one, so the tap ends here without sound or change.
        if (tab.button->isLockedButton()) return;
        AudioManager::getInstance()->playSe("SE.UI.Button.Tab");
        setQuestType(tab.kind);
    }));
}

// --- the day ---

void QuestLayer::initalize() {
    part<engine::Text>("label_timer")->setText("");
    if (TimeManager::getInstance()->isSameAsDateOfGamePlay(setting::kDailyResetQuest))
        return setQuestType(QuestKind::Daily);
    // The server counts the fight so far for the new day, and tells what has been done and paid.
    DB::QuestData::get()->resetDailyQuest();
    // The list is asked for only when the sync has been answered, so that it can count what the
    // sync sent. The result of the second request is not looked at: showNewDay runs either way.
    QuestManager::getInstance()->syncQuestList(whenAnswered([this] {
        ServerManager::getInstance()->sendServer(GameServer::Request::GetUserQuestDailyListAtNow,
                                                 whenAnswered([this](int) { showNewDay(); }));
    }));
}

void QuestLayer::showNewDay() {
    QuestManager::getInstance()->reset();  // there is nothing newer to ask the server for
    setQuestType(QuestKind::Daily);
    say("ui_0055_04");
}

void QuestLayer::addTimer() {
    // Writes the time at once, without waiting for the countdown's first tick.
    showTime();
    TimerEventController::getInstance()->setTimer(
        countdown::kQuests, static_cast<int>(TimeManager::getInstance()->getAfter(1)), this);
}

void QuestLayer::removeTimer() {
    TimerEventController::getInstance()->removeDelegate(countdown::kQuests, this);
}

void QuestLayer::onTimer(int timerId, int secondsLeft) {
    if (timerId != countdown::kQuests) return;
    // It ends early on who was away meanwhile, and then begins anew.
    secondsLeft > 0 ? showTime() : addTimer();
}

void QuestLayer::showTime() {
    part<engine::Text>("label_timer")
        ->setText(engine::fill(directText("data_0067"), TimeManager::getInstance()->getStrGMT()));
}

// --- the lists ---

void QuestLayer::setQuestType(QuestKind kind) {
    // kind_ is none at first, so the opening call gets through. A tap on the tab already open
    // stops here and sends no request.
    if (kind_ == kind) return;
    // Changed before the calls below, as the buttons, the notice and the list all go by it.
    kind_ = kind;
    setButtonState();
    // The other list may have been scrolled down, and the new one is to begin at its top.
    part<engine::ScrollView>("scrollview")->jumpToTop();
    loadList();
}

void QuestLayer::setButtonState() {
    for (const Tab& tab : tabs_) {
        const bool isShown = tab.kind == kind_;
        const std::string lit = "res/dev/ui/menu/basic/img/img_btn_menu_tab_01_active.png";
        tab.button->loadNormal(isShown ? lit : "res/dev/ui/menu/basic/img/img_btn_menu_tab_01.png",
                               PictureKind::Frame);
        tab.button->loadPressed(lit, PictureKind::Frame);
        tab.button->setLockedIconRight();
        // The number in the file name tells the open tab from the other: "quest" gives
        // icon_quest_02.png when shown and icon_quest_01.png when not.
        tab.button->setIcon(engine::format("res/dev/ui/common/icon/img/icon_%s_%02d.png", tab.icon,
                                           isShown ? 2 : 1),
                            {1, 1});
    }
}

void QuestLayer::loadList() {
    NoticeUIManager* const notices = NoticeUIManager::getInstance();
    // Comes before the badges are read, so that the open tab's dot can go in this same pass while
    // the other tab keeps its own.
    notices->confirmNotice(tab().content);  // he looks at them now
    for (const Tab& tab : tabs_)
        tab.badge->setVisible(notices->getNotice(NoticeUIManager::kState, tab.content) > 0);
    QuestManager* const quests = QuestManager::getInstance();
    quests->setNewReward(static_cast<int>(kind_), false);
    // setList goes by kind_ at the time of the answer. After a quick change of tab it therefore
    // fills the list that is open then, not the one first asked for.
    quests->callbackRewardCount(static_cast<int>(kind_), whenAnswered([this] { setList(); }));
}

void QuestLayer::setList() {
    const bool isDaily = kind_ == QuestKind::Daily;
    // The countdown belongs to the daily tab alone. Each refill of that tab sets it anew with the
    // time then left, and changing to the achievements takes it away.
    part("timer_container")->setVisible(isDaily);
    isDaily ? addTimer() : removeTimer();
    auto* const view = part<engine::ScrollView>("scrollview");
    QuestManager* const quests = QuestManager::getInstance();
    // Both callbacks take view by reference, so the manager has to run them before setList
    // returns.
    if (isDaily)
        quests->callbackDailyQuestList([&](const auto& list) {
            fillList(
                view, list, [](const auto* quest) { return SlotDailyQuest::create(*quest); }, kGap);
        });
    else
        quests->callbackAchievementList([&](const auto& list) {
            fillList(
                view, list, [](const auto* quest) { return SlotAchievement::create(*quest); },
                kGap);
        });
    // The popup appears once its first list is filled; later calls only refill the rows.
    if (shown_) return;
    shown_ = true;
    show(Drop);
}
