/*
 * Builds the three places of the party's bar and ties them to the game's events. A launchSkill
 * event brings a slot to shotSkill, which makes the skill at its first launch and keeps it for the
 * next ones; the automatic launches try the same slots on a timer that runs on the bar's node.
 * That node and the slots are held weakly, so they are checked before use, and events that come
 * before the bar is built find no slots and change nothing.
 */
#include "hud/InGameHeroUIController.h"

#include "app/AtlasManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "battle/GameObjectCache.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "hud/HeroSlots.h"
#include "skills/BuffController.h"
#include "tables/HeroData.h"
#include "tables/HeroKinds.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

constexpr int kPlaces = 3;
constexpr float kGap = 30;
constexpr engine::Vec2 kRest{30, 30};
constexpr float kHidden = -330;
constexpr float kSlideSeconds = 0.1f;
constexpr int kAutoSkillTag = 3;
constexpr float kAutoSkillTick = 0.4096f;
constexpr const char* kPictures[] = {"img_bg_stage_hero", "img_bg_stage_element",
                                     "img_bg_stage_skill", "img_char_none"};

}  // namespace

void InGameHeroUIController::init() {
    AtlasManager* const atlas = AtlasManager::getInstance();
    atlas->addAtlas("res/dev/ui/menu/sheet_menu_hero.plist");
    const auto add = [atlas](const char* name) {
        atlas->addSpriteFrame(engine::format("res/local/sprite/stage/img/%s.png", name));
    };
    for (const char* name : kPictures) add(name);
    for (const HeroKind& hero : kHeroKinds) add(hero.portrait);

    // These listeners are tied to no node, so they are kept in listeners_ for the destructor to
    // take off.
    const auto hear = [this](const auto& event, auto call) {
        listeners_.emplace_back(events::hear(event, events::kAfterNodes, std::move(call)));
    };
    hear(events::launchSkill, [this](InGameSkillSlot* slot) {
        if (slot) shotSkill(*slot);
    });
    hear(events::updateSkill, [this](DB::THeroActiveSkill* row) {
        // The row goes to each skill made so far, with no look at its id here; a skill not yet
        // launched isn't in the map.
        for (const auto& [id, skill] : skills_) skill->reload(row);
    });
    hear(events::removeAllSkillButton,
         [this] { forSlots([](InGameHeroUISlot& slot) { slot.clear(); }); });
    hear(events::buffAutoSkill, [this] { setAutoSkill(); });
    hear(events::tutorialEventAutoSkill, [this] { onAutoSkill(); });
    // One hero's growth changes what the coins can still pay for the others, so their offers are
    // worked out anew. The grown hero's own slot is left out, as updateHeroLevel serves it below;
    // a null row changes nothing.
    const auto offerAnew = [this](DB::THeroData* grown) {
        forSlots([grown](InGameHeroUISlot& slot) {
            if (grown && slot.getHeroID() != grown->Id) slot.reloadIncreaseLevel();
        });
    };
    hear(events::reloadIncreaseLevel, offerAnew);
    hear(events::updateHeroLevel, [this, offerAnew](DB::THeroData* grown) {
        forSlots([grown](InGameHeroUISlot& slot) {
            if (grown && slot.getHeroID() == grown->Id) slot.updateHeroLevel();
        });
        offerAnew(grown);
    });
}

InGameHeroUIController::~InGameHeroUIController() {
    // The callbacks hold this, so they must be gone before the controller is.
    for (const auto& listener : listeners_) engine::Events::instance().remove(listener);
    AtlasManager* const atlas = AtlasManager::getInstance();
    atlas->removeAtlas("res/dev/ui/menu/sheet_menu_hero.plist");
    for (const char* name : kPictures)
        atlas->removeSpriteFrame(engine::format("res/local/sprite/stage/img/%s.png", name));
}

template <class Call>
void InGameHeroUIController::forSlots(Call call) const {
    for (const auto& slot : slots_)
        if (slot) call(*slot.get());
}

