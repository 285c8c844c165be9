/*
 * Draws the tool windows that the debug overlay opens, in ImGui's immediate manner: a window is
 * built anew whenever it is drawn, and a click acts during that same pass. The list at the end
 * joins labels and an open flag to a draw function, which passes title and flag on to the window's
 * singleton. These objects keep choices and fetched records from one pass to the next. Requests to
 * the server go through a small helper or through the game's tables, and where an answer is kept,
 * a later pass shows it.
 */
#include "debug/OverlayWindows.h"

#include <imgui/imgui.h>

#include <optional>

#include "app/TimeManager.h"
#include "battle/GameObjectCache.h"
#include "data/Singleton.h"
#include "debug/Gui.h"
#include "engine/app/Director.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "net/HttpData.h"
#include "platform/Facebook.h"
#include "stats/StatController.h"
#include "tables/DailyDungeonData.h"
#include "tables/HeroData.h"
#include "tables/JourneyData.h"
#include "tables/RankingData.h"
#include "tables/RewardItemData.h"

using GameServer::Request;

namespace {

// Measures are those of a window 360 pixels wide.
float wide(float width) {
    // ImGui's own font is 13 pixels high, so measures grow with the font: at a size of 26,
    // wide(150) gives 300 pixels.
    return width * ImGui::GetFontSize() / 13;
}

// --- what the windows have in common ---

// Two kinds fill the screen: one is placed once and begins with its own way out ...
class CornerWindow {
public:
    // ImGui takes size and position for the next window that begins, so placed() has to run before
    // window_ is built. Passing the title through it ensures that order.
    CornerWindow(const char* title, const char* close, bool& isOpen) : window_(placed(title)) {
        // A window that isn't to be drawn gets no head either; the caller makes the same test and
        // leaves.
        if (!window_) return;
        ImGui::Text("Close %s Window", title);
        // The text has ended its line, so the whole width is available here: of 400 pixels, the
        // button starts at about 360.
        ImGui::SameLine(ImGui::GetContentRegionAvail().x * 0.9f);
        // The rest of the window is still drawn in this pass; the overlay looks at the flag again
        // in the next one.
        if (ImGui::Button(close)) isOpen = false;
        ImGui::Separator();
    }
    explicit operator bool() const { return static_cast<bool>(window_); }

private:
    static const char* placed(const char* title) {
        ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize, ImGuiCond_Once);
        ImGui::SetNextWindowPos({0, 0}, ImGuiCond_Once);
        return title;
    }
    gui::Window window_;
};

// ... the other stays in the middle.
const char* inTheMiddle(const char* title) {
    const ImVec2 screen = ImGui::GetIO().DisplaySize;
    ImGui::SetNextWindowSize(screen, ImGuiCond_Once);
    // The pivot of one half lays the window's centre on the screen's: at 1000 by 800 both meet at
    // 500, 400. It is set again with each drawing, so the window stays centred when its size is
    // changed, which is given just once.
    ImGui::SetNextWindowPos({screen.x / 2, screen.y / 2}, ImGuiCond_Always, {0.5f, 0.5f});
    // Handed back so that the placing can stand inside the window's constructor call and comes
    // before its beginning.
    return title;
}

void closeButton(bool& isOpen) {
    // Joins the line of whatever was drawn last, so an item has to come before the call.
    ImGui::SameLine();
    if (ImGui::Button("Close")) isOpen = false;
}

// Columns with their names above, to the end of the block. They are equally wide, or as wide as
// given.
class Table {
public:
    Table(const char* id, std::initializer_list<const char*> names,
          std::initializer_list<float> widths = {}) {
        // Keeps rows of different tables apart within one window: a hero and a level with the same
        // number would otherwise share one widget. The columns and this id stay open until the
        // destructor, so a table has to end before the child or window that it was begun in.
        ImGui::PushID(id);
        ImGui::Columns(static_cast<int>(names.size()), id, true);
        int column = 0;
        // There may be fewer widths than names, and the columns left over keep what ImGui gives
        // them. More widths than names would reach past the last column.
        for (const float width : widths) ImGui::SetColumnWidth(column++, wide(width));
        ImGui::Separator();
        // The names are cells too, so after the last one the cursor is back in the first column.
        // Rows need as many cells as there are names, or what follows moves sideways.
        for (const char* name : names) cell("%s", name);
        ImGui::Separator();
    }
    ~Table() {
        // Back to a single column, or whatever is drawn next would still fall into this table's
        // cells.
        ImGui::Columns(1);
        ImGui::PopID();
    }

