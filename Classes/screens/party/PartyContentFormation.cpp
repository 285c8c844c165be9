/*
 * Lets the player arrange the party: owned heroes go to numbered places, and the result is handed
 * to the hero table. Edits are made on formation_, a working list of heroes and places, and
 * updateUI() redraws slots, total power and hero list from it. Choosing a hero in the list runs
 * select(); touching a slot then runs place(), which edits the list and raises changed_.
 * changePosition() hands the list over, from the button or from onExit(), and lowers changed_ so
 * that the same edit isn't saved twice.
 */
#include "screens/party/PartyContentFormation.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "screens/heroes/HeroAvatar.h"
#include "skills/Tap.h"
#include "stats/StatController.h"
#include "tables/HeroData.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr int kDefender = 1;
constexpr int kMostHeroes = 3;  // who fight at once
constexpr float kAvatar = 0.8f;
constexpr engine::Color3 kDown{92, 100, 128};

// Calls when a finger comes down, not when it leaves.
engine::Widget::TouchHandler onBegan(std::function<void()> call) {
    return [call = std::move(call)](engine::Widget*, engine::TouchPhase phase) {
        if (phase == engine::TouchPhase::Began) call();
    };
}

}  // namespace

// --- a place ---

bool SlotFormationHero::init(int place, std::function<void()> touched) {
    setTag(place);
    touched_ = std::move(touched);
    return Screen::init() && load("res/dev/csb/menu/party/formation/slot_party.csb");
}

void SlotFormationHero::fill() {
    part<engine::Sprite>("icon_type")
        ->setFrame(tag() == kDefender ? "res/dev/ui/menu/party/img/icon_type_defender.png"
                                      : "res/dev/ui/menu/party/img/icon_type_attacker.png");
    auto* const button = part<engine::Widget>("btn_slot");
    light_ = SpineManager::getInstance()->getAnimation("res/local/spine/ui/btn_formation/");
    if (light_) part("container_hero_point")->addChild(light_, -1);  // on the ground, behind him
    button->setTakesTouches(true);
    button->setTouchHandler(onBegan([this] { touch(); }));
    // hero_ is null already, so no avatar is made or removed here; this only hides the parts that
    // need a hero.
    setData(nullptr);
}

// The avatar is rebuilt only when the pointer differs. Power, colour and fallen state are read
// again on each call, since they can change while the same hero stands here.
void SlotFormationHero::setData(const DB::THeroData* hero) {
    const bool isAnother = hero != hero_;
    hero_ = hero;
    part("bg_battle")->setVisible(hero);
    part("label_battle")->setVisible(hero);
    isDown_ = hero && isDown(*hero);
    part("img_disable")->setVisible(isDown_);
    if (isAnother) setHeroAvatar();
    if (!hero) return;
    if (avatar_) avatar_->setColor(isDown_ ? kDown : engine::Color3{255, 255, 255});
    part<engine::Text>("label_battle")
        ->setText(StatController::getInstance()->getCombatPower(hero->Id).to_currency());
    showElement(part<engine::ImageView>("icon_battle"), *hero);
}

void SlotFormationHero::setHeroAvatar() {
    if (avatar_) avatar_->removeFromParent();
    avatar_ = hero_ ? HeroAvatar::create(hero_->Id, kAvatar) : nullptr;
    if (avatar_) part("container_hero_point")->addChild(avatar_);
}

void SlotFormationHero::playAnimSlot(bool on) {
    if (!light_) return;
    if (on) {
        light_->setAnimation(0, "formation_selected", true);
    } else {
        // Clearing a track leaves a Spine skeleton in the pose it had reached, so it goes back to
        // its setup pose too; otherwise the light would freeze halfway.
        light_->poseToSetup();
        light_->clearTrack(0);
    }
}

void SlotFormationHero::touch() {
    if (isDown_) return say("ui_0024_05");
    touched_();
    // Has to follow touched_(): when place() succeeds, updateUI() calls playAnimSlot(false) on
    // each slot, which would wipe this animation out.
    if (light_) light_->setAnimation(0, "formation_change", false);
    AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
}

// --- the tab ---

bool PartyContentFormation::init() {
    return PartyContent::init() &&
           load("res/dev/csb/menu/party/formation/party_content_formation.csb");
}

