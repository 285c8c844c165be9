/*
 * Developer screens for the player's mail, daily gifts, quests and achievements. They ask the
 * tables for data, show it once the answer is there, and after a change either refresh the rows or
 * load them again. The mail list and an opened letter work on the same Letter, and the open page
 * reports back to the list through onUpdateItem() and onDeleteItem(). Rewards are granted here and
 * not by the tables: the handler given to a request adds the goods when the code is 0, and only
 * then lets the view catch up.
 */
#include "debug/PlayerTools.h"

#include "app/AtlasComponent.h"
#include "app/GameController.h"
#include "app/TimeManager.h"
#include "items/ItemFactory.h"
#include "quests/QuestManager.h"
#include "tables/QuestData.h"
#include "ui/LightCSLoader.h"

using engine::format;

// --- letters ---

using Letter = DB::UserMessageData::Letter;

// Shared by makeRow() and onUpdateItem(), so a letter received while the list is open looks like
// one that was loaded as received.
static constexpr engine::Color4 kReceived{127, 127, 127};

void DebugMessageList::fill() {
    onTap("btn_delete", [this] { deleteMessageAll(); });
    engine::ListView* const view = list();
    // Right of this are the boxes.
    view->setSelectionHandler([this](engine::ListView* view, int row) {
        if (view->touchEndedPosition().x <= 600) openMessage(row);
    });
    // Until a row has been touched, the end of the list asks for nothing.
    view->setScrollHandler([this](engine::ScrollView*, engine::ScrollView::Event event) {
        if (event == engine::ScrollView::Event::ToBottom && list()->selection() >= 0)
            loadNextPageList();
    });
    loadUserMessageList();
}

// The game's own letter box begins anew, too.
void DebugMessageList::onExit() {
    DB::UserMessageData::get()->reset();
    DebugLayer::onExit();
}

void DebugMessageList::loadUserMessageList() {
    // Drops the letters gathered before, so the list starts from page_ alone and not behind an
    // older set.
    DB::UserMessageData::get()->reset();
    DB::UserMessageData::get()->loadPage(page_, whenAnswered([this](auto&&) { showLetters(); }));
}

// Goes on where the list ended.
void DebugMessageList::loadNextPageList() {
    // One page at a time: reaching the end again before the answer is there would otherwise raise
    // page_ once more. The flag is cleared in the handler.
    if (std::exchange(loads_, true)) return;
    DB::UserMessageData::get()->loadPage(++page_, whenAnswered([this](auto&&) {
        showLetters();
        loads_ = false;
        // showLetters() has rebuilt all rows, so the place in the list must be set again. The jump
        // uses the last row noted at the previous paging, and only then notes the new one: if that
        // left 39 and there are now 60 rows, it jumps to 39 and keeps 59 for next time.
        list()->jumpToRow(jumpTo_, {0, 0}, {0, 0});
        jumpTo_ = list()->rowCount() - 1;
    }));
}

void DebugMessageList::showLetters() {
    // Builds from all letters held so far, not only the new page; without clearing, the earlier
    // ones would appear twice.
    list()->removeAllRows();
    for (const Letter& letter : DB::UserMessageData::get()->letters())
        if (engine::Widget* row = makeRow(letter)) list()->append(row);
}

engine::Widget* DebugMessageList::makeRow(const Letter& letter) {
    engine::Node* const cell =
        Torvo::LightCSLoader::getInstance()->createNode("res/a_debug/list_cell_checkbox.csb");
    // A layout that can't be loaded, or has no "root", gives null, and showLetters() passes over
    // that letter.
    auto* const row = cell ? cell->find<engine::Widget>("root") : nullptr;
    if (!row) return nullptr;
    // Taken out of the loaded cell, since the list becomes its parent.
    row->removeFromParent();
    // The name carries the ID by which openMessage() and rowOf() find the letter. The tag carries
    // whether it was received, which deleteMessageAll() goes by. Both have to stay in step with
    // the letter.
    row->setName(std::to_string(letter->ID));
    row->setTag(letter->M_Receive);
    auto* const text = row->find<engine::Text>("text");
    text->setText(
        format("인덱스: %lld, %s", static_cast<long long>(letter->ID), letter->M_Subject.c_str()));
    if (letter->M_Receive) text->setTextColor(kReceived);
    auto* const mark = row->find<engine::CheckBox>("check");
    // The tick is kept in the letter and not in the box, so it is still there when the rows are
    // built anew.
    mark->setSelected(letter->Selected);
    mark->setEventHandler([letter](engine::CheckBox* box, engine::CheckBox::Event) {
        letter->Selected = box->isSelected();
    });
    return row;
}

