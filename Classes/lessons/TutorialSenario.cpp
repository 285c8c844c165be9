/*
 * Plays the six lessons of a newcomer from one table, whose rows give each its name, the step it
 * waits for and what happens at its start and its reward. Most steps run as the base class plays
 * them; the level-up and the tap step have methods of their own. The tap step puts a layer and a
 * finger on the HUD, counts taps, lets the battle go on, and moves to the next step when no
 * monster stands. The last lesson doesn't end itself but posts the skip event, which the
 * TutorialObject answers with the gift.
 */
#include "lessons/TutorialSenario.h"

#include <algorithm>

#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "battle/GameObjectCache.h"
#include "battle/Stage.h"
#include "data/VisibleRect.h"
#include "lessons/StepMasks.h"
#include "platform/LogManager.h"
#include "skills/BuffController.h"
#include "tables/TutorialData.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr int kKnight = 10100001;
constexpr int kLevelUpStep = 40410302, kTapStep = 40410502;
constexpr int kEnoughTaps = 11;
constexpr int kTapLayerZ = 49999;
constexpr int kBelowTheHud = -50000;

void setHud(int state) {
    events::post(events::hudState, {{"state", state}});
}

// Runs at the start of the first lesson and is the one place here that enters the tutorial mode;
// the later lessons rely on it. The notice it puts up has no end of its own, and
// rewardSenarioTutorial() deletes it by the same text.
void beginTutorialMode() {
    BuffController::getInstance()->allStopBuff();
    GameController::getInstance()->setGamePlayMode(GamePlayMode::Tutorial);
    SimpleNotification::getInstance()->showNotiTimeForever(directText("ui_0104"), 0.84f,
                                                           kBelowTheHud, {1, 1});
    setHud(1);
    events::post(events::hideMenu);
    External::Firebase::Analytics::logEvent("tutorial_begin");
}

// He is hurt, so that he needs a level; but his own lesson doesn't throw him back to the first stage.
void weakenKnight() {
    // Both settings last beyond this lesson, until leaveTutorialMode() sets them back to true and
    // 1.
    GameController::getInstance()->setBuffState(false);
    GameController::getInstance()->setSpeedRate(2);
    events::post(events::buffAllSleep);
    events::post(events::buffUpdateState);
    GameObject* const knight = GameObjectCache::getInstance()->getCacheObjectFromID(kKnight);
    if (isNobody(knight)) return;
    // A third of the stat's health, but not under 500: 3000 gives 1000, while 900 would give 300
    // and becomes 500.
    knight->setHP(std::max<BigInteger>(500, knight->getStat()->getHP() / 3));
    events::post(events::updateHpBar);
}

void startAutoSkill() {
    events::post(events::tutorialAutoSkill);
    events::post(events::tutorialEventAutoSkill);
}

void hideSpirit() {
    setHud(7);
}

// Without a stage nobody stands, which checkStageClear() takes as cleared. Monsters that are free
// or flagged as dead may still be in the list, so they are left out.
bool isMonsterStanding() {
    Stage* const stage = Stage::current();
    if (!stage) return false;
    const std::vector<GameObject*>& all = stage->getGameObjectList();
    return std::any_of(all.begin(), all.end(), [](const GameObject* object) {
        return object->getIdentityType() == IdentityType::Monster && !object->isFree() &&
               !object->has(object_flag::kDead);
    });
}

}  // namespace

// The table is built at the first call and stays where it is. Lessons keep pointers into it, and
// endTutorial() tells the last row by its address, so a copied row wouldn't do.
const std::vector<TutorialSenario::Row>& TutorialSenario::rows() {
    static const std::vector<Row> all = {
        {"tu_s_01", 0, beginTutorialMode, nullptr}, {"tu_s_02", 40410101, nullptr, weakenKnight},
        {"tu_s_03", 40410201, nullptr, nullptr},    {"tu_s_04", 40410301, nullptr, startAutoSkill},
        {"tu_s_05", 40410401, nullptr, hideSpirit}, {"tu_s_06", 40410501, nullptr, nullptr},
    };
    return all;
}

// The row is kept by pointer and must outlive the lesson, as those of rows() do.
bool TutorialSenario::init(const Row& row) {
    row_ = &row;
    return TutorialBase::init();
}