void InGameHeroUIController::make(engine::Node* bottom) {
    bottom_ = bottom;
    slots_.clear();
    const engine::Size card = frameSize("res/local/sprite/stage/img/img_bg_stage_hero.png");
    for (int i = 0; i < kPlaces; ++i) {
        auto* slot = InGameHeroUISlot::create();
        // The tags 1 to 3 are what setHero compares with the hero's position; a hero with another
        // position gets no place.
        slot->setTag(i + 1);
        slot->setName(engine::format("hero.slot.%d", i + 1));
        // x is the middle of the card: if it were 100 wide, the places would stand at 50, 180 and
        // 310.
        slot->setPosition((card.width + kGap) * static_cast<float>(i) + card.width / 2,
                          card.height / 2);
        bottom->addChild(slot);
        slots_.emplace_back(slot);
    }
}

void InGameHeroUIController::setHero(GameObject* hero) {
    if (isNobody(hero)) return;
    for (const auto& slot : slots_)
        if (slot && slot->tag() == hero->getPositionID()) slot->setData(hero);
}

void InGameHeroUIController::setHero(int id) {
    setHero(GameObjectCache::getInstance()->getCacheObjectFromID(id));
}

void InGameHeroUIController::shotSkill(const InGameSkillSlot& slot) {
    if (!slot.getHero() || slot.getSkillID() == 0) return;
    // For a new id this adds an empty entry, and the reference lets the lines below fill it in
    // place. The id and the owner are set before initalize runs. Later launches skip all that, but
    // onSkill is still given the hero of the present launch.
    std::unique_ptr<BasicSkill>& skill = skills_[slot.getSkillID()];
    if (!skill) {
        skill = SkillFactory::create(slot.getSkillID());
        skill->setID(slot.getSkillID());
        skill->setOwner(slot.getHero());
        skill->initalize();
    }
    skill->onSkill(slot.getHero());
}

void InGameHeroUIController::setAutoSkill() {
    BuffTimerObject* const buff =
        BuffController::getInstance()->FinderTimer(static_cast<int>(FunctionBuff::AutoSkill));
    // The buff state must be on and the timer both found and active; if one is lacking, the
    // launches stop. The tutorial's event goes straight to onAutoSkill and needs no buff, but a
    // later buffAutoSkill event puts its launches to this test too.
    if (GameController::getInstance()->getBuffState() && buff && buff->getActive())
        return onAutoSkill();
    if (bottom_) bottom_->stopActionByTag(kAutoSkillTag);
}

void InGameHeroUIController::onAutoSkill() {
    if (!bottom_) return;
    // Without this stop, each further event would add one more loop and skills would be tried more
    // often. It also starts the tick again, so the first try comes 0.4096 s after the latest call.
    bottom_->stopActionByTag(kAutoSkillTag);
    engine::Action* const launches = actions::repeatForever(actions::sequence(
        {actions::delay(kAutoSkillTick), actions::call([this] { runAutoSkill(); })}));
    launches->setTag(kAutoSkillTag);
    bottom_->runAction(launches);
}

// One a tick: the first that is ready.
void InGameHeroUIController::runAutoSkill() {
    // Places are tried from the first on, and a slot that can't fire passes the turn to the next.
    // When several are ready, the later ones wait at least one more tick.
    for (const auto& slot : slots_)
        if (slot && slot->onSkillShot()) return;
}

void InGameHeroUIController::slideTo(float y) {
    // The target is a fixed place, not a step, so showing twice still ends at (30, 30) and hiding
    // at (30, -330).
    if (bottom_)
        bottom_->runAction(actions::easeBackIn(actions::moveTo(kSlideSeconds, {kRest.x, y})));
}

void InGameHeroUIController::showUI() {
    slideTo(kRest.y);
}

void InGameHeroUIController::hideUI() {
    slideTo(kHidden);
}