// Goes by the ID in the row's name, because row numbers shift when letters are deleted. If the
// letter is no longer held, no page opens.
void DebugMessageList::openMessage(int row) {
    const Letter letter =
        DB::UserMessageData::get()->letter(std::atoll(list()->row(row)->name().c_str()));
    if (auto* const body = letter ? engine::create<DebugMessageBody>(this, letter) : nullptr)
        addChild(body);
}

// Null when no row shows the letter; both callers check for it.
engine::Widget* DebugMessageList::rowOf(const Letter& letter) {
    for (engine::Widget* row : list()->rows())
        if (row->name() == std::to_string(letter->ID)) return row;
    return nullptr;
}

void DebugMessageList::onUpdateItem(const Letter& letter) {
    engine::Widget* const row = rowOf(letter);
    // The page calls this after a failed receipt, too. M_Receive tells the cases apart, and the
    // row changes only if the letter really was received.
    if (!row || !letter->M_Receive) return;
    row->setTag(1);
    row->find<engine::Text>("text")->setTextColor(kReceived);
}

void DebugMessageList::onDeleteItem(const Letter& letter) {
    if (const engine::Widget* row = rowOf(letter)) list()->removeRow(list()->indexOf(row));
}

// They leave the view whatever the server says.
void DebugMessageList::deleteMessageAll() {
    DB::UserMessageData::get()->removeReceived(whenAnswered([this] {
        // From the last row to the first, because removing a row moves those behind it. With tags
        // 1, 0, 1 it removes row 2, keeps row 1 and removes row 0; counting upwards would skip
        // rows.
        for (int row = list()->rowCount(); row-- > 0;)
            if (list()->row(row)->tag() > 0) list()->removeRow(row);
    }));
}

void DebugMessageList::deleteMessage() {
    DB::UserMessageData::get()->removeMarked(whenAnswered([this] { showLetters(); }));
}

bool DebugMessageBody::init(DebugMessageList* list, const Letter& letter) {
    // Both are set before load(), because fill() already needs the letter.
    list_ = list;
    letter_ = letter;
    return load("debug_message_body", "Mailbox");
}

void DebugMessageBody::fill() {
    onTap("btn_receive", [this] { receiveMessage(); });
    onTap("btn_delete", [this] { deleteMessage(); });
    // Nothing can be received until the letter has been read: goods_ is filled only in
    // showLetter(), which also turns the button on. If the answer holds no letter, the button
    // stays off.
    letCollect(false);
    DB::UserMessageData::get()->read(letter_, whenAnswered([this](const Letter& read) {
                                         if (read) showLetter();
                                     }));
}

void DebugMessageBody::letCollect(bool can) {
    auto* const button = part<engine::Button>("btn_receive");
    button->setEnabled(can);
    button->setBright(can);
}

void DebugMessageBody::showLetter() {
    part<engine::Text>("txt_subject")
        ->setText(
            format("[%lld] %s", static_cast<long long>(letter_->ID), letter_->M_Subject.c_str()));
    part<engine::Text>("txt_body")->setText(letter_->M_Body);
    // A letter can be received once; after that its goods are only shown.
    letCollect(!letter_->M_Receive);
    // Copies of the items, which receiveMessage() hands on later. Clearing first keeps a second
    // showing from doubling them.
    goods_.clear();
    for (const DB::TMessageItemData* item : *letter_->ItemList) goods_.push_back(*item);
    AtlasComponent* const pictures = AtlasComponent::of(this);
    rows("data_list", goods_, [pictures](const DB::TMessageItemData& item) {
        // The sprite is put in the cache before the row that names it is returned.
        const std::string icon = pictures->getLocalItemSprite(item.InboxIcon);
        pictures->addSpriteCache(icon);
        return ToolRow{
            .name = std::to_string(item.ID),
            .text = format("table.id: %lld item.id: %lld item.ct: %d\nname: %s",
                           static_cast<long long>(item.ID), static_cast<long long>(item.ItemID),
                           item.ItemCategory, item.Name.c_str()),
            .icon = icon};
    });
}