    template <class... Values>
    void cell(const char* format, Values... values) {
        // The values go to a printf format as they are, so their types must fit it, and a
        // std::string has to be given as c_str(). Names pass through "%s", which keeps a percent
        // sign in them from being read as a format.
        ImGui::Text(format, values...);
        ImGui::NextColumn();
    }
    void cells(std::initializer_list<int> values) {
        for (const int value : values) cell("%d", value);
    }
    // The first cell of a row, which can be chosen. True when it is.
    template <class Id>
    bool choice(int id, Id& chosen) {
        // The number is both the text and the widget's identity, so it should occur once per
        // table. The selectable spans the row, which makes a click on the other columns count as
        // well.
        const bool isPressed = ImGui::Selectable(engine::format("%d", id).c_str(), chosen == id,
                                                 ImGuiSelectableFlags_SpanAllColumns);
        if (isPressed) chosen = id;
        // Moves on whether pressed or not; the caller goes on with the second column.
        ImGui::NextColumn();
        return isPressed;
    }
};

template <class Records, class Describe>
void combo(const char* label, int& chosen, const Records& records, Describe describe) {
    // An index outside the records gives an empty text, so the box is blank for an empty list or
    // for a choice that a shorter list no longer has.
    const auto name = [&](int index) {
        return index >= 0 && index < static_cast<int>(records.size())
                   ? std::string(describe(*records[static_cast<std::size_t>(index)]))
                   : std::string();
    };
    // EndCombo belongs to a box that is open, so a closed one must leave here.
    if (!ImGui::BeginCombo(label, name(chosen).c_str())) return;
    for (int i = 0; i < static_cast<int>(records.size()); ++i) {
        // Two records may have the same text; the index keeps their entries apart.
        ImGui::PushID(i);
        if (ImGui::Selectable(name(i).c_str(), i == chosen)) chosen = i;
        ImGui::PopID();
    }
    ImGui::EndCombo();
}

template <class Records>
auto at(const Records& records, int index) {
    // An index off either end gives null, also 0 in an empty list, so callers have one thing to
    // test after the records have changed.
    return index >= 0 && index < static_cast<int>(records.size())
               ? records[static_cast<std::size_t>(index)]
               : nullptr;
}

void send(
    Request::Type kind, const engine::ValueMap& parameters, std::function<void()> done = [] {}) {
    auto* const request = GameServer::HttpFactory::create(kind);
    // Set before the request starts, so that the answer finds its callback. The number that comes
    // with the answer isn't passed on: done runs whatever it is.
    request->setResponseCallback([done = std::move(done)](int) { done(); });
    request->waitInLine();  // where it is sent again when the connection was lost
    request->requestData(parameters);
}

// --- heroes and stats ---

// A hero's strength as he fights, and all that it is made of.
class imguiHeroManager : public Singleton<imguiHeroManager> {
public:
    void Draw(const char* title, bool& isOpen) {
        const gui::Window window(inTheMiddle(title));
        if (!window) return;
        const auto& heroes = DB::HeroData::get()->heroes();
        ImGui::SetNextItemWidth(ImGui::GetContentRegionAvail().x / 2);
        combo("##heroes", hero_, heroes, [](const DB::THeroData& hero) { return hero.HeroName; });
        closeButton(isOpen);
        const DB::THeroData* const hero = at(heroes, hero_);
        // There is no hero to show while the table is empty.
        if (!hero) return;
        const GameObject* const fighter =
            GameObjectCache::getInstance()->getCacheObjectFromID(hero->Id);
        // The stats come from the cached object of the battle, not from the table, and there may
        // be none for this hero.
        if (isNobody(fighter)) return;
        if (ImGui::CollapsingHeader("Hero.Stat List")) drawStats(*fighter->getStat());
        if (ImGui::CollapsingHeader("Stat.Container List")) drawContainers(hero->Id);
    }

private:
    static void drawStats(const Stat& stat) {
        Table table("stat.columns", {"ID", "Value"});
        // These four are large numbers and are written as currency; the rates below are plain
        // integers.
        const std::pair<const char*, BigInteger> amounts[] = {
            {"HP", stat.getHP()}, {"AD", stat.getAD()}, {"CD", stat.getCD()}, {"SD", stat.getSD()}};
        for (const auto& [name, value] : amounts) {
            table.cell("%s", name);
            table.cell("%s", value.to_currency().c_str());
        }
        const std::pair<const char*, int> rates[] = {
            {"CR", stat.getCR()},  {"DR", stat.getDR()},   {"AS", stat.getAS()},
            {"SC", stat.getSC()},  {"CC", stat.getCC()},   {"KC", stat.getKC()},
            {"LC", stat.getLC()},  {"ADR", stat.getADR()}, {"HPR", stat.getHPR()},
            {"DRR", stat.getDRR()}};
        for (const auto& [name, value] : rates) {
            table.cell("%s", name);
            table.cell("%d", value);
        }
    }

