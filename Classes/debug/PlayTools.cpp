/*
 * Developer screens that list battles, rewards, dungeons, factories and stages, and that act on
 * them directly. On the list screens, fill() wires the buttons and hands table data to rows(),
 * which gets a small function that makes a ToolRow from one record. The taps in those rows keep
 * numbers or copies and go back to the tables and controllers when used. Where a table has to ask
 * first, the list is filled from a handler wrapped in whenAnswered(). DebugMini differs: its tests
 * are static and work on the cached battle objects or the dungeon table without touching a screen.
 */
#include "debug/PlayTools.h"

#include <algorithm>
#include <cstdlib>

#include "app/AtlasComponent.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/PlayDataManager.h"
#include "app/TimeManager.h"
#include "battle/GameObjectCache.h"
#include "data/Query.h"
#include "data/ValueHelper.h"
#include "data/VisibleRect.h"
#include "engine/base/Random.h"
#include "modes/BossModeController.h"
#include "skills/GameBuffController.h"
#include "tables/BuffData.h"
#include "tables/DropItemData.h"
#include "tables/DungeonData.h"
#include "tables/HeroData.h"
#include "tables/ResFactoryData.h"
#include "tables/StageModeData.h"
#include "tables/TutorialData.h"
#include "tables/ZoneData.h"

using engine::format;
using engine::ValueMap;

// --- masters ---

void DebugBossBattle::fill() {
    AtlasComponent::of(this)->addAtlas("res/dev/ui/common/sheet_common_icon.plist");
    rows("boss_list", DB::BossModeData::get()->bosses(), [this](const ValueMap& boss) {
        // The button captures this number by value; the map is a reference to the row being built
        // and is not kept.
        const int lair = ValueHelper::toInt(boss, "ZoneSettingId");
        return ToolRow{std::to_string(lair),
                       ValueHelper::toStr(boss, "BossName"),
                       ValueHelper::toStr(boss, "Icon"),
                       {{"보스전", [=, this] { loadBattleList(lair); }}}};
    });
}

// Second step after fill(): the chosen lair's battles go to a list of their own, once they have
// arrived.
void DebugBossBattle::loadBattleList(int lair) {
    const auto show = [this](const DB::BossModeData::Battles& battles) {
        rows("event_battle_list", battles, [this](const DB::TBossBattleData& battle) {
            ToolRow::Button begin{"BATTLE"};
            // Without a tap the row still shows, but its battle can't be begun. With maxLevel() at
            // 30, a battle of Lv 30 gets one, and a battle of Lv 31 only if Clear is set. The tap
            // copies the whole battle, so it doesn't depend on the list that was handed to this
            // handler.
            if (battle.Clear || battle.Lv <= DB::HeroData::get()->maxLevel())
                begin.tap = [=, this] { beginBossBattle(battle); };
            return ToolRow{std::to_string(battle.ID),
                           format("Name: %s\nLimited.Level: %d Key: %d Time: %d",
                                  nameText(battle.BossName).c_str(), battle.Lv, battle.Quantity,
                                  battle.BattleTime),
                           battle.Icon,
                           {begin}};
        });
    };
    DB::BossModeData::loadBattles(lair, whenAnswered(show));
}

void DebugBossBattle::beginBossBattle(const DB::TBossBattleData& battle) {
    BossModeController* const lairs = BossModeController::getInstance();
    // Has to come before join(), which isn't told the battle itself.
    lairs->setBossDungeonData(battle);
    // The answer may come when this screen is gone, hence the weak pointer. A refusal leaves the
    // menu open, so that another battle can be chosen.
    lairs->join([self = engine::Weak<DebugBossBattle>(this)](bool accepted) {
        if (accepted && self) self->closeMenu();
    });
}

// The battles are asked for as soon as the screen is filled, the rewards only when btn_reward is
// tapped.
void DebugDropItem::fill() {
    updateStageLabel(1);
    choices(5, [](engine::CheckBox*) {});
    onTap("btn_reward", [this] { loadDropItemList(); });
    const auto show = [this](const DB::BossModeData::Battles& battles) {
        rows("list_stage", battles, [](const DB::TBossBattleData& battle) {
            return ToolRow{.name = std::to_string(battle.ID),
                           .text = format("%d %s\nLv: %d", battle.DropCode, battle.BossName.c_str(),
                                          battle.Lv),
                           .buttons = {{"보상생성"}}};
        });
    };
    DB::BossModeData::loadAllBattles(whenAnswered(show));
}