// The goods are the player's when the server says so, whatever has become of this page.
void DebugMessageBody::receiveMessage() {
    // Two handlers in one: the outer holds its own copy of the goods and doesn't use this page,
    // while only the inner, made by whenAnswered(), touches the view. With two items and code 0,
    // both are made and then the page closes; with another code none is made, and the page closes
    // all the same.
    DB::UserMessageData::get()->receive(
        letter_, [goods = goods_, shown = whenAnswered([this](int) {
                                      // Comes before close(), while the page is still there to
                                      // tell the list.
                                      if (list_) list_->onUpdateItem(letter_);
                                      close();
                                  })](int code) mutable {
            for (const DB::TMessageItemData& item : goods)
                if (code == 0)
                    ItemFactory::create(static_cast<uint16_t>(item.ItemCategory))
                        .make(static_cast<int>(item.ItemID), item.Quantity);
            shown(code);
        });
}

void DebugMessageBody::deleteMessage() {
    DB::UserMessageData::get()->remove(letter_, whenAnswered([this](bool isGone) {
                                           // If the letter wasn't removed, the page and its row in
                                           // the list both stay.
                                           if (!isGone) return;
                                           if (list_) list_->onDeleteItem(letter_);
                                           close();
                                       }));
}

// --- gifts ---

void DebugDailyGift::fill() {
    onTap("btn_renewal", [this] { changeUserDailyGift(); });
    loadListView();
}

void DebugDailyGift::loadListView() {
    DB::DailyGiftData::get()->loadWeek(whenAnswered([this](const DB::TDailyGiftInfoData& week) {
        // Kept for btn_renewal, which asks for this part.
        nextPart_ = week.NextPartID;
        // Divided as floats: 7 of 28 days gives 25.00%, where whole numbers would give 0.
        const float progress =
            static_cast<float>(week.DailyCount) / static_cast<float>(week.DailyMax) * 100;
        part<engine::Text>("txt_label")
            ->setText(format("part.id: %d\nrepeatable: %d\ndaily.max: %d\nnext.part.id: %d\nbegin: "
                             "%s\nend: %s\ndaily.count: %d\nprogress: %0.2f%%\n",
                             week.PartID, week.Repeatable, week.DailyMax, week.NextPartID,
                             week.PartBegin.c_str(), week.PartEnd.c_str(), week.DailyCount,
                             static_cast<double>(progress)));
        std::vector<DB::TDailyGiftItemData> gifts;  // the table's own change with the next week
        for (const DB::TDailyGiftItemData* gift : week.GiftItems) gifts.push_back(*gift);
        rows("list_view", gifts, [](const DB::TDailyGiftItemData& gift) {
            return ToolRow{.name = std::to_string(gift.DayCount),
                           .text = format("Day.%d %d", gift.DayCount, gift.ItemID)};
        });
    }));
}

void DebugDailyGift::changeUserDailyGift() {
    // 0 stands for no part to go to, so nothing is asked. After a change the week is loaded again,
    // which also brings the part that follows.
    if (nextPart_ == 0) return;
    DB::DailyGiftData::get()->changePart(nextPart_, whenAnswered([this] { loadListView(); }));
}

// --- quests ---

void DebugQuest::fill() {
    AtlasComponent::of(this)->addAtlas("res/dev/ui/quest/sheet_quest.plist");
    // The daily reset takes no handler, so its list is made at once; the achievements are listed
    // only after their reset has been answered.
    onTap("btn_reset_quest", [this] {
        DB::QuestData::get()->resetDailyQuest();
        loadQuestList();
    });
    onTap("btn_reset_achievement", [this] {
        DB::QuestData::get()->resetAchievements(whenAnswered([this] { loadAchievementList(); }));
    });
    choices(2, [this](engine::CheckBox* box) {
        box->tag() == 0 ? loadQuestList() : loadAchievementList();
    });
    // The list behind this box is loaded separately at the end of fill(), so the two must name the
    // same one.
    part<engine::CheckBox>("check_0")->setSelected(true);
    everySecond([this] {
        part<engine::Text>("txt_time")
            ->setText(TimeManager::getInstance()->getGlobalCooltimeString());
    });
    loadQuestList();
}