    void drawContainers(int hero) {
        ImGui::BeginChild("Scrolling");
        // Counts the shown sources, not those skipped, so container_ is a place in this list.
        // After a change of hero the same place stays open, with whatever source is there now.
        int row = 0;
        for (const StatContainer* source : StatController::getInstance()->getStatContainers()) {
            const int target = source->getTargetID();
            // A target of 0 or less passes for whichever hero is chosen. For hero 5, targets 0 and
            // 5 stay and 7 is skipped, as are sources with a build below 1 or with the kOutside
            // bit.
            if ((target > 0 && target != hero) || source->getBuild() < 1 ||
                source->getContainerType() & StatContainer::kOutside)
                continue;
            // Sources may share a name, so the row number tells their widgets apart. ImGui doesn't
            // show what follows the two hash signs.
            ImGui::PushID(row);
            if (ImGui::Selectable((source->getName() + "##row").c_str(), row == container_,
                                  ImGuiSelectableFlags_SpanAllColumns))
                container_ = row;
            ImGui::PopID();
            ImGui::SameLine(wide(150));
            ImGui::Text("%d build:%d", source->getContainerID(), source->getBuild());
            // The stats open beneath their row, in the same pass as the click.
            if (row == container_) drawStatsOf(*source);
            ++row;
        }
        ImGui::EndChild();
    }

    static void drawStatsOf(const StatContainer& source) {
        for (const auto& stat : source.getStatArray()) {
            ImGui::Text(" %s", stat->getName());
            ImGui::SameLine(wide(150));
            ImGui::Text("value:%s", stat->getValue().to_currency().c_str());
        }
    }

    // Rows count from 0, so -1 leaves them closed at first.
    int hero_ = 0, container_ = -1;
};

// Every source of stats, by what it is.
class imguiStatManager : public Singleton<imguiStatManager> {
public:
    void Draw(const char* title, bool& isOpen) {
        // Apart from "all", these are compared with the sources' names, so they must match them
        // letter by letter.
        static constexpr const char* kKinds[] = {"all",     "artifact", "buff",  "hero",
                                                 "passive", "system",   "weapon"};
        const gui::Window window(inTheMiddle(title));
        if (!window) return;
        ImGui::SetNextItemWidth(ImGui::GetContentRegionAvail().x / 2);
        ImGui::Combo("##kinds", &kind_, kKinds, std::size(kKinds));
        ImGui::SameLine();
        // The box alone changes nothing in the list; its kind counts from this click on.
        if (ImGui::Button("Select")) shown_ = kKinds[kind_];
        closeButton(isOpen);
        ImGui::BeginChild("Scrolling");
        {
            // The block ends the table, and with it the columns, before EndChild closes the area
            // around it.
            Table table("stat.columns", {"Name", "Type", "Container ID", "Target ID", "Build"},
                        {60, 40, 90, 85});
            for (const StatContainer* source : StatController::getInstance()->getStatContainers()) {
                // "all" lets every source through, an empty choice none, and "buff" just those
                // with exactly that name.
                if (shown_ != "all" && (shown_.empty() || source->getName() != shown_)) continue;
                table.cell("%s", source->getName().c_str());
                table.cells({source->getContainerType(), source->getContainerID(),
                             source->getTargetID(), source->getBuild()});
            }
        }
        ImGui::EndChild();
    }

private:
    int kind_ = 0;
    std::string shown_;  // none at first
};

// --- plays ---