void DebugDropItem::updateStageLabel(int stage) {
    part<engine::Text>("title_stage")->setText(format("Stage: %d", stage));
}

void DebugDropItem::loadDropItemList() {
    DB::DropItemData::loadRewards(whenAnswered([this](const auto& rewards) {
        rows("list_item", rewards, [](const DB::TRewardItemData& reward) {
            return ToolRow{.text = format("%d %d\n%s qnty: %d", reward.ItemID, reward.ItemCategory,
                                          nameText(reward.Name).c_str(), reward.Quantity)};
        });
    }));
}

// --- treasures ---

void DebugDungeonList::fill() {
    rows("main_list", DB::DungeonData::get()->dungeons(),
         [this](const DB::TEventDungeonData* dungeon) {
             // The tap needs just the number, so it doesn't hold on to the table's record.
             const int id = dungeon->Id;
             return ToolRow{.name = std::to_string(id),
                            .text = format("id: %d limit: %d count: %d", id, dungeon->EnterLimit,
                                           dungeon->EnterCount),
                            .chosen = [this, id] { loadLevelData(id); }};
         });
}

// Runs when a row of main_list is chosen. The table gives the levels at once, so there is no
// answer to wait for.
void DebugDungeonList::loadLevelData(int dungeon) {
    rows("sub_list", DB::DungeonData::get()->levels(dungeon),
         [](const DB::TEventDungeonLevelData* level) {
             return ToolRow{.name = std::to_string(level->Id),
                            .text = format("id; %d lv: %d tm: %d", level->Id, level->Difficulty,
                                           level->TimeLimit),
                            .buttons = {{"Start"}, {"End"}}};
         });
}

// --- workshops ---

namespace {

// Ties a product's category to its label and its button: fill() wires the buttons from it and
// update() writes the labels. It lives as long as the program, which matters because the button
// handlers in fill() keep references to its entries.
constexpr struct {
    int category;
    const char *label, *button;
} kProducts[] = {{property::kBuildStone, "txt_stone", "btn_stone"},
                 {property::kDungeonKey, "txt_key", "btn_key"},
                 {property::kRuby, "txt_ruby", "btn_ruby"}};

std::string stateOf(const DB::TFactoryData& factory) {
    const TimeManager& time = *TimeManager::getInstance();
    std::string text = format("zone: %d reward: %d", factory.Zone, factory.Quantity);
    // The rest is shown only for zones already passed. With the player in zone 5, a factory of
    // zone 4 goes on to its stock and time, while one of zone 5 or 6 ends here.
    if (PlayDataManager::getInstance()->getCurrentZone() <= factory.Zone) return text;
    text += format(" maketime: %s\ncategory: %d qnty: %d ",
                   time.getTimeString(factory.ProductionTime).c_str(), factory.ItemCategory,
                   factory.StoredQuantity);
    // A full store has no next product to wait for, so this is settled before the remaining time
    // is worked out.
    if (factory.StoredQuantity >= factory.StorageLimit) return text + "FULL";
    // Start of the present product plus its duration, less the time now: begun at 1000 with a
    // duration of 60, at 1045 there are 15 left.
    const int64_t left = factory.ProductTime + factory.ProductionTime - time.getTimeStamp();
    return text + "cooltime: " + time.getTimeString(left);
}

}  // namespace

void DebugFactoryList::fill() {
    for (const auto& product : kProducts)
        onTap(product.button, [this, &product] { collectTheProduct(product.category); });
    // The tag of the box is used directly as the category to filter by.
    choices({"cbx01", "cbx02", "cbx03"},
            [this](engine::CheckBox* box) { reloadItemList(box->tag()); });
    loadItemList();
    everySecond([this] { update(); });
}

// The factories have to be loaded before the list can be made. It ends in category 0, so after
// collecting, too, the list shows all products again.
void DebugFactoryList::loadItemList() {
    DB::ResFactoryData::get()->reload(whenAnswered([this] { reloadItemList(0); }));
}