void DebugQuest::loadQuestList() {
    constexpr int kEarnCoins = 8;  // takes larger steps
    rows("data_list", DB::QuestData::get()->dailyQuests().list(),
         [this](DB::TQuestDailyData* quest) {
             // Written into the table's own record each time the row is made, and read by the tap
             // below: 1000 a tap for coins, 1 for other goals.
             quest->AddWork = quest->GoalType == kEarnCoins ? 1000 : 1;
             ToolRow::Button work{"+1 퀘스트"}, reward{"보상"};
             // A quest already paid keeps both buttons, but with the title for done and without
             // taps, so it can be neither worked nor paid again.
             if (quest->Payment != 0) {
                 work.title = reward.title = "완료";
             } else {
                 work.tap = [this, quest] {
                     DB::QuestData::get()->workDailyQuest(quest->Id, quest->AddWork);
                     refresh();
                 };
                 // The reward can be tapped from the goal on: not at 9 of 10, but at 10 of 10. The
                 // work tap calls refresh() because text and buttons depend on Work.
                 if (quest->Work >= quest->GoalQuantity)
                     reward.tap = [this, quest] { rewardDailyQuest(*quest); };
             }
             // Work can go past the goal and is capped for display: 3000 of 2500 reads 2500/2500.
             // Achievements show the uncapped number.
             return ToolRow{
                 .name = std::to_string(quest->Id),
                 .text = format("%d type: %d\n%lld/%d 보상: %d", quest->Id, quest->GoalType,
                                std::min<long long>(quest->Work, quest->GoalQuantity),
                                quest->GoalQuantity, quest->RewardQuantity),
                 .icon = quest->Icon,
                 .buttons = {work, reward}};
         });
}

void DebugQuest::loadAchievementList() {
    rows("data_list", DB::QuestData::get()->achievements().list(),
         [this](DB::TQuestAchievementData* goal) {
             ToolRow::Button work{"+1 업적"}, reward{"보상"};
             // Has no paid state to check, so work can be added at any time, in the step the table
             // sets.
             work.tap = [this, goal] {
                 DB::QuestData::get()->workAchievement(goal->Id, goal->AddWork);
                 refresh();
             };
             if (goal->Work >= goal->GoalQuantity)
                 reward.tap = [this, goal] { rewardAchievement(*goal); };
             return ToolRow{
                 .name = std::to_string(goal->Id),
                 .text = format("%d type: %d\n%lld/%d 보상: %d Lv: %d", goal->Id, goal->GoalType,
                                static_cast<long long>(goal->Work), goal->GoalQuantity,
                                goal->RewardQuantity, goal->Difficulty),
                 .icon = goal->Icon,
                 .buttons = {work, reward}};
         });
}

// Who asks for a quest's goods grants them.
template <class Quest>
static auto granting(const Quest& quest, std::function<void(int)> shown) {
    // Category and quantity are copied, so the grant doesn't need the quest when the answer comes.
    // With a quantity of 50, code 0 adds 50 once and another code adds nothing; shown runs in both
    // cases.
    return [category = quest.ItemCategory, quantity = quest.RewardQuantity,
            shown = std::move(shown)](int code) {
        if (code == 0) GameController::getInstance()->addProperty(category, quantity, 0);
        shown(code);
    };
}

// granting() is evaluated before the request starts, so it holds the reward as it was shown, even
// if the record changes along the way.
void DebugQuest::rewardDailyQuest(DB::TQuestDailyData& quest) {
    QuestManager::getInstance()->rewardDailyQuest(
        &quest, granting(quest, whenAnswered([this](int) { refresh(); })));
}

// Lists the achievements again instead of refreshing the rows, so it shows what the table holds
// after the reward.
void DebugQuest::rewardAchievement(DB::TQuestAchievementData& achievement) {
    QuestManager::getInstance()->rewardAchievement(
        &achievement, granting(achievement, whenAnswered([this](int) { loadAchievementList(); })));
}