// The dungeon of the day, and what its levels may hold.
class imguiDailyDungeon : public Singleton<imguiDailyDungeon> {
public:
    imguiDailyDungeon() {
        // Both boxes begin at index 0, so the lists are filled to match: the levels of the first
        // dungeon, then the rewards of the first of these levels. An empty table leaves both lists
        // empty.
        if (const auto* first = at(table().dungeons(), 0)) levels_ = table().levels(first->Id);
        if (const auto* first = at(levels_, 0)) rewards_ = table().expectedRewards(first->ID);
    }

    void Draw(const char* title, bool& isOpen) {
        const gui::Window window(inTheMiddle(title));
        if (!window) return;
        if (const auto* today = table().dungeon(weekday_))
            ImGui::Text("ID: %d WeekDay: %d Limit: %d", today->Id, today->DayType,
                        today->EnterLimit);
        closeButton(isOpen);
        ImGui::Text("Is Available DailyDungeon?");
        ImGui::SameLine();
        if (ImGui::Button("Send")) table().isOpen();

        ImGui::Text("Daily Dungeon");
        combo("D", dungeon_, table().dungeons(), [](const DB::TDailyDungeonData& each) {
            return engine::format("dungeon.id:%d daytype:%d", each.Id, each.DayType);
        });
        ImGui::SameLine();
        const auto* const dungeon = at(table().dungeons(), dungeon_);
        // Choosing in the box loads nothing until this button is pressed. The level's index stays
        // as it was; the level is looked up further down, so it comes from the new list, or is
        // null if that list is shorter.
        if (ImGui::Button("D Select") && dungeon) levels_ = table().levels(dungeon->Id);

        const auto describe = [](const DB::TDailyDungeonLevelData& each) {
            return engine::format("lv.id:%d dun.id:%d", each.ID, each.DungeonID);
        };
        ImGui::Text("Daily Dungeon Level");
        combo("L", level_, levels_, describe);
        ImGui::SameLine();
        const auto* const level = at(levels_, level_);
        // The rewards stay those of the level selected last with this button, even when another
        // dungeon's levels have been loaded since.
        if (ImGui::Button("L Select") && level) rewards_ = table().expectedRewards(level->ID);

        ImGui::Separator();
        if (level) ImGui::Text("%s", describe(*level).c_str());
        if (ImGui::Button("BeginPlay") && level) beginPlay(level->ID);
        ImGui::SameLine();
        if (ImGui::Button("EndPlay")) endPlay();
        // Lives to the end of the function and was made after the window, so it is destroyed first
        // and its columns end inside the window.
        Table list("expected.reward.items", {"ItemID", "Rate", "Category"});
        for (const auto* reward : rewards_) {
            list.cell("%d", reward->DropItemId);
            // The rate counts hundredths of a percent: 1250 is shown as 12.5(%).
            list.cell("%0.1f(%%)", reward->Rate / 100.0);
            list.cell("%d", reward->ItemCategory);
        }
    }

private:
    static DB::DailyDungeonData& table() { return *DB::DailyDungeonData::get(); }
    static void beginPlay(int level) {
        table().beginPlay(level, 1, [](int) {});
    }
    static void endPlay() {
        table().endPlay(0, 1, [](int) {});
    }

    const int weekday_ = TimeManager::getInstance()->getWeekDay();
    std::vector<DB::TDailyDungeonLevelData*> levels_;
    std::vector<DB::TDailyDungeonExpectedRewardData*> rewards_;
    int dungeon_ = 0, level_ = 0;
};

// Heroes who are away, and those who could go.
class imguiJourney : public Singleton<imguiJourney> {
public:
    void Draw(const char* title, bool& isOpen) {
        const CornerWindow window(title, "CLOSE", isOpen);
        if (!window) return;
        const DB::TJourneyUserData& user = table().user();
        ImGui::BulletText("Exp: %d", user.Exp);
        ImGui::BulletText("Immediate completion: %d/%d", user.IcmpCount, user.IcmpCountMax);
        drawJourneys();
        ImGui::Separator();
        ImGui::Text("Journey User PlayID: %lld", static_cast<long long>(play_));
        // Before a journey is chosen play_ is -1, and the button has no effect; the same holds for
        // the one beside it.
        if (ImGui::Button("End Journey") && play_ > 0) DB::JourneyData::end(play_, "100");
        ImGui::SameLine();
        if (ImGui::Button("Immediate completion") && play_ > 0)
            DB::JourneyData::endAtOnce(play_, "100");
        ImGui::BulletText("Heroes");
        drawHeroes();
        ImGui::Separator();
        ImGui::BulletText("Selected Hero: %d", hero_);
        ImGui::Separator();
        ImGui::BulletText("Journey Levels");
        drawLevels();
        ImGui::Separator();
        ImGui::BulletText("Selected Level: %d", level_);
        // Needs a choice in both tables above, the heroes' and the levels'.
        if (ImGui::Button("Create Journey") && level_ > 0 && hero_ > 0)
            table().begin(level_, hero_);
        ImGui::Dummy({0, wide(50)});
    }

private:
    static DB::JourneyData& table() { return *DB::JourneyData::get(); }

