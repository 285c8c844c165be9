/*
 * Shows the game's heroes as a row of cards to pick one from and marks those already in the party.
 * The list builds a card for each row of the hero table and keeps pointers to the cards, which
 * hang in the scroll view. A tap goes from the card to the list, which moves the frame, and then
 * to the caller's callback.
 */
#include "screens/party/FormationHeroes.h"

#include <algorithm>

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/SpineManager.h"
#include "battle/GameObjectCache.h"
#include "engine/base/Text.h"
#include "hud/Rewards.h"
#include "screens/heroes/HeroList.h"
#include "stats/StatController.h"
#include "tables/HeroData.h"
#include "ui/ColorHelper.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr float kCard = 104, kGap = 6, kFace = 104;
constexpr uint8_t kShadow = 90;

}  // namespace

// Either is enough: the table's state, or the flag on the hero's battle object, which is asked
// only if the table doesn't say dead.
bool isDown(const DB::THeroData& hero) {
    return hero.ActiveState == DB::HeroData::kDead ||
           GameObjectCache::getInstance()->getCacheObjectFromID(hero.Id)->has(object_flag::kDead);
}

void showElement(engine::ImageView* icon, const DB::THeroData& hero) {
    // Read before the new picture is loaded and put back after it, so the icon keeps its size
    // whatever the picture measures.
    const engine::Size size = icon->size();
    icon->load(AtlasManager::getInstance()->getElementPath(hero.HeroAT, hero.HeroDT),
               engine::PictureKind::Frame);
    icon->setSize(size);
    icon->setPosition(-5, icon->parent()->size().height / 2);
}

// --- a card ---

bool SlotSelectHero::init(const DB::THeroData& hero, Picked picked) {
    hero_ = &hero;
    picked_ = std::move(picked);
    return Screen::init() && load("res/dev/csb/menu/party/formation/slot_hero.csb");
}

void SlotSelectHero::fill() {
    setTexts({{"lb_onFormation", "ui_0024_03"}});
    release();
    engine::Node* const place = part("clipping_node");
    hud::showPicture(place, "icon", heroFace(hero_->Id), kFace);
    const bool isOwned = hero_->ActiveState != DB::HeroData::kNotOwned;
    part("img_disable")->setVisible(isOwned && isDown(*hero_));
    part("bg_battle")->setVisible(isOwned);
    part("label_battle")->setVisible(isOwned);
    auto* const button = part<engine::Widget>("btn_slot");
    button->setSwallowsTouches(false);  // the list scrolls under the finger
    // A hero who hasn't joined ends here: his card takes no touches and gets neither a strength
    // nor a tap handler.
    if (!isOwned) {
        button->setTakesTouches(false);
        engine::Node* const face = place->childByName("icon");
        Color::ColorHelper::setGrayScaleShaderProgram(face);
        face->setOpacity(kShadow);
        return;
    }
    part<engine::Text>("label_battle")
        ->setText(StatController::getInstance()->getCombatPower(hero_->Id).to_currency());
    showElement(part<engine::ImageView>("icon_battle"), *hero_);
    flash_ =
        SpineManager::getInstance()->addAnimation(button, "res/local/spine/ui/btn_hero_small/");
    onTap(
        button, [this] { press(); }, "");
}

void SlotSelectHero::press() {
    // The state is asked again at the tap, since the hero may have fallen after the card was
    // filled. He then gets a notice and picked_ isn't called.
    if (isDown(*hero_)) return say("ui_0024_05");
    if (flash_) flash_->setAnimation(0, "hero_small_press", false);
    AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
    picked_(*hero_);
}

void SlotSelectHero::selected(const DB::THeroData& hero) {
    part("sp_select")->setVisible(hero.Id == hero_->Id);
}

void SlotSelectHero::setBattleFormation(const DB::THeroData& hero) {
    if (hero.Id == hero_->Id) part("img_onFormation")->setVisible(true);
}

void SlotSelectHero::release() {
    part("sp_select")->setVisible(false);
    part("img_onFormation")->setVisible(false);
}

// --- the list ---

void FormationHeroes::load(engine::ScrollView* view, SlotSelectHero::Picked picked) {
    const std::vector<DB::THeroData*>& heroes = DB::HeroData::get()->heroes();
    const engine::Size room = view->size();
    // Three heroes take 3 * 110 - 6 = 324; in a room of 600 the margin is 138 and the inner width
    // stays 600. Ten take 1094, so the margin falls to the gap and the inner width is 1106.
    const float length = static_cast<float>(heroes.size()) * (kCard + kGap) - kGap;
    const float margin = std::max(kGap, (room.width - length) / 2);  // a few stand in the middle
    view->removeAllChildren();
    view->setShowsBar(false);
    view->setInnerSize({std::max(room.width, length + 2 * margin), room.height});
    // The cards it pointed to went with the view's children above.
    cards_.clear();
    float x = margin;
    for (const DB::THeroData* hero : heroes) {
        // The handler holds this list's address, so the list has to live as long as its cards can
        // be tapped.
        auto* const card = SlotSelectHero::create(*hero, [this, picked](const DB::THeroData& hero) {
            for (SlotSelectHero* card : cards_) card->selected(hero);
            picked(hero);
        });
        card->setPosition(x, (room.height - kCard) / 2);
        view->addChild(card, 0, engine::format("hero.card.%d", hero->Id));
        cards_.push_back(card);
        x += kCard + kGap;
    }
}

void FormationHeroes::releaseSlots() {
    for (SlotSelectHero* card : cards_) card->release();
}

void FormationHeroes::setBattleFormationHeroes(const std::vector<const DB::THeroData*>& heroes) {
    for (const DB::THeroData* hero : heroes)
        for (SlotSelectHero* card : cards_) card->setBattleFormation(*hero);
}