void DebugFactoryList::reloadItemList(int category) {
    std::vector<DB::TFactoryData*> wanted;
    // A factory with no production time is left out under any filter. For a category other than 0
    // both the item and the reward category must fit. The pointers lead to the table's own
    // records, so what changes there later can be seen through them.
    for (DB::TFactoryData* factory : DB::ResFactoryData::get()->factories())
        if (factory->ProductionTime != 0 &&
            (category == 0 || (factory->ItemCategory == item_category::kFactory &&
                               factory->RewardCategory == category)))
            wanted.push_back(factory);
    rows("factory_list", wanted, [](const DB::TFactoryData* factory) {
        const int zone = factory->Id;
        return ToolRow{.name = std::to_string(zone),
                       .text = stateOf(*factory),
                       .icon = factory->Icon,
                       .chosen = [zone] { DB::ResFactoryData::get()->rewardZone(zone); }};
    });
    // Fills the time and the totals now instead of at the next second.
    update();
}

// Counting puts on the shelves what was made since the last second.
void DebugFactoryList::update() {
    part<engine::Text>("txt_time")->setText(TimeManager::getInstance()->getGlobalCooltimeString());
    for (const auto& [category, label, button] : kProducts)
        part<engine::Text>(label)->setText(
            grouped(std::to_string(DB::ResFactoryData::get()->countStored(category))));
    // Comes after the counting, because that changes the stored quantities which stateOf() puts in
    // the rows.
    refresh();
}

void DebugFactoryList::collectTheProduct(int category) {
    DB::ResFactoryData* const factories = DB::ResFactoryData::get();
    // Counted anew at the tap, since the label may be up to a second old.
    const int stored = factories->countStored(category);
    // With nothing in store no request is made.
    if (stored == 0) return;
    // The code in the answer isn't looked at: the list is loaded again either way.
    factories->collect(category, stored, whenAnswered([this](int) { loadItemList(); }));
}

// --- stages ---

void DebugGotoStage::fill() {
    const PlayDataManager& progress = *PlayDataManager::getInstance();
    zone_ = field("node_zone", std::to_string(progress.getCurrentZone()));
    stage_ = field("node_stage", std::to_string(progress.getCurrentStage()));
    onTap("btn_go", [this] {
        // Reads the two text fields, which are parts of this screen, so it goes before
        // closeMenu().
        gotoStage();
        closeMenu();
    });
}

// The section under way ends here, so that the server hears where the next one begins.
void DebugGotoStage::gotoStage() {
    // Text that is no number reads as 0 and is then brought into range: an empty stage becomes 1,
    // "-3" as a zone becomes 0, "250" becomes 99. Clamping while the value is still a long keeps a
    // huge entry from being cut off by the cast to int.
    const auto number = [](const engine::TextField* field, long least) {
        const long typed = std::strtol(field->text().c_str(), nullptr, 10);
        return static_cast<int>(std::clamp(typed, least, 99L));
    };
    const int zone = number(zone_, 0), stage = number(stage_, 1);
    PlayDataManager& progress = *PlayDataManager::getInstance();
    // Kept now, because setCurrentZone() below overwrites it and the choice between restart and
    // new zone depends on it.
    const int before = progress.getCurrentZone();
    progress.setPlayModeResult(0);
    // The stage being left; after setCurrentStage() this call would record the target instead.
    progress.setRecentStageNum(progress.getCurrentStage());
    DB::StageModeData::get()->writeEnd();
    progress.setCurrentZone(zone);
    progress.setCurrentStage(stage);
    // Within a zone the stage is just restarted. From zone 3 stage 12, going to zone 3 stage 40
    // ends here, while zone 4 stage 1 also needs the zone's ID and a new play mode.
    if (zone == before) {
        events::post(events::beginStagePlay);
        events::post(events::updateNavigator);  // also when the stage can't begin anew just now
        events::post(events::stageRestart);
        return;
    }
    // Looked up after the new zone is set, so that number and ID belong together.
    progress.setCurrentZoneID(DB::ZoneData::get()->getZoneID(progress.getCurrentZone()));
    progress.setLastStage(stage);
    events::post(events::bossClear);
    events::post(events::playMode, {{"play.mode", "StageMode"}, {"battle.type", "NewZone"}});
}

// --- lessons ---

void DebugScenario::fill() {
    onTap("btn_11", [] { skipAllTutorial(); });
}

