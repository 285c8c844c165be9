/*
 * Shows the rankings in three popups that lead from one to the next: groups with their cards, the
 * records of one ranking, and the rewards for its places. Their scrolling lists are laid out by
 * one shared grid helper, which makes the slots and lets the caller dress each of them. Choosing a
 * group marks its card, starts the countdown to the daily reset and fills the cards below. A tap
 * on a card opens the records, and a button there opens the rewards. The texts for names, ranks
 * and records are fixed samples.
 */
#include "modes/pages/Rankings.h"

#include "app/FinderLocaleManager.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "screens/Screens.h"
#include "screens/rewards/RewardToasts.h"
#include "tables/RankingData.h"
#include "ui/CardLook.h"
#include "ui/ClippedIcon.h"
#include "ui/ContainerTip.h"
#include "ui/UIHelper.h"

#define RANKING "res/dev/csb/menu/option/content/ranking/"

namespace {

constexpr char kGround[] = "res/local/sprite/item/normal/img/img_bg_blink.png";
constexpr int kSamplePackage = 31713003;

// A card or row from a layout that hangs from its upper left corner.
class Slot : public Screen {
public:
    static Slot* create(const char* layout) { return engine::create<Slot>(layout); }
    using Screen::init;
    using Screen::onTap;
    using Screen::part;
    // The layout is loaded only after the base has been initialised; if either fails, so does the
    // slot.
    bool init(const char* layout) { return Screen::init() && load(layout); }
    void write(const char* label, const std::string& text) {
        part<engine::Text>(label)->setText(text);
    }
    void addGround(const char* mask) { ClippedIcon::addTo(part("clipping_node"), mask, kGround); }
    // The list scrolls under the finger.
    void onTap(const char* button, Tap tap) {
        part<engine::Widget>(button)->setSwallowsTouches(false);
        Screen::onTap(button, std::move(tap), "SE.UI.Button.Push02");
    }
};

// A list of equal cells, filled line by line from the left. The gap is the space between
// neighbours, so one step is cell plus gap.
struct Grid {
    int count, columns;
    engine::Size cell, gap;
    const char* layout;
};
constexpr Grid kGroups{5, 5, {180, 170}, {25, 0}, RANKING "slot_ranking_group.csb"};
// Twenty cards in three columns make seven lines, the last with two cards. One step is 208 across
// and 282 down.
constexpr Grid kCards{20, 3, {197, 246}, {11, 36}, RANKING "slot_ranking_detail.csb"};
constexpr Grid kRecords{10, 1, {641, 72}, {2, 3}, RANKING "slot_user_record.csb"};
constexpr Grid kRewards{10, 1, {565, 39}, {0, 11}, RANKING "slot_ranking_reward.csb"};

// Replaces whatever the view held, so it can be called again for the same view. The function dress
// is called at once for each slot and is not kept, so it may capture locals by reference.
void fillGrid(engine::ScrollView* view, const Grid& grid,
              const std::function<void(Slot& slot, int index)>& dress) {
    view->removeAllChildren();
    view->setShowsBar(false);
    // Must come before the loop, because the slots are placed from the inner height that is set
    // here.
    UIHelper::setScrollViewInnerSize(view, grid.count, grid.columns, grid.cell, grid.gap);
    for (int i = 0; i < grid.count; ++i) {
        Slot* const slot = Slot::create(grid.layout);
        const auto column = static_cast<float>(i % grid.columns);
        const auto line = static_cast<float>(i / grid.columns);
        slot->setIgnoresAnchor(true);
        slot->setPosition(column * (grid.cell.width + grid.gap.width),
                          view->innerSize().height - line * (grid.cell.height + grid.gap.height));
        view->addChild(slot);
        dress(*slot, i);
    }
}

std::string rankText(int rank) {
    return engine::format("Rank %d", rank);
}

}  // namespace

// Each popup has a name of its own, so records and rewards can be opened without passing through
// the groups.
void registerRankings() {
    screens::add("ranking", [] { openPopup<PopupRanking>(); });
    screens::add("ranking records", [] { openPopup<PopupRankingRecordList>(); });
    screens::add("ranking rewards", [] { openPopup<PopupRankingRewardList>(); });
}

// --- the groups, and what counts in one ---

bool PopupRanking::init() {
    return TorvoPopup::init() && createPopup(RANKING "popup_ranking.csb", this, 0);
}

// Fills only the upper list. The cards below and the countdown wait for the first tap on a group,
// since select is called from nowhere else here.
void PopupRanking::fill() {
    onTap("btn_back", [this] { closePopup(); });
    fillGrid(part<engine::ScrollView>("container_select>scrollview"), kGroups,
             [this](Slot& slot, int index) {
                 slot.addGround("res/dev/ui/menu/ranking/img/img_clipping_slot_rank_01.png");
                 slot.write("label_name", "TEST");
                 // Pushed in the order of the grid, so the index that a button hands to select is
                 // also the place of its card in groups_.
                 groups_.push_back(slot.part<engine::ImageView>("card"));
                 slot.onTap("button", [this, index] { select(static_cast<std::size_t>(index)); });
             });
    enabledScreenClose(true);
    show(Drop);
}

