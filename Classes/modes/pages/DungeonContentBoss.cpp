/*
 * Brings the boss battles onto the page: fill() asks for them last, load() groups the answer by
 * lair, choose() takes a lair and show() one of its ranks. ranks_ and rank_ point into lairs_, so
 * lairs_ must not change once a lair is chosen. Reasons why something is closed travel as strings,
 * where empty means open. New keys, the switch between one and ten, and an answered instant battle
 * lead back to showWays(), which works from rank_ and times_.
 */
#include "modes/pages/DungeonContentBoss.h"

#include <algorithm>

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "modes/BossModeController.h"
#include "notices/NoticeUIManager.h"
#include "screens/menu/SideMenuController.h"
#include "tables/HeroData.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr int kMany = 10, kHighestRank = 9;
constexpr float kMaster = 0.8f;

BossModeController& battles() {
    return *BossModeController::getInstance();
}

}  // namespace

bool DungeonContentBoss::init() {
    return DungeonContentContainer::init("res/dev/csb/menu/dungeon/detail_dungeon_content.csb",
                                         "res/dev/csb/menu/dungeon/boss/dungeon_content_boss.csb",
                                         "ui_0050_02");
}

void DungeonContentBoss::fill() {
    DungeonContentContainer::fill();
    // Stays hidden until choose() has a rank to show.
    part("content")->setVisible(false);
    part<engine::Text>("btn_10>label_value")->setText(engine::fill(directText("data_0049"), kMany));
    onTap(
        "btn_10",
        [this] {
            times_ = times_ == 1 ? kMany : 1;
            showWays();
        },
        "SE.UI.Button.Toogle");
    // Comes before the battles are asked for, since setStep() copies the Step with its light into
    // the tap, and a light set later would be missing there.
    for (Step* step : {&less_, &more_})
        step->light = SpineManager::getInstance()->addAnimation(part(step->button),
                                                                "res/local/spine/ui/btn_small/");
    // Keys can change before the battles have come; showWays() would then read a null rank_.
    events::hear(events::updateKey, this, [this] {
        if (rank_) showWays();
    });
    // Read before welcome(), which resets the previous category.
    const bool isBack = SideMenuController::getInstance()->getPrevCategory() == Dungeon::Boss;
    left_ = isBack ? battles().getBossDungeonData().ID : 0;
    welcome(Dungeon::Boss);
    battles().showRewardPopup();
    DB::BossModeData::loadAllBattles(whenAnswered([this](const Ranks& all) { load(all); }));
}

void DungeonContentBoss::load(const Ranks& all) {
    heroLevel_ = DB::HeroData::get()->maxLevel();
    NoticeUIManager* const notices = NoticeUIManager::getInstance();
    std::vector<SlotSelector::Choice> choices;
    for (const engine::ValueMap& master : DB::BossModeData::get()->bosses()) {
        const int lair = master.at("ZoneSettingId").asInt(), id = master.at("BossId").asInt();
        Ranks ranks;
        std::ranges::copy_if(all, std::back_inserter(ranks),
                             [lair](const auto& rank) { return rank.ZoneSettingId == lair; });
        // A master without battles gets neither a choice nor a lair, which keeps both lists on the
        // same index and lets front() be called below.
        if (ranks.empty()) continue;
        // The first rank is the easiest, so a master is closed when even that one is above the
        // heroes' level.
        choices.push_back({.icon = master.at("Icon").asString(),
                           .closed = needs(ranks.front()),
                           .isNew = notices->getNotice(NoticeUIManager::kState, id) == 1});
        if (choices.back().isNew) notices->confirmNotice(id);
        lairs_.push_back(std::move(ranks));
    }
    doors_.load(row(), SlotSelector::Doorway, choices, [this](int lair) {
        battles().setUISelectSlotIndex(lair);
        choose(lair);
    });
    if (lairs_.empty()) return;
    // Where he was last. Before the first lair is open, its master shows, and what he waits for.
    const int last = battles().getUISelectSlotIndex();
    // The stored index may exceed the list: with 4 choices, 5 is refused before it is used to look
    // one up.
    const bool isOpen = last < static_cast<int>(choices.size()) &&
                        choices[static_cast<std::size_t>(last)].closed.empty();
    choose(isOpen ? last : 0);
}

void DungeonContentBoss::choose(int lair) {
    doors_.select(lair);
    ranks_ = &lairs_[static_cast<std::size_t>(lair)];
    times_ = 1;
    const DB::TBossBattleData* shown = &ranks_->front();
    // The highest level within reach: with ranks at 10, 30 and 50 and heroes at 35 it takes 30; at
    // 5 the front one stays, though closed.
    for (const DB::TBossBattleData& rank : *ranks_)
        if (rank.Lv <= heroLevel_ && rank.Lv > shown->Lv) shown = &rank;
    // The first choice uses up left_, found in this lair or not, so later ones go by level again.
    const auto left = std::ranges::find(*ranks_, std::exchange(left_, 0), &DB::TBossBattleData::ID);
    show(left == ranks_->end() ? *shown : *left);
    part("content")->setVisible(true);
}

const DB::TBossBattleData* DungeonContentBoss::rank(int number) const {
    const auto found = std::ranges::find(*ranks_, number, &DB::TBossBattleData::Rank);
    return found == ranks_->end() ? nullptr : &*found;
}