    void drawJourneys() {
        const TimeManager& clock = *TimeManager::getInstance();
        // Read once, so that the rows are measured against the same moment.
        const int64_t now = clock.getTimeStamp();
        Table list("zone.columns", {"ID", "PlayID", "Hero", "Start"});
        for (const DB::TJourneyInfoData* journey : table().journeys()) {
            // Two numbers are kept: the row's own for the highlight, and the play's, which the
            // buttons below send.
            if (list.choice(journey->Id, journey_)) play_ = journey->PlayID;
            list.cell("%lld", static_cast<long long>(journey->PlayID));
            list.cell("%d", journey->HeroID);
            // Begun at 1000 with 600 to run, a journey has 300 left at 1300. At 1600 nothing is
            // left, and it counts as done.
            const int64_t left = journey->StartTime + journey->ReqTime - now;
            // A row without a hero, or with a result above 0, shows no time.
            const bool isAway = journey->HeroID != 0 && journey->PlayResult <= 0;
            list.cell("%s", !isAway ? "" : left < 1 ? "done" : clock.getTimeString(left).c_str());
        }
    }

    void drawHeroes() {
        Table list("hero.columns", {"HeroID", "Active", "Lv", "Build", "Pos"});
        for (const DB::THeroData* hero : DB::HeroData::get()->heroes()) {
            // Fills the first of five columns, so four values follow.
            list.choice(hero->Id, hero_);
            list.cells({hero->ActiveState, hero->Lv, hero->BuildUp, hero->PositionId});
        }
    }

    void drawLevels() {
        // Has to come before BeginChild, which takes it over. The columns below are 900 measures
        // wide together, far more than a window of 360, so the area scrolls sideways.
        ImGui::SetNextWindowContentSize({wide(1000), 0});
        ImGui::BeginChild("##journey.level.list", {0, wide(300)}, false,
                          ImGuiWindowFlags_HorizontalScrollbar);
        {
            Table list("level.columns",
                       {"ID", "Type", "JourneyID", "Exp", "ReqTime", "HeroLv", "DropCode"},
                       {150, 100, 150, 100, 100, 150, 150});
            for (const DB::TJourneyLevelData* level : table().levels()) {
                list.choice(level->Id, level_);
                list.cells({level->PlayType, level->JourneyID, level->TotalExp, level->ReqTime,
                            level->HeroLv, level->DropCode});
            }
        }
        ImGui::EndChild();
    }

    // -1 stands for no choice yet, and the buttons ask for numbers above 0.
    int journey_ = -1, hero_ = -1, level_ = -1;
    int64_t play_ = -1;
};

// --- rankings and rewards ---

// Events in which players compete, by how often they begin anew.
class imguiRanking : public Singleton<imguiRanking> {
public:
    void Draw(const char* title, bool& isOpen) {
        static constexpr const char* kResets[] = {"Daily Rank", "Weekly Rank", "Monthly Rank"};
        const CornerWindow window(title, "CLOSE", isOpen);
        if (!window) return;
        {
            Table list("ranking type", {"ResetType", "Desc"});
            for (int type = 1; type <= 3; ++type) {
                // The types count from 1, so 0 means that none is chosen, and the names are found
                // one place lower: type 2 is "Weekly Rank".
                list.choice(type, reset_);
                list.cell("%s", kResets[type - 1]);
            }
        }
        ImGui::Separator();
        // Choosing a type doesn't change the list below; this button loads it.
        if (ImGui::Button("Get Ranking List") && reset_ > 0) load();
        ImGui::SameLine();
        ImGui::Text("ResetType: %d", reset_);
        {
            Table list("ranking.columns", {"ID", "Re", "Go", "Gr", "JT", "JU", "JL", "JGL", "RC"});
            for (const DB::TRankContentData& each : contents_) {
                list.choice(each.Id, content_);
                // Eight values after the chosen number make up the nine columns.
                list.cells({each.Repeatable, each.GoalType, each.ContentsGroup, each.JoinType,
                            each.JoinUserType, each.JoinUserLimit, each.JoingUserGroupLimit,
                            each.RepeatCount});
            }
        }
        ImGui::Separator();
        if (ImGui::Button("Join RankEvent") && content_ > 0)
            send(Request::PostUserRankEventsJoin, {{"rank_event_id", content_}});
        ImGui::SameLine();
        ImGui::Text("RankEvent ID: %d", content_);
    }

private:
    void load() {
        contents_.clear();
        // Whole records are copied, so the rows stay as loaded, whatever happens to the table's
        // own records later.
        for (const auto* each : DB::RankingData::get()->contents(reset_))
            contents_.push_back(*each);
    }