// Each gets its row in the player's file; and those that can be skipped are, here and with the
// server.
void DebugScenario::skipAllTutorial() {
    if (!DB::Database::getInstance()->isFileExist()) return;  // before the first start's loading
    // Declared before the queries that use open.user(), so it outlasts them.
    const DB::OpenDatabases open;
    std::vector<int64_t> lessons;
    // Finds lessons with no row for the player, or with a row whose done is null. Of lessons 1, 2
    // and 3 with only 2 done, it gives 1 and 3. The ids are gathered first, and the query ends
    // with this loop, so it is no longer reading the table when the rows are written.
    for (DB::Query rows(open.user(),
                        "SELECT a.Id FROM game.tb_tutorial a LEFT JOIN tb_tutorial b "
                        "ON a.Id = b.pid WHERE b.done ISNULL");
         rows.next();)
        lessons.push_back(rows.integer64(0));
    for (const int64_t id : lessons) {
        events::post(events::screenLog, engine::Value("> skip tutorial: " + std::to_string(id)));
        DB::Query(open.user(), "REPLACE INTO tb_tutorial(pid, done) VALUES(?, 1)", {id}).run();
    }
    // The first ones hold the battle and the menus: while they run, only they know the way out.
    if (GameController::getInstance()->getGamePlayMode() == GamePlayMode::Tutorial)
        return events::post(events::skipTutorial);
    // Reached only outside the tutorial mode; the rows above have been written in both cases.
    DB::TutorialData::get()->completeAll();
    DB::TutorialData::get()->skip(nullptr);
}

// --- beside the battle ---

void DebugMini::fill() {
    // Uses size(), so the layout must be loaded by now. With a visible width of 640 and a panel
    // 120 wide, x is 512.
    setPosition(VisibleRect::width() - size().width - 8, VisibleRect::height() * 0.5f);
    onTap("btn_a", [] { testStageBuff(); });
    onTap("btn_b", [] { testHeroBuff(); });
    onTap("btn_c", [] {});
}

namespace {

// The cache also holds objects that are free or dead, and these are left out. The result is a list
// of its own, which doesn't shrink when a hero in it dies.
std::vector<GameObject*> standingHeroes() {
    std::vector<GameObject*> standing;
    for (GameObject* hero : GameObjectCache::getInstance()->getObjectList("HeroObject"))
        if (!hero->isFree() && !hero->has(object_flag::kDead)) standing.push_back(hero);
    return standing;
}

// The list must not be empty, as there would be no element to index. It must hold pointers, which
// auto* insists on.
template <class Things>
auto* anyOf(const Things& things) {
    return things[static_cast<std::size_t>(engine::random::pick(static_cast<int>(things.size())))];
}

}  // namespace

void DebugMini::testStageBuff() {
    constexpr int kStage = 1, kBuff = 11321101;
    GameObject* const stage = GameObjectCache::getInstance()->getCacheObjectFromID(kStage);
    GameBuffController::getInstance()->turnOn(*stage, kBuff, 1);
}

void DebugMini::testHeroBuff() {
    const std::vector<GameObject*> heroes = standingHeroes();
    const std::vector<DB::TBuffData*> buffs = DB::BuffData::get()->ofType(2);
    // Guards both calls of anyOf() below. With no hero standing, or no buff of this type, the test
    // does nothing.
    if (heroes.empty() || buffs.empty()) return;
    GameBuffController::getInstance()->turnOn(*anyOf(heroes), anyOf(buffs)->Id, 1);
}

void DebugMini::killHeroes() {
    // The heroes are picked out before the first one dies, so the deaths don't disturb the loop.
    for (GameObject* hero : standingHeroes()) {
        // HP is gone before the state changes, so that what runs on "death" already finds a hero
        // at 0.
        hero->setHP(0);
        hero->state("death");
    }
}

void DebugMini::beginPlay() {
    DB::DungeonData* const dungeons = DB::DungeonData::get();
    // front() needs an element; the levels are checked for the same reason.
    if (dungeons->dungeons().empty()) return;
    const int dungeon = dungeons->dungeons().front()->Id;
    // Takes the first level of the first dungeon. endPlay() names the first dungeon as well, so
    // the two fit together while the list keeps its order.
    const std::vector<DB::TEventDungeonLevelData*> levels = dungeons->levels(dungeon);
    if (!levels.empty()) dungeons->beginPlay(dungeon, levels.front()->Id, [](int) {});
}

// Lost, so that it uses no entry.
void DebugMini::endPlay() {
    const std::vector<DB::TEventDungeonData*>& dungeons = DB::DungeonData::get()->dungeons();
    if (!dungeons.empty())
        DB::DungeonData::get()->endPlay({.dungeon = dungeons.front()->Id}, [](int) {});
}
