/*
 * Ties the newcomer's lessons to the events of the stage scene. A begun stage leads through load()
 * to the open steps of the table, and createTutorialTarget() attaches the matching lesson as a
 * component. A skip runs endTutorialPopup(), skipTutorial() and rewardSenarioTutorial() in this
 * order, while the end event enters at the last of them. Two flags link the calls: isAwaited_
 * remembers that touches were taken until the next load(), and isEnding_ keeps a second ending
 * from starting while the first is under way.
 */
#include "lessons/TutorialObject.h"

#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "data/ValueHelper.h"
#include "engine/files/Settings.h"
#include "lessons/TutorialFactory.h"
#include "platform/LogManager.h"
#include "screens/rewards/RewardPopups.h"
#include "skills/BuffController.h"
#include "tables/ResourceItemData.h"
#include "tables/TutorialData.h"
#include "ui/SimpleNotification.h"

namespace {

// Those that a skip takes away; the last one stays until the scene goes.
constexpr const char* kSkipped[] = {"tu_s_01", "tu_s_02", "tu_s_03", "tu_s_04", "tu_s_05"};

constexpr int kWelcomeGift = 30200902;
constexpr int kTouchFree = 14, kTouchTaken = 15;  // of "hud.state"

// Undoes what the lessons change: beginTutorialMode() sets the mode, weakenKnight() turns the buff
// state off and sets the speed rate to 2. A lesson that changes more of the game's state needs its
// counterpart here.
void leaveTutorialMode() {
    GameController* const game = GameController::getInstance();
    game->setGamePlayMode(GamePlayMode::Normal);
    game->setBuffState(true);
    game->setSpeedRate(1);
}

}  // namespace

bool TutorialObject::init() {
    if (!Node::init()) return false;
    setName(node_name::kTutorialObject);
    events::hear(events::showTutorial, this,
                 [this](const engine::ValueMap* wanted) { load(wanted); });
    events::hear(events::closeLoading, this, [this] { awaitFirstLesson(); });
    events::hear(events::skipTutorial, this, [this] { endTutorialPopup(); });
    events::hear(events::endTutorialSenario, this, [this] { rewardSenarioTutorial(); });
    return true;
}

// Somebody else may log in next.
void TutorialObject::onExit() {
    const GameController& game = *GameController::getInstance();
    if (game.isClosing()) return;
    if (game.getGamePlayMode() == GamePlayMode::Tutorial) leaveTutorialMode();
    Node::onExit();
}

// --- the lesson of a stage ---

// What a newcomer opened before the first word would lie under it.
void TutorialObject::awaitFirstLesson() {
    // Once beginTutorialMode() has run, the first lesson is on, and the touches must not be taken
    // from it again.
    if (GameController::getInstance()->getGamePlayMode() == GamePlayMode::Tutorial) return;
    const int stage = PlayDataManager::getInstance()->getCurrentStage();
    if (getPlayTutorial(DB::TutorialData::get()->openSteps(stage)) != kSkipped[0]) return;
    isAwaited_ = true;
    events::post(events::hudState, {{"state", kTouchTaken}});
}

void TutorialObject::load(const engine::ValueMap* wanted) {
    // The exchange frees the touches once, and only if awaitFirstLesson() took them; any other
    // load leaves the HUD's state alone.
    if (std::exchange(isAwaited_, false)) events::post(events::hudState, {{"state", kTouchFree}});
    DB::TutorialData& tutorial = *DB::TutorialData::get();
    // A map names one lesson outright, so neither zone nor joinings are looked at. With null the
    // lesson follows from the player's place.
    if (wanted) {
        createTutorialTarget(tutorial.openSteps(0),
                             ValueHelper::tryGetStr(*wanted, "Tutorial", ""));
        return;
    }
    const int zone = PlayDataManager::getInstance()->getCurrentZone();
    const int stage = PlayDataManager::getInstance()->getCurrentStage();
    // Who has left the first zone has learned what the first lessons teach.
    if (zone > 1 && tutorial.isOpen(kTutorialEndStep)) return endTutorialPopup();
    const Rows rows = tutorial.openSteps(stage);
    if (createTutorialTarget(rows, getPlayTutorial(rows))) return;
    // In the tutorial mode no joining may cut in. Otherwise they are tried in turn until one
    // starts; a lesson that isn't due gives false and lets the next one try.
    if (GameController::getInstance()->getGamePlayMode() == GamePlayMode::Tutorial) return;
    // Whose stage was passed without him, he joins now.
    for (DB::TTutorialData* row : tutorial.passedJoinings(zone, stage))
        if (createTutorialTarget({row}, row->Tutorial)) return;
}