// The TutorialObject asks this before it attaches the lesson. A needed step that the table doesn't
// know counts as not done, so the lesson stays away.
bool TutorialSenario::isDue() const {
    if (row_->needs == 0) return true;
    const DB::TTutorialData* const before = DB::TutorialData::get()->step(row_->needs);
    return before && before->completed;
}

void TutorialSenario::initalize() {
    if (row_->initalize) row_->initalize();
}

void TutorialSenario::reward() {
    if (row_->reward) row_->reward();
}

void TutorialSenario::playTutorial() {
    switch (getPlayTutorialID()) {
        case kLevelUpStep:
            return tutoHeroLvUp();
        case kTapStep:
            return tutoTapAttack();
        default:
            return TutorialBase::playTutorial();
    }
}

// The last one stays, and the battle waits, until the player has taken his reward.
void TutorialSenario::endTutorial() {
    if (row_ != &rows().back()) return end();
    LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::Tutorial), 1);
    External::Firebase::Analytics::logEvent("tutorial_complete");
    events::post(events::skipTutorial);
}

void TutorialSenario::tutoHeroLvUp() {
    // The step must have its mask, as the pointer is followed at once. Size and offset of the card
    // come from there.
    const StepMask& card = *maskOf(kLevelUpStep);
    showCliping(card.size, card.offset, true, ifStillHere([this] {
                    events::post(events::tutorialTouchEvent,
                                 {{"event", "tutorial.hero.levelup"}, {"Id", kKnight}});
                    next();
                }));
}

// --- taps ---

// The first taps strike monsters that stand still; then the battle goes on, and the lesson lasts
// until all have fallen.
void TutorialSenario::tutoTapAttack() {
    setHud(6);
    SceneHudManager* const huds = SceneHudManager::getInstance();
    const engine::Size screen = huds->getPlayGameHudSize();
    // The layer covers the visible screen and swallows touches, so that during this step a tap
    // reaches tapAttack() and not what lies below.
    auto* layer = engine::Panel::create();
    anchorInMiddle(layer);
    layer->setSize({VisibleRect::width(), VisibleRect::height()});
    layer->setPosition(screen.width / 2, screen.height / 2);
    layer->setTakesTouches(true);
    layer->setSwallowsTouches(true);
    layer->setTouchHandler([this](engine::Widget*, engine::TouchPhase phase) {
        if (phase == engine::TouchPhase::Began) tapAttack();
    });
    // The HUD holds the layer and the finger, not the lesson. Both pointers are weak and may turn
    // null when the HUD drops them first.
    tapLayer_ = layer;
    huds->addChild(layer, kTapLayerZ);
    if (engine::Skeleton* finger =
            SpineManager::getInstance()->getAnimation("res/local/spine/finger/")) {
        finger->setName("spine.touch.motion");
        finger->setPosition(screen.width / 2, screen.height / 2 - 150);
        finger->setAnimation(0, "animation", true);
        finger_ = finger;
        huds->addChild(finger, SceneHudManager::Hud);
    }
    // Each object that is cleared makes checkStageClear() look at the whole stage again; no count
    // of the fallen is kept.
    addComponentEventListener(events::hear(events::objectClear, events::kAfterNodes,
                                           [this](GameObject*) { checkStageClear(); }));
    // Posted by endTutorialPopup(), so that a skip during this step doesn't leave the layer over
    // the reward.
    hear(events::closeTutorialLayer, [this] { removeTapLayer(); });
}

void TutorialSenario::tapAttack() {
    events::post(events::stageTouch);
    // Taps 1 to 10 return at the second test. The 11th hides the finger and resumes; from the 12th
    // on the first test returns, so resume() is called once and the counter stays at 11.
    if (taps_ >= kEnoughTaps || ++taps_ < kEnoughTaps) return;
    if (finger_) finger_->setVisible(false);
    resume();
}

void TutorialSenario::checkStageClear() {
    // The listener isn't bound to the step. Without the check of the id, monsters that fall during
    // another step would move the lesson on.
    if (getPlayTutorialID() == kTapStep && !isMonsterStanding()) next();
}

void TutorialSenario::removeTapLayer() {
    if (finger_) finger_->removeFromParent();
    if (tapLayer_) tapLayer_->removeFromParent();
}

void TutorialSenario::onRemove() {
    // The layer would otherwise stay on the HUD after the lesson and go on swallowing touches. A
    // second call after closeTutorialLayer does no harm, as both pointers are checked.
    removeTapLayer();
    TutorialBase::onRemove();
}