    std::vector<DB::TRankContentData> contents_;
    int reset_ = 0, content_ = -1;
};

// Where the player stands, and who stands around him.
class imguiUserRanking : public Singleton<imguiUserRanking> {
public:
    void Draw(const char* title, bool& isOpen) {
        const CornerWindow window(title, "CLOSE", isOpen);
        if (!window) return;
        // Until the answer has come, the former entries stay on show; then the callback takes over
        // what the table holds.
        if (ImGui::Button("Request UserRankEvent List"))
            send(Request::GetUserRankEvents, {},
                 [this] { own_ = DB::RankingData::get()->ownEntries(); });
        {
            Table list("ranking.columns", {"ID", "RID", "GT", "GN", "RN", "QT", "UR"});
            for (const DB::TRankingData& each : own_) {
                // Event and group change together with the entry, so an entry above 0 below also
                // means that these two have been set.
                if (list.choice(each.Id, entry_)) event_ = each.RankEventId, group_ = each.GroupNo;
                list.cells({each.RankEventId, each.GoalType, each.GroupNo, each.RepeatNo,
                            each.Quantity, each.UserRank});
            }
        }
        ImGui::Separator();
        // Asks for the standings of the chosen entry's event and group. They are kept apart from
        // the player's own entries, so both tables can be shown together.
        if (ImGui::Button("Request EventRank") && entry_ > 0)
            send(Request::GetRankEventDatas, {{"rank_event_id", event_}, {"group_id", group_}},
                 [this] { standings_ = DB::RankingData::get()->standings(); });
        ImGui::SameLine();
        ImGui::Text("RankID: %d GroupID: %d", entry_, group_);
        // Not in a block of its own: the table runs to the end of the function and closes before
        // the window does.
        Table list("ranking.data.columns", {"ID", "UID", "RID", "GT", "GN", "QT", "UR"});
        for (const DB::TRankingData& each : standings_) {
            list.choice(each.Id, standing_);
            list.cells({each.UserId, each.RankEventId, each.GoalType, each.GroupNo, each.Quantity,
                        each.UserRank});
        }
    }

private:
    std::vector<DB::TRankingData> own_, standings_;
    int entry_ = -1, event_ = -1, group_ = -1, standing_ = -1;
};

// Goods for something that the player has done.
class imguiRewardAction : public Singleton<imguiRewardAction> {
public:
    void Draw(const char* title, bool& isOpen) {
        const CornerWindow window(title, "CLOSE", isOpen);
        if (!window) return;
        {
            // Five widths for six columns; the last one gets none of its own.
            Table list("mycolumns", {"ID", "Limit", "Count", "Qnty", "ItemID", "Category"},
                       {35, 50, 50, 50, 80});
            for (const DB::TRewardActionData* each : DB::RewardItemData::get()->actions()) {
                list.choice(each->ID, action_);
                list.cells({each->RewardLimit, each->RewardCount, each->Quantity,
                            each->RewardItemID, each->ItemCategory});
            }
        }
        ImGui::Separator();
        ImGui::Text("RewardAction ID: %d", action_);
        ImGui::SameLine();
        if (ImGui::Button("Request RewardAction") && action_ > 0)
            DB::RewardItemData::get()->reward(action_);
        // This button and "Get RewardAction" send the number 1, whichever row is chosen; the
        // request above uses the choice.
        if (ImGui::Button("Set RewardAction"))
            send(Request::SetRewardAction, {{"reward_action_id", 1}});
        ImGui::Separator();
        if (ImGui::Button("Get RewardAction"))
            send(Request::GetRewardAction, {{"reward_action_id", 1}});
        ImGui::Separator();
    }

private:
    int action_ = -1;
};