// Goes through all the cards, not just the old and the new one, so exactly one ends up as chosen
// without remembering which it was before.
void PopupRanking::select(std::size_t group) {
    for (std::size_t i = 0; i < groups_.size(); ++i)
        setCardLook(groups_[i], i == group ? CardLook::Chosen : CardLook::Plain);
    TimerEventController* const timers = TimerEventController::getInstance();
    // Every choice registers this popup again, so the earlier registration is taken off first.
    timers->removeDelegate(countdown::kRankings, this);
    // The countdown gets the time left until the daily reset, as a whole number.
    timers->setTimer(
        countdown::kRankings,
        static_cast<int>(TimeManager::getInstance()->getAfter(static_cast<int>(ResetType::Day))),
        this);
    onTap(
        "btn_tip",
        [this] { ContainerTip::open()->setText(directText("ui_0001"), part("btn_tip")); },
        "SE.UI.Menu.ShowUp");
    showCards();
}

// The chosen group is not passed on: the cards are the same for each. Since fillGrid clears the
// view, choosing again does not pile them up.
void PopupRanking::showCards() {
    fillGrid(part<engine::ScrollView>("container_detail>scrollview"), kCards, [](Slot& slot, int) {
        slot.addGround("res/dev/ui/menu/ranking/img/img_clipping_slot_rank_02.png");
        slot.write("label_updown", "udw100");
        slot.write("label_record", "rec1234");
        slot.write("label_rank", "R1234");
        slot.write("label_title", "Title");
        slot.write("label_detail", "Detail");
        slot.write("label_value", "btnRank");
        slot.onTap("button", [] { openPopup<PopupRankingRecordList>(); });
    });
}

void PopupRanking::onTimer(int timerId, int secondsLeft) {
    // A delegate may be told of several timers; those other than the rankings' own must not write
    // into this label.
    if (timerId != countdown::kRankings) return;
    part<engine::Text>("label_timer")
        ->setText(engine::fill(directText("data_0028_05"),
                               TimeManager::getInstance()->getAfterString(secondsLeft)));
}

// --- one ranking ---

bool PopupRankingRecordList::init() {
    return TorvoPopup::init() && createPopup(RANKING "popup_ranking_record_list.csb", this, 0);
}

void PopupRankingRecordList::fill() {
    const auto write = [this](const std::string& path, const std::string& text) {
        part<engine::Text>(path)->setText(text);
    };
    // Takes the writing function as a parameter, so the same four labels can be filled both in the
    // player's own row and in the slots of the list.
    const auto writeRecord = [](const auto& write, int rank, const char* name, const char* record,
                                int level) {
        write("label_rank", rankText(rank));
        write("label_nickname", name);
        write("label_record", record);
        write("label_reward_lv", engine::fill(directText("data_0001"), level));
    };
    write("label_title", "RecordList");
    // The prefix is joined to a label's name to make a path, such as container_no1>label_rank_no.
    for (const std::string place : {"container_no1>", "container_no2>", "container_no3>"}) {
        write(place + "label_rank_no", rankText(1));
        // The name must be written before the record is placed, because the record's x is half the
        // width of the name: a name 120 wide puts it at 60.
        write(place + "label_nickname", "Tester");
        write(place + "label_record", "9393929");
        // Below the name, which has its own width.
        part(place + "label_record")
            ->setPositionX(part(place + "label_nickname")->size().width / 2);
    }
    writeRecord(
        [&](const char* label, const std::string& text) {
            // The player's row is part of the popup's own layout, not a slot, so its labels are
            // reached through this prefix.
            write(std::string("player_record>") + label, text);
        },
        9999, "MyNickName", "100", 1);
    fillGrid(part<engine::ScrollView>("scrollview"), kRecords, [&](Slot& slot, int) {
        writeRecord(
            [&slot](const char* label, const std::string& text) { slot.write(label, text); }, 1,
            "Tester", "9393929", 5);
    });
    onTap(
        "btn_reward_detail", [] { openPopup<PopupRankingRewardList>(); }, "SE.UI.Button.Push02");
    enabledScreenClose(true);
    show(InOut);
}

// --- its rewards ---

bool PopupRankingRewardList::init() {
    return TorvoPopup::init() && createPopup(RANKING "popup_ranking_reward_list.csb", this, 0);
}

void PopupRankingRewardList::fill() {
    setTexts({{"area_01>label", "data_0081_04"}, {"area_02>label", "data_0081_05"}});
    fillGrid(part<engine::ScrollView>("scrollview"), kRewards, [](Slot& slot, int) {
        slot.write("label", engine::fill(directText("~%d."), 1));
        slot.onTap("btn_detail", [] {
            // The items are looked up at the tap, not while the list is being built.
            SimpleRewardItems::show(DB::RankingData::get()->rewardItems({0, 0, 0, kSamplePackage}));
        });
    });
    enabledScreenClose(true);
    show(InOut);
}
