/*
 * Runs a lesson as a chain of captions while the game is paused. onAdd pauses and calls next(),
 * which takes the next row's id as the step and plays it; the closing of its caption calls next()
 * again. When the rows run out, end() completes them, gives the reward and removes the component,
 * and onRemove resumes the game. Two flags guard this: holds_ for the one pause, isOver_ for the
 * one ending.
 */
#include "lessons/TutorialBase.h"

#include "app/GameController.h"
#include "engine/actions/Action.h"
#include "lessons/LayerCaption.h"
#include "lessons/LayerCliping.h"
#include "lessons/StepMasks.h"
#include "screens/Screens.h"
#include "tables/TutorialData.h"
#include "ui/SceneHudManager.h"

void TutorialBase::onAdd() {
    GameComponent::onAdd();
    holds_ = true;
    GameController::getInstance()->pause();
    initalize();
    // With no rows, or in a lesson whose step ends it directly, as in TutorialHeroes, end() has
    // already run when this returns.
    next();
}

void TutorialBase::onRemove() {
    // While the game is closing, neither the base class is told nor the pause lifted.
    if (GameController::getInstance()->isClosing()) return;
    GameComponent::onRemove();
    resume();
}

void TutorialBase::resume() {
    // Gives back the one pause taken in onAdd; a second call, as when reward() has resumed
    // already, does nothing.
    if (std::exchange(holds_, false)) GameController::getInstance()->resume();
}

void TutorialBase::next() {
    // With three rows the fourth call finds played_ at 3 and sets step 0, which ends the lesson.
    step_ = played_ < rows_.size() ? rows_[played_++]->Id : 0;
    step_ == 0 ? endTutorial() : playTutorial();
}

void TutorialBase::playTutorial() {
    const StepMask* const mask = maskOf(step_);
    if (!mask) {
        showCaption();
        return;
    }
    if (mask->hudState != 0) events::post(events::hudState, {{"state", mask->hudState}});
    // Held weakly, since closeTutorialLayer can remove the light before the caption closes.
    const engine::Weak<LayerCliping> light(showCliping(mask->size, mask->offset, false, nullptr));
    const float middle = SceneHudManager::getInstance()->getPlayGameHudSize().height / 2;
    // The light's lower and upper edges, counted from the bottom of the screen: at a height of
    // 1280, an offset of -300 and a size of 100 they are 290 and 390.
    showCaption([light] {
        if (light) light->runAction(engine::actions::removeSelf());
    })->keepClearOf(middle + mask->offset.y - mask->size.height / 2,
                    middle + mask->offset.y + mask->size.height / 2);
}

void TutorialBase::end() {
    if (std::exchange(isOver_, true)) return;
    // Keeps the lesson alive to the end of this method, as removeComponent may drop the last other
    // reference.
    const engine::Ref<TutorialBase> self(this);
    step_ = 0;
    // Completes the whole list, including rows that were not played, and does so before reward()
    // runs.
    for (const DB::TTutorialData* row : rows_) DB::TutorialData::get()->complete(row->Id);
    reward();
    if (owner()) owner()->removeComponent(this);
}

std::function<void()> TutorialBase::ifStillHere(std::function<void()> call) {
    return [self = engine::Weak<TutorialBase>(this), call = std::move(call)] {
        // The call may use a bare pointer to the lesson, so it runs only while this reference
        // holds it, and not once it has left its owner.
        const engine::Ref<TutorialBase> kept(self.get());
        if (kept && kept->owner() && !kept->isOver_) call();
    };
}

// The ids of the step's lines, as its row lists them.
std::vector<std::string> TutorialBase::texts() const {
    std::vector<std::string> texts;
    const DB::TTutorialData* const row = DB::TutorialData::get()->step(step_);
    if (!row) return texts;
    const std::string& all = row->Description;
    // Splits at commas and drops empty pieces: "a,,b" gives a and b. The last piece has no comma
    // after it, so its end is the length of the text.
    for (std::size_t begin = 0; begin < all.size();) {
        const std::size_t end = std::min(all.find(',', begin), all.size());
        if (end > begin) texts.push_back(all.substr(begin, end - begin));
        begin = end + 1;
    }
    return texts;
}

LayerCaption* TutorialBase::showCaption(std::function<void()> closed) {
    LayerCaption* const caption = LayerCaption::create();
    SceneHudManager::getInstance()->addChild(caption, SceneHudManager::Tutorial);
    caption->showCaption(texts(),
                         [closed = std::move(closed), go = ifStillHere([this] { next(); })] {
                             // The step's own clean-up goes first, so its light is told to leave
                             // before the next step adds another.
                             if (closed) closed();
                             go();
                         });
    return caption;
}

LayerCliping* TutorialBase::showCliping(engine::Size size, engine::Vec2 offset, bool hand,
                                        std::function<void()> tapped) {
    LayerCliping* const mask = LayerCliping::create();
    SceneHudManager::getInstance()->addChild(mask, SceneHudManager::Tutorial);
    mask->show(LayerCliping::BOX, size, offset, std::move(tapped));
    if (hand) mask->showHandObject();
    return mask;
}

// The part that it speaks of opens first, and stays for the player to look around.
void TutorialContentBase::initalize() {
    static constexpr struct {
        std::string_view lesson, screen;
        MenuCategory menu;
    } kScreens[] = {
        {"tu_c_01", "hero", MenuCategory::Heroes},
        {"tu_c_02", "hero", MenuCategory::Heroes},
        {"tu_c_03", "party", MenuCategory::Party},
        {"tu_c_04", "party", MenuCategory::Party},
        {"tu_c_05", "workshops", MenuCategory::Production},
        {"tu_c_06", "lairs", MenuCategory::Dungeon},
        {"tu_c_07", "treasures", MenuCategory::Dungeon},
        {"tu_c_08", "quests", MenuCategory::None},
        {"tu_c_09", "shop", MenuCategory::None},
    };
    // The lesson's name picks the row; for tu_c_05 the Production menu is opened first and then
    // the workshops screen, for tu_c_08 the screen alone. A name not listed opens nothing.
    for (const auto& [lesson, screen, menu] : kScreens) {
        if (name() != lesson) continue;
        if (menu != MenuCategory::None)
            events::post(events::showMenuOpen, {{"menu.category", static_cast<int>(menu)}});
        screens::open(screen);
    }
}

void TutorialContentBase::reward() {
    // onRemove comes only after the reward, so the pause is lifted here, before the stage is told
    // to restart.
    resume();
    events::post(events::stageRestart);
}
