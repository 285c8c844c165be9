/*
 * Leads through two rows of cards: a dungeon, then one of its steps. The first choose() sets
 * dungeon_ and goes on to showSteps(), which picks a step; the second sets level_ and draws the
 * ways, the task and the reward. Both choices are handed to the event manager, which starts the
 * run or finishes it at once. Answers about the counts come back to showSteps(), since runs and
 * the first win decide what is open. level_ is null between the two choices.
 */
#include "modes/pages/DungeonContentTreasure.h"

#include <algorithm>

#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "modes/EventModeManager.h"
#include "modes/SimpleRewardDungeonLayer.h"
#include "net/ServerManager.h"
#include "screens/menu/SideMenuController.h"
#include "tables/DungeonData.h"
#include "ui/SimpleNotification.h"

namespace {

// What the page says of a kind.
struct Kind {
    const char *title, *task;
};
// The position is DungeonType - 1, so the order must follow the types.
constexpr Kind kKinds[] = {
    {"ui_0019_02", "data_0060_03"}, {"ui_0019_03", "data_0060_03"}, {"ui_0019_04", "data_0060_04"}};

TreasureKind kindOf(const DB::TEventDungeonData& dungeon) {
    return static_cast<TreasureKind>(dungeon.DungeonType);
}

EventModeManager& run() {
    return *EventModeManager::getInstance();
}

std::string times(int count) {
    return engine::fill("X %d", count);
}

}  // namespace

bool DungeonContentTreasure::init() {
    return DungeonContentContainer::init(
        "res/dev/csb/menu/dungeon/detail_dungeon_content.csb",
        "res/dev/csb/menu/dungeon/treasure/dungeon_content_treasure.csb", "ui_0019_14");
}

void DungeonContentTreasure::fill() {
    DungeonContentContainer::fill();
    setTexts({{"label_select", "ui_0050"}});
    welcome(Dungeon::Treasure);
    beginDay();
    events::hear(events::changeGamePlayDate, this, [this] { beginDay(); });
    events::hear(events::updateGem, this, [this] {
        // Null until a step is picked, and showWays() reads through it.
        if (level_) showWays();
    });

    const std::vector<DB::TEventDungeonData*>& dungeons = DB::DungeonData::get()->dungeons();
    std::vector<SlotSelector::Choice> choices;
    for (const DB::TEventDungeonData* dungeon : dungeons)
        choices.push_back({.icon = dungeon->DungeonIcon});
    const auto pick = [this, dungeons](int door) {
        doors_.select(door);
        choose(*dungeons[static_cast<std::size_t>(door)]);
    };
    doors_.load(row(), SlotSelector::Doorway, choices, pick);
    part("content")->setVisible(!dungeons.empty());
    if (dungeons.empty()) return;
    const TreasureKind last = SideMenuController::getInstance()->getPrevDungeonSubCategory();
    const auto found = std::ranges::find_if(
        dungeons, [last](const auto* dungeon) { return kindOf(*dungeon) == last; });
    // A kind that isn't among the dungeons falls back to the first door.
    pick(found == dungeons.end() ? 0 : static_cast<int>(found - dungeons.begin()));
}

// The game may have been left running since yesterday, or played on another device.
void DungeonContentTreasure::beginDay() {
    // On a new date the local counts are cleared at once, without waiting for the server, whose
    // answer then redraws the steps.
    if (!TimeManager::getInstance()->isSameAsDateOfGamePlay(setting::kDailyResetTreasure)) {
        DB::DungeonData::get()->resetEnterCount();
        say("ui_0054_02");
    }
    ServerManager::getInstance()->sendServer(
        GameServer::Request::GetUserDungeonList,
        [page = engine::Weak<DungeonContentTreasure>(this)](int code) {
            // dungeon_ is still null when fill() first sends this, and stays so when there are no
            // dungeons.
            if (code == 0 && page && page->isRunning() && page->dungeon_) page->showSteps();
        });
}

void DungeonContentTreasure::choose(DB::TEventDungeonData& dungeon) {
    dungeon_ = &dungeon;
    run().setDungeonData(&dungeon);
    // Cleared so that showSteps() looks for the menu's remembered step and not for the former
    // dungeon's.
    level_ = nullptr;
    showSteps();
}

// The harder ones open with the first win.
void DungeonContentTreasure::showSteps() {
    const std::vector<DB::TEventDungeonLevelData*> levels =
        DB::DungeonData::get()->levels(dungeon_->Id);
    part("content")->setVisible(!levels.empty());
    if (levels.empty()) return;
    const std::string closed = dungeon_->EnterLevel == 0 ? directText("ui_0053_03") : "";
    std::vector<SlotSelector::Choice> choices;
    for (const DB::TEventDungeonLevelData* level : levels)
        choices.push_back({.icon = level->Icon,
                           .closed = level->Difficulty > 1 ? closed : "",
                           .caption = engine::fill(directText("data_0001"), level->Difficulty)});
    const auto pick = [this, levels](int step) {
        steps_.select(step);
        choose(*levels[static_cast<std::size_t>(step)]);
    };
    steps_.load(part<engine::ScrollView>("content>scrollview"), SlotSelector::Step, choices, pick);
    // On a redraw the step on show is kept by its Id; after a new choice of dungeon the remembered
    // one is tried.
    const int last = level_ ? level_->Id : SideMenuController::getInstance()->getPrevDungeonGrade();
    const auto found = std::ranges::find(levels, last, &DB::TEventDungeonLevelData::Id);
    // An Id from another dungeon isn't found and gives 0, which exists because levels isn't empty
    // here.
    const auto step = static_cast<std::size_t>(found == levels.end() ? 0 : found - levels.begin());
    // A closed step gives way to the first: index 2, with EnterLevel at 0 and a difficulty above
    // 1, becomes 0.
    pick(choices[step].closed.empty() ? static_cast<int>(step) : 0);
}