// --- the account's own, and formations ---

class imguiFacebook : public Singleton<imguiFacebook> {
    using Login = External::Facebook::FBLoginWrapper;

public:
    imguiFacebook() : isLoggedIn_(Login::isUserLoggedIn()) {
        // The account's number is asked for just when somebody is logged in; otherwise user_ stays
        // empty, and the window leaves its line out.
        if (isLoggedIn_) user_ = Login::getUserID();
    }

    void Draw(const char* title, bool& isOpen) {
        const CornerWindow window(title, "Close", isOpen);
        if (!window) return;
        const std::pair<const char*, void (*)()> buttons[] = {
            {"Login with Facebook", Login::login},
            {"Logout with Facebook", Login::logout},
            {"Get GraphRequest", Login::getGraphRequest}};
        for (const auto& [label, press] : buttons) {
            // The calls get no callback and hand nothing back, so a login made here doesn't alter
            // what the window shows below.
            if (ImGui::Button(label)) press();
            ImGui::Separator();
        }
        if (isLoggedIn_) ImGui::BulletText("Facebook ID: %s", user_.c_str());
    }

private:
    const bool isLoggedIn_;  // when the window was first opened
    std::string user_;
};

class imguiFormation : public Singleton<imguiFormation> {
public:
    void Draw(const char* title, bool& isOpen) {
        const CornerWindow window(title, "Close", isOpen);
        if (!window) return;
        { Table("mycolumns", {"ID", "Name", "Path", "Hovered"}); }
        ImGui::Separator();
        if (ImGui::Button("Set Formations")) changeSkill();
        ImGui::Separator();
        ImGui::Button("Get Formation");  // both do nothing yet
        ImGui::Separator();
        ImGui::Button("Get Formation List");
        ImGui::Separator();
    }

private:
    // The knight takes another skill along.
    static void changeSkill() {
        constexpr int kParty = 10000001, kKnight = 10100001;
        const DB::TFormationData* const party = DB::HeroData::get()->formation(kParty);
        if (!party) return;
        // The change is made in a copy, since the table gives its record out as constant, and the
        // copy goes back through saveFormation.
        DB::TFormationData changed = *party;
        for (DB::TFormationHeroData& hero : changed.Formation) {
            // The first entry with the knight is changed and saved, and the search ends there. A
            // party without him is not saved at all.
            if (hero.HeroID != kKnight) continue;
            hero.SkillSlotNum = engine::random::integer(0, 9);
            return DB::HeroData::get()->saveFormation(changed);
        }
    }
};

template <class T>
void draw(const char* title, bool& isOpen) {
    // Gives each window a plain function with the same signature, which the list below can hold
    // beside its labels. The object behind it is asked for when the window is drawn, not when the
    // list is made.
    T::getInstance()->Draw(title, isOpen);
}

}  // namespace

std::span<OverlayWindow> overlayWindows() {
    // Static, so the open flags outlast a single drawing and also the overlay itself. The order
    // here is that of the buttons, and an entry with null stands beside the one before it: "User
    // Ranking" next to "Type Ranking".
    static OverlayWindow windows[] = {
        {"Hero Management Window", "Open Hero Manager", "Hero Manager", draw<imguiHeroManager>},
        {"Stat Management Window", "Open Stat Manager", "Stat Manager", draw<imguiStatManager>},
        {"Daily Dungeon Window", "Open DailyDungeon", "Daily Dungeon", draw<imguiDailyDungeon>},
        {"Facebook Window", "Open Facebook", "Facebook", draw<imguiFacebook>},
        {"Formation Window", "Open Formation", "Formation", draw<imguiFormation>},
        {"RewardAction Window", "Open RewardAction", "RewardAction", draw<imguiRewardAction>},
        {"Ranking Window", "Type Ranking", "Type Ranking", draw<imguiRanking>},
        {nullptr, "User Ranking", "User Ranking", draw<imguiUserRanking>},
        {"Journey Window", "Open Journey", "Journey", draw<imguiJourney>},
    };
    // The span refers to the static array and not to a copy, so a flag set through it is still set
    // at the next call.
    return windows;
}