void DungeonContentBoss::show(const DB::TBossBattleData& rank) {
    // Compared before rank_ is replaced. Ranks that share a motion keep the master standing
    // instead of spawning him anew.
    const bool isAnother = !rank_ || rank_->Motion != rank.Motion;
    rank_ = &rank;
    part<engine::Text>("label_title")
        ->setText(nameText(rank.BossName) + " " + engine::fill(directText("data_0001"), rank.Lv));
    part<engine::Text>("label_select")
        ->setText(engine::fill(directText("data_0058_01"), rank.Rank));
    part<engine::Text>("label_drop_info")->setText(detailsText(rank.DetailsText));
    if (isAnother) showMaster(rank.Motion);
    showWays();
    showSteps();
}

void DungeonContentBoss::showMaster(const std::string& motion) {
    engine::Node* const hall = part("boss_avatar_point");
    hall->removeAllChildren();
    engine::Skeleton* const master = SpineManager::getInstance()->getAnimation(motion);
    if (!master) return;
    master->setScale(kMaster);
    master->setSkin("skin_a");
    master->slotsToSetup();
    // "spawn" plays once and hands over to the looping "idle"; the name is checked because the
    // rounds of "idle" end here too.
    master->setCompleteListener([master](int, const std::string& animation) {
        if (animation == "spawn") master->setAnimation(0, "idle", true);
    });
    hall->addChild(master, 0, "boss_motion");
    AudioManager::getInstance()->playSe("SE.Char.Mob.Normal.Spawn01");
    master->setAnimation(0, "spawn", false);
    master->advance(0);
}

// --- up and down the ranks ---

void DungeonContentBoss::showSteps() {
    const DB::TBossBattleData* const next = rank(rank_->Rank + 1);
    // At rank 9 the end is told without looking further; below it the next rank's level decides,
    // so a closed rank can't be stepped into.
    setStep(more_, rank_->Rank >= kHighestRank ? directText("Rank Max") : next ? needs(*next) : "");
    setStep(less_, rank_->Rank == 1 ? directText("ui_0049_01") : "");
}

void DungeonContentBoss::setStep(const Step& step, const std::string& end) {
    auto* const button = part<engine::Button>(step.button);
    AtlasManager::getInstance()->setButtonTexture(button, end.empty() ? 103 : 303, true);
    onTap(
        button,
        [this, step, end] {
            if (!end.empty()) return SimpleNotification::getInstance()->showNoti(end);
            if (step.light) step.light->setAnimation(0, "small_press", false);
            AudioManager::getInstance()->playSe("SE.UI.Button.Small");
            if (const DB::TBossBattleData* const other = rank(rank_->Rank + step.by)) show(*other);
        },
        "");
}

// --- the two ways to win ---

std::string DungeonContentBoss::needs(const DB::TBossBattleData& rank) const {
    return rank.Lv > heroLevel_ ? engine::fill(directText("data_0059_04"), rank.Lv) : "";
}

// A missing level is told first, whatever the keys. With a price of 3, ten times need 30 keys: 29
// give the reason, 30 an empty string.
std::string DungeonContentBoss::lacks(int times) const {
    const std::string level = needs(*rank_);
    if (!level.empty()) return level;
    const int keys = GameController::getInstance()->getPropertyToInt(property::kDungeonKey);
    return keys < rank_->Quantity * times ? directText("ui_0053_01") : "";
}

void DungeonContentBoss::showWays() {
    AtlasManager::getInstance()->setButtonTexture(part<engine::Button>("btn_10"),
                                                  times_ == 1 ? 104 : 105, true);
    const auto showPrice = [this](const char* label, int keys) {
        part<engine::Text>(label)->setText(engine::fill(directText("data_0049"), keys));
    };
    showPrice("button_enter>label_quantity", rank_->Quantity);
    showPrice("button_instant>label_quantity", rank_->Quantity * times_);
    setWay("button_enter", Fight, lacks(1), [this] { enter(); });

    // A rank not yet won counts with its full time, which fails the test below. With 90 to fight,
    // a win in 44 opens the instant way and one in 45 does not.
    const int best = rank_->Clear && rank_->ClearTime > 0 ? rank_->ClearTime : rank_->BattleTime;
    std::string closed = lacks(times_);
    if (closed.empty() && best >= rank_->BattleTime / 2) closed = directText("ui_0053_02");
    setWay("button_instant", AtOnce, closed, [this] { finishAtOnce(); });
}

// The battle is handed over before joining; its ID is what fill() reads back into left_ when the
// previous category is Boss.
void DungeonContentBoss::enter() {
    battles().setBossDungeonData(*rank_);
    battles().join([](bool accepted) {
        if (accepted) SideMenuController::getInstance()->setPrevCategory(Dungeon::Boss);
    });
}

void DungeonContentBoss::finishAtOnce() {
    battles().setBossDungeonData(*rank_);
    // The page may be gone when the answer comes, hence the weak pointer. The reward is shown
    // either way, while the buttons need a running page.
    battles().instanceJoin(times_, [page = engine::Weak<DungeonContentBoss>(this)](bool accepted) {
        if (accepted) battles().showRewardPopup();
        if (page && page->isRunning()) page->showWays();
    });
}
