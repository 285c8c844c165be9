/*
 * Shows the dungeon of the weekday, with rewards and party as child panels and a row of steps to
 * pick from. Picking a step stores level_, passes it to the mode's controller, fills the rewards
 * and ends in showWay(), which sets the runs left and the button. The server's answer runs
 * showWay() again, and the midnight timer opens a new page. today_ and level_ can be null, and the
 * button then tells why.
 */
#include "modes/pages/DungeonContentDaily.h"

#include <algorithm>

#include "app/AtlasManager.h"
#include "app/FinderLocaleManager.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "modes/DailyModeController.h"
#include "modes/pages/DailyParty.h"
#include "modes/pages/DailyRewards.h"
#include "net/ServerManager.h"
#include "screens/menu/SideMenuController.h"
#include "tables/DailyDungeonData.h"
#include "tables/HeroData.h"
#include "ui/BasicButton.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr float kLeft = 2.5f, kRewards = 0.91f, kParty = 0.49f;  // of "content"
constexpr int kNoRunsLeft = 2006;                                // the server's code

DailyModeController& battles() {
    return *DailyModeController::getInstance();
}

// An equal level is enough: 20 asked with heroes at 20 gives "".
std::string needs(const DB::TDailyDungeonLevelData& level) {
    return level.Lv > DB::HeroData::get()->maxLevel()
               ? engine::fill(directText("data_0016_03"), level.Lv)
               : "";
}

}  // namespace

bool DungeonContentDaily::init() {
    return DungeonContentContainer::init(
        "res/dev/csb/menu/dungeon/daily/detail_dungeon_daily_content.csb",
        "res/dev/csb/menu/dungeon/daily/dungeon_content_daily.csb", "ui_0117_02");
}

void DungeonContentDaily::fill() {
    DungeonContentContainer::fill();
    setTexts({{"label_select", "ui_0050"}});
    welcome(Dungeon::Daily);
    tellMidnight(this);
    const int weekday = TimeManager::getInstance()->getWeekDay();
    today_ = DB::DailyDungeonData::get()->dungeon(weekday);

    engine::Node* const room = part("content>content");
    const auto add = [room](Screen* panel, float height) {
        panel->setIgnoresAnchor(true);
        panel->setPosition(kLeft, room->size().height * height);
        room->addChild(panel);
    };
    add(rewards_ = DungeonDailyReward::create(), kRewards);
    add(formation_ = DungeonDailyFormation::create(weekday), kParty);
    // The panels exist before loadSteps(), whose first pick fills rewards_. This early call gives
    // the button its reason even when no step follows.
    showWay();
    loadSteps();
    askEntries();
    battles().showRewardPopup();
}

void DungeonContentDaily::loadSteps() {
    std::vector<DB::TDailyDungeonLevelData*> levels;
    if (today_) levels = DB::DailyDungeonData::get()->levels(today_->Id);
    std::vector<SlotSelector::Choice> choices;
    for (const DB::TDailyDungeonLevelData* level : levels)
        choices.push_back(
            {.icon = level->Icon,
             .closed = needs(*level),
             .caption = engine::fill(directText("data_0001"), level->Rank),
             .element = AtlasManager::getInstance()->getElementPath(level->BossAT, level->BossDT)});
    // The levels are copied into the tap in the order of the choices, so the touched index fits
    // both.
    const auto pick = [this, levels](int step) {
        steps_.select(step);
        choose(*levels[static_cast<std::size_t>(step)]);
    };
    steps_.load(row(), SlotSelector::Difficulty, choices, pick);
    const auto first = std::ranges::find(levels, 1, &DB::TDailyDungeonLevelData::Rank);
    // Starts at rank 1 wherever it stands in the list, else at the first entry, even when its
    // level is out of reach; the button then tells so.
    if (!levels.empty())
        pick(first == levels.end() ? 0 : static_cast<int>(first - levels.begin()));
}

// The game may have been left running since yesterday, or played on another device.
void DungeonContentDaily::askEntries() {
    ServerManager::getInstance()->sendServer(
        GameServer::Request::GetUserDailyDungeon,
        [page = engine::Weak<DungeonContentDaily>(this)](int code) {
            // showWay() reads the counts from today_ anew; a failed answer leaves the page as it
            // is.
            if (code == 0 && page && page->isRunning()) page->showWay();
        });
}

void DungeonContentDaily::tellMidnight(TimerDelegate* delegate) {
    const TimeManager& time = *TimeManager::getInstance();
    TimerEventController::getInstance()->setTimer(time.getWeekDay(),
                                                  static_cast<int>(time.getAfterWeekDay()),
                                                  delegate, CountdownKind::DailyDungeon);
}

void DungeonContentDaily::onTimer(int, int secondsLeft) {
    // Weekday, rewards and party were bound in fill(), so a fresh page is opened rather than this
    // one updated. A page that isn't running doesn't push itself forward.
    if (secondsLeft <= 0 && isRunning()) open(Dungeon::Daily);
}

void DungeonContentDaily::choose(DB::TDailyDungeonLevelData& level) {
    level_ = &level;
    battles().setDailyDungeonData(&level);
    rewards_->setData(DB::DailyDungeonData::get()->expectedRewards(level.ID));
    showWay();
}

void DungeonContentDaily::showWay() {
    // A limit of 3 with 1 used leaves 2; with 4 used it is 0 rather than -1.
    const int left = today_ ? std::max(0, today_->EnterLimit - today_->EnterCount) : 0;
    part<engine::Text>("label_ticket")->setText(engine::format("%d", left));
    auto* const way = part<BasicButton>("button_enter");
    way->setTextRight();
    way->setString("1");
    setWay("button_enter", Fight, whyClosed(left), [this] { enter(); });
}

std::string DungeonContentDaily::whyClosed(int runsLeft) const {
    if (!level_) return directText("ui_0109_01");
    const std::string level = needs(*level_);
    // One return for two cases: the reason if the level lacks, or the empty string, meaning open,
    // if runs are left.
    if (!level.empty() || runsLeft > 0) return level;
    return FinderLocaleManager().getServerCode("dungeon", kNoRunsLeft);
}

void DungeonContentDaily::enter() {
    // Asked at the tap, as an empty party doesn't grey the button.
    if (!formation_->hasHero()) return say("ui_0117_06");
    battles().join(level_->ID, [](bool accepted) {
        if (accepted) SideMenuController::getInstance()->setPrevCategory(Dungeon::Daily);
    });
}