void PartyContentFormation::fill() {
    setTexts({{"change_position>label_change", "ui_0077_03"}});
    power_ = {part<engine::Text>("label_party_pow"),
              part<engine::Text>("label_party_pow>label_effect")};
    // The layout decides how many places there are: slot_formation_01, slot_formation_02 and so on
    // until a number is missing. A gap would cut off the places behind it.
    while (engine::Node* const spot =
               find(engine::format("slot_formation_%02d", static_cast<int>(slots_.size()) + 1))) {
        const std::size_t index = slots_.size();
        // Places count from 1, because loadHeroFormation() takes only a PositionId above 0 as
        // placed, while slots_ counts from 0. The callback keeps the index, as the slot isn't in
        // slots_ yet while it is being made.
        slots_.push_back(SlotFormationHero::create(static_cast<int>(index) + 1,
                                                   [this, index] { place(*slots_[index]); }));
        spot->addChild(slots_.back());
    }
    auto* const change = part<engine::Widget>("change_position");
    change->setTakesTouches(true);
    change->setTouchHandler(onBegan([this] {
        if (!changed_) return;
        AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
        changePosition();
        updateParty();
    }));
    heroes_.load(part<engine::ScrollView>("scrollview"),
                 [this](const DB::THeroData& hero) { select(hero); });
    loadHeroFormation();
    updateUI();
}

void PartyContentFormation::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    if (changed_) changePosition();
    Screen::onExit();
}

void PartyContentFormation::loadHeroFormation() {
    for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
        if (hero->PositionId > 0) formation_.push_back({hero, hero->PositionId});
}

void PartyContentFormation::updateUI() {
    BigInteger total;
    for (SlotFormationHero* slot : slots_) {
        // Each slot looks for its own number; a place that nobody holds gets null and is emptied.
        const auto found = std::ranges::find(formation_, slot->tag(), &Place::position);
        const DB::THeroData* const hero = found == formation_.end() ? nullptr : found->hero;
        slot->setData(hero);
        slot->playAnimSlot(false);
        if (hero) total += StatController::getInstance()->getCombatPower(hero->Id);
    }
    power_.show(total);
    std::vector<const DB::THeroData*> placed;
    for (const Place& place : formation_) placed.push_back(place.hero);
    heroes_.releaseSlots();
    heroes_.setBattleFormationHeroes(placed);
    // Each redraw uses up the choice, so a hero has to be picked again before place() does
    // anything.
    selected_ = nullptr;
}

// All places that he can go to flash.
void PartyContentFormation::select(const DB::THeroData& hero) {
    selected_ = &hero;
    for (SlotFormationHero* slot : slots_) slot->playAnimSlot(slot->getData() != &hero);
}

int PartyContentFormation::livingHeroes() const {
    return static_cast<int>(
        std::ranges::count_if(formation_, [](const Place& place) { return !isDown(*place.hero); }));
}

void PartyContentFormation::leave(const DB::THeroData& hero) {
    std::erase_if(formation_, [&hero](const Place& place) { return place.hero == &hero; });
}

// Who stood there leaves the party; the two don't change places.
void PartyContentFormation::place(SlotFormationHero& slot) {
    if (!selected_) return;
    if (selected_->ActiveState == DB::HeroData::kNotOwned) return say("ui_0024_06");
    if (isDown(*selected_)) return say("ui_0024_05");
    if (const DB::THeroData* const there = slot.getData()) {
        // The only living hero of the formation can't be replaced, not even by another living one.
        // He can still move: choose him and touch an empty place.
        if (livingHeroes() <= 1 && !isDown(*there)) return say("ui_0024_04");
        leave(*there);
    }
    // Taking him out first keeps a hero from standing in two places. Moving from 2 to 4 erases his
    // entry with 2, then appends one with 4.
    leave(*selected_);
    formation_.push_back({selected_, slot.tag()});
    changed_ = true;
    updateUI();
}

void PartyContentFormation::changePosition() {
    changed_ = false;
    std::vector<DB::THeroData> party;
    int living = 0;
    for (const Place& place : formation_) {
        const bool isFallen = isDown(*place.hero);  // perhaps since the page was opened
        // Fallen heroes keep their places without counting towards the limit. With living, fallen,
        // living, living, living, the first four entries are handed over; the fifth makes the
        // count 4 and ends the loop.
        if (!isFallen && ++living > kMostHeroes) break;
        DB::THeroData& hero = party.emplace_back();
        hero.Id = place.hero->Id;
        hero.PositionId = static_cast<int8_t>(place.position);
        hero.ActiveState = isFallen ? DB::HeroData::kDead : DB::HeroData::kOnTheGround;
    }
    // The pointers are collected only once party is complete, since emplace_back() may move its
    // elements and leave earlier pointers dangling.
    std::vector<DB::THeroData*> heroes;
    for (DB::THeroData& hero : party) heroes.push_back(&hero);
    DB::HeroData::get()->setPositions(heroes);
    TapItemManager::getInstance()->loadTapAD();
    say("ui_0024_01");
    events::post(events::updateHeroPosition);
}
