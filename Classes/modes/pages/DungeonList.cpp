/*
 * Builds the list page of the dungeons and registers it, together with the pages behind it, under
 * names that can be opened from elsewhere. The list makes one door for each dungeon. A door takes
 * its look from a table indexed by the dungeon, asks once whether its content is locked, and hangs
 * a badge on its button. Tapping uses that stored answer: it either shows the locked message or
 * opens the dungeon's page. The door of the day also follows a countdown and loads itself anew
 * when that runs out.
 */
#include "modes/pages/DungeonList.h"

#include "app/AudioManager.h"
#include "app/FinderLocaleManager.h"
#include "app/SpineManager.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "modes/pages/DungeonContentContainer.h"
#include "modes/pages/DungeonContentDaily.h"
#include "notices/NoticeUI.h"
#include "notices/NoticeUIManager.h"
#include "screens/Screens.h"
#include "screens/menu/SideMenuController.h"
#include "tables/DailyDungeonData.h"
#include "tables/GameContentData.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace {

// The rows are found by the number of the dungeon, so their order must match the values of
// Dungeon; a new dungeon needs its row at its own index.
struct Door {
    const char *name, *figure, *animation, *sound;
};
// By dungeon.
constexpr Door kDoors[] = {{"ui_0042_04", "res/local/spine/ui/btn_dungeon_boss/", "boss_idle",
                            "SE.UI.Button.JoinBossMode"},
                           {"ui_0042_05", "res/local/spine/ui/btn_dungeon_treasure/",
                            "treasure_idle", "SE.UI.Button.JoinDungeonMode"},
                           {"ui_0117_01", "res/local/spine/ui/btn_dungeon_daily/", "daily_idle",
                            "SE.UI.Button.JoinBossMode"}};
constexpr char kThorns[] = "res/local/sprite/common/icon/img/img_dungeon_lock_01.png";
constexpr float kRow = 300, kGap = 15;

const Door& doorOf(Dungeon dungeon) {
    return kDoors[static_cast<std::size_t>(dungeon)];
}

// The dungeon is a template argument so that each page becomes a plain function without
// parameters, which screens::add can take. The list is turned to first, then the page is opened.
template <Dungeon dungeon>
void openPage() {
    DetailLayerController::getInstance()->turnTo(MenuCategory::Dungeon);
    DungeonContentContainer::open(dungeon);
}

}  // namespace

void registerDungeonPages() {
    DetailLayerController::addPage(MenuCategory::Dungeon,
                                   [] { return DetailPlayModeList::create(); });
    screens::add("dungeons",
                 [] { DetailLayerController::getInstance()->turnTo(MenuCategory::Dungeon); });
    screens::add("lairs", openPage<Dungeon::Boss>);
    screens::add("treasures", openPage<Dungeon::Treasure>);
    screens::add("today", openPage<Dungeon::Daily>);
}

// --- a door ---

bool SlotPlayMode::init(Dungeon dungeon) {
    dungeon_ = dungeon;
    return Screen::init() && load("res/dev/csb/menu/dungeon/slot_dungeon.csb");
}

// The order matters: updateNoticeUI reads both locked_ and badge_, so it runs after they are set.
// The clock is hidden for every door first, and loadDailyDungeon shows it again for the day's.
void SlotPlayMode::fill() {
    const Door& door = doorOf(dungeon_);
    setTexts({{"label_title", "ui_0042_03"}, {"label_value", door.name}});
    SpineManager::getInstance()->addAnimation(part("spine_bg"), door.figure, door.animation, true);
    part("img_bg_timer")->setVisible(false);
    if (dungeon_ == Dungeon::Daily) loadDailyDungeon();

    auto* const button = part<engine::Widget>("btn_slot");
    // Asked here alone; press and updateNoticeUI go by the stored answer.
    locked_ = GameContentStateController::getInstance()->askFor(contentIdOf(dungeon_)) ==
              GameContentStateController::Locked;
    if (locked_) {
        auto* const thorns = engine::Sprite::createWithFrame(kThorns);
        thorns->setPosition(middleOf(button));
        button->addChild(thorns);
    }
    onTap(
        button, [this] { press(); }, "");
    badge_ = NoticeUI::addTo(button);
    updateNoticeUI();
}

void SlotPlayMode::press() {
    if (locked_)
        return SimpleNotification::getInstance()->showNoti(
            GameContentStateController::getInstance()->getContentLockedMessage(
                contentIdOf(dungeon_)));
    // Reached only by an open door, so a locked one does not play the sound of joining.
    AudioManager::getInstance()->playSe(doorOf(dungeon_).sound);
    DungeonContentContainer::open(dungeon_);
}

// Only a new master in the lairs is news.
void SlotPlayMode::updateNoticeUI() {
    badge_->setVisible(dungeon_ == Dungeon::Boss && !locked_ &&
                       NoticeUIManager::getInstance()->getNotice(NoticeUIManager::kState,
                                                                 content_id::kBossDungeon) == 1);
}

// Runs when the door is filled and again whenever the countdown ends, so the title and the clock
// change together. A weekday with a dungeon picks its own text, for example 3 gives ui_0118_03;
// without one the title is ui_0109_01.
void SlotPlayMode::loadDailyDungeon() {
    const TimeManager& time = *TimeManager::getInstance();
    const bool isOpen = DB::DailyDungeonData::get()->dungeon(time.getWeekDay());
    part<engine::Text>("label_title2")
        ->setText(
            directText(isOpen ? engine::format("ui_0118_%02d", time.getWeekDay()) : "ui_0109_01"));
    part("img_bg_timer")->setVisible(true);
    DungeonContentDaily::tellMidnight(this);
    part<engine::Text>("img_bg_timer>label_value")
        ->setText(time.getAfterString(time.getAfterWeekDay()));
}

// At zero the day has changed, so the whole door is loaded anew instead of writing an empty time.
void SlotPlayMode::onTimer(int, int secondsLeft) {
    if (secondsLeft <= 0) return loadDailyDungeon();
    part<engine::Text>("img_bg_timer>label_value")
        ->setText(TimeManager::getInstance()->getAfterString(secondsLeft));
}

// --- the list ---

bool DetailPlayModeList::init() {
    return DetailContent::init() && load("res/dev/csb/menu/dungeon/detail_dungeon_list.csb");
}

void DetailPlayModeList::fill() {
    onTap(
        "btn_back", [] { DetailLayerController::getInstance()->close(); }, "SE.UI.Button.Push02");
    auto* const view = part<engine::ScrollView>("scrollview");
    view->removeAllChildren();
    view->setShowsBar(false);
    view->setBounces(false);
    // Doors are placed from the top edge downwards, 315 apart: at the inner height, then 315 and
    // 630 below it.
    float y = view->innerSize().height;
    for (const Dungeon dungeon : {Dungeon::Boss, Dungeon::Treasure, Dungeon::Daily}) {
        doors_.push_back(SlotPlayMode::create(dungeon));
        doors_.back()->setIgnoresAnchor(true);
        doors_.back()->setPosition(0, y);
        // The size is taken after push_back, so the names run from way_1 to way_3.
        view->addChild(doors_.back(), 0, engine::format("way_%d", static_cast<int>(doors_.size())));
        y -= kRow + kGap;
    }
    // Comes after the doors are in place; without a previous category the list stays as it is.
    if (const auto left = SideMenuController::getInstance()->getPrevCategory())
        DungeonContentContainer::open(*left);
}

// Refreshes the badges only; locks, titles and the clock keep what fill gave them.
void DetailPlayModeList::reloadUI() {
    for (SlotPlayMode* door : doors_) door->updateNoticeUI();
}