// The first of this zone: the rows come in order.
std::string TutorialObject::getPlayTutorial(const Rows& rows) {
    // The rows were asked for by stage alone, so other zones may be among them: in zone 2, rows of
    // the zones 1, 2, 2 give the name of the second.
    const int zone = PlayDataManager::getInstance()->getCurrentZone();
    for (const DB::TTutorialData* row : rows)
        if (row->Zone == zone) return row->Tutorial;
    return "";
}

bool TutorialObject::createTutorialTarget(const Rows& rows, const std::string& name) {
    Rows own;
    for (DB::TTutorialData* row : rows)
        if (row->Tutorial == name) own.push_back(row);
    if (own.empty()) return false;
    // A lesson that is attached already counts as under way. A repeated event thus neither builds
    // it twice nor sends load() on to the joinings.
    if (component(name)) return true;
    TutorialBase* const lesson = TutorialFactory::create(name);
    if (!lesson || !lesson->isDue()) return false;
    lesson->setName(name);
    lesson->setTutorialDataList(own);
    return addComponent(lesson);
}

// --- the end of the first ones ---

// With his reward in hand the player is through, whether he has read them all or skipped them.
void TutorialObject::endTutorialPopup() {
    events::post(events::closeTutorialLayer);  // nothing may lie over the reward
    // The flag stands until the answer to reportSeries() comes. The layer is closed before this
    // check, so even a repeated call clears it.
    if (std::exchange(isEnding_, true)) return;
    const DB::TResourceItemData* const gift = DB::ResourceItemData::get()->item(kWelcomeGift);
    auto* popup = gift ? openPopup<RewardPopupItem>(gift->Name, gift->InboxIcon) : nullptr;
    // Without a popup no exit event would come, and the tutorial would never end; so it goes on at
    // once.
    if (!popup) return skipTutorial();
    popup->onExitEvent([self = engine::Weak<TutorialObject>(this)] {
        if (self && self->isRunning()) self->skipTutorial();
    });
}

void TutorialObject::skipTutorial() {
    // The sixth lesson isn't in the list; if it is attached, rewardSenarioTutorial() resumes it.
    for (const char* name : kSkipped) removeComponent(name);
    DB::TutorialData::get()->completeAll();
    LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::Tutorial), 2);
    External::Firebase::Analytics::logEvent("tutorial_skipped");
    rewardSenarioTutorial();
}

void TutorialObject::rewardSenarioTutorial() {
    External::Firebase::Analytics::logEvent("tutorial_finish");
    for (const auto& part : components())
        if (auto* lesson = dynamic_cast<TutorialBase*>(part.get())) lesson->resume();
    // Read before it is set, or a first finish would be reported as a later one.
    const bool isFirstTime = !engine::settings::getBool(setting::kTutorialComplete);
    engine::settings::setBool(setting::kTutorialComplete, true);
    engine::settings::flush();
    leaveTutorialMode();
    events::post(events::buffAllLoad);
    SimpleNotification::getInstance()->deleteNoti(directText("ui_0104"));
    events::post(events::hudState, {{"state", 0}});
    // The answer may come when the scene is gone, hence the weak pointer. Buffs start only here,
    // after the mode was left above.
    DB::TutorialData::get()->reportSeries(isFirstTime, [self = engine::Weak<TutorialObject>(this)] {
        if (!self || !self->isRunning()) return;
        self->isEnding_ = false;
        events::post(events::buffUpdateState);
        BuffController::getInstance()->allStartBuff();
        events::post(events::changeGamePlayDate);
        events::post(events::closeLoading);
    });
}