void DungeonContentTreasure::choose(DB::TEventDungeonLevelData& level) {
    level_ = &level;
    run().setDungeonLvData(&level);
    showWays();
    showTask();
    showReward();
}

void DungeonContentTreasure::showWays() {
    const int left = dungeon_->EnterLimit - dungeon_->EnterCount;
    part<engine::Text>("label_ticket")->setText(times(left));
    part<engine::Text>("button_instant>label_quantity")->setText(times(level_->InstantQuantity));
    const std::string noRuns = left > 0 ? "" : directText("ui_0054_01");
    setWay("button_enter", Fight, noRuns, [this] { enter(); });

    // Later reasons replace earlier ones: a missing first win is told even when no runs are left,
    // while too few rubies count just when runs remain. At a price of 50, 49 rubies close the way
    // and 50 don't.
    std::string closed = noRuns;
    const int rubies = GameController::getInstance()->getPropertyToInt(property::kRuby);
    if (closed.empty() && rubies < level_->InstantQuantity) closed = directText("ui_0110");
    if (dungeon_->EnterLevel == 0) closed = directText("ui_0053_03");
    setWay("button_instant", AtOnce, closed, [this] { finishAtOnce(); });
}

void DungeonContentTreasure::showTask() {
    // A type of 0 wraps to a huge number and 4 becomes 3, so the one comparison below catches both
    // ends, and the labels keep their text.
    const auto kind = static_cast<std::size_t>(dungeon_->DungeonType - 1);
    if (kind >= std::size(kKinds)) return;
    part<engine::Text>("label_title")->setText(directText(kKinds[kind].title));
    part<engine::Text>("dungeon_deetail_info>label_value")
        ->setText(engine::fill(directText(kKinds[kind].task), run().getLimitCount()) + "\n" +
                  engine::fill(directText("data_0060_02"), level_->TimeLimit));
}

void DungeonContentTreasure::showReward() {
    auto* const label = part<engine::Text>("dungeon_reward_info>label_value");
    if (kindOf(*dungeon_) == TreasureKind::Stone)
        label->setText(engine::fill(directText("data_0060_08"), level_->QuantityMax));
    // Half of QuantityLimit is named: 100 is shown as 50.
    if (kindOf(*dungeon_) == TreasureKind::Ruby)
        label->setText(directText("ui_0019_17") + "\n" +
                       engine::fill(directText("data_0060_07"), level_->QuantityLimit / 2));
    if (kindOf(*dungeon_) != TreasureKind::Coin) return;
    // Emptied first, as the amount comes by callback and the former text would stand until then.
    label->setText("");
    EventModeManager::callbackEventModeDropCoin(
        [page = engine::Weak<DungeonContentTreasure>(this), level = level_,
         label = engine::Weak<engine::Text>(label)](const BigInteger& coins) {
            // Another step may have been picked meanwhile; comparing with the captured level drops
            // the late answer. A zero leaves the label empty.
            if (!page || page->level_ != level || !label || coins == 0) return;
            // 200 coins with a QuantityMax of 30 make 6000.
            const BigInteger most = coins * level->QuantityMax;
            label->setText(engine::fill(directText("data_0060_05"), most.to_currency()) + "\n" +
                           directText("ui_0019_08"));
        });
}

void DungeonContentTreasure::enter() {
    // Level and kind are copied, so the answer doesn't need the page, which may be gone. A code
    // other than 0 leaves the menu and its memory alone.
    run().beginEventMode([level = level_->Id, kind = kindOf(*dungeon_)](int code) {
        if (code != 0) return;
        EventModeManager::enterField();
        SideMenuController* const way = SideMenuController::getInstance();
        way->setPrevCategory(Dungeon::Treasure);
        way->setPrevDungeonSubCategory(kind, level);
        DetailLayerController::getInstance()->close();
        events::post(events::hideMenu);
    });
}

void DungeonContentTreasure::finishAtOnce() {
    run().quickEventMode(
        [page = engine::Weak<DungeonContentTreasure>(this), kind = kindOf(*dungeon_)](int code) {
            // Redrawn whatever the code; the popup needs success but not the page.
            if (page && page->isRunning()) page->showSteps();
            if (code == 0) openPopup<SimpleRewardDungeonLayer>(kind);
        });
}
