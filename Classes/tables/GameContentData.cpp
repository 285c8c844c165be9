/*
 * Decides which parts of the game are open and tells their icons. GameContentData reads where each
 * part opens and compares that with the player's progress; syncContentState then passes the
 * results to GameContentStateController, which remembers them and informs the icons on screen.
 * Both tables must be loaded before that. A part in state New stays so until an icon has shown it,
 * and is Open from then on.
 */
#include "tables/GameContentData.h"

#include <algorithm>

#include "app/FinderLocaleManager.h"
#include "app/Ids.h"
#include "app/PlayDataManager.h"
#include "engine/base/Text.h"

namespace {

// These have icons; the others are only asked for.
constexpr int kWithIcon[] = {10000, 20000, 30000, 40000, 50000,  60000,
                             70000, 90000, 91000, 92000, 110000, 120000};

}  // namespace

void GameContentStateController::setState(int contentId, int state) {
    states_[contentId] = state;
    // Comes after the state is stored, because it may turn a stored New into Open. The other way
    // round, New would be written back and told again.
    setStateStageUI(contentId, state);
}

int GameContentStateController::getState(int contentId) const {
    const auto state = states_.find(contentId);
    return state == states_.end() ? Open : state->second;
}

int GameContentStateController::askFor(int contentId) {
    const DB::TGameContentData* const content = DB::GameContentData::get()->content(contentId);
    // Only a locked part whose place has been reached changes. Parts without a row in the table
    // stay as they are.
    if (getState(contentId) == Locked && content && DB::GameContentData::isReached(*content))
        setState(contentId, New);
    // Read again, since setState may have gone further: with an icon on screen the answer is Open,
    // without one it is New.
    return getState(contentId);
}

void GameContentStateController::addStageUI(GameContentUIInterface* icon) {
    // An icon that is already listed isn't added or told again.
    if (std::find(icons_.begin(), icons_.end(), icon) != icons_.end()) return;
    icons_.push_back(icon);
    setStateStageUI(icon->contentId(), getState(icon->contentId()));
}

void GameContentStateController::removeStageUI(GameContentUIInterface* icon) {
    // The list holds plain pointers and doesn't own them, so an icon has to be taken off before it
    // is destroyed. One that isn't listed does no harm.
    std::erase(icons_, icon);
}

void GameContentStateController::setStateStageUI(int contentId, int state) {
    if (std::find(std::begin(kWithIcon), std::end(kWithIcon), contentId) == std::end(kWithIcon))
        return;
    const auto icon = std::ranges::find(icons_, contentId, &GameContentUIInterface::contentId);
    // With no icon to tell, New stays stored and waits for the icon that addStageUI brings.
    if (icon == icons_.end()) return;
    if (state == New) states_[contentId] = Open;  // told once: the next icon has no news
    (*icon)->onUIState(state);
}

std::string GameContentStateController::getContentLockedMessage(int contentId) const {
    const DB::TGameContentData* content = DB::GameContentData::get()->content(contentId);
    if (!content) return "";
    return engine::fill(directText("data_0083"), content->Zone, content->Stage);
}

namespace DB {

GameContentData::GameContentData() {
    getByMap<TGameContentData>("GetGameContentData", [this](const engine::ValueMap& wanted) {
        return openingAt(need(wanted, "Zone"), need(wanted, "Stage"));
    });
    getByMap<TGameContentData>("GetGameContentDataByID", [this](const engine::ValueMap& wanted) {
        return content(need(wanted, "ContentId"));
    });
    list("GetGameContentDataList", [this] { return contents(); });
    set("SyncContentState", [this] {
        syncContentState();
        return 0;
    });
}

bool GameContentData::init(TSqliteConnection* connections) {
    static const Columns<TGameContentData> kContents{
        {"Id", &TGameContentData::Id},
        {"ContentId", &TGameContentData::ContentId},
        {"Zone", &TGameContentData::Zone},
        {"Stage", &TGameContentData::Stage},
        {"Icon", &TGameContentData::Icon},
        {"ContentName", &TGameContentData::ContentName},
        {"SpineMotion", &TGameContentData::SpineMotion},
        {"DetailsText", &TGameContentData::DetailsText}};
    contents_.read(connections->game, "SELECT * FROM tb_game_content ORDER BY Id ASC", kContents);
    using State = TGameContentInitalizeData;
    static const Columns<State> kStates{{"Id", &State::Id},
                                        {"ContentId", &State::ContentId},
                                        {"InitalizeLocked", &State::InitalizeLocked},
                                        {"Icon", &State::Icon},
                                        {"DetailsText", &State::DetailsText}};
    states_.read(connections->game, "SELECT * FROM tb_game_content_initalize ORDER BY Id ASC",
                 kStates);
    return true;
}

// Goes through the rows in order of Id, so the lowest Id wins if two parts open at the same stage.
TGameContentData* GameContentData::openingAt(int zone, int stage) const {
    for (TGameContentData& content : contents_)
        if (content.Zone == zone && content.Stage == stage) return &content;
    return nullptr;
}

bool GameContentData::isReached(const TGameContentData& content) {
    const PlayDataManager& play = *PlayDataManager::getInstance();
    // Pairs compare the zone first and the stage only when the zones are equal. For a part at zone
    // 2, stage 5, a player at 3-1 or 2-5 has reached it, one at 2-4 hasn't.
    return std::pair(play.getCurrentZone(), play.getLastStage()) >=
           std::pair<int, int>(content.Zone, content.Stage);
}

void GameContentData::syncContentState() {
    for (const TGameContentData& content : contents_) {
        // This part isn't opened by progress here; it keeps the value of its own row.
        if (content.ContentId == content_id::kCartoonNotice) continue;
        if (auto* state = states_.find(&TGameContentInitalizeData::ContentId, content.ContentId))
            state->InitalizeLocked = !isReached(content);
    }
    // InitalizeLocked holds 0 or 1 after the loop above, which match Open and Locked. States that
    // didn't change are sent too.
    for (const TGameContentInitalizeData& state : states_)
        GameContentStateController::getInstance()->setState(state.ContentId, state.InitalizeLocked);
}

}  // namespace DB
